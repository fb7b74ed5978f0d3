#pragma once

#include <archive.h>
#include <archive_entry.h>
#include <gtest/gtest.h>
#include <locale.h>

#include <string>
#include <utility>
#include <vector>

namespace Tovu {

// An archive of these names and contents: a ZIP file, or one gzip-compressed file.
//
// Stored without compression, so that a test can find and damage the content.
inline void Pack(const std::string& file, const std::vector<std::pair<std::string, std::string>>& entries,
                 bool isZip = true) {
    const locale_t utf8 = newlocale(LC_CTYPE_MASK, "C.UTF-8", locale_t());
    const locale_t previous = uselocale(utf8);
    archive* target = archive_write_new();
    if (isZip) {
        archive_write_set_format_zip(target);
        archive_write_set_options(target, "zip:compression=store,zip:hdrcharset=UTF-8");
    } else {
        archive_write_set_format_raw(target);
        archive_write_add_filter_gzip(target);
    }
    ASSERT_EQ(archive_write_open_filename(target, file.c_str()), ARCHIVE_OK);
    for (const auto& [name, content] : entries) {
        archive_entry* entry = archive_entry_new();
        archive_entry_set_pathname_utf8(entry, name.c_str());
        archive_entry_set_filetype(entry, name.ends_with('/') ? AE_IFDIR : AE_IFREG);
        archive_entry_set_perm(entry, 0644);
        archive_entry_set_size(entry, static_cast<la_int64_t>(content.size()));
        archive_write_header(target, entry);
        archive_write_data(target, content.data(), content.size());
        archive_entry_free(entry);
    }
    archive_write_free(target);
    uselocale(previous);
    freelocale(utf8);
}

}  // namespace Tovu
