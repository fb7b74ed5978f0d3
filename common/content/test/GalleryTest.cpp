/*
 * Checks how the gallery turns the server's JSON into tags, folders, picture records and textures,
 * and what it keeps on disk between starts. The fixture serves tags, a folder and one document; a
 * tag leads to a folder, the folder to picture ids, an id to a record, and the record's sizes to
 * the file that is loaded. Tests restart the application where an answer is remembered, and count
 * requests to see whether the server was asked again.
 */
#include "common/content/media/GalleryImageProvider.h"
#include "common/content/pictures/GalleryPicture.h"
#include "common/content/test/ContentFixture.h"
#include "common/foundation/basics/Json.h"
#include "engine/base/Screen.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace Tovu::Service::Gallery {
namespace {

using Engine::Global;

class GalleryTest : public ContentTest {
protected:
    GalleryTest() {
        // The gallery gives the ids without "folder_2_" and with the slash escaped: "folder_2_a/b"
        // becomes "a%2Fb".
        server_.SetFile("/-/tags/", JsonText(Json{{"rows",
                                                   {{{"id", "folder_2_M31"}, {"key", "andromeda"}},
                                                    {{"id", "folder_2_a/b"}, {"key", "other"}}}}}));
        server_.SetFile("/-/folders/M31", R"({"rows": [{"id": "m31-1"}, {"key": 7}, {"id": "m31-2"}]})");
        server_.SetFile("/-/m31-1", JsonText(document_));
    }
    static GalleryProvider& Gallery() { return Global<GalleryProvider>(); }
    GalleryProvider::ItemPtr Picture(const std::string& id) {
        return Answer<GalleryProvider::ItemPtr>([&](auto done) { Gallery().RequestMediaData(id, nullptr, done); });
    }

    // Good entries stand next to ones to be dropped: a translation without a language, a link
    // without an address, a bare number among the links, and an attachment whose name is no size.
    Json document_ = RequireJson(R"({
        "_id": "m31-1",
        "data": {"name": "Moon", "description": "Round", "copyright": "A. Person", "auto": false,
                 "localization": [{"language": "de", "name": "Mond", "auto": true}, {"language": "", "name": "?"}],
                 "tags": "moon night",
                 "links": [{"href": "https://share", "rel": "Canonical Related"}, {"title": "no address"}, 7,
                           {"title": "A. Person", "href": "https://person", "rel": "author"}]},
        "_attachments": {"1024x768": {"content_type": "image/png"}, "640x480": {"content_type": ""},
                         "thumb": {"content_type": "application/pdf"}}})");
};

TEST_F(GalleryTest, TagsLeadToFoldersAndFoldersToPictures) {
    const auto tags = Answer<GalleryProvider::Tags>([](auto done) { Gallery().RequestGalleryTags(done); });
    EXPECT_EQ(tags, (GalleryProvider::Tags{{"andromeda", "M31"}, {"other", "a%2Fb"}}));

    GalleryImageProvider provider;
    const auto list = [&](const std::string& tag) {
        return Answer<Texts>([&](auto done) { provider.MediaListByObjectTag(tag, done); });
    };
    EXPECT_EQ(list("andromeda"), (Texts{"m31-1", "m31-2"}));
    EXPECT_EQ(list("missing"), Texts());
    EXPECT_EQ(provider.MediaListByObjectTag("andromeda").size(), 2u);

    // The next start asks whether something has changed, and shows what is there without a server.
    Restart();
    EXPECT_EQ(Answer<GalleryProvider::Tags>([](auto done) { Gallery().RequestGalleryTags(done); }), tags);
    const auto requests = server_.Requests();
    // If-None-Match makes the request conditional, so an unchanged list need not be sent again.
    EXPECT_NE(requests.back().head.find("If-None-Match"), std::string::npos);
    Restart();
    // With the server failing, the tags have to come from what an earlier start has kept.
    server_.SetTrouble(Engine::StandInServer::Trouble::Errors);
    EXPECT_EQ(Answer<GalleryProvider::Tags>([](auto done) { Gallery().RequestGalleryTags(done); }), tags);

    // What has been damaged comes anew, though the server's is the same.
    server_.SetTrouble(Engine::StandInServer::Trouble::None);
    ASSERT_TRUE(Engine::Files::Write(Gallery().ImagePath("tags"), "{"));
    // The first start after the damage yields no tags, and the second has them again. An unchanged
    // list must therefore be sent in full once the local file can't be read.
    for (const GalleryProvider::Tags& expected : {GalleryProvider::Tags(), tags}) {
        Restart();
        EXPECT_EQ(Answer<GalleryProvider::Tags>([](auto done) { Gallery().RequestGalleryTags(done); }), expected);
    }
}

TEST_F(GalleryTest, FoldersHaveNamesAndPaths) {
    // The second row has no id and makes no folder. The path is split at the slash, whereas the id
    // keeps it escaped.
    server_.SetFile("/-/folders",
                    R"({"rows": [{"id": "folder_2_a/b", "key": "01", "value": "Galaxies"}, {"key": 1}]})");
    const auto folders = Answer<GalleryProvider::Folders>([](auto done) { Gallery().RequestGalleryFolders(done); });
    ASSERT_EQ(folders.size(), 1u);
    EXPECT_EQ(folders[0].pathComponents, (Texts{"a", "b"}));
    EXPECT_EQ(folders[0].id + folders[0].sortOrderValue + folders[0].name, "a%2Fb01Galaxies");
}

TEST_F(GalleryTest, AllWhoAskForAPictureGetTheSameRecord) {
    std::vector<GalleryProvider::ItemPtr> answers;
    // Both ask before WaitFor begins, so the second joins a request that is still open: one
    // request, and one shared record, as the pointers are compared.
    for (int i = 0; i < 2; ++i) {
        Gallery().RequestMediaData("m31-1", nullptr, [&](const auto& item) { answers.push_back(item); });
    }
    WaitFor([&] { return answers.size() == 2; });
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_EQ(answers[0], answers[1]);
    EXPECT_EQ(Requests("/-/m31-1"), 1);

    const MediaItem& item = *answers[0];
    EXPECT_EQ(item.Names, (std::map<std::string, std::string>{{"de", "Mond"}, {"en", "Moon"}}));
    EXPECT_EQ(item.AutoLocalization, (std::map<std::string, bool>{{"de", true}, {"en", false}}));
    EXPECT_EQ(item.Name, "Moon");
    EXPECT_EQ(item.ShareURL, "https://share");
    // Of four links the two with an href stay. A rel may hold several words: "Canonical Related"
    // counts as related.
    ASSERT_EQ(item.Links.size(), 2u);
    EXPECT_TRUE(item.Links[0].IsRelated());
    EXPECT_TRUE(item.Links[1].IsAuthor());
    // The attachment "thumb" is no size, yet its type is still kept, hence two sizes and three
    // types.
    ASSERT_EQ(item.Sizes.size(), 2u);
    EXPECT_EQ(item.Sizes[0].x, 1024);
    EXPECT_EQ(item.Types.size(), 3u);
    EXPECT_EQ(item.Extension("1024x768") + item.Extension("640x480") + item.Extension("thumb"), ".png.jpeg");
    EXPECT_EQ(ParseTags(document_["data"], "tags"), (Texts{"moon", "night"}));
    EXPECT_EQ(ParseTags(document_["data"], "none"), Texts());
}

TEST_F(GalleryTest, APictureMayComeFromAListWithASourceOfItsOwn) {
    // The source ends with a slash and the thumbnail begins with one, yet the picture is found at
    // "/pictures/8x6", with a single slash.
    const auto item = std::make_shared<MediaItem>(MediaItem::FromEdge(
        {{"cursor", "3"},
         {"node",
          {{"id", "m13"},
           {"shareUrl", "https://share"},
           {"copyright", {{"author", "A. Writer"}}},
           {"content",
            {{"title", "Hercules"},
             {"mediaItem",
              {{"sourceUrl", Pictures()}, {"thumbnails", {"/8x6"}}, {"thumbnailContentType", "image/png"}}}}}}}}));
    EXPECT_EQ(item->Name + item->Cursor + item->Links.at(1).Title, "Hercules3A. Writer");
    server_.SetFile("/pictures/8x6", Png(8, 6), "image/png");
    GalleryImageProvider provider;
    const auto texture = Answer<std::shared_ptr<Engine::Texture>>([&](auto done) {
        provider.GetTextureByMediaId(
            "m13", true, [done](const auto&, const auto& picture) { done(picture); }, item);
    });
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->Width(), 8);
    // The record given along has everything needed, so no document is fetched.
    EXPECT_EQ(Requests("/-/"), 0);
}

TEST_F(GalleryTest, ABrokenDocumentIsAskedForAgainAfterTheNextStart) {
    server_.SetFile("/-/m31-1", R"({"_id": "m31-1", "_attachments": {}})");
    EXPECT_EQ(Picture("m31-1"), nullptr);
    EXPECT_TRUE(log_.Errors().back().starts_with("Gallery provider: can't parse folder json "));
    // The answer callback does nothing here, so Answer can end through the failure callback alone.
    EXPECT_TRUE(Answer<bool>([](auto done) {
        Gallery().RequestMediaData(
            "missing", nullptr, [](const auto&) {}, [done] { done(true); });
    }));
    server_.SetFile("/-/m31-1", JsonText(document_));
    // The good document is there already, but the failure is remembered until Restart.
    EXPECT_EQ(Picture("m31-1"), nullptr);
    Restart();
    EXPECT_NE(Picture("m31-1"), nullptr);
}

TEST_F(GalleryTest, APictureComesInTheSizeOfTheScreen) {
    Global<Engine::Screen>().Set(1080, 2400, 480, {});
    server_.SetFile("/tovu-gallery-v2/m31-1/1024x768", Png(8, 6), "image/png");
    GalleryImageProvider provider;
    const auto load = [&] {
        return Answer<std::shared_ptr<Engine::Texture>>([&](auto done) {
            provider.GetTextureByMediaId("m31-1", false, [done](const auto&, const auto& texture) { done(texture); });
        });
    };
    ASSERT_TRUE(load());
    EXPECT_EQ(load()->Width(), 8);
    // Two loads, one request: the second is served from what the first has kept.
    EXPECT_EQ(Requests("/1024x768"), 1);
    EXPECT_TRUE(provider.ImagePath("m31-1", false).ends_with("/Gallery/m31-1_1024x768.png"));
    // The thumbnail is the 640x480 attachment; its type is empty in the document and is taken as
    // JPEG.
    EXPECT_EQ(provider.ImageContentType("m31-1", true), "image/jpeg");
    // Of an earlier version.
    Engine::Files::Move(provider.ImagePath("m31-1", false), Gallery().ImagePath("m31-1") + "_1024x768");
    // The file now has its name without ".png" and is still found, so the count stays at one.
    ASSERT_TRUE(load());
    EXPECT_EQ(Requests("/1024x768"), 1);
}

TEST_F(GalleryTest, AViewShowsTheLastPictureThatItWasGiven) {
    Global<Engine::Screen>().Set(1080, 2400, 480, {});
    document_["_id"] = "m31-2";
    server_.SetFile("/-/m31-2", JsonText(document_));
    // The width tells which file arrived: 5 for the thumbnail of the first picture, 6 and 10 for
    // the thumbnail and the full size of the second.
    const std::tuple<const char*, int> files[] = {{"m31-1/640x480", 5}, {"m31-2/640x480", 6}, {"m31-2/1024x768", 10}};
    for (const auto& [name, width] : files) {
        server_.SetFile(std::string("/tovu-gallery-v2/") + name, Png(width, 4), "image/png");
    }
    Engine::SceneObject& object = Global<Engine::Scene>().Add("View");
    auto& view = object.Add<Interface::GalleryPicture>();
    view.imageSprite = &object.AddChild("Picture").Add<Interface::Sprite>();
    GalleryImageProvider provider;
    view.SetIsThumb(false);
    view.Initialize(provider, "m31-1", false);
    Frame();
    view.SetImageId("m31-2");
    EXPECT_TRUE(view.IsDummy());
    std::vector<float> widths;
    view.imageUpdated.Add([&] { widths.push_back(view.ImageSize().x); });
    // Waiting for the first picture's request too gives its late answer the chance to reach the
    // view; a 5 in widths would show that.
    WaitFor([&] { return Requests("m31-1/640x480") == 1 && widths.size() == 2; });
    Settle();
    EXPECT_EQ(widths, (std::vector<float>{6, 10})) << "the thumbnail comes first";
    view.SetIsThumb(true);
    view.SetIsThumb(false);
    WaitFor([&] { return widths.size() == 3; });
    EXPECT_EQ(widths.back(), 10);
}

TEST_F(GalleryTest, TheNearestSizeIsChosen) {
    Global<Engine::Screen>().Set(1080, 2400, 480, {});
    GalleryImageProvider provider;
    // The full picture goes by distance from the screen's width of 1080: 1024 is 56 away and 1280
    // is 200, so 1024 wins; 800 and 1360 are both 280 away, and the larger is expected. A
    // thumbnail goes by the smallest width that reaches the target: for 700, 640 is too small and
    // 1024 is taken, though 640 is nearer. Where nothing reaches it, the 640 has to do, and
    // without sizes the name is empty.
    const struct {
        std::vector<MathLib::Vector2I> sizes;
        int thumbWidth;
        const char* full;
        const char* thumb;
    } cases[] = {
        {{{640, 480}, {1280, 960}, {1024, 768}}, 1, "1024x768", "640x480"},
        {{{800, 600}, {1360, 1020}}, 1, "1360x1020", "800x600"},
        {{{640, 480}, {1280, 960}, {1024, 768}}, 700, "1024x768", "1024x768"},
        {{{640, 480}}, 700, "640x480", "640x480"},
        {{}, 1, "", ""},
    };
    for (const auto& c : cases) {
        MediaItem item;
        item.Sizes = c.sizes;
        provider.targetThumbWidth = c.thumbWidth;
        EXPECT_EQ(provider.ImageAttachment(item, false), c.full);
        EXPECT_EQ(provider.ImageAttachment(item, true), c.thumb);
    }
}

TEST_F(GalleryTest, PlaceholdersSuitTheView) {
    // The placeholder may be smaller than the view: a side of 157 still takes 142, and 158 takes
    // 210.
    const std::pair<float, const char*> cases[] = {{157, "142"}, {158, "210"}, {320, "480"}, {768, "1024"}};
    for (const auto& [side, size] : cases) {
        EXPECT_EQ(DummyPicturePath(side), std::string("Textures/Gallery/dummy_") + size);
    }
    GalleryImageProvider provider;
    EXPECT_TRUE(provider.DummyMaterial(true)->MainTexture());
    EXPECT_EQ(provider.DummyMaterial(true), provider.DummyMaterial(true));
}

}  // namespace
}  // namespace Tovu::Service::Gallery
