/*
 * Reads the object catalogue through ObjectsDB, whose templates are told by their type argument
 * which records to fetch. Most expected numbers are those of the shipped catalogue and change with
 * it. Tests that write do so in a temporary folder, so that no test sees the changes of another.
 */
#include "sky/catalog/objects/ObjectsDB.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "common/foundation/test/LogCapture.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Sky {
namespace {

using namespace Objects;

class OlderCatalogue : public testing::Test {
protected:
    OlderCatalogue() { Engine::Global<Engine::Folders>().KeepAllIn(folder.Path()); }
    ~OlderCatalogue() override { Engine::ResetGlobals(); }

    Engine::TemporaryFolder folder;
    LogCapture log;
    // It is made before the constructor's body sets the folder, and must not open its file until a
    // test asks for something.
    ObjectsDB objects;
};

// A blank follows each id, even the last, so the expected texts below end with one. No bodies give
// an empty text.
std::string Ids(const std::vector<EllipticalObject>& bodies) {
    std::string ids;
    for (const EllipticalObject& body : bodies) ids += std::to_string(body.Id) + ' ';
    return ids;
}

TEST_F(OlderCatalogue, KnowsWhoWentWhere) {
    constexpr int moon = 31, mars = 4;
    const auto landers = objects.GetMissions<LandingMissionObject>(moon);
    EXPECT_EQ(landers.size(), 12u);
    EXPECT_EQ(landers.front().Name, "Apollo 11");
    EXPECT_NEAR(landers.front().Longitude, 23.47, 0.01);
    const auto orbiters = objects.GetMissions<OrbitMissionObject>(mars);
    ASSERT_EQ(orbiters.size(), 3u);
    EXPECT_NEAR(orbiters.front().period, 0.078, 0.001);  // days
    PassingMissionObject passing;
    passing.Id = 50;
    passing.Parent = mars;
    // A mission that only passes by is added to show that the tags cover this kind too. They are
    // sorted as numbers: compared as text, "104" would come before "13" and not last.
    objects.Update(passing);
    const std::vector<std::string> tags = objects.GetMissionsTags(mars);
    ASSERT_EQ(tags.size(), 14u);
    EXPECT_EQ(tags.front(), "13");
    EXPECT_EQ(tags[10], "50");
    EXPECT_EQ(tags.back(), "104");
    EXPECT_TRUE(objects.GetMissionsTags(8).empty());

    const auto layers = objects.GetInteriorObjects(moon);
    ASSERT_EQ(layers.size(), 5u);
    EXPECT_TRUE(std::ranges::is_sorted(layers, {}, &InteriorObject::Radius));
}

TEST_F(OlderCatalogue, KnowsTheFixedSky) {
    const auto showers = objects.GetAll<Meteor>();
    EXPECT_TRUE(std::ranges::is_sorted(showers, {}, &Meteor::StartDay));
    EXPECT_EQ(objects.GetNamedStars().size(), 410u);
    const std::vector<Star> found = objects.GetStars({"name"}, "Betel", 10, 0);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].ConstellationName, "Orion");
    EXPECT_EQ(found[0].Hip, "27989");

    for (const Constellation& constellation : objects.GetAll<Constellation>()) {
        const ObjectsDB::Figure figure = objects.GetStarsPairs(constellation.Id);
        EXPECT_FALSE(figure.arcs.empty()) << constellation.Name;
        for (const auto& [from, to] : figure.arcs) {
            // Both ends of a line must be among the vertices exactly once. A missing end makes the
            // sum 1, and a vertex listed twice makes it 3.
            EXPECT_EQ(std::ranges::count(figure.vertices, from) + std::ranges::count(figure.vertices, to), 2);
        }
    }
    EXPECT_EQ(objects.Get<DSOGalaxyInfo>(31)->Type(), GalaxyType::Sb);
    EXPECT_EQ(objects.Get<DSOGalaxyInfo>(110)->Type(), GalaxyType::E4);
    // GalaxyType has an Sb, but the text "sb" gives no type, so capitals count.
    EXPECT_EQ((DSOGalaxyInfo{1, "sb"}).Type(), std::nullopt);
    EXPECT_EQ(objects.Get<DSOGlobularInfo>(13)->ConcentrationIndex, 5);
    EXPECT_EQ(objects.Get<PlanetObject>(31)->ParentId, 3);
    EXPECT_FALSE(objects.Get<PlanetObject>(1000));
    // The catalogue has a short place list of its own, apart from the large place database.
    EXPECT_EQ(objects.Places().GetLocations("de").size(), 28u);
}

TEST_F(OlderCatalogue, TakesTheSmallBodiesOfAServer) {
    for (const EllipticalObject& body : objects.GetAll<EllipticalObject>()) {
        // A closed orbit takes 360 degrees divided by the mean motion, within a millionth. With an
        // eccentricity of 1 or more a body never comes round, so the tolerance there is wide
        // enough for nearly any number.
        EXPECT_NEAR(body.period, 360 / body.meanMotion, body.eccentricity < 1 ? 1e-6 * body.period : 1e100);
    }
    const auto fromServer = [](int id) {
        EllipticalObject body;
        body.Id = id;
        body.FromServer = true;
        return body;
    };
    constexpr int ceres = 2000001;  // shipped
    objects.UpdateEllipticalsFromServer({fromServer(4), fromServer(2)});
    const std::size_t before = objects.GetAll<EllipticalObject>().size();
    // The new list replaces what the server sent before. Ceres is known and is updated, 3 and 5
    // are new, and 2 and 4 are no longer mentioned and go. Two come and two go, so the total stays
    // the same.
    const auto merged = objects.UpdateEllipticalsFromServer({fromServer(ceres), fromServer(3), fromServer(5)});
    EXPECT_EQ(Ids(merged.Updated), "2000001 ");
    EXPECT_EQ(Ids(merged.Inserted), "3 5 ");
    EXPECT_EQ(Ids(merged.Removed), "2 4 ");
    EXPECT_EQ(objects.GetAll<EllipticalObject>().size(), before);
    EXPECT_TRUE(objects.Get<EllipticalObject>(ceres)->FromServer);
    // An empty list removes all bodies that came from the server. Ceres is among them although it
    // was shipped, because the update above marked it as the server's.
    EXPECT_EQ(Ids(objects.UpdateEllipticalsFromServer({}).Removed), "3 5 2000001 ");
}

TEST_F(OlderCatalogue, MakesNoEmptyFile) {
    // Nothing has been opened yet, so the catalogue is looked for in a folder that does not exist.
    // SQLite can create a missing file when it opens it, and an empty one must not be left in the
    // place of the catalogue.
    Engine::Global<Engine::Folders>().SetBuiltInResources(folder / "nothing");
    EXPECT_FALSE(objects.Get<PlanetObject>(3));
    EXPECT_TRUE(objects.GetStarsPairs(1).arcs.empty());
    EXPECT_THROW(objects.GetAll<PlanetObject>(), SQLite::SQLiteError);
    EXPECT_FALSE(Engine::Files::Exists(folder / "objects.sqlite"));
}

}  // namespace
}  // namespace Tovu::Sky
