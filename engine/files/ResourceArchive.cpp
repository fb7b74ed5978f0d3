#include "engine/files/ResourceArchive.h"

#include <archive.h>
#include <archive_entry.h>

#include <filesystem>

namespace Engine {
namespace {

constexpr std::size_t kLargestContent = 512u << 20;  // a small archive may claim to hold a huge one

}  // namespace

std::shared_ptr<const ResourceArchive> ResourceArchive::Open(std::string_view content) {
    const std::unique_ptr<archive, int (*)(archive*)> source(archive_read_new(), archive_read_free);
    archive_read_support_format_zip(source.get());
    if (archive_read_open_memory(source.get(), content.data(), content.size()) != ARCHIVE_OK) return nullptr;

    const auto opened = std::make_shared<ResourceArchive>();
    std::size_t room = kLargestContent;
    archive_entry* entry = nullptr;
    int result = ARCHIVE_OK;
    while ((result = archive_read_next_header(source.get(), &entry)) == ARCHIVE_OK) {
        const char* path = archive_entry_pathname_utf8(entry);
        if (!path || archive_entry_filetype(entry) != AE_IFREG) continue;
        std::string file;
        char piece[65536];
        la_ssize_t size = 0;
        while ((size = archive_read_data(source.get(), piece, sizeof piece)) > 0) {
            if (static_cast<std::size_t>(size) > room) return nullptr;
            room -= static_cast<std::size_t>(size);
            file.append(piece, static_cast<std::size_t>(size));
        }
        if (size < 0) return nullptr;
        opened->files_.emplace(std::filesystem::path(path).stem(), std::move(file));
    }
    return result == ARCHIVE_EOF ? opened : nullptr;
}

const std::string* ResourceArchive::Find(std::string_view name) const {
    const auto found = files_.find(name);
    return found == files_.end() ? nullptr : &found->second;
}

}  // namespace Engine
