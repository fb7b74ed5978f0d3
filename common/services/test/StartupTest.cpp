/*
 * Starts the application's services as a whole and looks at the effects: errors in the log, calls
 * to the phone's kits, and sound. Service types are registered before the start, except where
 * their absence is the point.
 */
#include "common/services/Startup.h"

#include <thread>

#include "common/foundation/sound/Audio.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/test/Fixture.h"
#include "engine/base/Screen.h"

namespace Tovu {
namespace {

using StartupTest = ServicesTest;

TEST_F(StartupTest, AMissingListIsReported) {
    // The test's own folder holds no list, and no types are registered; exactly one error must be
    // logged.
    Engine::Global<Engine::Folders>().SetReadOnlyData(data_.Path());
    StartServices();
    EXPECT_EQ(log_.Errors().size(), 1u);
}

TEST_F(StartupTest, ThePhonesSettingsAndItsKitsAreAsked) {
    // Set before the start, because the rotation setting is read once, when its service is
    // created.
    Phone().facts.rotatesAutomatically = false;
    RegisterServiceTypes();
    StartServices();
    EXPECT_FALSE(Engine::Global<Engine::Screen>().FollowsDevice());
    auto& scene = Engine::Global<Engine::Scene>();
    // Pausing adds no call; only the return from the pause activates the kit again.
    scene.Pause(true);
    EXPECT_EQ(Asked("ServiceKits.ActivateSocialNetwork").size(), 1u);
    scene.Pause(false);
    EXPECT_EQ(Asked("ServiceKits.ActivateSocialNetwork").size(), 2u);
}

TEST_F(StartupTest, NoMusicStartsByItself) {
    // 200 frames of 0.05 seconds make ten seconds on the engine's clock, without waiting that
    // long.
    Engine::Global<Engine::Clock>().SetFixedStep(0.05);
    RegisterServiceTypes();
    StartServices();
    const auto* audio = dynamic_cast<Audio*>(Initializer::ServiceInitializer::Instance<IAudio>());
    ASSERT_TRUE(audio);
    const auto& music = *audio->Object().Get<Engine::AudioSource>();
    for (int i = 0; i < 200; ++i) {
        Frame();
        ASSERT_FALSE(music.IsPlaying());
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // it would be read on another thread
    }
}

}  // namespace
}  // namespace Tovu
