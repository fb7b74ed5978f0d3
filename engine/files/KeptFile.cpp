/*
 * Reads a text with a check and a fallback: the file itself if it is whole, otherwise the copy
 * that FileWriter left beside it. Writes go through the FileWriter, and Read waits for them.
 */
#include "engine/files/KeptFile.h"

#include <cerrno>
#include <cstring>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Files.h"

namespace Engine {

std::optional<std::string> KeptFile::Read() {
    Global<FileWriter>().Finish(path_);  // it may have been written a moment ago
    std::optional<std::string> text = Files::Read(path_);
    // A missing file counts as known, since writing then destroys nothing.
    isKnown_ = text || errno == ENOENT;
    if (!isKnown_) Log::Error("KeptFile.Read: cannot read " + path_ + ": " + std::strerror(errno));
    if (!text || isWhole_(*text)) return text;

    const std::string aside = path_ + ".broken";
    // This must come before the copy is written back, which replaces the broken content.
    const bool isKept = Files::Write(aside, *text, Files::Flush::Wait, Files::Readers::Owner);
    Log::Error("KeptFile.Read: " + path_ + " is broken; " +
               (isKept ? "it is kept as " + aside : std::string("it cannot be kept: ") + std::strerror(errno)));
    text = Files::Read(FileWriter::CopyOf(path_));
    if (!text || !isWhole_(*text)) return std::nullopt;
    Write(*text, {});
    return text;
}

void KeptFile::Write(std::string text, std::function<void()> failed) const {
    // Holds its own copy of the path, since the call may come after this object is gone.
    Global<FileWriter>().Write(path_, std::move(text), [path = path_, failed = std::move(failed)] {
        Log::Error("KeptFile.Write: cannot write " + path + ": " + std::strerror(errno));
        if (failed) failed();
    });
}

}  // namespace Engine
