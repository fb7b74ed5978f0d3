/*
 * Tests the downloads of the object catalogue against a test server: the feed of changes, the
 * orbits, and questions for objects. The fixture keeps the bytes of an emptied catalogue in
 * empty_. A test calls Begin for a new database and downloader on the file at path_, runs a
 * download, and then looks at the file with Stars and at the requests with Pages. Many tests break
 * the download on purpose and check that the cursor and the rows still agree.
 */
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/services/test/ServerFixture.h"
#include "engine/files/Files.h"
#include "engine/files/test/Kill.h"
#include "sky/catalog/feeds/ChangesFeed.h"
#include "sky/catalog/feeds/SkyObjectsDataDownloader.h"
#include "sky/catalog/feeds/SkyObjectsQueries.h"
#include "sky/catalog/objects/SkyObjectsDB.h"
#include "sky/catalog/sqlite/SQLiteConnection.h"

namespace Tovu::Sky {
namespace {

namespace Files = Engine::Files;
using Engine::StandInServer;
using Trouble = StandInServer::Trouble;

constexpr const char* objectsFeed = "GetSkyObjectsChangesFeed";
constexpr int changeCount = 1200;

// The catalogue as it ships, but empty.
class FeedsTest : public ServerTest {
protected:
    FeedsTest() {
        // The answer is not needed. Asking opens the catalogue, which puts the file at path_ that
        // is emptied below.
        Engine::Global<SkyObjectsDB>().GetSkyObjectsFeedCursor();
        Reset();
        SQLite::SQLiteConnection connection(path_);
        for (const char* table : {"star", "tle", "stars_in_constellation", "deepSpace"}) {
            connection.Execute("DELETE FROM " + std::string(table));
        }
        // Deleted rows leave their pages in the file. VACUUM gives them back, which keeps empty_
        // small for the tests that write or compare it.
        connection.Execute("VACUUM");
        // Closed before the bytes are read, so that empty_ is a finished database and not one in
        // use.
        connection.Close();
        empty_ = Files::Read(path_).value();

        ServeChanges(changeCount);
        // The three other kinds are there as empty lists, because an answer that lacks some of
        // them is refused.
        Json orbits{{"satellites", {{{"id", 5}, {"elements", {{"tle1", "1"}, {"tle2", "2"}}}}}}};
        for (const char* kind : {"dwarfs", "asteroids", "comets"}) orbits[kind] = Json::array();
        server_.SetAnswer("GetTleAndQuenvar", orbits);
    }

    // Read in pages of 500.
    void ServeChanges(int count) {
        // The ids run from 1 without gaps, so after a page the cursor equals the number of stars
        // stored.
        Json edges = Json::array();
        for (int id = 1; id <= count; ++id) edges.push_back({{"node", {{"__typename", "Star"}, {"id", id}}}});
        server_.SetAnswer(objectsFeed, {{"skyObjectsChangesFeed", {{"edges", edges}}}});
    }
    // Acts like a new start of the application: the file is not replaced, so a test that wants an
    // empty one writes empty_ before this.
    void Begin() {
        Reset();
        Dispatcher::Instance();
        database_ = std::make_unique<SkyObjectsDB>(path_);
        downloader_ = std::make_shared<SkyObjectsDataDownloader>(states_, *database_);
    }
    // "saved notModified"
    std::string Update() {
        return Answer<std::string>([&](auto done) {
            downloader_->DownloadAndSaveSkyObjectsChangesFeed([done](bool saved, bool notModified) {
                done(std::string(saved ? "yes" : "no") + (notModified ? " yes" : " no"));
            });
        });
    }
    // The pages asked for, by the cursors before them.
    std::string Pages(std::size_t from = 0) const {
        // JsonText keeps the quotes, which tells a null cursor from a text. A test passes the
        // number of earlier requests to see only the later ones.
        std::string text;
        const std::vector<Json> asked = server_.Asked(objectsFeed);
        for (std::size_t i = from; i < asked.size(); ++i) text += JsonText(asked[i]["after"]) + " ";
        return text;
    }
    int Stars() const {
        // Counts through a connection of its own, so it sees what is committed to the file and not
        // what the downloader holds.
        return SQLite::SQLiteConnection(path_).ExecuteScalar<int>("SELECT count(*) FROM star").value_or(-1);
    }

    const std::string path_ = data_ / "sky_objects.sqlite";
    std::string empty_;
    // Declared before the downloader that uses it, so that it is destroyed after it.
    std::unique_ptr<SkyObjectsDB> database_;
    std::shared_ptr<SkyObjectsDataDownloader> downloader_;
};

TEST_F(FeedsTest, ReadsTheChangesPageByPage) {
    Begin();
    std::vector<int> order;
    // The second caller comes while the first download is under way. Both are answered by the same
    // one, in the order they asked, and the pages are requested once. A caller that is not served
    // by a real change is noted as negative.
    for (int caller : {1, 2}) {
        downloader_->DownloadAndSaveSkyObjectsChangesFeed([&order, caller](bool saved, bool notModified) {
            order.push_back(saved && !notModified ? caller : -caller);
        });
    }
    WaitFor([&] { return order.size() == 2; });
    EXPECT_EQ(order, (std::vector{1, 2}));
    // The third page holds the last 200 changes, and no fourth is asked for.
    EXPECT_EQ(Pages(), R"(null "500" "1000" )");
    EXPECT_EQ(Stars(), changeCount);
    EXPECT_EQ(database_->GetSkyObjectsFeedCursor(), "1200");

    auto& clock = Engine::Global<Engine::Clock>();
    // After 59 minutes the last answer still counts as fresh and no request is sent. Two minutes
    // more make 61, and one request goes out after "1200", which finds nothing new.
    clock.SetUtc(clock.Utc() + std::chrono::minutes(59));
    EXPECT_EQ(Update(), "yes yes");
    EXPECT_EQ(server_.Asked(objectsFeed).size(), 3u);
    clock.SetUtc(clock.Utc() + std::chrono::minutes(2));
    EXPECT_EQ(Update(), "yes yes");
    EXPECT_EQ(Pages(3), "\"1200\" ");
}

TEST_F(FeedsTest, GoesOnWhereItBroke) {
    for (const Trouble trouble : {Trouble::CutOff, Trouble::Errors}) {
        // The round before left a full catalogue. The empty file must be back before Begin opens
        // it.
        ASSERT_TRUE(Files::Write(path_, empty_));
        Begin();
        // One page gets through before the trouble starts, so 500 stars are stored.
        server_.SetTrouble(trouble, objectsFeed, 1);
        EXPECT_EQ(Update(), "no no");
        EXPECT_EQ(Stars(), 500);
        // Separates the requests of the second try, which must begin at "500" and not at null.
        const std::size_t before = server_.Asked(objectsFeed).size();
        server_.SetTrouble(Trouble::None, objectsFeed);
        EXPECT_EQ(Update(), "yes no");
        EXPECT_EQ(Pages(before), R"("500" "1000" )");
        EXPECT_EQ(Stars(), changeCount);
    }
}

TEST_F(FeedsTest, ADroppedChangeAtTheEndIsStillAChange) {
    Begin();
    server_.SetAnswer(objectsFeed, RequireJson(R"({"skyObjectsChangesFeed": {"edges": [
        {"node": {"__typename": "Star", "id": 1}}, {"node": {"__typename": "Dragon", "id": 2}}]}})"));
    // The unknown object is dropped, but the cursor still moves past it to "2". The request after
    // "2" brings nothing, and this empty page must not turn the result into "not modified".
    EXPECT_EQ(Update(), "yes no");
    EXPECT_EQ(Pages(), R"(null "2" )");
}

// Whatever the server claims, the callback must come and the file must stay the same byte for
// byte. This also means that opening the database in Begin writes nothing to it.
TEST_F(FeedsTest, ALyingServerChangesNothing) {
    server_.SetTrouble(Trouble::Lying);
    for (std::size_t i = 0; i < 2 * StandInServer::Lies(); ++i) {
        Begin();
        bool isOver = false;
        downloader_->DownloadAndSaveAll([&](bool, bool) { isOver = true; });
        WaitFor([&] { return isOver; });
        EXPECT_TRUE(isOver);
        EXPECT_EQ(Files::Read(path_), empty_) << i;
    }
}

TEST_F(FeedsTest, AServerThatGoesInCirclesIsLeft) {
    Begin();
    // The cursors run null, "a", "b" and would then return to "a". A total of 9 with one edge per
    // page gives no reason to stop, so the repeated cursor has to end the download.
    server_.SetAnswer(objectsFeed, [](const Json& variables) {
        const Json edge{{"cursor", variables["after"] == "a" ? "b" : "a"},
                        {"node", {{"__typename", "Star"}, {"id", 1}}}};
        return Json{{"skyObjectsChangesFeed", {{"totalCount", 9}, {"offset", 0}, {"edges", {edge}}}}};
    });
    EXPECT_EQ(Update(), "no no");
    EXPECT_EQ(Pages(), R"(null "a" "b" )");
}

// Runs the loop over pages without server or database, on three small functions. Each page has a
// new cursor and a huge total, so neither a repeated cursor nor the end of the feed stops it.
TEST_F(FeedsTest, AnEndlessFeedGoesOnNextTime) {
    Begin();
    using Changes = std::map<int, int>;
    std::string written;  // grows with each page
    ChangesFeed<Changes> feed;
    feed.download = [](const std::string& cursor, auto done) {
        done(ChangesPage<Changes>{1 << 30, 0, cursor + "x", {{1, 1}}});
    };
    feed.readCursor = [&] { return written; };
    feed.apply = [&](const Changes&, const std::string& cursor) { written = cursor; };
    const auto download = std::make_shared<SharedDownload>();
    // The first run gives up after longestRun pages and reports failure, but the pages it applied
    // are kept. The second starts from the written cursor, so its length reaches twice that.
    for (const std::size_t pages : {longestRun, 2 * longestRun}) {
        EXPECT_FALSE(Answer<bool>([&](auto done) {
            // Join is true for the caller who has to start the work. It must be true again in the
            // second round, so the first run has to release the shared download.
            if (download->Join([done](bool saved, bool) { done(saved); })) Dispatcher::Add(Follow(feed, download));
        }));
        EXPECT_EQ(written.size(), pages);
    }
}

TEST_F(FeedsTest, AFailedWriteReleasesThoseWhoWait) {
    // Without the table the page cannot be applied.
    SQLite::SQLiteConnection(path_).Execute("DROP TABLE star");
    Begin();
    EXPECT_EQ(Update(), "no no");
    // The second call would wait forever if the failed one had left its download marked as
    // running. The cursor stays empty, so the page will be asked for again.
    EXPECT_EQ(Update(), "no no");
    EXPECT_EQ(database_->GetSkyObjectsFeedCursor(), "");
}

TEST_F(FeedsTest, OrbitsComeWholeOrNotAtAll) {
    const auto update = [&] {
        return Answer<bool>(
            [&](auto done) { downloader_->DownloadAndSaveOrbits([done](bool saved, bool) { done(saved); }); });
    };
    Begin();
    // Dwarfs and comets are missing, so nothing is taken from this answer.
    server_.SetAnswer("GetTleAndQuenvar", Json{{"satellites", Json::array()}, {"asteroids", Json::array()}});
    EXPECT_FALSE(update());
    // All four lists are there now. Satellite 6 has no elements and is left out, which does not
    // spoil the rest.
    server_.SetAnswer("GetTleAndQuenvar", RequireJson(R"({"dwarfs": [], "asteroids": [], "comets": [],
        "satellites": [{"id": 5, "elements": {"tle1": "1", "tle2": "2"}}, {"id": 6}]})"));
    EXPECT_TRUE(update());
    EXPECT_EQ(SQLite::SQLiteConnection(path_).ExecuteScalar<std::string>("SELECT line2 FROM tle"), "2");
}

// The catalogue fails and the result for both is false, yet the orbits are stored. One failure
// must not hold back the other download.
TEST_F(FeedsTest, OrbitsComeAlsoWhenTheCatalogueDoesNot) {
    Begin();
    server_.SetTrouble(Trouble::Errors, objectsFeed);
    const auto update = [&] {
        return Answer<bool>([&](auto done) { downloader_->DownloadAndSaveAll([done](bool all, bool) { done(all); }); });
    };
    EXPECT_FALSE(update());
    EXPECT_EQ(SQLite::SQLiteConnection(path_).ExecuteScalar<std::string>("SELECT line2 FROM tle"), "2");
    server_.SetTrouble(Trouble::None, objectsFeed);
    EXPECT_TRUE(update());
}

TEST_F(FeedsTest, AKilledApplicationGoesOnWhereItStopped) {
    constexpr int count = 501;  // two pages: each change of a file costs a process of its own
    ServeChanges(count);
    Engine::KillBeforeEachChange(
        [&](int) {
            // Without a downloader the call only prepares one. Later calls download, then put the
            // empty file back and begin again for the next run.
            if (!downloader_) return Begin();  // in a fresh process
            Update();
            Files::Write(path_, empty_);
            Begin();
        },
        [&](int) {
            Begin();
            const std::string cursor = database_->GetSkyObjectsFeedCursor();
            // The cursor and the rows of a page must be committed together: an empty cursor goes
            // with 0 stars, "500" with 500 and "501" with 501.
            ASSERT_EQ(Stars(), std::atoi(cursor.c_str()));
            const std::size_t before = server_.Asked(objectsFeed).size();
            // Only the first word is fixed. If the application stopped after the last page was
            // stored, the second is "yes", as nothing is new.
            EXPECT_TRUE(Update().starts_with("yes"));
            EXPECT_TRUE(Pages(before).starts_with(cursor.empty() ? "null" : "\"" + cursor + "\""));
            EXPECT_EQ(Stars(), count);
            // The downloader goes before the database it uses, and the file is replaced when
            // neither is left. The empty pointer also tells the work above to begin anew.
            downloader_.reset();
            database_.reset();
            Files::Write(path_, empty_);
        });
}

TEST_F(FeedsTest, AsksForObjects) {
    Begin();
    server_.SetAnswer("GetSkyObjects", [](const Json& variables) {
        Json objects = Json::array();
        for (const Json& key : variables["connections"]) {
            objects.push_back({{"__typename", key["typename"]}, {"id", key["id"]}, {"name", JsonText(key)}});
        }
        return Json{{"skyObjects", objects}};
    });
    std::vector<SkyObjectKey> keys;
    // 250 keys are asked for in requests of 100, 100 and 50.
    for (int id = 0; id < 250; ++id) keys.emplace_back(SkyObjectType::Planet, id);
    using Found = SkyObjectsDataDownloader::Found;
    const auto get = [&] {
        // A missing answer becomes an empty list, which the checks of the size then report.
        return Answer<std::optional<Found>>([&](auto done) { downloader_->GetSkyObjects(keys, done); })
            .value_or(Found());
    };
    const Found all = get();
    ASSERT_EQ(all.size(), 250u);
    // Each object stands at the place of its key.
    for (int id = 0; id < 250; ++id) EXPECT_EQ(KeyOf(all[id].value()), SkyObjectKey(SkyObjectType::Planet, id));
    EXPECT_EQ(server_.Asked("GetSkyObjects").size(), 3u);

    // The first hundred come, the second request fails and the third is not sent: two requests on
    // top of three. The list keeps its 250 places, with empty ones from 100 on.
    server_.SetTrouble(Trouble::Errors, "GetSkyObjects", 1);
    const Found some = get();
    ASSERT_EQ(some.size(), 250u);
    EXPECT_TRUE(some[99]);
    EXPECT_FALSE(some[100]);
    EXPECT_EQ(server_.Asked("GetSkyObjects").size(), 5u);  // a server in trouble is left alone
    // No keys give an empty list, which is not a failure.
    keys.clear();
    downloader_->GetSkyObjects(keys, [](std::optional<Found> found) { EXPECT_TRUE(found && found->empty()); });

    // The server also sends Sirius for "veg", and the downloader keeps only Vega.
    server_.SetAnswer("SearchSkyObjects", RequireJson(R"({"searchSkyObjects": {"bookmark": "", "nodes": [
        {"__typename": "Star", "id": 1, "name": "Sirius"}, {"__typename": "Star", "id": 2, "name": "Vega"}]}})"));
    const auto found = Answer<std::optional<ServerObjectReader::SearchResult>>(
        [&](auto done) { downloader_->SearchSkyObjects("veg", "", done); });
    ASSERT_TRUE(found && found->SkyObjects.size() == 1);
    EXPECT_EQ(KeyOf(found->SkyObjects[0]).second, 2);
    // An empty bookmark is sent as null.
    EXPECT_EQ(JsonText(server_.Asked("SearchSkyObjects")[0]),
              R"({"key":"veg","first":25,"after":null,"langCode":"en"})");
    downloader_->SearchSkyObjects("", "", [](const auto& nothing) { EXPECT_FALSE(nothing); });

    server_.SetAnswer("GetSkyObject", RequireJson(R"({"skyObject": null})"));
    EXPECT_FALSE(Answer<std::optional<Data::AnyObject>>([&](auto done) {
        downloader_->GetSkyObject({SkyObjectType::DeepSpace, 31}, done);
    }));
    EXPECT_EQ(JsonText(server_.Asked("GetSkyObject")[0]), R"({"type":"DeepSpace","id":31})");
}

// Pins the text of each query by its hash. A single changed space gives another hash, and then the
// text is no longer the one that the server knows.
TEST(SkyObjectsQueries, AreTheTextsThatTheServerKnows) {
    using namespace SkyObjectsQueries;
    // ChangesFeed needs its namespace here, because Tovu::Sky has a template of the same name. A
    // failure prints the text itself.
    const std::pair<std::string, const char*> texts[] = {
        {SkyObjectsQueries::ChangesFeed(), "89c3ee12552877da04263d002f34c7850dd584742f0ac0d4ea0a719e12b6a946"},
        {Orbits(), "09eac3adb3469cc6e8cc693716c3b9f58b9352fb0bdd8c603e3ebc5d7b46daa8"},
        {Search(), "e3169a1473a1eed01c90e924f2463bd2d2fae6fe7368dceefdffa39938b2700e"},
        {GetOne(), "cdc4ec95bcf0dcd715f09f3a49140091b77469dca3eeba4296a8a769302382aa"},
        {GetMany(), "735b26a4690b185d3c768975961a873f819ac50127982228a9f630fe828b38bf"},
        {SatelliteFields(), "1ce108d841f541de064cf5635ee697f1c6dad802579edf978d263313612c6c93"},
    };
    for (const auto& [text, hash] : texts) EXPECT_EQ(Sha256Hash(text), hash) << text;
}

}  // namespace
}  // namespace Tovu::Sky
