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
#include "engine/host/Options.h"
#include "engine/host/Script.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "engine/render/Image.h"
#include "engine/render/test/RenderFixture.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;

// The whole application in the hands of somebody who has never seen it. The scripts also run in a window:
//
//   ./run --size 360x780 --density 160 --clock 2026-07-17T12:00Z --script app/screens/test/journeys/first-start.txt
class JourneysTest : public ServicesTest {
protected:
    // With the data that earlier starts have left.
    void Start(const char* utc) {
        Reset();
        Global<Engine::Folders>().SetBuiltInResources(QUENVAR_RESOURCES);
        Global<Engine::Folders>().SetReadOnlyData(QUENVAR_RESOURCES);
        Global<Engine::Clock>().SetFixedStep(1 / 60.0);
        Global<Engine::Clock>().SetUtc(Engine::ParseUtc(utc).value());
        Global<Engine::Screen>().Set(360, 780, 160, {});
        RegisterTemplates();
        Global<Engine::Templates>().Register("Scenes/loading", LoadingScreen::BuildLoadingScene);
        Global<Engine::Templates>().Register("Scenes/main", BuildMainScene);
        Tovu::RegisterServiceTypes();
        RegisterServiceTypes();
        StartServices();
        ASSERT_TRUE(Global<Engine::Scene>().Open("loading"));
    }

    // As after the first start.
    void GoToReykjavik() {
        Start("2026-07-17T11:00Z");
        Play("first-start");
    }

    // Without its pictures: nothing is drawn here.
    static void Play(const std::string& journey) {
        SCOPED_TRACE(journey);
        const auto path = std::filesystem::path(__FILE__).parent_path() / "journeys" / (journey + ".txt");
        std::istringstream lines(Engine::Files::ReadText(path.string()).value());
        std::string steps;
        for (std::string line; std::getline(lines, line);) {
            steps += line.starts_with("screenshot") ? "\n" : line + "\n";
        }
        struct Hand : Engine::Component {
            std::string steps;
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
        hand.steps = steps;
        for (int i = 0; i < 60 * 300 && !hand.isDone; ++i) {
            Global<Engine::Clock>().NextFrame();
            Global<Engine::Input>().NextFrame(Global<Engine::Clock>().FrameTime());
            Global<Engine::Scene>().BeginFrame();
            Global<Engine::Scene>().Update();
            Global<Engine::Scene>().EndFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));  // others read and search meanwhile
        }
        EXPECT_EQ(hand.error, "");
    }
};

TEST_F(JourneysTest, FromTheFirstStartToTheLightOfTonight) {
    Start("2026-07-17T12:00Z");
    Play("first-start");
    Start("2026-07-17T12:05Z");
    Play("golden-hour");
    Play("camera");
    Start("2026-07-17T12:00Z");
    Play("golden-hour-by-hand");
}

TEST_F(JourneysTest, SendsAPictureOfTheMoment) {
    GoToReykjavik();
    Start("2026-07-17T12:00Z");
    Engine::RenderTest::TestWindow();
    Play("share");
    // The card is drawn, read back and packed in the background.
    for (int i = 0; i < 5000 && Asked("ShareSheet.Open").empty(); ++i) {
        Global<Engine::Graphics>().DrawFrame();
        Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_EQ(Asked("ShareSheet.Open").size(), 1u);
    const auto& sent =
        std::ranges::find(Phone().Calls(), "ShareSheet.Open", &Engine::SimulatedDevice::Call::name)->arguments;
    EXPECT_EQ(sent[3], "image/png");
    const auto bytes = Engine::Files::Read(sent[2]);
    ASSERT_TRUE(bytes);
    EXPECT_TRUE(bytes->starts_with("\x89PNG"));
    const auto picture = Engine::DecodeImage(*bytes);
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->width, 1024);
    EXPECT_EQ(picture->height, 1024);
}

TEST_F(JourneysTest, AReminderComesBackAfterAnotherStart) {
    GoToReykjavik();
    Start("2026-07-17T12:00Z");
    Play("reminder");
    Start("2026-07-17T12:10Z");
    Play("reminder-is-there");
    Start("2026-07-17T13:57Z");
    for (int i = 0; i < 60 && Phone().ShownNotifications().empty(); ++i) Frame();
    ASSERT_EQ(Phone().ShownNotifications().size(), 1u);
    Phone().TapNotification(Phone().ShownNotifications().front().id);
    Play("reminded");
}

TEST_F(JourneysTest, TellsHowRemindersAreUsed) {
    GoToReykjavik();
    Start("2026-07-17T12:00Z");
    Play("tidy-reminders");
    Texts told = Asked("ServiceKits.LogEvent");
    // Each panel and alert tells of itself, too.
    std::erase_if(told,
                  [](const std::string& event) { return event.starts_with("Alert ") || event.starts_with("Screen "); });
    const Texts expected{
        "StartSession",
        "NotificationScheduled|Result=Canceled|Length=0|Source=None",
        "TimeSelected|Type=DateAndTime|Success=False",
        "NotificationScheduled|Result=UserCanceled|Length=0|Source=None",
        "NotificationScheduled|Result=Scheduled|Length=8|Source=None",
        "NotificationScheduled|Result=Scheduled|Length=0|Source=None",
        "NotificationRenamed|Screen=NotificationsPanel",
        "NotificationOpened|Source=List|Success=False|Screen=NotificationsPanel",
        "NotificationRemoved|Screen=NotificationsPanel",
    };
    EXPECT_EQ(told, expected);
}

TEST_F(JourneysTest, FindsTheMoonAndAnAnswer) {
    GoToReykjavik();
    for (const char* journey : {"moonrise", "help"}) {
        Start("2026-07-17T12:00Z");
        Play(journey);
    }
}

}  // namespace
}  // namespace Tovu::Quenvar
