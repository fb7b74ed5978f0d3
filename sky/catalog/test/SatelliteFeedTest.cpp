/*
 * Follows satellite data from the text of a request through parsing, the file cache and the
 * loader's merging, against a local server with prepared answers. The calls are asynchronous:
 * Answer passes a callback named done and returns what it is given, while WaitFor and Frame let
 * time pass. The loader works on states_ and one shared map of satellites, so what an earlier call
 * brought decides what a later search reports as new. The last test stands apart and pins down the
 * byte format of JsonBytes.
 */
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/services/test/ServerFixture.h"
#include "engine/files/Files.h"
#include "sky/catalog/feeds/JsonBytes.h"
#include "sky/catalog/feeds/SatelliteLoader.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/test/PlannerSky.h"

namespace Tovu::Sky {
namespace {

namespace Files = Engine::Files;
using Engine::StandInServer;
using Satellites::Request;
using SatelliteList = std::vector<std::shared_ptr<Satellite>>;

// The space station under another number.
Json Node(int id, const std::string& name = "Station") {
    // The orbit lines stay the same for any id, so a satellite's number has to come from the node
    // and not from its lines. Both numbers are sent as text.
    return {{"__typename", "Satellite"},
            {"id", std::to_string(id)},
            {"name", name},
            {"noradId", std::to_string(id)},
            {"elements",
             {{"tle1", "1 25544U 98067A   14020.93268519  .00009878  00000-0  18200-3 0  5082"},
              {"tle2", "2 25544  51.6498 109.4756 0003572  55.9686 274.8005 15.49815350868473"}}}};
}

// Sets up a loader with the Earth as parent and an empty map, and registers records_ globally,
// where the parsed pages leave their records.
class SatelliteFeedTest : public ServerTest {
protected:
    SatelliteFeedTest() {
        Initializer::ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(records_);
        loader_->SetParentObject(sky_.earth);
        loader_->SetSatellites(std::make_shared<SkyObjectMap>());
    }
    Request Ask() const { return Request(states_, sky_.earth, 10); }
    std::string CachePath(const std::string& file) const {
        return Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), "satellites_v2/" + file);
    }
    // The names of what a page of a search brought.
    std::string Search(const std::string& key) {
        // Gives the ids in the order they came, each followed by a space: "3 4 " is a page with
        // two new satellites. A page without new ones gives an empty string.
        return Answer<std::string>([&](auto done) {
            loader_->Search(key, [done](const auto&, const auto&, const SatelliteList& found) {
                std::string names;
                for (const auto& satellite : found) names += std::to_string(satellite->id) + " ";
                done(names);
            });
        });
    }

    PlannerSky sky_;
    std::shared_ptr<SkyObjectsDataProvider> records_ = std::make_shared<SkyObjectsDataProvider>();
    std::shared_ptr<Satellites::SatelliteLoader> loader_ = std::make_shared<Satellites::SatelliteLoader>(states_);
};

TEST_F(SatelliteFeedTest, TheServerKnowsTheQuestions) {
    // Each hash is taken over the exact text of the question, so even a moved space or a reordered
    // field fails here. Two questions in one request make another text with its own hash.
    const std::pair<Request, const char*> questions[] = {
        {Ask().Satellite(25, {}), "d6c5cb9a57d62cf53d76dc66984cf4e66e9b1559a8f4beae5c62fb29dd6fad59"},
        {Ask().Satellites({25}, {}), "65f4a79acf3e6b9be9ffe5094e6507970994747e7da21f03358785a4c82f16fc"},
        {Ask().Categories({}), "f5db1ae4b18a8f9f945cba876279d1e25c93ab3e597f4c8add1414760943bb7d"},
        {Ask().CategorySatellites("a", "", {}), "22a80707c656a192a0efcf5ae77aef6af99c3f7df83296fbc09f4744050c291d"},
        {Ask().Search("a", "", {}), "2f79687a733f88445414239376b798f6fca31a720fd1cd89af245b3ebd5f4b27"},
        {Ask().Categories({}).Satellite(25, {}), "9b657e6085b39a7094699ccb8d9df586985bb5083347ff173d7c988619ed95d6"},
    };
    for (const auto& [question, hash] : questions) EXPECT_EQ(Sha256Hash(question.Schema()), hash) << question.Schema();
}

TEST_F(SatelliteFeedTest, APageCountsWhatItCannotUse) {
    // The edge in the middle holds a Star. It is counted as invalid and does not spoil the page,
    // whose cursor is still that of the last edge.
    Json edges{{{"cursor", "a"}, {"node", Node(5)}},
               {{"cursor", "b"}, {"node", {{"__typename", "Star"}, {"id", 1}}}},
               {{"cursor", "c"}, {"node", Node(123456)}}};
    server_.SetAnswer(
        "satelliteRequest",
        {{"satelliteCategory",
          {{"content", {{"name", "Stations"}}}, {"satellites", {{"totalCount", 10}, {"edges", edges}}}}}});
    const auto load = [&](const std::string& id, Request::Cache cache) {
        return Answer<std::shared_ptr<Satellites::Category>>([&](auto done) {
            Ask().CategorySatellites(id, "", [done](auto category, const auto&) { done(category); }).Post(cache);
        });
    };
    const auto category = load("stations", Request::Cache::Save);
    EXPECT_EQ(category->Name, "Stations");
    EXPECT_EQ(category->Count(), 2);
    EXPECT_EQ(category->TotalCount, 10);
    EXPECT_EQ(category->InvalidCount, 1);
    EXPECT_EQ(category->Cursor, "c");
    // Parsing a page also leaves each satellite's record with the provider. A number of six digits
    // would not fit the five places it has in an orbit line.
    EXPECT_TRUE(records_->Get<Data::Satellite>(123456));

    int local = 0;
    // Local answers from the saved page before it returns, which is why the next line can check
    // the result without waiting.
    Ask().CategorySatellites("stations", "", [&](const auto& cached, const auto&) { local = cached->Count(); }).Local();
    EXPECT_EQ(local, 2);
    // These ids still get their answers but leave no file of their own: the page of "stations"
    // stays the only one in the cache folder.
    for (const char* outside : {"../secret", "a/b", "..", "list.json", ""}) load(outside, Request::Cache::Save);
    EXPECT_EQ(Files::List(data_.Path(), "*secret*", Files::Depth::AllFolders).size(), 0u);
    EXPECT_EQ(Files::List(CachePath(""), "*", Files::Depth::AllFolders).size(), 1u);
}

TEST_F(SatelliteFeedTest, CategoriesComeFromTheCacheFirst) {
    // The entry without an id is left out and counted in its parent "m". "b" has nothing but its
    // id.
    server_.SetAnswer("satelliteRequest", RequireJson(R"({"satelliteMasterCategories": [{"id": "m", "categories": [
        {"id": "a", "content": {"name": "A"}, "satellites": {"totalCount": 3}}, {"name": "nobody"}, {"id": "b"}]}]})"));
    int updates = 0;
    const Engine::Subscription updated = loader_->CategoriesUpdated.Subscribe([&](const auto&) { ++updates; });
    loader_->LoadCategories();
    // Nothing is cached yet, so the first update has to wait for the server. The later counts are
    // checked directly after the call, before a new answer could add to them.
    EXPECT_EQ(updates, 0);
    WaitFor([&] { return updates == 1; });
    ASSERT_TRUE(loader_->Category("a") && loader_->Category("m"));
    EXPECT_EQ(loader_->Category("a")->TotalCount, 3);
    EXPECT_EQ(loader_->Category("m")->InvalidCount, 1);
    EXPECT_FALSE(loader_->Category("c"));
    loader_->LoadCategories();
    EXPECT_EQ(updates, 2);
    // An array is not what the loader saves here. Such a cache file must bring no update.
    Files::Write(CachePath("Categories.json"), "[]");
    loader_->LoadCategories();
    EXPECT_EQ(updates, 2);
}

TEST_F(SatelliteFeedTest, ACategoryGrowsPageByPage) {
    Json edges = Json::array();
    for (int id = 1; id <= 5; ++id) edges.push_back({{"node", Node(id)}});
    // Five satellites in pages of three: the first load brings 3, the second the other 2, and the
    // third finds the category complete and asks nothing.
    server_.SetPageSize(3);
    server_.SetAnswer("satelliteRequest", {{"satelliteCategory", {{"satellites", {{"edges", edges}}}}}});
    const auto category = std::make_shared<Satellites::Category>("all");
    const auto load = [&] {
        return Answer<int>(
            [&](auto done) { loader_->LoadCategory(category, [done](const auto& loaded) { done(loaded->Count()); }); });
    };
    EXPECT_EQ(load(), 3);
    EXPECT_EQ(load(), 5);
    EXPECT_TRUE(category->IsLoaded());
    EXPECT_EQ(load(), 5);
    EXPECT_EQ(server_.Asked("satelliteRequest").size(), 2u);
    // The category and the loader's map share one object per satellite, so a change to it shows in
    // both.
    EXPECT_EQ(category->Satellite(4), loader_->Satellites()->at(4));
}

TEST_F(SatelliteFeedTest, ASearchSkipsPagesOfKnownSatellites) {
    Json nodes = Json::array();
    for (int id = 1; id <= 5; ++id) nodes.push_back(Node(id));
    server_.SetPageSize(2);
    server_.SetAnswer("satelliteRequest", {{"searchSatellite", {{"bookmark", nullptr}, {"satellites", nodes}}}});
    // Satellite 1 is known before the search starts, which is why the first page, 1 and 2, reports
    // only 2.
    const auto known = loader_->MergeSatellite(std::make_shared<Satellite>(
        Satellites::RawData{1, 1, "", Node(1)["elements"]["tle1"], Node(1)["elements"]["tle2"]}, "Old", sky_.earth,
        10));
    const auto second = Answer<std::shared_ptr<Satellite>>([&](auto done) { loader_->LoadSatellite(2, done); });
    EXPECT_FALSE(second);  // this server has no answer to that

    EXPECT_EQ(Search("station"), "2 ");
    EXPECT_EQ(Search("station"), "3 4 ");
    EXPECT_EQ(Search("station"), "5 ");
    // The page with 5 does not end the search. It takes one more request, which brings nothing.
    EXPECT_FALSE(loader_->IsSearchEnded());
    EXPECT_EQ(Search("station"), "");
    EXPECT_TRUE(loader_->IsSearchEnded());
    EXPECT_EQ(Search("Station"), "");  // all of its pages, one after the other
    // One request for the single satellite and four for each search. The second search finds every
    // satellite known and runs through its pages within one call.
    EXPECT_EQ(server_.Asked("satelliteRequest").size(), 1 + 4 + 4u);

    // The search brought satellite 1 again, yet the map keeps the object merged first, so pointers
    // held elsewhere stay valid.
    EXPECT_EQ(loader_->Satellites()->at(1), known);
    EXPECT_EQ(Node(5)["elements"]["tle2"], loader_->RawData(5)->Tle2);
    EXPECT_FALSE(loader_->RawData(6));

    bool isAnswered = false;
    loader_->Search("other", [&](const auto&...) { isAnswered = true; });
    loader_->CancelSearch();
    const std::size_t asked = server_.Requests().size();
    // The request still reaches the server after the cancel. The frames that follow give its
    // answer time to arrive, and the callback must stay silent.
    WaitFor([&] { return server_.Requests().size() > asked; });
    for (int i = 0; i < 50; ++i) Frame();
    EXPECT_FALSE(isAnswered);
}

TEST_F(SatelliteFeedTest, ALateAnswerTakesNothingFromTheNextSearch) {
    server_.SetAnswer("satelliteRequest",
                      {{"searchSatellite", {{"bookmark", nullptr}, {"satellites", {Node(1), Node(2)}}}}});
    server_.SetTrouble(StandInServer::Trouble::Hanging);
    bool isLate = false;
    // This search hangs while the next one, for the same text, replaces it.
    loader_->Search("station", [&](const auto&...) { isLate = true; });
    const int found = Answer<int>([&](auto done) {
        loader_->Search("station", [done](const auto&, const auto&, const SatelliteList& satellites) {
            done(static_cast<int>(satellites.size()));
        });
        // The server recovers only when both searches are under way, so the old answer can arrive
        // beside the new one.
        server_.SetTrouble(StandInServer::Trouble::None);
    });
    // Had the late answer put its satellites into the map, the second search would have found both
    // known and reported 0.
    EXPECT_EQ(found, 2);
    for (int i = 0; i < 50; ++i) Frame();
    EXPECT_FALSE(loader_->IsSearchEnded());
    EXPECT_FALSE(isLate);
}

TEST_F(SatelliteFeedTest, NobodyWaitsForAServerOutOfReach) {
    server_.SetAnswer("satelliteRequest", RequireJson(R"({"satelliteMasterCategories": [{"id": "a"}]})"));
    loader_->LoadCategories();
    WaitFor([&] { return loader_->Category("a") != nullptr; });
    // From here on no server is reached. Each callback must run all the same, or Answer would wait
    // in vain: the search ends empty, the satellite is null, and the category comes back as the
    // very object passed in.
    states_.url = "http://127.0.0.1:1";
    loader_->LoadCategories();
    EXPECT_EQ(Search("station"), "");
    EXPECT_TRUE(loader_->IsSearchEnded());
    EXPECT_FALSE(Answer<std::shared_ptr<Satellite>>([&](auto done) { loader_->LoadSatellite(2, done); }));
    const auto stations = std::make_shared<Satellites::Category>("stations");
    const auto asked =
        Answer<std::shared_ptr<Satellites::Category>>([&](auto done) { loader_->LoadCategory(stations, done); });
    EXPECT_EQ(asked, stations);
    EXPECT_TRUE(loader_->Category("a")) << "what is known still holds";
}

TEST_F(SatelliteFeedTest, APageThatCameTwiceCountsOnce) {
    // The outer braces make an array because the items are objects and not pairs of a name and a
    // value.
    const Json edges{{{"node", Node(1)}}, {{"node", nullptr}}, {{"node", Node(3)}}};
    server_.SetAnswer("satelliteRequest", {{"satelliteCategory", {{"satellites", {{"edges", edges}}}}}});
    const auto category = std::make_shared<Satellites::Category>("all");
    int answers = 0;
    // Both calls go out before either is answered, so both ask for the same first page. Its
    // satellites 1 and 3 must count once, and the null node not at all.
    for (int i = 0; i < 2; ++i) loader_->LoadCategory(category, [&](const auto&) { ++answers; });
    WaitFor([&] { return answers == 2; });
    EXPECT_EQ(category->Count(), 2);
    EXPECT_TRUE(category->IsLoaded());
}

TEST(JsonBytes, AreAsOtherVersionsWroteThem) {
    // Three hundred characters are more than one byte can count, so the length in front of the
    // text takes two.
    const std::string longText(300, 'x');
    const Json node{{"a", {1.5, nullptr, true}}, {"ö", longText}};
    using namespace std::string_literals;
    // The pieces are split because a hex escape swallows every hex digit after it: "\x01a" would
    // be one character. The s suffix keeps the zero bytes, at which a plain C string would end.
    const std::string bytes =
        "\x02\x02\0\0\0"
        "\x01"
        "a\x01\x03\0\0\0"
        "\x04\0\0\0\0\0\0\xf8\x3f"
        "\x05\x06\x01"
        "\x02ö\x03\xac\x02"s +
        longText;
    EXPECT_EQ(JsonBytes::Write(node), bytes);
    EXPECT_EQ(JsonBytes::Read(bytes), node);
    // Wherever the bytes are cut off, the read must fail and not return half a value. One byte too
    // many is refused as well.
    for (std::size_t size = 0; size < bytes.size(); ++size) EXPECT_FALSE(JsonBytes::Read(bytes.substr(0, size)));
    EXPECT_FALSE(JsonBytes::Read(bytes + '\x05'));
    // The byte that opens the array above, repeated 100000 times, would nest arrays very deep. The
    // read has to give up and not run out of stack.
    EXPECT_FALSE(JsonBytes::Read(std::string(100000, '\x01')));
}

}  // namespace
}  // namespace Tovu::Sky
