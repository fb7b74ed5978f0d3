/*
 * Taps and drags on the compass test scene and reads the outcome from its controller: which points
 * and lines it holds and whether one looks from inside. The tests tell a tap on the sky from a
 * drag and from a tap on a button that covers the sphere.
 */
#include "gallery/app/CompassTestScene.h"

#include "app/compass/sphere/CompassController.h"
#include "gallery/test/SkySceneFixture.h"

namespace Tovu::Quenvar {
namespace {

class CompassTestSceneTest : public Sky::SkySceneTest {};

TEST_F(CompassTestSceneTest, RemovesAlsoTheSunThatATapHasPlaced) {
    auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildCompassTestScene, "Scene");
    Frame(2);
    // The point exists before the tap, which only makes it active.
    const auto& sun = *scene.GetBelow<CompassController>()->pointsFolder->Find("Sun there");
    Tap({0, 100});
    EXPECT_TRUE(sun.IsActive());
    Tap({285, 115});  // "Remove All"
    EXPECT_FALSE(sun.IsActive());
}

TEST_F(CompassTestSceneTest, OnlyATapOnTheSkyMarksAPlace) {
    auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildCompassTestScene, "Scene");
    auto& compass = *scene.GetBelow<CompassController>();
    Frame(2);
    const auto isMarked = [&] { return compass.ContainsStaticPoint("touched"); };
    Press({-50, 100});
    // The last two moves are at the same place, so the finger rests before it lifts.
    for (const float x : {0, 50, 50}) MoveTo({x, 100});
    Lift();
    Frame(2);
    EXPECT_FALSE(isMarked()) << "it was turned";

    Tap({-240, -35});
    EXPECT_TRUE(compass.ContainsStaticLine("sun")) << "by a button over the sphere";
    EXPECT_FALSE(isMarked());

    Tap({0, 100});
    EXPECT_TRUE(isMarked());
}

TEST_F(CompassTestSceneTest, AViewThatIsChosenDuringTheFadeOfAnotherFollowsIt) {
    auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildCompassTestScene, "Scene");
    const auto& compass = *scene.GetBelow<CompassController>();
    // Counts down from 640: a height of 60 taps at y = 580.
    const auto choose = [](float height) { Tap({285, 640 - height}); };
    Frame(2);
    choose(60);
    Frame(80);
    EXPECT_TRUE(compass.InsideMode());
    // Only 80 frames have passed since the first choice; this one must still win in the end.
    choose(130);
    Frame(300);
    EXPECT_FALSE(compass.InsideMode());
}

}  // namespace
}  // namespace Tovu::Quenvar
