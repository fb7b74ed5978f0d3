/*
 * Checks how media items are read from JSON, what happens to broken parts, and how lists of files
 * and credits are written and read back. Damage is confined as far as possible: an item without an
 * id throws, content without a required field is dropped and logged, and a broken file in a list
 * costs only that file. The cases are made by changing one field of a good sample, so each error
 * can be traced to that one change.
 */
#include "common/services/media/MediaItem.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/foundation/test/LogCapture.h"

namespace Tovu::Service::Media {
namespace {

// The width has a fraction on purpose: it is read as 640 and stored again as 640.
const Json file = RequireJson(R"({"fileName": "m42.jpg", "etag": "a1", "width": 640.9, "height": 480, "length": 90000,
                                  "contentType": "image/jpeg"})");

// Takes the node by value, so the shared samples stay as they are for the next case.
Json With(Json node, const char* key, Json value) {
    node[key] = std::move(value);
    return node;
}

Json Without(Json node, const char* key) {
    node.erase(key);
    return node;
}

TEST(MediaItem, ReadsAPicture) {
    const auto item = MediaItem<ImageContent>::Parse(RequireJson(R"({
        "id": "42", "contentLangs": ["en", 5, "de"],
        "content": {"langCode": "de", "name": "Orionnebel", "sourceUrl": "https://media/42/", "downloadUrl": "full.jpg",
                    "copyrights": [{"author": "A. Person"}, {}],
                    "thumbnails": [)" + JsonText(file) + R"(]}})"));
    EXPECT_EQ(item.Id, "42");
    EXPECT_EQ(item.CurrentLangs, (std::vector<std::string>{"en", "de"}));
    EXPECT_FALSE(item.Contents);
    ASSERT_TRUE(item.Content);
    EXPECT_EQ(item.Content->Name, "Orionnebel");
    EXPECT_EQ(item.Content->DownloadUrl, "full.jpg");
    EXPECT_EQ(item.Content->Copyrights, (std::vector<Copyright>{{"A. Person", ""}, {}}));
    const MediaFile thumbnail = item.Content->Thumbnails->at(0);
    // The file has no id of its own in the JSON; it takes that of the item.
    EXPECT_EQ(thumbnail.Id, "42");
    EXPECT_EQ(thumbnail.Width, 640);
    EXPECT_THROW(MediaItem<ImageContent>::Parse(RequireJson(R"({"id": ""})")), std::runtime_error);
}

TEST(MediaItem, LeavesOutWhatIsBroken) {
    const Json good = {{"sourceUrl", "s"}, {"httpStreamPlaylist", "p"}, {"thumbnails", Json::array({file})}};
    // A thumbnail list that is missing is accepted, but one that is there and has no entry rejects
    // the whole content. A value of the wrong type or too large, such as the text "640" or a
    // length of 1e12, is reported like a missing one.
    const struct {
        Json content;
        const char* error;  // none when the content can be used all the same
        bool isUsed;
    } cases[] = {
        {Without(good, "sourceUrl"), "Can't parse Content: SourceUrl is null", false},
        {Without(good, "httpStreamPlaylist"), "Can't parse Content: HttpStreamPlaylist is null", false},
        {With(good, "thumbnails", Json::array()), "Can't parse Content: No Thumbnail", false},
        {Without(good, "thumbnails"), nullptr, true},
        {With(good, "thumbnails", {file, With(file, "width", "640")}), "Can't parse Thumbnail: Width is null", true},
        {With(good, "thumbnails", {file, With(file, "length", 1e12)}), "Can't parse Thumbnail: Length is null", true},
        {With(good, "videos", Json::array({Without(file, "etag")})), "Can't parse Video: Etag is null", true},
        {5, "Can't parse Content: SourceUrl is null", false},
    };
    for (const auto& c : cases) {
        // Made anew for each case, so that Errors() holds the messages of this case alone.
        LogCapture log;
        const auto item = MediaItem<VideoContent>::Parse({{"id", "1"}, {"content", c.content}});
        EXPECT_EQ(item.Content.has_value(), c.isUsed) << c.content;
        EXPECT_EQ(log.Errors(), c.error ? std::vector<std::string>{c.error} : std::vector<std::string>()) << c.content;
        if (item.Content) {
            // The one video in the sample is broken, yet the list itself still has to be there.
            EXPECT_EQ(item.Content->Videos.has_value(), c.content.contains("videos"));
        }
    }
}

TEST(MediaItem, StoresItsLists) {
    const std::optional<std::vector<Copyright>> credits = {{{"A. Person", ""}, {"", "https://b"}}};
    const Json stored = MediaItemContent::ToJson(credits);
    // Empty texts are stored as null and become empty texts again when read.
    EXPECT_EQ(JsonText(stored), R"([{"author":"A. Person","url":null},{"author":null,"url":"https://b"}])");
    EXPECT_EQ(MediaItemContent::ParseCopyrights(stored), credits);

    const auto files = MediaItemContent::ParseThumbnails("42", Json::array({file}));
    const Json storedFiles = MediaItemContent::ToJson(files);
    EXPECT_EQ(storedFiles[0], With(file, "width", 640));
    // The id is not stored but given by the caller, here "43", and equality ignores it.
    const auto again = MediaItemContent::ParseThumbnails("43", storedFiles);
    EXPECT_EQ(again, files);  // whichever item they belong to
    EXPECT_EQ(again->at(0).Id, "43");

    // No list is not an empty one.
    EXPECT_EQ(JsonText(MediaItemContent::ToJson(std::optional<std::vector<Copyright>>())), "null");
    // An empty list has to stay apart from a missing one in both directions: [] against null.
    EXPECT_EQ(JsonText(MediaItemContent::ToJson(std::vector<Copyright>())), "[]");
    EXPECT_EQ(MediaItemContent::ParseCopyrights(Json::array()), std::vector<Copyright>());
    EXPECT_EQ(MediaItemContent::ParseCopyrights(Json()), std::nullopt);
}

}  // namespace
}  // namespace Tovu::Service::Media
