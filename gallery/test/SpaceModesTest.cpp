#include <thread>

#include "gallery/test/SpaceFixture.h"
#include "mathlib/MathEx.h"
#include "sky/render/bodies/SolarSceneObject.h"

namespace Tovu::Sky {
namespace {

class SpaceModesTest : public SpaceTest {
protected:
    // Waits for what is loaded meanwhile.
    bool Shows(const char* body, const char* surface) const {
        const BaseBody& shown = *space->Object().Find(body)->Get<SolarSceneObject>()->BodyObject();
        for (int i = 0; i < 20000 && !shown.SurfaceEnabled(surface); ++i) {
            std::this_thread::yield();
            Frame();
        }
        return shown.SurfaceEnabled(surface);
    }
};

TEST_F(SpaceModesTest, APlaceThatIsTypedIsBelowTheViewerWithItsName) {
    Type("look Moon");
    Type("coper");
    const SolarObject& moon = *space->flight.Target();
    const auto fromMoon = space->viewer.place - moon.GetPosition(space->time.Jd(), space->viewer.navigator);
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
    Type("open");
    EXPECT_TRUE(Shows("Jupiter", "NewSolid"));
}

}  // namespace
}  // namespace Tovu::Sky
