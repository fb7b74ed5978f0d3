/*
 * Builds the reminders scene and works through its panel's notification provider: one test sends
 * reminders as if tapped on the phone and closes the alerts one by one, the other looks at the
 * reminders present at the start.
 */
#include "gallery/app/RemindersScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/reminders/NotificationsPanel.h"
#include "app/screens/reminders/ReminderAlerts.h"
#include "app/templates/Templates.h"
#include "common/interface/buttons/Button.h"
#include "common/screens/alerts/AlertManager.h"
#include "gallery/test/SkySceneFixture.h"

namespace Tovu::Quenvar {
namespace {

class RemindersSceneTest : public Sky::SkySceneTest {};

TEST_F(RemindersSceneTest, ShowsEachReminderThatIsTappedOnThePhone) {
    RegisterTemplates();
    auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildRemindersScene, "Scene");
    Frame(40);
    auto& alerts = *scene.GetBelow<Interface::Alerts::AlertManager>();
    // Gives the name of the reminder in the open alert, or an empty text if there is none or it is
    // closed.
    const auto shown = [&] {
        const auto* alert = scene.GetBelow<UI::AlertNotification>();
        return alert && alert->IsOpened() ? alert->Notification()->Name() : "";
    };
    const auto& reminders = *scene.GetBelow<UI::Notifications::NotificationsPanel>()->NotificationProvider();
    const auto tap = [&](const char* name) {
        const SkyParams moment(ServiceProvider::TimeProvider()->Jd(), {47, 8, 0}, {});
        reminders.EventNotificationReceived(reminders.CreateNotification(name, moment, {}), false);
        Frame(40);
    };
    auto& date = *scene.Find("Interface/Buttons/Date")->Get<Interface::Button>();
    date.OnButtonClick(date);
    Frame(40);
    tap("first");
    tap("second");
    // What the Date button opened comes first, so no reminder shows yet. Each step back closes one
    // thing and lets the next appear, in the order of the taps.
    for (const char* next : {"", "first", "second", ""}) {
        EXPECT_EQ(shown(), next);
        alerts.OnBackButtonPressed();
        Frame(80);
    }
}

TEST_F(RemindersSceneTest, BeginsWithFullMoonsThatAreStillToCome) {
    // December's full moon was the day before, so it must not be among the four.
    Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-12-25T18:00Z"));
    RegisterTemplates();
    auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildRemindersScene, "Scene");
    Frame(40);
    const auto& panel = *scene.GetBelow<UI::Notifications::NotificationsPanel>();
    ASSERT_EQ(panel.NotificationProvider()->Notifications().size(), 4u);
    for (const NotificationRef& reminder : panel.NotificationProvider()->Notifications()) {
        EXPECT_GT(reminder->Data().moonIllumination, 98);
        // Each reminder is set for a moment when the full Moon is within one degree of the
        // horizon.
        EXPECT_NEAR(reminder->Data().moonAlt, 0, 1);
    }
}

}  // namespace
}  // namespace Tovu::Quenvar
