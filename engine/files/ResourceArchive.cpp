/*
 * Unpacks a ZIP held in memory into a map from file stem to content, and packs such a ZIP from a
 * map of files, both through libarchive. Open walks the entries in order and gives the map only
 * when it has reached the archive's proper end; whatever goes wrong on the way discards what was
 * unpacked so far. Find is then a plain lookup in that finished map.
 */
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
    // One allowance for the sum of the files, not for each: it shrinks with every piece unpacked,
    // before the piece is kept, so memory stays bounded whatever sizes the headers claim.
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
        // The first file of a stem stays: after "a/Night.wav", a later "b/Night.ogg" is dropped by
        // emplace.
        opened->files_.emplace(std::filesystem::path(path).stem(), std::move(file));
    }
    return result == ARCHIVE_EOF ? opened : nullptr;
}

std::string ResourceArchive::Pack(const std::map<std::string, std::string>& files) {
    std::size_t room = 1024;
    // The buffer cannot grow while libarchive writes into it, so it is measured generously
    // beforehand. A name counts twice because a ZIP repeats it in its directory at the end. A
    // content of 70000 bytes under a name of 27 gets 70000 + 70 + 54 + 1024 = 71148.
    for (const auto& [name, content] : files) room += content.size() + content.size() / 1000 + 2 * name.size() + 1024;
    std::string packed(room, '\0');
    std::size_t used = 0;
    const std::unique_ptr<archive, int (*)(archive*)> target(archive_write_new(), archive_write_free);
    archive_write_set_format_zip(target.get());
    archive_write_set_bytes_in_last_block(target.get(), 1);
    archive_write_open_memory(target.get(), packed.data(), packed.size(), &used);
    for (const auto& [name, content] : files) {
        const std::unique_ptr<archive_entry, void (*)(archive_entry*)> entry(archive_entry_new(), archive_entry_free);
        archive_entry_set_pathname(entry.get(), name.c_str());
        archive_entry_set_filetype(entry.get(), AE_IFREG);
        archive_entry_set_perm(entry.get(), 0644);
        archive_entry_set_size(entry.get(), static_cast<la_int64_t>(content.size()));
        archive_write_header(target.get(), entry.get());
        archive_write_data(target.get(), content.data(), content.size());
    }
    // Closing writes the ZIP's directory; only then is the used size final and the buffer ready to
    // be cut.
    archive_write_close(target.get());
    packed.resize(used);
    return packed;
}

const std::string* ResourceArchive::Find(std::string_view name) const {
    const auto found = files_.find(name);
    return found == files_.end() ? nullptr : &found->second;
}

}  // namespace Engine
