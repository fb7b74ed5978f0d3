/*
 * Stores answers about pictures in a MediaDB and reads them back by object or event and language.
 * UpdateMedia takes the whole answer for one language and tells whether it changed anything, and
 * GetMedia fills gaps with English pictures. Which pictures belong to an object is shared by the
 * languages, while their texts are kept for each language, so an update in one language can change
 * what another one shows. Some tests open the same file through a second connection to damage it,
 * to count its rows or to make a write fail.
 */
#include "sky/catalog/objects/MediaDB.h"

#include <gtest/gtest.h>

#include "common/foundation/test/LogCapture.h"
#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Sky {
namespace {

using Image = MediaDB::Image;
using Media = MediaDB::Images<SkyObjectMediaType>;
using enum SkyObjectMediaType;

class MediaTest : public testing::Test {
protected:
    // The member "media" already exists when this body sets the folder, so the tests depend on
    // MediaDB looking for its file only when it is first used.
    MediaTest() { Engine::Global<Engine::Folders>().KeepAllIn(folder.Path()); }
    ~MediaTest() override { Engine::ResetGlobals(); }

    // Equal arguments give equal pictures, so tests can compare whole answers. The id also serves
    // as that of the only thumbnail.
    static Image Picture(const char* id, const char* language, const char* name = "") {
        Image image{.Id = id, .Content = Service::Media::ImageContent()};
        image.Content->LangCode = language;
        image.Content->Name = name;
        image.Content->SourceUrl = "https://media/";
        image.Content->Copyrights = std::vector<Service::Media::Copyright>{{"A. Person", ""}};
        image.Content->Thumbnails = {{id, "small.jpg", "a1", 640, 480, 9000, "image/jpeg"}};
        return image;
    }

    // The file and its tables have to exist, so a test stores something in "media" before it calls
    // this.
    void Execute(const char* sql) { SQLite::SQLiteConnection(folder / "media.sqlite").Execute(sql); }

    const SkyObjectKey moon{SkyObjectType::Planet, 31};
    Engine::TemporaryFolder folder;
    LogCapture log;
    MediaDB media;
};

TEST_F(MediaTest, AnswersInTheLanguageOrInEnglish) {
    EXPECT_TRUE(media.GetMedia(moon, "de").empty());
    const Media german = {{Gallery, {Picture("1", "de", "Mond")}}};
    const Media english = {{Gallery, {Picture("1", "en", "Moon"), Picture("2", "en", "Crater")}}, {InfoCard, {}}};
    const Media french = {{Gallery, {Picture("1", "en", "Moon"), Picture("2", "en"), Picture("3", "fr", "Lune")}}};
    media.UpdateMedia(moon, "de", german);
    media.UpdateMedia(moon, "en", english);
    media.UpdateMedia(moon, "fr", french);

    // The German answer had only picture 1. Picture 2 was added by the English one and appears in
    // English, while picture 3 has only a French text and is left out. InfoCard came without
    // pictures and is no entry in the result.
    const Media inGerman = media.GetMedia(moon, "de");
    ASSERT_EQ(inGerman.size(), 1u);
    const std::vector<Image>& pictures = inGerman.at(Gallery);
    ASSERT_EQ(pictures.size(), 2u);
    EXPECT_EQ(pictures[0], Picture("1", "de", "Mond"));
    EXPECT_EQ(pictures[1].Content->LangCode, "en");
    EXPECT_EQ(media.GetMedia(moon, "fr").at(Gallery).size(), 3u);
    EXPECT_TRUE(media.GetMedia(moon, "").empty());
    // The number alone does not name an object: the star 31 has nothing to do with the planet 31.
    EXPECT_TRUE(media.GetMedia({SkyObjectType::Star, 31}, "de").empty());
    media.UpdateMedia(moon, "ru", {{Gallery, {Picture("1", "ru", "Луна")}}});
    EXPECT_EQ(media.GetMedia(moon, "ru").at(Gallery).at(0).Content->Name, "Луна");
}

TEST_F(MediaTest, KnowsWhatAnAnswerChanges) {
    Media answer = {{InfoCard, {Picture("1", "en")}}, {Gallery, {Picture("1", "en"), Picture("2", "en")}}};
    EXPECT_TRUE(media.UpdateMedia(moon, "en", answer));
    EXPECT_EQ(media.GetMedia(moon, "en"), answer);
    EXPECT_FALSE(media.UpdateMedia(moon, "en", answer));

    // One thing changes at a time: a text, then a picture fewer, then a whole kind of media gone.
    // Each has to be noticed, though the last two only take something away.
    answer[Gallery][1].Content->Description = "new";
    EXPECT_TRUE(media.UpdateMedia(moon, "en", answer));
    answer[Gallery].pop_back();
    EXPECT_TRUE(media.UpdateMedia(moon, "en", answer));
    EXPECT_EQ(media.GetMedia(moon, "en"), answer);
    answer.erase(InfoCard);
    EXPECT_TRUE(media.UpdateMedia(moon, "en", answer));
    EXPECT_EQ(media.GetMedia(moon, "en"), answer);
    EXPECT_FALSE(media.UpdateMedia(moon, "", {}));
}

TEST_F(MediaTest, ABrokenListOfFilesHeals) {
    const Media answer = {{InfoCard, {Picture("1", "en")}}};
    media.UpdateMedia(moon, "en", answer);
    // The three texts are an empty list, an entry with a number where text belongs, and no JSON at
    // all. The picture is still returned, without thumbnails, and storing the same answer again
    // counts as a change because it repairs the row.
    for (const char* broken : {"[]", R"([{"etag": 5}])", "no list"}) {
        Execute(("UPDATE image SET thumbnails = '" + std::string(broken) + "'").c_str());
        EXPECT_FALSE(media.GetMedia(moon, "en").at(InfoCard)[0].Content->Thumbnails) << broken;
        EXPECT_TRUE(media.UpdateMedia(moon, "en", answer)) << broken;
        EXPECT_EQ(media.GetMedia(moon, "en"), answer) << broken;
    }
}

TEST_F(MediaTest, APictureWithoutALanguageIsKeptOnce) {
    // If a missing language were not recognised as the same one, the second pass would leave a
    // second row.
    for (int i = 0; i < 2; ++i) media.UpdateMedia(moon, "de", {{InfoCard, {Picture("1", "", "Moon")}}});
    EXPECT_EQ(media.GetMedia(moon, "de").at(InfoCard).at(0).Content->Name, "Moon");
    EXPECT_EQ(SQLite::SQLiteConnection(folder / "media.sqlite").ExecuteScalar<int>("SELECT count(*) FROM image"), 1);
}

TEST_F(MediaTest, AnAnswerThatFailsChangesNothing) {
    const Media before = {{InfoCard, {Picture("1", "en")}}};
    media.UpdateMedia(moon, "en", before);
    // Replacing picture 1 by picture 2 needs a DELETE, which this trigger refuses. Whatever the
    // update wrote before it must be undone, so the old answer is read back unchanged.
    Execute("CREATE TRIGGER full BEFORE DELETE ON object_media BEGIN SELECT RAISE(ABORT, 'full'); END");
    EXPECT_THROW(media.UpdateMedia(moon, "en", {{Hint, {Picture("2", "en")}}}), SQLite::SQLiteError);
    EXPECT_EQ(media.GetMedia(moon, "en"), before);
}

TEST_F(MediaTest, EventsHavePicturesToo) {
    const MediaDB::Images<CalendarEventMediaType> answer = {{CalendarEventMediaType::Scheme, {Picture("1", "en")}}};
    EXPECT_TRUE(media.UpdateMedia("eclipse", "en", answer));
    EXPECT_EQ(media.GetMedia("eclipse", "de"), answer);
    // The German answer is empty and clears the list of the event, so the English pictures are
    // gone as well.
    EXPECT_TRUE(media.UpdateMedia("eclipse", "de", {}));
    EXPECT_TRUE(media.GetMedia("eclipse", "en").empty());
    EXPECT_FALSE(media.UpdateMedia("", "en", answer));
}

}  // namespace
}  // namespace Tovu::Sky
