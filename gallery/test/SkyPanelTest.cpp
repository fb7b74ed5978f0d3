/*
 * Taps the buttons at the edges of the sky scene and checks that the sphere ends in the view
 * chosen last, even when an earlier change still fades.
 */
#include "app/compass/sphere/CompassController.h"
#include "gallery/app/SkyScene.h"
#include "gallery/test/SkySceneFixture.h"

namespace Tovu::Quenvar {
namespace {

class SkyPanelTest : public Sky::SkySceneTest {
protected:
    // By its column and its row from above.
    static void TapButton(int column, int row) {
        // Taps count from the middle of the screen, y upwards. Rows are 68 high: row 1 has its
        // middle 68 * 1.5 = 102 below the top.
        const Engine::Vector2 half = Engine::Global<Engine::Screen>().Size() / 2;
        Tap({column == 0 ? 50 - half.x : half.x - 50, half.y - 68 * (static_cast<float>(row) + 0.5f)});
    }
};

TEST_F(SkyPanelTest, AViewThatIsChosenDuringTheFadeOfAnotherFollowsIt) {
    const auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildSkyScene, "Sky");
    const auto& sphere = *scene.GetBelow<CompassController>();
    Frame(2);
    TapButton(0, 1);  // shows the others
    TapButton(1, 4);
    Frame(60);
    EXPECT_TRUE(sphere.InsideMode());
    TapButton(1, 1);
    Frame(10);
    TapButton(1, 4);
    Frame(90);
    EXPECT_TRUE(sphere.InsideMode());
}

}  // namespace
}  // namespace Tovu::Quenvar
