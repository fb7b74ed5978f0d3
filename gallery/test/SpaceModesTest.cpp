#include <thread>

#include "gallery/space/Space.h"
#include "gallery/space/SpaceScene.h"
#include "gallery/test/SkySceneFixture.h"
#include "mathlib/MathEx.h"
#include "sky/render/bodies/SolarSceneObject.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;

class SpaceModesTest : public SkySceneTest {
protected:
    void SetUp() override {
        SkySceneTest::SetUp();
        space = Global<Engine::Scene>().Root().Instantiate(BuildSpaceScene, "Space").Find("Sky")->Get<Space>();
        Frame(2);
    }
    // Waits for what is loaded meanwhile.
    bool Shows(const char* body, const char* surface) const {
        const BaseBody& shown = *space->Object().Find(body)->Get<SolarSceneObject>()->BodyObject();
        for (int i = 0; i < 20000 && !shown.SurfaceEnabled(surface); ++i) {
            std::this_thread::yield();
            Frame();
        }
        return shown.SurfaceEnabled(surface);
    }

    Space* space = nullptr;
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
