/*
 * Follows media from the server's answer to the finished texture: categories read in pages, items
 * kept as JSON, picture files stored with their etag, and textures shared in memory. Loads report
 * to the callback made by Collect, which fills answers_ and textures_ side by side. Tests wait for
 * a number of answers before they compare, and count the requests at the server to tell a download
 * from a file already at hand. Moving the global clock stands in for days passing.
 */
#include "common/content/media/Authorization.h"
#include "common/content/media/CacheMediaDataProvider.h"
#include "common/content/media/CachePath.h"
#include "common/content/media/MediaCategoryProvider.h"
#include "common/content/media/MediaItemDownload.h"
#include "common/content/test/ContentFixture.h"
#include "common/foundation/basics/Json.h"
#include "engine/render/Texture.h"

namespace Tovu::Service::Media {
namespace {

namespace Files = Engine::Files;
using Engine::Global;

class MediaTest : public ContentTest {
protected:
    // Collects what comes: "a.png 4x3" or "a.png none".
    LoadingArgsPtr Collect() {
        // Each call makes a new object, and that matters: the same arguments passed twice are one
        // request, two objects are two waiting parties.
        return std::make_shared<const LoadingArgs>([this](const MediaFile& file, const TexturePtr& texture) {
            // Only the width is written, so a picture of 4 by 3 gives "a.png 4". The same index in
            // answers_ and textures_ belongs to the same load.
            answers_.push_back(file.FileName + " " + (texture ? std::to_string(texture->Width()) : "none"));
            textures_.push_back(texture);
        });
    }
    // Settle comes after the count is reached, so that a surplus answer can still turn up and
    // spoil an exact comparison.
    void WaitForAnswers(std::size_t count) {
        WaitFor([&] { return answers_.size() >= count; });
        Settle();
    }
    static Json Videos(int count) {
        // Stays a JSON array even for a count of 0, which the empty page further down relies on.
        Json edges = Json::array();
        for (int i = 0; i < count; ++i) edges.push_back({{"node", {{"id", std::to_string(i)}}}});
        return {{"mediaCategory", {{"id", "films"}, {"mediaItems", {{"edges", edges}}}}}};
    }

    Texts answers_;
    std::vector<TexturePtr> textures_;
};

TEST_F(MediaTest, ACategoryIsReadPageByPageAndToldOnce) {
    server_.SetAnswer("mediaCategory", Videos(41));
    MediaCategoryProvider provider(content_, "films");
    std::vector<std::size_t> sizes;
    const auto token = provider.MediaCategoryUpdated.Subscribe(
        [&](const MediaCategory& category) { sizes.push_back(category.MediaItemsList.size()); });
    // 41 items take three requests, starting after null, "20" and "40", yet subscribers are told
    // once, with all 41.
    provider.FillAllMediaCategory();
    WaitFor([&] { return !sizes.empty(); });
    // A limited amount comes in one request, the last "null" in the list. Waiting for the first
    // result before this call keeps the order of sizes certain.
    provider.FillMediaCategory(30);
    WaitFor([&] { return sizes.size() > 1; });
    EXPECT_EQ(sizes, (std::vector<std::size_t>{41, 30}));
    Texts asked;
    for (const Json& variables : server_.Asked("mediaCategory")) asked.push_back(JsonText(variables["after"]));
    EXPECT_EQ(asked, (Texts{"null", "\"20\"", "\"40\"", "null"}));

    // A server that promises more than it has.
    server_.SetAnswer("mediaCategory", [](const Json& variables) {
        // The first page has 5 items and the later ones none, while totalCount claims 100. An
        // empty page has to end the reading, or it would go on asking for the missing 95.
        Json answer = Videos(variables["after"].is_null() ? 5 : 0);
        answer["mediaCategory"]["mediaItems"]["totalCount"] = 100;
        return answer;
    });
    provider.FillAllMediaCategory();
    WaitFor([&] { return sizes.size() > 2; });
    EXPECT_EQ(sizes.back(), 5u);
}

TEST_F(MediaTest, APictureIsAskedForOnce) {
    server_.SetAnswer("imageItem", [](const Json& variables) { return Json{{"image", {{"id", variables["id"]}}}}; });
    const auto load = [&](const std::string& id) {
        return Answer<std::string>([&](auto done) {
            MediaItemDownload::LoadMediaItem(id, content_,
                                             [done](const std::string&, const auto& item) { done(item.Id); });
        });
    };
    EXPECT_EQ(load("m42"), "m42");
    // Answered from the stored item, so the server has seen one request after two loads.
    EXPECT_EQ(load("m42"), "m42");
    EXPECT_EQ(server_.Asked("imageItem").size(), 1u);

    Files::Write(CachePath("MediaItems", "m42"), "{\"id\": ");  // as an old version may have left it
    // The broken JSON counts as not stored: the item is requested again and the file replaced,
    // which is why the load after it adds no third request.
    EXPECT_EQ(load("m42"), "m42");
    EXPECT_EQ(load("m42"), "m42");
    EXPECT_EQ(server_.Asked("imageItem").size(), 2u);

    EXPECT_EQ(load("../../settings"), "../../settings");
    // One file for m42 and one for the id with the path in it, which therefore did not lead out of
    // the folder.
    EXPECT_EQ(Files::List(CacheFolder("MediaItems")).size(), 2u);
}

TEST(CachePath, NamesFromServersStayInTheFolder) {
    const std::string folder = CacheFolder("Media");
    // Slashes, backslashes, null characters and a leading dot are escaped. Dots further in stay,
    // as in "a%5C..%5Cb", and so does a percent sign already there.
    const std::pair<std::string, std::string> cases[] = {
        {"12_M 42.v2.jpg", "12_M 42.v2.jpg"},
        {"a%2Fb", "a%2Fb"},
        {"../x", "%2E.%2Fx"},
        {"..", "%2E."},
        {"a\\..\\b", "a%5C..%5Cb"},
        {std::string("a\0b", 3), "a%00b"},
    };
    for (const auto& [name, file] : cases) EXPECT_EQ(CachePath("Media", name), folder + "/" + file);
}

TEST_F(MediaTest, AllWhoWaitForAFileGetItWithOneDownload) {
    const MediaFile file = AddPicture("a.png", 4, 3);
    MediaDataProvider provider;
    const auto args = Collect();
    provider.LoadTexture(file, Pictures(), args);
    provider.LoadTexture(file, Pictures(), args);  // the same request
    provider.LoadTexture(file, Pictures(), Collect());
    provider.LoadTexture(file, Pictures(), Collect());
    // Four calls give three answers, as the first two share their arguments.
    WaitForAnswers(3);
    EXPECT_EQ(answers_, (Texts{"a.png 4", "a.png 4", "a.png 4"}));
    // Those who wait together get the same texture object, not equal copies.
    EXPECT_EQ(textures_[0], textures_[2]);
    // Comes after the download is over and is still answered without a second request.
    provider.LoadTexture(file, Pictures(), Collect());
    WaitForAnswers(4);
    EXPECT_EQ(answers_[3], "a.png 4");
    EXPECT_EQ(Requests("a.png"), 1);
}

TEST_F(MediaTest, NamesMayBeEscapedForTheWeb) {
    MediaDataProvider provider;
    for (const auto& [file, name] : {std::pair("M 42.png", "M%2042.png"), std::pair("a/b.png", "a/b.png")}) {
        MediaFile media = AddPicture(file, 4, 3);
        // Renamed after AddPicture, so the server knows the plain name while the provider is asked
        // for the escaped one. The answer carries the name as the caller wrote it.
        media.FileName = name;
        provider.LoadTexture(media, Pictures(), Collect());
    }
    WaitForAnswers(2);
    EXPECT_EQ(answers_, (Texts{"M%2042.png 4", "a/b.png 4"}));
}

TEST_F(MediaTest, OnlyTheWantedVersionOfAFileShows) {
    MediaFile file = AddPicture("a.png", 4, 3);
    MediaDataProvider provider;
    // With true, the provider looks at what is already on the device and answers inside the call,
    // without asking the server.
    provider.LoadTexture(file, Pictures(), true, Collect());
    EXPECT_EQ(answers_, Texts{"a.png none"});  // at once
    EXPECT_EQ(Requests("a.png"), 0);

    // The server's file no longer matches the etag asked for, so the answer is no texture rather
    // than the wrong version.
    file.Etag = "\"newer\"";
    provider.LoadTexture(file, Pictures(), Collect());
    const MediaFile missing{"7", "missing.png", "\"1\"", 1, 1, 1, "image/png"};
    provider.LoadTexture(missing, Pictures(), Collect());
    // Nobody wants this one any more when its turn comes.
    provider.LoadTexture(AddPicture("b.png", 5, 5), Pictures(),
                         std::make_shared<const LoadingArgs>(LoadingArgs{
                             .Completion = [&](const auto&, const auto&) { answers_.push_back("unwanted"); },
                             .Assurance = [](const MediaFile&) { return false; }}));
    // Queued behind the unwanted load to show that skipping one does not hold up the next. The
    // skipped load makes no request and gets no Completion, hence four answers.
    provider.LoadTexture(AddPicture("c.png", 6, 6), Pictures(), Collect());
    WaitForAnswers(4);
    EXPECT_EQ(answers_, (Texts{"a.png none", "a.png none", "missing.png none", "c.png 6"}));
    EXPECT_EQ(Requests("b.png"), 0);
}

TEST_F(MediaTest, FilesThatNobodyLooksAtGoAfterAMonth) {
    const MediaFile file = AddPicture("a.png", 4, 3);
    const MediaFile other = AddPicture("b.png", 4, 3);
    MediaDataProvider provider;
    for (const MediaFile& each : {file, other}) provider.LoadTexture(each, Pictures(), Collect());
    WaitForAnswers(2);
    auto& clock = Global<Engine::Clock>();
    clock.SetUtc(clock.Utc() + std::chrono::days(20));
    // Using a.png on day 20 renews its time. On day 30 it has been idle for 10 days and b.png for
    // 30, so b.png goes together with its etag file.
    provider.LoadTexture(file, Pictures(), Collect());
    WaitForAnswers(3);
    clock.SetUtc(clock.Utc() + std::chrono::days(10));
    provider.ClearOldData();
    EXPECT_EQ(Files::List(provider.DataFolderPath()),
              (Texts{provider.DataFolderPath() + "/7_a.png", provider.DataFolderPath() + "/7_a.png.etag"}));
}

TEST_F(MediaTest, FilmsNeedASignature) {
    // Without a key the result is empty, not the bare address.
    EXPECT_EQ(Authorization::AuthorizingAccessToVideos("https://film"), "");
    SetOptions({{"galleryAuthKey", "secret"}});
    // A fixed time makes the whole address comparable: 1700000000 seconds appear as 1700000000000
    // milliseconds.
    Global<Engine::Clock>().SetUtc(Engine::Clock::TimePoint(std::chrono::seconds(1700000000)));
    EXPECT_EQ(Authorization::AuthorizingAccessToVideos("https://film"),
              "https://film?timestamp=1700000000000&token=b21c9cdebed1b892a063e392dd4185b6");
}

TEST_F(MediaTest, TexturesAreSharedAndKeptForTheNextOne) {
    const MediaFile file = AddPicture("a.png", 4, 3);
    CacheMediaDataProvider provider;
    provider.LoadTexture(file, Pictures(), Collect());
    WaitForAnswers(1);
    // Gives up the last use, but the cache holds on to the texture for the next load.
    provider.Unload(textures_[0]);
    EXPECT_TRUE(provider.CanFastLoad(file, Pictures()));
    provider.LoadTexture(file, Pictures(), Collect());
    // No waiting before this check, so the answer must have come within LoadTexture.
    ASSERT_EQ(answers_.size(), 2u);  // at once
    EXPECT_EQ(textures_[0], textures_[1]);
    // The base address is part of what identifies a texture, not just the file.
    EXPECT_FALSE(provider.CanFastLoad(file, "http://elsewhere/"));
}

// Both are on their way before the first has come.
TEST_F(MediaTest, TwoLoadsOfAFileOnThisDeviceGiveOneTexture) {
    const MediaFile file = AddPicture("a.png", 4, 3);
    {
        // This provider leaves the file on the device and is gone before the second one starts,
        // which so has the file but no texture in memory.
        MediaDataProvider first;
        first.LoadTexture(file, Pictures(), Collect());
        WaitForAnswers(1);
    }
    CacheMediaDataProvider provider;
    provider.LoadTexture(file, Pictures(), Collect());
    provider.LoadTexture(file, Pictures(), Collect());
    WaitForAnswers(3);
    // The second load has to join the first while that is still reading; otherwise two textures of
    // one file would be about.
    EXPECT_EQ(textures_[1], textures_[2]);
}

TEST_F(MediaTest, OnlySoManyUnusedTexturesStay) {
    CacheMediaDataProvider provider;
    provider.cacheSize = 2;
    std::vector<MediaFile> files;
    for (int i = 0; i < 4; ++i) {
        files.push_back(AddPicture(std::to_string(i) + ".png", 4, 3));
        provider.LoadTexture(files.back(), Pictures(), Collect());
    }
    WaitForAnswers(4);
    // Relies on answers coming in the order of the requests, so that textures_[i] belongs to
    // files[i].
    for (int i = 0; i < 3; ++i) provider.Unload(textures_[static_cast<std::size_t>(i)]);
    // Must change nothing: texture 2 may neither take up two places among the unused nor push
    // another out. Of 0, 1 and 2 two stay, and 3 is still in use, which makes three.
    provider.Unload(textures_[2]);  // once too often
    const auto isThere = [&](const MediaFile& file) { return provider.CanFastLoad(file, Pictures()); };
    EXPECT_EQ(std::ranges::count_if(files, isThere), 3);  // two without users, and the last one
    EXPECT_TRUE(isThere(files[2]));
    EXPECT_TRUE(isThere(files[3]));
}

}  // namespace
}  // namespace Tovu::Service::Media
