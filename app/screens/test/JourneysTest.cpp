/*
 * Plays whole journeys through the application, each a named script, and then checks what the
 * simulated phone was asked to do or what state the screens are in. Start sets the clock and
 * begins a run, Play goes through a script, and Do runs single steps and gives back an error text,
 * empty on success. Several starts in one test stand for an application that is closed and opened
 * again, so later scripts rely on what earlier ones saved.
 */
#include "app/screens/main/MainInterface.h"
#include "app/screens/test/ApplicationFixture.h"
#include "engine/render/Graphics.h"
#include "engine/render/Image.h"
#include "engine/render/test/RenderFixture.h"

namespace Tovu::Quenvar {
namespace {

class JourneysTest : public ApplicationTest {};

TEST_F(JourneysTest, FromTheFirstStartToTheLightOfTonight) {
    Start("2026-07-17T12:00Z");
    Play("first-start");
    // Neither this start nor the next sets a place, so both rely on what the first one left.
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
    WaitFor([] {
        Global<Engine::Graphics>().DrawFrame();
        return !Asked("ShareSheet.Open").empty();
    });
    ASSERT_EQ(Asked("ShareSheet.Open").size(), 1u);
    const auto& sent =
        std::ranges::find(Phone().Calls(), "ShareSheet.Open", &Engine::SimulatedDevice::Call::name)->arguments;
    EXPECT_EQ(sent[3], "image/png");
    const auto bytes = Engine::Files::Read(sent[2]);
    ASSERT_TRUE(bytes);
    // The type above is just a claim by the sender, so the signature and the decoded size are
    // checked on the file itself.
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
    // The place moves away after the reminder was made. Its text must still name Reykjavik, and
    // opening it must bring that place back.
    ServiceProvider::LocationProvider()->SetCurrentLocation({-0.22, -78.51, 2850});  // Quito
    Start("2026-07-17T13:57Z");
    // The start is a few minutes before the 14:0x in the text. The notice gets up to 60 frames to
    // appear, and the assertion catches its absence.
    for (int i = 0; i < 60 && Phone().ShownNotifications().empty(); ++i) Frame();
    ASSERT_EQ(Phone().ShownNotifications().size(), 1u);
    const Engine::ScheduledNotification& shown = Phone().ShownNotifications().front();
    EXPECT_EQ(shown.title, "Ferry to Viðey");
    // The last digit of the minute is left open.
    EXPECT_TRUE(shown.text.starts_with("Jul 17, 2026 14:0")) << shown.text;
    EXPECT_TRUE(shown.text.ends_with(", Reykjavik (64° 08'N 21° 53'W)")) << shown.text;
    // Something else is asked just then: the reminder waits.
    EXPECT_EQ(Do("expect DAYLIGHT"), "");
    Global<Engine::Scene>().Find<UI::MainInterface>()->alertManager->ShowAlertOk("Rate", "Do you like it?", "");
    Phone().TapNotification(Phone().ShownNotifications().front().id);
    // The second of waiting has the alert and the tapped reminder pending together. Escape then
    // closes the alert, and the script finds the reminder.
    EXPECT_EQ(Do("wait 1\nkey Escape"), "");
    Play("reminded");
    EXPECT_EQ(ServiceProvider::LocationProvider()->CurrentLocation().Name, "Reykjavik");
}

TEST_F(JourneysTest, TellsHowRemindersAreUsed) {
    GoToReykjavik();
    Start("2026-07-17T12:00Z");
    Play("tidy-reminders");
    Texts told = Asked("ServiceKits.LogEvent");
    // Each panel and alert tells of itself, too.
    std::erase_if(told,
                  [](const std::string& event) { return event.starts_with("Alert ") || event.starts_with("Screen "); });
    // Compared as a whole and in order, so an extra event, a missing one or a changed parameter
    // fails the test.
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

TEST_F(JourneysTest, ReadsATableAndGoesBack) {
    GoToReykjavik();
    Start("2026-07-17T12:00Z");
    Play("table");
    const auto& screen = *Global<Engine::Scene>().Find<UI::MainInterface>();
    EXPECT_EQ(screen.tableController->ShowProgress(), 0);
    EXPECT_TRUE(screen.legendController->IsShown());
    EXPECT_EQ(screen.compassTabController->compassMode->Selected, "CompassHand");
}

TEST_F(JourneysTest, FindsTheMoonAndAnAnswer) {
    GoToReykjavik();
    // Each script gets a start of its own, so the second does not depend on the screen where the
    // first ended.
    for (const char* journey : {"moonrise", "help"}) {
        Start("2026-07-17T12:00Z");
        Play(journey);
    }
}

}  // namespace
}  // namespace Tovu::Quenvar
