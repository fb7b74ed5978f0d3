/*
 * Runs the loading scene frame by frame and watches how it gives way to the main screen. Both
 * tests first register a small template as "Scenes/main"; the object "Screen" in it shows that the
 * load has happened. The first test samples the alphas until the scene has gone, the second taps
 * before and after that moment.
 */
#include "app/screens/loading/LoadingInterface.h"

#include "common/interface/buttons/Button.h"
#include "common/screens/test/ScreensFixture.h"

namespace Tovu::Quenvar::LoadingScreen {
namespace {

using Engine::Global;

struct Seen {
    float splash = -1;
    float content = -1;
    bool isMainThere = false;
};

using LoadingInterfaceTest = Interface::ScreensTest;

TEST_F(LoadingInterfaceTest, TheSplashFadesInBeforeTheLoadAndOutOverTheMainScreen) {
    Global<Engine::Templates>().Register(
        "Scenes/main", [](Engine::SceneObject& main) { main.AddChild("Screen").Add<Interface::BaseInterface>(); });
    Engine::SceneObject& scene = Global<Engine::Scene>().Root().Instantiate(BuildLoadingScene, "loading");
    const Engine::Ref<LoadingInterface> loading = scene.GetBelow<LoadingInterface>();

    std::vector<Seen> frames;
    // The limit of 300 frames ends the loop if the scene stays, so that the assertion below fails
    // instead of the test hanging.
    while (loading && frames.size() < 300) {
        Frame();
        // The frame may have destroyed the scene, and then there are no alphas left to read.
        if (!loading) break;
        frames.push_back(
            {loading->splash->alpha, loading->content->alpha, Global<Engine::Scene>().FindByName("Screen") != nullptr});
    }
    ASSERT_FALSE(loading) << "it goes";
    for (std::size_t i = 1; i < frames.size(); ++i) {
        // Neither fade may turn back: the splash only rises and the cover only falls.
        EXPECT_GE(frames[i].splash, frames[i - 1].splash);
        EXPECT_LE(frames[i].content, frames[i - 1].content);
        EXPECT_TRUE(!frames[i].isMainThere || frames[i].splash == 1) << "nothing is loaded before it shows";
        EXPECT_TRUE(frames[i].isMainThere || frames[i].content == 1);
    }
    EXPECT_LT(frames.back().content, 0.1f);
    EXPECT_GT(
        std::ranges::count_if(frames, [](const Seen& frame) { return frame.content > 0.1f && frame.content < 1; }), 5)
        << "it fades";
    const double seconds = static_cast<double>(frames.size()) * kFrame;
    EXPECT_NEAR(seconds, 0.25 + 0.5 + 0.25, 0.1);
}

TEST_F(LoadingInterfaceTest, ATapOnTheSplashDoesNothingBehindIt) {
    int clicks = 0;
    Global<Engine::Templates>().Register("Scenes/main", [&](Engine::SceneObject& main) {
        auto& screen = main.AddChild("Screen").Add<Interface::BaseInterface>();
        auto& button = screen.Object().AddChild("Button").Add<Interface::Button>();
        // Stretched both ways, the button lies under the tap in the middle.
        button.anchor = {Interface::Anchor::BothSides, Interface::Anchor::BothSides};
        button.SetMouseControl(true);
        button.OnButtonClick.Add([&](Interface::Button&) { ++clicks; });
    });
    Global<Engine::Scene>().Root().Instantiate(BuildLoadingScene, "loading");
    while (!Global<Engine::Scene>().FindByName("Screen")) Frame();
    // Five frames after the load the cover still fades.
    Frame(5);
    Tap({});
    EXPECT_EQ(clicks, 0);
    Frame(90);
    Tap({});
    EXPECT_EQ(clicks, 1) << "it has gone";
}

}  // namespace
}  // namespace Tovu::Quenvar::LoadingScreen
