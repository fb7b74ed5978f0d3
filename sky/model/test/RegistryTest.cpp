/*
 * Runs the registry of sky objects against the catalogue: built at once or in the background,
 * extended by searches and server answers, and renewed while the clock runs. The fixture registers
 * the services and then makes an empty registry, which a test fills with Initialize or
 * InitializeAsync. Loaders, states and feed changes are put in place before that call. Tests
 * compare pointers as well as values, because other code may hold on to an object while its data
 * is renewed.
 */
#include <algorithm>
#include <cmath>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/services/test/ServerFixture.h"
#include "common/services/updates/UpdateManager.h"
#include "sky/catalog/feeds/SatelliteLoader.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/bodies/CometSolarObject.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/fixed/Star.h"
#include "sky/model/registry/BaseObjects.h"
#include "sky/model/registry/Detached.h"
#include "sky/model/registry/IObjectsExtensions.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky {
namespace {

using Initializer::ServiceInitializer;
using Initializer::ServiceRef;

class Registry : public ServerTest {
protected:
    // The registry is made last, so both services are already registered whenever it first asks
    // for them.
    Registry() {
        auto& manager = Engine::Global<Engine::Scene>().Add("Updates").Add<Service::UpdateManager>();
        ServiceInitializer::RegisterInstance<Service::UpdateManager>(ServiceRef(&manager));
        ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(ServiceRef(records));
        objects = std::make_shared<BaseObjects>();
    }

    // T is default-constructed only to read its type, so this works for types with a default
    // constructor.
    template <class T>
    std::shared_ptr<T> Find(int id) const {
        return objects->SkyObject<T>(T().type(), id);
    }
    std::shared_ptr<PlanetSolarObject> Planet(int id) const {
        return objects->SkyObject<PlanetSolarObject>(SkyObjectType::Planet, id);
    }

    // Initialized before the constructor body, which registers this same instance as the service.
    // A test can therefore read back here what a search or a server answer has stored.
    std::shared_ptr<SkyObjectsDataProvider> records = std::make_shared<SkyObjectsDataProvider>();
    std::shared_ptr<BaseObjects> objects;
};

// Before Initialize the registry answers with null and empty maps instead of failing.
TEST_F(Registry, HasTheWholeSolarSystem) {
    EXPECT_EQ(objects->Sun(), nullptr);
    EXPECT_TRUE(objects->SkyObjects(SkyObjectType::Star).empty());
    objects->Initialize();
    ASSERT_EQ(objects->SkyObjects(SkyObjectType::Planet).size(), 36u);
    // Body 91 shows that a parent other than the Sun does not make a moon: it hangs on 9, yet
    // IsMoon is false. Body 92 hangs on 91 and is one.
    const struct {
        int id, parent;
        bool isMoon;
    } cases[] = {{3, 0, false}, {31, 3, true}, {42, 4, true}, {63, 6, true}, {91, 9, false}, {92, 91, true}};
    for (const auto& c : cases) {
        // Pointers are compared, so the parent has to be the very object the registry holds and
        // not an equal copy.
        EXPECT_EQ(Planet(c.id)->Parent(2460000), Planet(c.parent).get()) << c.id;
        EXPECT_EQ(Planet(c.id)->IsMoon(), c.isMoon) << c.id;
    }
    EXPECT_EQ(objects->Earth(), Planet(3));
    const PlanetNavigator greenwich(objects->Earth(), LocationService::Location(51.4779, 0, 0));
    const double widthOfRings = Planet(6)->AngularSizeWithRing(2460000, greenwich);
    // At such small angles the distance cancels out, which leaves the ratio of the radii: 140390 /
    // 58232 is about 2.41.
    EXPECT_NEAR(widthOfRings / Planet(6)->AngularSize(2460000, greenwich), 140390.0 / 58232, 0.01);
    const auto halley = objects->SkyObject<CometSolarObject>(SkyObjectType::Comet, 1000036);
    ASSERT_TRUE(halley);
    EXPECT_EQ(halley->Parent(2460000), objects->Sun().get());
    EXPECT_GT(objects->SolarObjects().size(), 150u);
    // The message is evaluated only when the check fails, so front() is not called on an empty
    // list.
    EXPECT_TRUE(log_.Errors().empty()) << log_.Errors().front();
}

// By the catalogues that all others are made from.
TEST_F(Registry, TheBrightestStarsStandInTheirPlaces) {
    objects->Initialize();
    // The sign of a declination stands on the degrees alone; minutes and seconds are positive.
    const struct {
        int hip;
        double hour, minute, second, degree, arcminute, arcsecond;
    } stars[] = {{32349, 6, 45, 8.917, -16, 42, 58.02},   {30438, 6, 23, 57.110, -52, 41, 44.38},
                 {69673, 14, 15, 39.672, 19, 10, 56.67},  {71683, 14, 39, 36.494, -60, 50, 2.37},
                 {91262, 18, 36, 56.336, 38, 47, 1.28},   {24608, 5, 16, 41.359, 45, 59, 52.77},
                 {24436, 5, 14, 32.272, -8, 12, 5.90},    {37279, 7, 39, 18.119, 5, 13, 29.96},
                 {7588, 1, 37, 42.845, -57, 14, 12.31},   {27989, 5, 55, 10.305, 7, 24, 25.43},
                 {97649, 19, 50, 46.999, 8, 52, 5.96},    {21421, 4, 35, 55.239, 16, 30, 33.49},
                 {80763, 16, 29, 24.460, -26, 25, 55.21}, {65474, 13, 25, 11.579, -11, 9, 40.75},
                 {37826, 7, 45, 18.950, 28, 1, 34.32},    {113368, 22, 57, 39.046, -29, 37, 20.05},
                 {102098, 20, 41, 25.915, 45, 16, 49.22}, {49669, 10, 8, 22.311, 11, 58, 1.95},
                 {11767, 2, 31, 49.095, 89, 15, 50.79},   {36850, 7, 34, 35.873, 31, 53, 17.82}};
    // Indexed by HIP because the registry's own ids differ from it: Sirius is HIP 32349 but star
    // 32262.
    std::map<int, const Star*> byHip;
    for (const auto& [id, object] : objects->SkyObjects(SkyObjectType::Star)) {
        const auto& star = dynamic_cast<const Star&>(*object);
        byHip[star.HIP] = &star;
    }
    for (const auto& s : stars) {
        // Looking up an unknown number inserts a null pointer, so this has to stop the test before
        // the dereference below.
        ASSERT_TRUE(byHip[s.hip]) << s.hip;
        const Star& star = *byHip[s.hip];
        // The parts are added as magnitudes and the sign is put back last: -16 42 58.02 gives 16 +
        // 0.7 + 0.0161, so -16.7161. Adding the minutes to -16 would give about -15.28.
        const double dec = std::copysign(std::abs(s.degree) + s.arcminute / 60 + s.arcsecond / 3600, s.degree);
        const double ra = s.hour + s.minute / 60 + s.second / 3600;
        // Hours become degrees by 15, and the cosine shrinks them to a true angle on the sky. For
        // the star at declination 89 one second of right ascension is only about 0.19 arcseconds
        // instead of 15.
        const double east = (star.Ra() - ra) * 15 * std::cos(dec * M_PI / 180);
        EXPECT_LT(std::hypot(east, star.Dec() - dec) * 3600, 1) << s.hip;
    }
}

// Two requests made before the registry is ready both get their callback, and nothing is visible
// until the work is done.
TEST_F(Registry, IsBuiltBesideTheFrames) {
    int ready = 0;
    objects->InitializeAsync([&] { ++ready; });
    objects->InitializeAsync([&] { ++ready; });
    EXPECT_EQ(objects->Sun(), nullptr);
    WaitFor([&] { return ready == 2; });
    const auto sirius = Find<Star>(32262);
    ASSERT_TRUE(sirius);
    ServiceInitializer::RegisterInstance<BaseObjects>(ServiceRef(objects));
    EXPECT_EQ(sirius->GetMainConstellation()->LatinName, "Canis Major");
    // Initializing a registry that is already built must not build it again, or pointers handed
    // out earlier would no longer be the current objects.
    objects->Initialize();
    EXPECT_EQ(Find<Star>(32262), sirius);
}

// Follows three comets through the hourly rebuilds: one merged before Initialize, one from the
// catalogue and one that only the search knows.
TEST_F(Registry, KeepsWhatASearchFoundWhileItsOrbitsAreBroughtUpToDate) {
    ServiceInitializer::RegisterInstance<States>(ServiceRef(std::make_shared<States>(states_)));
    Json orbits;
    // Empty lists are valid answers: each update succeeds but brings no new elements.
    for (const char* kind : {"satellites", "dwarfs", "asteroids", "comets"}) orbits[kind] = Json::array();
    server_.SetAnswer("GetTleAndQuenvar", orbits);
    server_.SetAnswer("GetSkyObjectsChangesFeed", {{"skyObjectsChangesFeed", {{"edges", Json::array()}}}});
    // Three kinds of hit: a comet the catalogue lacks, one it already has under the same id, and a
    // planet.
    server_.SetAnswer("SearchSkyObjects", RequireJson(R"({"searchSkyObjects": {"bookmark": "", "nodes": [
        {"__typename": "Comet", "id": 7, "name": "Visitor", "quenvarElements": {"JD": 2461000, "EC": 0.5, "QR": 1,
         "IN": 10, "OM": 20, "W": 30, "Tp": 2461000, "N": 0.35, "MA": 0, "TA": 0, "A": 2, "AD": 3, "PR": 1033}},
        {"__typename": "Comet", "id": 1000036, "name": "Visitor of 1986", "quenvarElements": {"JD": 2461000, "EC": 0.5,
         "QR": 1, "IN": 10, "OM": 20, "W": 30, "Tp": 2461000, "N": 0.35, "MA": 0, "TA": 0, "A": 2, "AD": 3, "PR": 1033}},
        {"__typename": "Planet", "id": 77, "name": "Visitor's moon"}]}})"));
    // Merged into the still empty registry, this object is kept by Initialize, which builds no
    // second one for its id.
    const auto early = SolarConstructor::Detached::CreateComet(*records, 1000012);
    ASSERT_TRUE(early);
    EXPECT_EQ(objects->Merge(early), early);
    objects->Initialize();
    EXPECT_EQ(objects->SkyObject(SkyObjectType::Comet, early->id), early);
    const auto halley = objects->SkyObject(SkyObjectType::Comet, 1000036);
    const auto found = Answer<std::optional<IObjectsExtensions::SearchResult>>(
        [&](auto done) { IObjectsExtensions::SearchServerSkyObjects(*objects, "Visitor", "", done); });
    ASSERT_TRUE(found);
    // The planet counts in the server's total but yields no object, hence three answers and two
    // results.
    EXPECT_EQ(found->ServerAnswerSkyObjectsCount, 3);
    ASSERT_EQ(found->SkyObjects.size(), 2u);
    const auto visitor = found->SkyObjects[0].object;
    EXPECT_TRUE(found->SkyObjects[0].isNew);
    // A known id comes back as the object already registered, although the server sent another
    // name and orbit for it.
    EXPECT_FALSE(found->SkyObjects[1].isNew);
    // The search also stores the record, not just the object made from it.
    EXPECT_TRUE(records->Get<Data::Comet>(7));
    EXPECT_EQ(found->SkyObjects[1].object, halley);

    // Every hour the orbits, every 24th everything.
    int rebuilt = 0;
    const auto heard = objects->ObjectsUpdated.Subscribe([&](SkyObjectType type, const auto& built) {
        if (type != SkyObjectType::Comet) return;
        // Only a batch of more than 50 comets counts as a rebuild, so a small update cannot be
        // mistaken for one.
        rebuilt += built.size() > 50;
        // The comet merged early has to be in every batch, and only once: neither dropped nor
        // doubled by the one built from its record.
        EXPECT_EQ(std::ranges::count(built, early), 1);
    });
    auto& clock = Engine::Global<Engine::Clock>();
    clock.SetFixedStep(0.001);
    clock.SetUtc(clock.Utc());
    // One frame of 3700 s carries the clock past the hour, then tiny steps let the answers arrive
    // without starting another. The surplus of 100 s per round adds up to 2500 s after 25 rounds,
    // still short of an extra hour.
    for (int hour = 1; hour <= 25; ++hour) {
        clock.SetFixedStep(3700);
        Frame();
        clock.SetFixedStep(0.001);
        WaitFor([&] { return rebuilt == hour; });
        ASSERT_EQ(rebuilt, hour);
        // The changes feed is first asked for in round 24 and not again in round 25, while the
        // orbits are asked for in every round.
        EXPECT_EQ(server_.Asked("GetSkyObjectsChangesFeed").size(), hour < 24 ? 0u : 1u);
        EXPECT_EQ(server_.Asked("GetTleAndQuenvar").size(), static_cast<std::size_t>(hour));
    }
    // A catalogue comet is replaced by a newly built object, so a pointer kept from before the
    // rebuild is no longer the registered one. The comet from the search stays the same object.
    EXPECT_NE(objects->SkyObject(SkyObjectType::Comet, 1000036), halley);
    EXPECT_EQ(objects->SkyObject(SkyObjectType::Comet, 7), visitor);
}

// Merging a second satellite with the same id updates the first one and returns it, so whoever
// holds the first sees the new name.
TEST_F(Registry, ASatelliteStaysOneObject) {
    objects->SetSatellitesLoader(std::make_shared<Satellites::SatelliteLoader>(states_));
    objects->Initialize();
    const auto merge = [&](const char* name) {
        return objects->Merge(std::make_shared<Satellite>(
            Satellites::RawData{77, 77, "", "1 25544U 98067A   14020.93268519  .00009878  00000-0  18200-3 0  5082",
                                "2 25544  51.6498 109.4756 0003572  55.9686 274.8005 15.49815350868473"},
            name, objects->Earth(), 10));
    };
    const auto station = merge("Old");
    EXPECT_EQ(merge("New"), station);
    EXPECT_EQ(station->name, "New");
    EXPECT_EQ(objects->SkyObject(SkyObjectType::Satellite, 77), station);
}

// The catalogue is read again after every question for news, also when no answer came.
TEST_F(Registry, KeepsTheNewerOrbitOfASatellite) {
    ServiceInitializer::RegisterInstance<States>(ServiceRef(std::make_shared<States>(states_)));
    objects->SetSatellitesLoader(std::make_shared<Satellites::SatelliteLoader>(states_));
    objects->Initialize();
    const auto station = objects->SkyObject<Satellite>(SkyObjectType::Satellite, 25544);
    ASSERT_TRUE(station);
    auto& clock = Engine::Global<Engine::Clock>();
    // Two days after the epoch given to the station below, so that its new elements are fresh.
    clock.SetUtc(std::chrono::sys_days(std::chrono::year(2050) / 1 / 3));
    std::string later = station->Tle1();
    // Overwrites the 14 characters of the epoch with year 50, day 1.5, which is noon on 1 January
    // 2050. The equal length keeps the other columns in place.
    later.replace(18, 14, "50001.50000000");
    objects->Merge(std::make_shared<Satellite>(Satellites::RawData{25544, 25544, "", later, station->Tle2()}, "Station",
                                               objects->Earth(), 10));
    ASSERT_EQ(station->Tle1(), later);

    bool isRead = false;
    // Subscribed after the merge, so an event caused by the merge is not taken for the catalogue
    // being read.
    const auto heard = objects->ObjectsUpdated.Subscribe(
        [&](SkyObjectType type, const auto&) { isRead = isRead || type == SkyObjectType::Satellite; });
    objects->RequestUpdate();
    WaitFor([&] { return isRead; });
    EXPECT_TRUE(isRead);
    // The catalogue's elements have an older epoch and must not overwrite the merged ones.
    EXPECT_EQ(station->Tle1(), later);
}

// An answer for an unknown key adds both the object and its record, so the registry and the
// provider agree on it.
TEST_F(Registry, TakesInWhatTheServerKnowsOfAnObject) {
    ServiceInitializer::RegisterInstance<States>(ServiceRef(std::make_shared<States>(states_)));
    objects->Initialize();
    const auto ask = [&](const SkyObjectKey& key) {
        return Answer<std::shared_ptr<SkyObject>>(
            [&](auto done) { IObjectsExtensions::GetServerSkyObject(*objects, key, done); });
    };
    server_.SetAnswer("GetSkyObjects",
                      RequireJson(R"({"skyObjects": [{"__typename": "Star", "id": 900001, "name": "Nova"}]})"));
    const auto nova = ask({SkyObjectType::Star, 900001});
    ASSERT_TRUE(nova);
    EXPECT_EQ(nova, Find<Star>(900001));
    EXPECT_EQ(records->Get<Data::Star>(900001)->Name, "Nova");
    // A null in the list is how the server answers for an object it does not have; the result is
    // then an empty pointer.
    server_.SetAnswer("GetSkyObjects", RequireJson(R"({"skyObjects": [null]})"));
    EXPECT_FALSE(ask({SkyObjectType::Star, 900002}));
}

// A feed may remove what it likes: the sky stands without the rest, but not without these.
TEST_F(Registry, KeepsTheSunTheEarthAndTheMoon) {
    // This makes the Earth a child of the Moon, whose own parent is the Earth. Followed blindly,
    // the chain of parents would never end.
    Data::Planet ring;
    ring.Id = 3;
    ring.ParentId = 31;
    // Applied before Initialize, so the registry is built from the changed records.
    Engine::Global<SkyObjectsDB>().ApplySkyObjectsChangesFeed({{{SkyObjectType::Planet, 0}, std::nullopt},
                                                               {{SkyObjectType::Planet, 3}, ring},
                                                               {{SkyObjectType::Planet, 31}, std::nullopt},
                                                               {{SkyObjectType::Planet, 5}, std::nullopt}},
                                                              "cursor");
    objects->Initialize();
    ASSERT_TRUE(objects->Sun() && objects->Earth() && objects->Moon());
    EXPECT_EQ(objects->Moon()->name, "Moon");
    EXPECT_EQ(objects->Moon()->ObjectModelType, ModelType::Default);
    EXPECT_EQ(objects->Moon()->Parent(2460000), objects->Earth().get());
    // Planet 5 has no such protection and stays removed.
    EXPECT_FALSE(Planet(5));
    EXPECT_TRUE(objects->SkyObject(SkyObjectType::Comet, 1000036));
    // Bodies built outside the registry rely on the same three, so the Moon has to be available
    // there too.
    EXPECT_TRUE(SolarConstructor::Detached::CreatePlanetObject(*records, 31));
}

// Each call builds the body with its own orbit mathematics and its own parents, so a detached body
// can be computed without touching another one. No Initialize is needed, as only the records are
// read.
TEST_F(Registry, DetachedBodiesShareNothing) {
    const auto a = SolarConstructor::Detached::CreatePlanetObject(*records, 31);
    const auto b = SolarConstructor::Detached::CreatePlanetObject(*records, 31);
    EXPECT_NE(a->Orbits().front().bodyMath, b->Orbits().front().bodyMath);
    EXPECT_NE(a->Parent(2460000), b->Parent(2460000));
    EXPECT_EQ(SolarConstructor::Detached::CreatePlanetObjects(*records).size(), 36u);
    EXPECT_TRUE(SolarConstructor::Detached::CreateComet(*records, 1000036));
    EXPECT_TRUE(SolarConstructor::Detached::CreateDwarf(*records, 2000001));
    EXPECT_FALSE(SolarConstructor::Detached::CreateAsteroid(*records, 1));
}

}  // namespace
}  // namespace Tovu::Sky
