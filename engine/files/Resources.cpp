/*
 * Lists the built-in files once, in the constructor, and groups their whole paths under the path
 * without folder and extension. Find answers from that map alone, and the two readers go through
 * it, so the disk is touched only for a file that was listed. The folder has to be set in
 * Global<Folders>() before this is constructed.
 */
#include "engine/files/Resources.h"

#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Engine {
namespace {

// Where the extension of a path begins, its dot included; the path's end when it has none.
std::size_t ExtensionOf(std::string_view path) {
    // A dot in a folder's name is no extension: for "a.b/c" the dot is at 1 and the slash at 3, so
    // the result is 5, the end.
    const std::size_t dot = path.rfind('.');
    const std::size_t slash = path.rfind('/');
    return dot == path.npos || (slash != path.npos && dot < slash) ? path.size() : dot;
}

bool IsListed(std::string_view extension, std::string_view list) {
    while (!list.empty()) {
        const std::string_view next = list.substr(0, list.find(' '));
        if (next == extension) return true;
        // The last word has no space behind it: "jpg png" loses 4 characters, then 3 rather than
        // 4.
        list.remove_prefix(std::min(list.size(), next.size() + 1));
    }
    return false;
}

}  // namespace

Resources::Resources() {
    const std::string folder = Global<Folders>().BuiltInResources();
    for (std::string& file : Files::List(folder, "*", Files::Depth::AllFolders)) {
        // Measured by Join rather than by folder.size(), since the folder may be set with or
        // without its final slash.
        const std::string path = file.substr(Files::Join(folder, "").size());
        files_[path.substr(0, ExtensionOf(path))].push_back(std::move(file));
    }
}

const std::string* Resources::Find(std::string_view path, std::string_view extensions) const {
    const auto found = files_.find(path);
    if (found == files_.end()) return nullptr;
    // When several files fit, their order in the listing decides, not the order of the wanted
    // extensions.
    for (const std::string& file : found->second) {
        // Without an extension, one past the dot would lie behind the end, where substr throws.
        if (extensions.empty() ||
            IsListed(std::string_view(file).substr(std::min(file.size(), ExtensionOf(file) + 1)), extensions))
            return &file;
    }
    return nullptr;
}

std::optional<std::string> Resources::Read(std::string_view path, std::string_view extensions) const {
    const std::string* file = Find(path, extensions);
    return file ? Files::Read(*file) : std::nullopt;
}

std::optional<std::string> Resources::ReadText(std::string_view path, std::string_view extensions) const {
    const std::string* file = Find(path, extensions);
    return file ? Files::ReadText(*file) : std::nullopt;
}

}  // namespace Engine
