/*
 * Runs the whole Host without a display, each time in a child process of a death test, and judges
 * it by its exit code. The functions before the tests run inside the child: they register a first
 * scene, start Host with command line arguments and return a number. std::_Exit hands that number
 * to the parent, where the test checks it.
 */
#include "engine/host/Host.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <atomic>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

// How often the log hears that the preferences cannot be written, while the window is minimised for half a second.
int ComplaintsOfAMinimisedWindow(const std::string& folder) {
    // Static, so that the listener can count in it without capturing anything.
    static std::atomic<int> complaints = 0;
    Log::SetEcho(false);
    Log::AddListener([](const Log::Line& line) { complaints += line.kind == Log::Kind::Error; });
    // Leaves a changed preference without a folder to be written to, then queues the event that
    // the desktop would send for a minimised window.
    struct Leaving : Component {
        std::string folder;
        void OnStart() override {
            Global<Preferences>().SetInt("changed", 1);
            Files::DeleteFolder(folder);
            SDL_Event event{.type = SDL_WINDOWEVENT};
            event.window.event = SDL_WINDOWEVENT_MINIMIZED;
            SDL_PushEvent(&event);
        }
    };
    Global<Templates>().Register("Scenes/leaving", [=](SceneObject& scene) { scene.Add<Leaving>().folder = folder; });
    const char* arguments[] = {"", "--headless", "--size", "100x80", "--data", folder.c_str(), "--frames", "10"};
    // 100 stands for a run that failed; isQuiet refuses it, as it does a child ended by a signal.
    if (Global<Host>().Run(std::size(arguments), arguments, {.name = "test", .firstScene = "leaving"}) != 0) return 100;
    // Comes before the count is returned, so that complaints from the teardown are in it.
    ResetGlobals();
    return complaints;
}

// In a process of its own, whose window stays to the end.
TEST(HostDeathTest, AMinimisedWindowDoesNotWriteAgainAndAgain) {
    // Has the child start the test program afresh instead of going on from a fork.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const TemporaryFolder folder;
    const auto isQuiet = [](int status) {
        const int complaints = WIFEXITED(status) ? WEXITSTATUS(status) : 100;
        return complaints > 0 && complaints < 5;  // the end of the application tries once more
    };
    EXPECT_EXIT(std::_Exit(ComplaintsOfAMinimisedWindow(folder.Path())), isQuiet, "");
}

// The same script of 0.1 seconds runs with different limits of frames: 3 end before it does and
// give exit code 1, while 100 are enough for 0.
int ExitCodeOfScript(const std::string& folder, const char* frames) {
    Global<Templates>().Register("Scenes/empty", [](SceneObject&) {});
    const std::string script = Files::Join(folder, "script");
    Files::Write(script, "wait 0.1");
    const char* arguments[] = {"",         "--headless",   "--size",   "100x80", "--data", folder.c_str(),
                               "--script", script.c_str(), "--frames", frames};
    return Global<Host>().Run(std::size(arguments), arguments, {.name = "test", .firstScene = "empty"});
}

TEST(HostDeathTest, AScriptThatIsBrokenOffHasNotSucceeded) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const TemporaryFolder folder;
    EXPECT_EXIT(std::_Exit(ExitCodeOfScript(folder.Path(), "3")), testing::ExitedWithCode(1), "broken off");
    EXPECT_EXIT(std::_Exit(ExitCodeOfScript(folder.Path(), "100")), testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace Engine
