/*
 * Types the commands that change what a body shows and checks the result in three places: the
 * surfaces drawn on it, the names beside it and the date. Surfaces appear only when their data has
 * been loaded, so the tests wait for them, while fades of names and flights get a fixed number of
 * frames.
 */
#include "gallery/test/SpaceFixture.h"
#include "mathlib/MathEx.h"
#include "sky/render/bodies/SolarSceneObject.h"

namespace Tovu::Sky {
namespace {

class SpaceModesTest : public SpaceTest {
protected:
    // Waits for what is loaded meanwhile.
    bool Shows(const char* body, const char* surface) const {
        // The body must be in the scene under exactly this name, as nothing is checked on the way.
        const BaseBody& shown = *space->Object().Find(body)->Get<SolarSceneObject>()->BodyObject();
        return WaitFor([&] { return shown.SurfaceEnabled(surface); });
    }
};

TEST_F(SpaceModesTest, APlaceThatIsTypedIsBelowTheViewerWithItsName) {
    Type("look Moon");
    // The beginning of a name is enough: this is the crater Copernicus, at about 20 degrees west
    // and 10 north.
    Type("coper");
    const SolarObject& moon = *space->flight.Target();
    const auto fromMoon = space->viewer.place - moon.GetPosition(space->time.Jd(), space->viewer.navigator);
    // Undoing the Moon's rotation turns the direction to the viewer into the Moon's own axes,
    // where it gives the longitude and latitude right below. West is negative.
    const auto there = moon.LocalRotation(space->time.Jd()).Inverse() * fromMoon;
    const auto [longitude, latitude] = MathLib::MathEx::DecartToLonLatDeg(there);
    EXPECT_NEAR(longitude, -20.1, 0.1);
    EXPECT_NEAR(latitude, 9.6, 0.1);
    EXPECT_TRUE(Shows("Moon", "Atlas"));
    Type("look Mars");
    Type("places");
    EXPECT_TRUE(Shows("Mars", "Atlas"));
}

TEST_F(SpaceModesTest, AWorldOpensAndCloses) {
    Type("look Jupiter");
    Type("open");
    EXPECT_TRUE(Shows("Jupiter", "Interior"));
    EXPECT_TRUE(space->modes.Inside());
    Frame(200);
    const auto* layer = space->names->Object().Find("Layer")->Get<Interface::Control>();
    EXPECT_GT(layer->alpha, 0.9f);
    // Half way round the planet, the opened side faces away, and the names of the layers must be
    // gone within one frame.
    space->flight.Turn(180, 0);
    Frame();
    EXPECT_EQ(layer->alpha, 0) << "from behind";
    // The same word closes it: the whole surface is back.
    Type("open");
    EXPECT_TRUE(Shows("Jupiter", "NewSolid"));
}

TEST_F(SpaceModesTest, SpacecraftHaveTheirNamesAgainForWhoeverComesBack) {
    Type("missions");
    // The second round is the one that matters: it comes back from a spacecraft and must find the
    // names as before.
    for (int visit = 0; visit < 2; ++visit) {
        Type("look Mars", 500);
        EXPECT_TRUE(Shows("Mars", "Missions"));
        const SkyObject* named = space->missions.NamedAt();
        // The pointer is tested first, since nothing may be named at all.
        EXPECT_TRUE(named && named->name == "Mars") << visit;
        Type("look Viking 2", 500);
    }
}

TEST_F(SpaceModesTest, ATouchedPathLeadsToItsDate) {
    Type("Sun");
    // From far away and steeply above, the path of Mars lies open on the screen.
    Type("distance 900");
    Type("side 0 80");
    Type("orbits");
    Frame(300);
    const double today = space->time.Jd(), later = today + 100;
    const auto mars = std::ranges::find(space->bodies, "Mars", &SolarObject::name);
    // Where Mars will be in 100 days, seen by the viewer of today. The point counts from the
    // middle of the screen and Touch from the corner, so half of the size is added below.
    const auto there = space->viewer.WorldToScreenCenteredPoint((*mars)->GetPosition(later, space->viewer.navigator));
    const Engine::Vector2 middle = space->camera->TargetSize() / 2;
    space->Touch(middle + Engine::Vector2{static_cast<float>(there.x), static_cast<float>(there.y)});
    Frame(100);
    EXPECT_NEAR(space->time.Jd(), later, 1);
    Engine::Global<Interface::HardwareInputManager>().BackPressed();
    Frame(100);
    // The way back restores the former date to within 0.01 day, about 14 minutes.
    EXPECT_NEAR(space->time.Jd(), today, 0.01);
}

}  // namespace
}  // namespace Tovu::Sky
