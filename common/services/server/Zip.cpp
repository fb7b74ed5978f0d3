/*
 * Reads ZIP and gzip archives through libarchive, entry by entry in one forward pass. Each public
 * function builds a Reader of its own, asks Next() for an entry and then either takes the data
 * with ReadData() or goes on to the following entry. One byte budget covers the whole pass, and
 * going over it throws just as damage does. Files that go to the disk pass through WriteFile,
 * which streams them piece by piece, so memory use does not grow with their size.
 */
#include "common/services/server/Zip.h"

#include <archive.h>
#include <archive_entry.h>
#include <locale.h>

#include <cerrno>
#include <cstdint>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <memory>
#include <stdexcept>

#include "engine/files/Files.h"

namespace Tovu::Zip {
namespace {

namespace Files = Engine::Files;

// Charged for each file on top of its bytes, so that empty files use up the budget too: 64 MiB /
// 4096 lets 16384 of them pass, and the next one throws.
constexpr std::int64_t kBlock = 4096;  // what the smallest file takes on the disk
constexpr std::size_t kPiece = 65536;

// The library knows names only in the letters of the thread's locale. Numbers keep their form.
class Utf8Names {
public:
    // If the locale can't be made, own_ is null: uselocale() then just reports the present one,
    // and the destructor has nothing to free. The order of the members matters, as previous_ is
    // set by switching to own_.
    Utf8Names() : own_(newlocale(LC_CTYPE_MASK, "C.UTF-8", locale_t())), previous_(uselocale(own_)) {}
    Utf8Names(const Utf8Names&) = delete;
    // uselocale() works on the calling thread, so this must run on the thread that built the
    // object. The switch back comes first, because a locale in use must not be freed.
    ~Utf8Names() {
        uselocale(previous_);
        if (own_) freelocale(own_);
    }

private:
    locale_t own_;
    locale_t previous_;
};

class Reader {
public:
    enum class Form { Zip, Gzip };

    // When opening fails, the throw leaves the constructor, yet the members built so far are still
    // destroyed: the archive is freed and the locale put back.
    Reader(const std::string& path, Form form, std::int64_t mostBytes)
        : path_(path), archive_(archive_read_new(), archive_read_free), room_(mostBytes) {
        if (form == Form::Zip) {
            archive_read_support_format_zip(archive_.get());
        } else {
            archive_read_support_filter_gzip(archive_.get());
            archive_read_support_format_raw(archive_.get());
        }
        if (archive_read_open_filename(archive_.get(), path.c_str(), kPiece) != ARCHIVE_OK) Fail();
    }

    // False after the last one.
    bool Next() {
        const int result = archive_read_next_header(archive_.get(), &entry_);
        // A warning leaves the entry usable, so the pass goes on; other failures throw. The entry
        // belongs to the archive and is overwritten by the next call.
        if (result != ARCHIVE_OK && result != ARCHIVE_WARN && result != ARCHIVE_EOF) Fail();
        return result != ARCHIVE_EOF;
    }
    bool IsFile() const { return archive_entry_filetype(entry_) == AE_IFREG; }
    // An entry without a readable name gives "", which StaysInside() refuses.
    std::string Name() const {
        const char* name = archive_entry_pathname(entry_);
        return name ? name : "";
    }
    // The raw format takes any bytes as they are, so this alone tells a gzip file from a plain
    // one. It is known once Next() has read the header.
    bool IsGzip() const { return archive_filter_code(archive_.get(), 0) == ARCHIVE_FILTER_GZIP; }

    template <class Take>
    void ReadData(Take take) {
        char piece[kPiece];
        la_ssize_t size = 0;
        Use(kBlock);
        while ((size = archive_read_data(archive_.get(), piece, sizeof piece)) > 0) {
            // Charged before the piece is handed on, so what exceeds the budget reaches nobody.
            Use(size);
            take(std::string_view(piece, static_cast<std::size_t>(size)));
        }
        if (size < 0) Fail();
    }

private:
    void Use(std::int64_t bytes) {
        room_ -= bytes;
        if (room_ < 0) throw std::runtime_error(path_ + " holds too much");
    }
    [[noreturn]] void Fail() const {
        const char* reason = archive_error_string(archive_.get());
        throw std::runtime_error(path_ + ": " + (reason ? reason : "no archive"));
    }

    // Declared before archive_, so the locale is set before the archive opens and stays until it
    // is freed.
    Utf8Names names_;
    std::string path_;
    std::unique_ptr<archive, int (*)(archive*)> archive_;
    archive_entry* entry_ = nullptr;
    std::int64_t room_;
};

// Beside the target first, so that no half file ever stands there.
void WriteFile(Reader& reader, const std::string& target) {
    const std::string beside = target + ".part";
    try {
        if (!Files::MakeFolder(std::filesystem::path(target).parent_path())) throw std::runtime_error(target);
        std::ofstream file(beside, std::ios::binary | std::ios::trunc);
        reader.ReadData([&](std::string_view piece) { file << piece; });
        // Closing writes out what is still buffered, so a full disk shows in the check below and
        // the file is not moved.
        file.close();
        if (!file || !Files::Move(beside, target)) throw std::runtime_error(target + ": " + std::strerror(errno));
    } catch (...) {
        Files::Delete(beside);
        throw;
    }
}

// Names with ".." or an absolute path lead elsewhere.
bool StaysInside(const std::string& name) {
    const std::filesystem::path path(name);
    if (path.is_absolute() || name.find('\\') != name.npos) return false;
    // Compares whole parts: "a..b" passes, while "a/../b" is refused although it would end up
    // inside.
    for (const auto& part : path) {
        if (part == "..") return false;
    }
    return !name.empty();
}

}  // namespace

void ExtractFiles(const std::string& archive, const std::string& folder, std::int64_t mostBytes) {
    Reader reader(archive, Reader::Form::Zip, mostBytes);
    while (reader.Next()) {
        const std::string name = reader.Name();
        // Folder entries are passed over, since WriteFile makes the folders that a file needs;
        // empty ones therefore don't appear.
        if (reader.IsFile() && StaysInside(name) && name.find(".ini") == name.npos) {
            WriteFile(reader, Files::Join(folder, name));
        }
    }
}

std::optional<std::string> ReadFile(const std::string& archive, const std::string& name, std::int64_t mostBytes) {
    Reader reader(archive, Reader::Form::Zip, mostBytes);
    while (reader.Next()) {
        // The first entry with exactly this name wins, and the rest of the archive is not read. An
        // empty file gives an empty string, not nullopt.
        if (reader.Name() != name) continue;
        std::string content;
        reader.ReadData([&](std::string_view piece) { content += piece; });
        return content;
    }
    return std::nullopt;
}

void UnzipFile(const std::string& source, const std::string& destination, std::int64_t mostBytes) {
    Reader reader(source, Reader::Form::Gzip, mostBytes);
    if (!reader.Next() || !reader.IsGzip()) throw std::runtime_error(source + " is no gzip file");
    WriteFile(reader, destination);
}

bool TestArchive(const std::string& archive) {
    Reader reader(archive, Reader::Form::Zip, kMostBytes);
    // Outside the try, so that a file that is no archive throws, while damage met later gives
    // false. Going over kMostBytes gives false as well.
    bool goesOn = reader.Next();
    try {
        for (; goesOn; goesOn = reader.Next()) reader.ReadData([](std::string_view) {});
    } catch (const std::exception&) {
        return false;
    }
    return true;
}

}  // namespace Tovu::Zip
