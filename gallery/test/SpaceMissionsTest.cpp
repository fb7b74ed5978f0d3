/*
 * Checks that the models and pictures of a visited body are loaded on arrival and released after
 * leaving. The fixture drives the whole scene by hand: typed names start the flights, and
 * RunFrames moves clock, input and scene on, without drawing. Loading ends at a time of its own,
 * so the test runs a fixed number of frames and then waits, still running frames, until the bundle
 * loader reports what is expected.
 */
#include "gallery/space/SpaceMissions.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/test/RenderFixture.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"
#include "gallery/space/SpaceScene.h"
#include "sky/render/resources/AssetBundleLoader.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;

class SpaceMissionsTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::RenderTest::TestWindow();
        // Cleared before and after each test, so that bundles, time and scene of one don't reach
        // the next.
        Engine::ResetGlobals();
        Global<Engine::Screen>().Set(1080, 2340, 480, {});
        // Each frame counts as 1/30 second however long it takes, so 300 frames are 10 seconds of
        // flight.
        Global<Engine::Clock>().SetFixedStep(1 / 30.0);
        Global<Engine::Scene>().Root().Instantiate(BuildSpaceScene, "space");
    }
    void TearDown() override { Engine::ResetGlobals(); }

    static void RunFrames(int count) {
        for (int i = 0; i < count; ++i) {
            // The clock goes first, because the input takes its frame time, and the input before
            // the scene, which reads it in Update.
            Global<Engine::Clock>().NextFrame();
            Global<Engine::Input>().NextFrame(Global<Engine::Clock>().FrameTime());
            Global<Engine::Scene>().BeginFrame();
            Global<Engine::Scene>().Update();
            Global<Engine::Scene>().EndFrame();
        }
    }
    static void Type(const std::string& command) {
        Global<Engine::Input>().Type(command);
        // The key stays down for one frame and is up for the next, so that a later line gives a
        // new press.
        Global<Engine::Input>().PressKey(Engine::Key::Return);
        RunFrames(1);
        Global<Engine::Input>().ReleaseKey(Engine::Key::Return);
        RunFrames(1);
    }
    // At any level of detail.
    static bool IsLoaded(const std::string& name, ResourceKind kind) {
        using Helper = LodResourceLoaderHelper;
        const auto isOpen = [&](std::optional<int> lod) {
            const std::string level = Helper::CombineNameWithLOD(name, lod);
            return Global<AssetBundleLoader>().HasBundle(Helper::GetAssetBundleStreamingAssetsPath(level, kind));
        };
        // The empty value stands for the name without a level. One open bundle is enough to count
        // as loaded, so "not loaded" means that none of these eight is open.
        const std::vector<std::optional<int>> levels = {std::nullopt, 0, 1, 2, 3, 4, 5, 6};
        return std::ranges::any_of(levels, isOpen);
    }
};

TEST_F(SpaceMissionsTest, WhoFliesAwayGivesTheModelsBack) {
    // What must be open beside each target, and closed again beside the Earth.
    const struct {
        const char* target;
        std::vector<std::pair<std::string, ResourceKind>> archives;
    } cases[] = {{"Curiosity",
                  {{"Missions/Mars/Rover", ResourceKind::SceneObject},
                   {"Missions/Mars/FakeSurface", ResourceKind::SceneObject}}},
                 {"Voyager 2", {{"Missions/Neptune/Probe", ResourceKind::SceneObject}}},
                 {"Halley", {{"Comets/Main/Default", ResourceKind::Texture}}}};
    for (const auto& [target, archives] : cases) {
        // Other threads read, and end what is no longer wanted.
        const auto become = [&](bool loaded) {
            // Compares with the wanted state, so that one test serves both ways: with false, each
            // archive of the target must be gone, not just one.
            const auto are = [&](const auto& a) { return IsLoaded(a.first, a.second) == loaded; };
            RunFrames(300);
            return Engine::WaitFor([&] { return std::ranges::all_of(archives, are); }, [] { RunFrames(1); });
        };
        Type(target);
        EXPECT_TRUE(become(true)) << target;
        // Flying back also gives the next target the same start.
        Type("Earth");
        EXPECT_TRUE(become(false)) << target;
    }
}

}  // namespace
}  // namespace Tovu::Sky
