#include "engine/files/ResourceArchive.h"

#include <archive.h>
#include <archive_entry.h>
#include <gtest/gtest.h>

#include <vector>

namespace Engine {
namespace {

std::string Zip(const std::vector<std::pair<std::string, std::string>>& files) {
    std::string content(100000, '\0');
    std::size_t size = 0;
    archive* target = archive_write_new();
    archive_write_set_format_zip(target);
    archive_write_open_memory(target, content.data(), content.size(), &size);
    for (const auto& [path, text] : files) {
        archive_entry* entry = archive_entry_new();
        archive_entry_set_pathname(entry, path.c_str());
        archive_entry_set_filetype(entry, AE_IFREG);
        archive_entry_set_size(entry, static_cast<la_int64_t>(text.size()));
        archive_write_header(target, entry);
        archive_write_data(target, text.data(), text.size());
        archive_entry_free(entry);
    }
    archive_write_free(target);
    content.resize(size);
    return content;
}

TEST(ResourceArchive, GivesFilesByTheirNames) {
    const std::string music(70000, 'm');
    const std::string zip = Zip({{"Sounds/Background/Night.wav", music}, {"Click.wav", "c"}});
    const auto archive = ResourceArchive::Open(zip);
    ASSERT_TRUE(archive);
    ASSERT_TRUE(archive->Find("Night"));
    EXPECT_EQ(*archive->Find("Night"), music);
    EXPECT_EQ(*archive->Find("Click"), "c");
    EXPECT_EQ(archive->Find("Day"), nullptr);

    EXPECT_EQ(ResourceArchive::Open("no archive"), nullptr);
    EXPECT_EQ(ResourceArchive::Open(""), nullptr);
    EXPECT_EQ(ResourceArchive::Open(std::string_view(zip).substr(0, 200)), nullptr);
}

}  // namespace
}  // namespace Engine
