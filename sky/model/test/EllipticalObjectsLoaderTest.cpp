/*
 * Runs the loader of small bodies against a local server with two views: orbits by date and
 * descriptions by name. The loader joins their documents by _id, writes the result to the objects
 * database and tells its listeners which types have changed. The fixture sets up folders, services
 * and documents, then collects the notices in heard_, where each type's number is followed by a
 * plus if bodies came and a minus if none did. Tests change the documents, call Serve, ask through
 * Update and compare that text with the database.
 */
#include "sky/model/registry/EllipticalObjectsLoader.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Versions.h"
#include "common/services/test/ServerFixture.h"
#include "engine/files/Files.h"
#include "sky/catalog/objects/ObjectsDB.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/registry/Detached.h"
#include "sky/model/registry/SimpleObjects.h"

namespace Tovu::Sky {
namespace {

namespace Files = Engine::Files;
using Engine::StandInServer;
using Objects::EllipticalObject;

constexpr const char* orbitsView = "/tovu-horizons/_design/quenvar/_view/by_jd";
constexpr const char* infoView = "/tovu-horizons/_design/objects/_view/by_name";

class EllipticalObjectsLoaderTest : public ServerTest {
protected:
    EllipticalObjectsLoaderTest() {
        // What ships, but with an address.
        const std::string shipped = data_ / "shipped";
        Files::MakeFolder(shipped);
        const std::string catalogs = Engine::Global<Engine::Folders>().ReadOnlyData() + "/catalogs";
        std::filesystem::create_directory_symlink(catalogs, shipped + "/catalogs");
        Files::Write(shipped + "/settings.json", JsonText(Json{{"couchServerUrl", server_.Address("")}}));
        // In its first run, a version keeps nothing of the one before.
        for ([[maybe_unused]] const int run : {1, 2}) {
            Reset();
            Engine::Global<Engine::Folders>().SetReadOnlyData(shipped);
            Engine::Global<Versions>().IsNewVersionLaunch();
        }
        Dispatcher::Instance();

        const auto objects = std::make_shared<SimpleObjects>();
        objects->Initialize();
        Initializer::ServiceInitializer::RegisterInstance<IObjects>(objects);
        Initializer::ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(
            std::make_shared<SkyObjectsDataProvider>());
        // A type is told even when it brings no bodies. Update needs that, since it waits until
        // something is heard.
        updated_ = loader_->ObjectsUpdated.Subscribe([this](SkyObjectType type, const auto& bodies) {
            heard_ += std::to_string(static_cast<int>(type)) + (bodies.empty() ? "- " : "+ ");
        });
        // The first three have all elements, while broken has only its date.
        orbits_ = View({{"ceres", Elements(1)},
                        {"halley", Elements(2)},
                        {"odd", Elements(3)},
                        {"broken", {{"elements", {{"JD", 1}}}}}});
        // Here lost has no orbit to go with it, and odd spells its subtype with a capital.
        infos_ = View({{"ceres", Info(2000001, "dwarf")},
                       {"halley", Info(1000036, "comet")},
                       {"broken", Info(3, "comet")},
                       {"lost", Info(4, "comet")},
                       {"odd", Info(5, "Comet")}});
        // Row 1 is halley, as View keeps the order of its list.
        infos_["rows"][1]["value"]["comet_observation_jd"] = 2446470;
        infos_["rows"][1]["value"]["comet_coma_diameter"] = 1e6;
        infos_["rows"][1]["value"]["comet_magnitude"] = 4;
        Serve();
    }

    static Json View(std::initializer_list<std::pair<const char*, Json>> documents) {
        Json rows{5};  // not every row is a document
        // Clearing empties the array but leaves it an array, so the documents count from 0.
        rows.clear();
        for (auto [id, document] : documents) {
            document["_id"] = id;
            rows.push_back({{"value", document}});
        }
        // The last row is a bare number, which the loader has to pass over. It adds nothing to the
        // errors counted below.
        rows.push_back(5);
        return {{"rows", rows}};
    }
    static Json Elements(double epoch) {
        Json elements;
        // All elements have the same value. Only JD differs between documents, and so shows whose
        // orbit a record has got.
        for (const char* name : {"PR", "A", "EC", "IN", "OM", "W", "MA", "QR", "Tp", "N", "TA", "AD"}) {
            elements[name] = 365.25;
        }
        elements["JD"] = epoch;
        return {{"elements", elements}};
    }
    static Json Info(int id, const std::string& kind) {
        // The id goes out as text. The info holds a backslash and an n as two characters, which
        // the loader is to turn into a line break.
        return {{"spk_id", std::to_string(id)},
                {"subtype", kind},
                {"name", "Body"},
                {"info", "one\\ntwo"},
                {"info_url", "https://example.org"}};
    }
    // The server holds text, not these objects: a change to orbits_ or infos_ reaches it only
    // through here.
    void Serve() {
        server_.SetFile(orbitsView, JsonText(orbits_));
        server_.SetFile(infoView, JsonText(infos_));
    }
    template <class... T>
    std::string Update(T... what) {
        // Old notices go first, or the wait would end at once. It ends with the first new notice,
        // so a test that expects three types counts on their coming together.
        heard_.clear();
        loader_->RequestUpdate(what...);
        WaitFor([&] { return !heard_.empty(); });
        return heard_;
    }

    Json orbits_, infos_;
    // Declared before the subscription, which is therefore destroyed first.
    std::shared_ptr<EllipticalObjectsLoader> loader_ = std::make_shared<EllipticalObjectsLoader>();
    Engine::Subscription updated_;
    std::string heard_;
};

TEST_F(EllipticalObjectsLoaderTest, MergesWhatCanBeRead) {
    // Day 20000 after 1970 begins at Julian date 2440587.5 + 20000 = 2460587.5. The request below
    // asks for the whole number, 2460587.
    Engine::Global<Engine::Clock>().SetUtc(Engine::Clock::TimePoint(std::chrono::sys_days(std::chrono::days(20000))));
    auto& database = Engine::Global<ObjectsDB>();
    // Two records to tell apart: this one is not from the server and has a model, the next came
    // from the server and is in neither view.
    database.Update(EllipticalObject{.Id = 1000036, .Name = "Old", .HasModel = 1});
    database.Update(EllipticalObject{.Id = 77, .FromServer = true});
    const std::size_t shipped = database.GetAll<EllipticalObject>().size() - 2;

    EXPECT_EQ(Update(), "9+ 7+ 8+ ");
    EXPECT_NE(server_.Requests()[0].line.find("start_key=%5B2460587%5D&end_key=%5B2460587,%7B%7D%5D"),
              std::string::npos)
        << server_.Requests()[0].line;
    const auto halley = database.Get<EllipticalObject>(1000036);
    ASSERT_TRUE(halley);
    EXPECT_EQ(halley->Type, SkyObjectType::Comet);
    EXPECT_EQ(halley->epoch, 2);
    EXPECT_EQ(halley->Info, "one\ntwo");
    // The documents say nothing of a model, so the merge must keep what the record had.
    EXPECT_EQ(halley->HasModel, 1);
    EXPECT_EQ(halley->CometMagnitude, 4);
    EXPECT_TRUE(halley->FromServer);
    EXPECT_TRUE(database.Get<EllipticalObject>(2000001));
    // What came from the server goes when the server no longer has it. Other records stay, as the
    // count after this shows.
    EXPECT_FALSE(database.Get<EllipticalObject>(77));
    EXPECT_GE(database.GetAll<EllipticalObject>().size(), shipped + 1);
    EXPECT_EQ(log_.Errors().size(), 2u);  // the broken one and the lost one

    EXPECT_EQ(Update(), "9- 7- 8- ");  // nothing has changed
    // Two requests for the first update and one for the second: when the orbits are the same as
    // before, the descriptions are not asked for.
    EXPECT_EQ(server_.Requests().size(), 3u);
    orbits_["rows"].erase(0);
    Serve();
    // Only comets are asked for and told, yet Ceres, a dwarf taken out of the orbits, leaves the
    // database too.
    EXPECT_EQ(Update(SkyObjectType::Comet), "9+ ");
    EXPECT_FALSE(database.Get<EllipticalObject>(2000001));
}

TEST_F(EllipticalObjectsLoaderTest, AnswersForOneObject) {
    const auto halley = SolarConstructor::Detached::CreateComet(
        *Initializer::ServiceInitializer::Instance<SkyObjectsDataProvider>(), 1000036);
    std::shared_ptr<SkyObject> answer;
    const auto updated = loader_->ObjectUpdated.Subscribe([&](const auto& object) { answer = object; });
    loader_->RequestUpdate(*halley);
    WaitFor([&] { return answer != nullptr; });
    ASSERT_TRUE(answer);
    // The answer is the same body in a new object; the one handed in is not given back. The
    // listeners for whole types hear nothing.
    EXPECT_TRUE(answer->IsEqualTo(*halley));
    EXPECT_NE(answer, halley);
    EXPECT_EQ(heard_, "");

    // Also when somebody asks for others before it has come.
    answer = nullptr;
    // An extra field makes the answer differ from the last, so that it does not pass for
    // unchanged.
    orbits_["change"] = 1;
    Serve();
    loader_->RequestUpdate(*halley);
    // The second request must not push out the first: both answers are awaited, and only the
    // dwarfs are told as a type.
    loader_->RequestUpdate(SkyObjectType::Dwarf);
    WaitFor([&] { return answer != nullptr && !heard_.empty(); });
    EXPECT_TRUE(answer);
    EXPECT_EQ(heard_, "8+ ");
}

TEST_F(EllipticalObjectsLoaderTest, AsksForAllAgainWhenTheServerHasFailedHalfWay) {
    // The orbits arrive and the descriptions fail. If the orbits counted as known from then on,
    // the next update would find no change and give minuses.
    server_.SetTrouble(StandInServer::Trouble::Errors, infoView);
    EXPECT_EQ(Update(), "9- 7- 8- ");
    server_.SetTrouble(StandInServer::Trouble::None, infoView);
    EXPECT_EQ(Update(), "9+ 7+ 8+ ");
}

TEST_F(EllipticalObjectsLoaderTest, AsksForAllAgainWhenItWasLeftHalfWay) {
    server_.SetTrouble(StandInServer::Trouble::Hanging, infoView);
    loader_->RequestUpdate();
    // The second request is out, so the orbits have come and the descriptions hang.
    WaitFor([&] { return server_.Requests().size() == 2; });
    // A new loader takes over in the middle. It must ask for everything, though the orbits are the
    // same as those already fetched.
    loader_ = std::make_shared<EllipticalObjectsLoader>();
    server_.SetTrouble(StandInServer::Trouble::None, infoView);
    // The earlier subscription belongs to the loader before, so the new one needs its own.
    updated_ = loader_->ObjectsUpdated.Subscribe([this](SkyObjectType type, const auto& bodies) {
        heard_ += std::to_string(static_cast<int>(type)) + (bodies.empty() ? "- " : "+ ");
    });
    EXPECT_EQ(Update(), "9+ 7+ 8+ ");
}

TEST_F(EllipticalObjectsLoaderTest, WhatIsNoAnswerChangesNothing) {
    auto& database = Engine::Global<ObjectsDB>();
    database.Update(EllipticalObject{.Id = 77, .FromServer = true});
    int change = 0;
    // From an empty text and broken JSON to rows without a value or with an _id that is no text.
    for (const char* answer : {"", "null", "{", "[]", R"({"rows": 5})", R"({"rows": [{"id": "a"}]})",
                               R"({"rows": [{"value": {"_id": 5}}]})"}) {
        // Each round needs new orbits, or the loader would stop before it asks for the
        // descriptions under test.
        orbits_["change"] = ++change;
        Serve();
        server_.SetFile(infoView, answer);
        EXPECT_EQ(Update(), "9- 7- 8- ") << answer;
        // Record 77 is missing from the orbits as well, but without a proper answer nothing may be
        // removed.
        EXPECT_TRUE(database.Get<EllipticalObject>(77)) << answer;
    }
}

}  // namespace
}  // namespace Tovu::Sky
