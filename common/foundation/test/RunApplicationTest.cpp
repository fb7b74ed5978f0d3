/*
 * Follows RunApplication from its start to its end with two small scenes and a loading screen. The
 * screen and the scene templates write into one string, so the order of showing, loading and
 * hiding can be read from it. The clock moves by fixed steps, which makes the least loading time
 * testable.
 */
#include "common/foundation/startup/RunApplication.h"

#include "common/foundation/test/Fixture.h"
#include "engine/host/Host.h"

namespace Tovu::Initializer::Scenes {
namespace {

using Engine::Global;

struct Screen : Engine::Component, ILoadingControl {
    std::string* calls = nullptr;
    float progress = 0;
    // Completing at once adds no waiting time of the screen to the time that is measured.
    void Show(Completion completion) override {
        *calls += "show ";
        completion();
    }
    void Hide(Completion completion) override {
        *calls += "hide ";
        completion();
    }
    void UpdateProgress(float now) override {
        // Progress may stand still but not go back.
        EXPECT_GE(now, progress);
        progress = now;
    }
};

TEST_F(ServicesTest, ScenesLoadTogetherUnderTheLoadingScreen) {
    auto& clock = Global<Engine::Clock>();
    clock.SetFixedStep(0.1);
    std::string calls;
    for (const char* name : {"one", "two"}) {
        Global<Engine::Templates>().Register(
            std::string("Scenes/") + name, [&calls, name](Engine::SceneObject&) { calls += name + std::string(" "); });
    }
    auto& screen = Global<Engine::Scene>().Add("screen").Add<Screen>();
    screen.calls = &calls;
    auto& runner = Global<Engine::Scene>().Add("runner").Add<RunApplication>();
    runner.scenesToLoad = {"one", "two"};
    runner.minLoadingTime = 2;
    runner.loadingControl = &screen.Object();
    // The reference turns false when the component is gone, which the loop below waits for; runner
    // itself may not be used after that.
    const Engine::Ref<RunApplication> running = &runner;
    EXPECT_EQ(Global<Engine::Host>().TargetFrameRate(), 10);
    const double start = clock.RunningTime();
    // 15 steps of 0.1 seconds make 1.5, less than the minimum of 2: both scenes are loaded, yet
    // the screen must still be up.
    for (int i = 0; i < 15; ++i) Frame();
    EXPECT_EQ(calls, "show one two ");
    while (running && clock.RunningTime() < start + 5) Frame();
    EXPECT_EQ(calls, "show one two hide ");
    EXPECT_FALSE(running);
    EXPECT_NEAR(clock.RunningTime() - start, 2, 0.5);
    EXPECT_EQ(Global<Engine::Host>().TargetFrameRate(), 60);
}

}  // namespace
}  // namespace Tovu::Initializer::Scenes
