/*
 * Packs two files and opens the result whole, cut short and replaced by other text, to see that
 * Open gives all files or null.
 */
#include "engine/files/ResourceArchive.h"

#include <gtest/gtest.h>

#include <vector>

namespace Engine {
namespace {

TEST(ResourceArchive, GivesFilesByTheirNames) {
    // Longer than the 65536 bytes Open reads at once, so the content is joined from two pieces.
    const std::string music(70000, 'm');
    const std::string zip = ResourceArchive::Pack({{"Sounds/Background/Night.wav", music}, {"Click.wav", "c"}});
    const auto archive = ResourceArchive::Open(zip);
    ASSERT_TRUE(archive);
    ASSERT_TRUE(archive->Find("Night"));
    EXPECT_EQ(*archive->Find("Night"), music);
    EXPECT_EQ(*archive->Find("Click"), "c");
    EXPECT_EQ(archive->Find("Day"), nullptr);

    EXPECT_EQ(ResourceArchive::Open("no archive"), nullptr);
    EXPECT_EQ(ResourceArchive::Open(""), nullptr);
    EXPECT_EQ(ResourceArchive::Open(std::string_view(zip).substr(0, 200)), nullptr);
    // Click.wav sorts first and is packed first, so the cut falls into the second file's header.
    EXPECT_EQ(ResourceArchive::Open(std::string_view(zip).substr(0, zip.find("Night"))), nullptr)
        << "one file is whole";
}

}  // namespace
}  // namespace Engine
