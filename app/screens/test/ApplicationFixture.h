/*
 * Starts the whole application inside a test and plays written journeys in it. Start sets up
 * folders, clock and screen, registers templates and services, and opens the loading scene. Play
 * reads a journey and passes its steps to Do, which runs them as a script in a component of the
 * scene while it drives the frames itself. Start therefore has to come before Play or Do.
 */
#pragma once

#include <algorithm>
#include <filesystem>
#include <sstream>
#include <thread>

#include "app/core/providers/Initializers.h"
#include "app/core/providers/ServiceProvider.h"
#include "app/screens/loading/LoadingInterface.h"
#include "app/screens/main/MainScene.h"
#include "app/templates/Templates.h"
#include "common/foundation/test/Fixture.h"
#include "common/services/Startup.h"
#include "engine/base/Screen.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/host/Options.h"
#include "engine/host/Script.h"
#include "engine/input/Input.h"

namespace Tovu::Quenvar {

using Engine::Global;

// The whole application in the hands of somebody who has never seen it. The scripts also run in a window:
//
//   ./run --size 360x780 --density 160 --clock 2026-07-17T12:00Z --script app/screens/test/journeys/first-start.txt
class ApplicationTest : public ServicesTest {
protected:
    // With the data that earlier starts have left.
    void Start(const char* utc) {
        // Comes first, so that it cannot undo what is set below.
        Reset();
        Global<Engine::Folders>().SetBuiltInResources(Engine::Folders::Shipped());
        Global<Engine::Folders>().SetReadOnlyData(Engine::Folders::Shipped());
        // Each frame counts as 1/60 second however long it takes, so a journey does not depend on
        // the speed of the machine.
        Global<Engine::Clock>().SetFixedStep(1 / 60.0);
        Global<Engine::Clock>().SetUtc(Engine::ParseUtc(utc).value());
        Global<Engine::Screen>().Set(360, 780, 160, {});
        RegisterTemplates();
        Global<Engine::Templates>().Register("Scenes/loading", LoadingScreen::BuildLoadingScene);
        Global<Engine::Templates>().Register("Scenes/main", BuildMainScene);
        // Qualified, because plain lookup would begin in the inner namespace.
        Tovu::RegisterServiceTypes();
        RegisterServiceTypes();
        StartServices();
        // ASSERT_TRUE returns from the function on failure, so Start has to stay void.
        ASSERT_TRUE(Global<Engine::Scene>().Open("loading"));
    }

    // As after the first start.
    void GoToReykjavik() {
        Start("2026-07-17T11:00Z");
        Play("first-start");
    }

    // A file that lies with these tests.
    static std::string Beside(const std::string& name) {
        const auto project = std::filesystem::path(Engine::Folders::Shipped()).parent_path();
        return (project / "app/screens/test" / name).string();
    }

    // Without its pictures: nothing is drawn here.
    static void Play(const std::string& journey) {
        SCOPED_TRACE(journey);
        // A journey that cannot be read ends the test with an exception from value().
        std::istringstream lines(Engine::Files::ReadText(Beside("journeys/" + journey + ".txt")).value());
        std::string steps;
        for (std::string line; std::getline(lines, line);) {
            // The step goes but its line stays, so the other steps keep the line numbers that they
            // have in the file.
            steps += line.starts_with("screenshot") ? "\n" : line + "\n";
        }
        EXPECT_EQ(Do(steps), "");
    }

    // Returns what went wrong.
    static std::string Do(const std::string& steps) {
        struct Hand : Engine::Component {
            std::string steps;
            // Stands until Move clears or replaces it, so it is also the answer when the frames
            // run out.
            std::string error = "does not end";
            Engine::Routine Move() {
                try {
                    co_await Engine::Script::FromText(steps).Run();
                    error.clear();
                } catch (const Engine::ScriptError& e) {
                    error = e.what();
                }
                isDone = true;
            }
            void OnStart() override { StartRoutine(Move()); }
            bool isDone = false;
        };
        auto& hand = Global<Engine::Scene>().Add("Hand").Add<Hand>();
        // Has to be set before OnStart, from which Move reads it.
        hand.steps = steps;
        // At most 18000 frames, five minutes on the application's clock. With the pause of 2 ms in
        // each, that takes at least 36 real seconds.
        for (int i = 0; i < 60 * 300 && !hand.isDone; ++i) {
            // The clock goes first, since the input needs the time of the new frame.
            Global<Engine::Clock>().NextFrame();
            Global<Engine::Input>().NextFrame(Global<Engine::Clock>().FrameTime());
            Global<Engine::Scene>().BeginFrame();
            Global<Engine::Scene>().Update();
            Global<Engine::Scene>().EndFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));  // others read and search meanwhile
        }
        return hand.error;
    }
};

}  // namespace Tovu::Quenvar
