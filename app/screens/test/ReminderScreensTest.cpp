/*
 * Drives the reminder list, its alerts and the lead time view through taps, typed text and stepped
 * frames, and reads back their texts, rows and events. The fixture builds one set of states and a
 * notification provider on top of it; the tests put reminders into that provider and hang the
 * screens on the scene root. The screens only ask: a panel raises an event with a completion, and
 * the test plays the person who answers it. Steps that change something are followed by frames
 * before the result is read. Several tests move the clock to make reminders past.
 */
#include "app/core/providers/ServiceProvider.h"
#include "app/screens/reminders/NotificationsPanel.h"
#include "app/screens/reminders/ReminderAlerts.h"
#include "app/screens/reminders/ReminderList.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/screens/test/ScreensFixture.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/files/test/TemporaryFolder.h"
#include "sky/catalog/places/TimeZoneMap.h"

namespace Tovu::Quenvar::UI {
namespace {

using LocationService::Location;
using Notifications::EditCompletion;
using Notifications::NotificationCell;
using Notifications::NotificationsPanel;
using Notifications::RemoveCompletion;

class ReminderScreensTest : public Interface::ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        // The folder has to be set before the states and the provider exist, because the states
        // keep the chosen lead time beyond their own life.
        Engine::Global<Engine::Folders>().KeepAllIn(data.Path());
        Dispatcher::Instance();
        Engine::Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
        states.emplace();
        provider.emplace(*states, nullptr);
    }
    // Goes backwards through SetUp: the provider was built on the states, so it has to go first.
    void TearDown() override {
        provider.reset();
        states.reset();
        ScreensTest::TearDown();
    }

    static SkyParams Day(double days) {
        const Location place(32.65, -16.9167, 0);
        // Counts from the clock at the time of the call, so after a test has moved the clock the
        // same argument means a later moment. Day(0.1) is 2.4 hours ahead.
        return {TimeUtils::GetNowJD() + days, place, Sky::TimeZoneOf(place)};
    }
    // "0", "1" and so on, a day apart; the first one is tomorrow.
    void AddReminders(int count) {
        for (int i = 0; i < count; ++i) provider->AddNotification(std::to_string(i), Day(i + 1), {});
    }
    NotificationsPanel& MakePanel() {
        auto& panel =
            *root->Object().Instantiate(Notifications::BuildNotificationsPanel, "Panel").Get<NotificationsPanel>();
        panel.SetNotificationProvider(&*provider);
        return panel;
    }
    static void Open(Interface::Panel& panel) {
        panel.Open();
        // The frames let the panel settle before a test taps on it or reads its rows.
        Frame(40);
    }
    static void Close(Interface::Panel& panel) {
        panel.Close();
        Frame(40);
    }
    static NotificationCell& Row(const NotificationsPanel& panel, int index) {
        // The cast to a reference throws if the row is of another type, which ends the test at
        // once.
        return dynamic_cast<NotificationCell&>(*panel.list->GetItem(0, index));
    }
    static std::string Names(const NotificationsPanel& panel) {
        std::string names;
        // Joins the titles without separators, so three fresh reminders read "012". Rows that are
        // not visible are left out.
        panel.list->UpdateVisibleItems([&](const Interface::Control& row, const auto&) {
            names += dynamic_cast<const NotificationCell&>(row).title->Text();
        });
        return names;
    }
    static void Type(const std::string& text) {
        Engine::Global<Engine::Input>().Type(text);
        Frame();
    }
    static void Erase() {
        Engine::Global<Engine::Input>().PressKey(Engine::Key::Backspace);
        // Press and release fall into separate frames, so that each is seen as a step of its own.
        Frame();
        Engine::Global<Engine::Input>().ReleaseKey(Engine::Key::Backspace);
        Frame();
    }

    Engine::TemporaryFolder data;
    std::optional<States> states;
    std::optional<NotificationProvider> provider;
};

TEST_F(ReminderScreensTest, RowsAreRenamedAndRemovedOnceSomebodyAgrees) {
    AddReminders(3);
    NotificationsPanel& panel = MakePanel();
    std::string asked;
    EditCompletion edit;
    RemoveCompletion remove;
    panel.NotificationSelected.Add([&](const NotificationRef& reminder) { asked += "s" + reminder->Name(); });
    panel.NotificationEdited.Add([&](const NotificationRef& reminder, const EditCompletion& completion) {
        asked += "e" + reminder->Name();
        // The completion is copied out, so the test can answer after the tap, in any order and
        // more than once.
        edit = completion;
    });
    panel.NotificationRemoved.Add([&](const NotificationRef& reminder, const RemoveCompletion& completion) {
        asked += "r" + reminder->Name();
        remove = completion;
    });
    Open(panel);
    EXPECT_FALSE(panel.emptyText->Object().IsActive());
    Tap(Row(panel, 1).title->Position());
    Tap(Row(panel, 1).editButton->Position());
    Tap(Row(panel, 0).removeButton->Position());
    // Each letter is the event and each digit the reminder: 1 was selected, 1 was to be edited, 0
    // was to be removed. The list still reads "012" afterwards, since nothing changes before a
    // completion is called.
    EXPECT_EQ(asked, "s1e1r0");
    EXPECT_EQ(Names(panel), "012");

    edit("one");
    // A refusal leaves the reminder in place and does not use up the completion, which is called
    // again with true below.
    remove(false);
    Frame();
    EXPECT_EQ(Names(panel), "0one2");
    remove(true);
    Frame();
    EXPECT_EQ(Names(panel), "one2");
    const auto scheduled = NotificationScript::Instance()->ScheduledLocalNotifications();
    ASSERT_EQ(scheduled.size(), 2u);
    // The renamed reminder is second here although the list shows it first, so the scheduled ones
    // do not stand in the order of the rows.
    EXPECT_EQ(scheduled[1].userInfo.at("Name"), "one");

    for (int i = 0; i < 2; ++i) {
        Frame(30);  // a double tap would remove only one
        // Row 0 serves both times, because the other reminder moves up after the first removal.
        // Each tap also puts a new completion into remove.
        Tap(Row(panel, 0).removeButton->Position());
        remove(true);
        Frame();
    }
    EXPECT_TRUE(panel.emptyText->Object().IsActive());
    panel.Object().Destroy();
    Frame();
    // The test still holds both completions after the panel is destroyed. Nothing is expected of
    // these calls but that they return.
    remove(true);
    edit("too late");
}

TEST_F(ReminderScreensTest, ShowsTheReminderOfAMomentOnOneOpeningOnly) {
    AddReminders(20);
    NotificationsPanel& panel = MakePanel();
    // The scroll position in units of one row, which is the index of the row at the top.
    const auto first = [&] { return panel.list->ScrollPosition() / static_cast<double>(panel.list->itemSpace); };
    // The bell is lit for a whole minute.
    const double moment = provider->Notifications()[8]->Param().Jd;
    // Half a minute before and after the reminder must both lead to row 8.
    for (const double late : {-30.0, 30.0}) {
        panel.ScrollToParams(SkyParams(moment + late * SkyParams::Second, Day(0)));
        Open(panel);
        EXPECT_EQ(first(), 8) << late;
        Close(panel);
    }
    // The request made before an opening counts for that opening alone. After the list is moved
    // back to the top, the next opening has to leave it there.
    panel.list->ScrollToPos(0, false, false);
    Open(panel);
    EXPECT_EQ(first(), 0);
    // Reminder 2 is three days ahead and reminder 3 is four, so 3.5 days lies between them and the
    // later one is chosen. The panel is open now and scrolls without another opening.
    panel.ScrollToParams(Day(3.5));
    Frame();
    EXPECT_EQ(first(), 3);
    // The last reminder is 20 days ahead. With none at or after day 100 the list stays where it
    // was.
    panel.ScrollToParams(Day(100));
    Frame();
    EXPECT_EQ(first(), 3);
}

TEST_F(ReminderScreensTest, PastRemindersLeaveWhenThePageOpens) {
    AddReminders(2);
    NotificationsPanel& panel = MakePanel();
    Open(panel);
    Close(panel);
    auto& clock = Engine::Global<Engine::Clock>();
    // 36 hours lie between the first reminder, 24 hours ahead, and the second, 48 hours ahead, so
    // just "0" has passed.
    clock.SetUtc(clock.Utc() + std::chrono::hours(36));
    Open(panel);
    EXPECT_EQ(Names(panel), "1");
}

TEST_F(ReminderScreensTest, PastRemindersLeaveAnOpenPageWhenSomebodyComesBack) {
    AddReminders(3);
    NotificationsPanel& panel = MakePanel();
    EditCompletion edit;
    panel.NotificationEdited.Add([&](const NotificationRef&, const EditCompletion& completion) { edit = completion; });
    Open(panel);
    Tap(Row(panel, 1).editButton->Position());
    // The clock moves while the scene is paused and the panel stays open, so it is the return from
    // the pause that has to drop the past row.
    Engine::Global<Engine::Scene>().Pause(true);
    auto& clock = Engine::Global<Engine::Clock>();
    clock.SetUtc(clock.Utc() + std::chrono::hours(36));
    Engine::Global<Engine::Scene>().Pause(false);
    Frame();
    EXPECT_EQ(Names(panel), "12");
    // This completion was handed out when "1" was in row 1. It has moved to row 0 since, and must
    // still be the one renamed.
    edit("one");
    Frame();
    EXPECT_EQ(Names(panel), "one2");
}

TEST_F(ReminderScreensTest, ANewReminderNeedsAName) {
    auto& alert = *root->Object().Instantiate(BuildAlertEditNotification, "Alert").Get<AlertEditNotification>();
    alert.SetNotification(provider->CreateNotification(Day(1)));
    std::string answer;
    alert.onAlert = [&](const std::string& pressed) { answer = pressed; };
    Open(alert);
    EXPECT_FALSE(alert.eventTime->Text().empty());
    const auto tapOk = [&] {
        Tap(alert.buttonOk->Position());
        // Taking the answer also clears it, so each call reports its own tap. An empty result
        // means that the alert did not answer.
        return std::exchange(answer, "");
    };
    EXPECT_EQ(tapOk(), "");
    // No tap on the field comes first: the alert takes typed text as soon as it is open.
    Type("Й");
    EXPECT_EQ(tapOk(), "ButtonOk");
    EXPECT_EQ(alert.NotificationName(), "Й");
    Tap(alert.editTextControl->Position());
    // The letter takes more than one byte in UTF-8, yet one Backspace has to remove it whole, or
    // the name would not be empty.
    Erase();
    EXPECT_EQ(tapOk(), "");
    EXPECT_TRUE(alert.field.buttonOkCover->Object().IsActive());
    Close(alert);
}

TEST_F(ReminderScreensTest, AReminderInQuestionFollowsTheClocksOfThePhone) {
    auto& alert = *root->Object().Instantiate(BuildAlertEditNotification, "Alert").Get<AlertEditNotification>();
    alert.SetNotification(provider->CreateNotification(Day(1)));
    Open(alert);
    Type("Й");
    EXPECT_FALSE(alert.eventTime->Text().ends_with("M"));
    Engine::Global<Engine::Scene>().Pause(true);
    // The setting changes during the pause, and the time has to be written anew on return, now
    // ending in AM or PM. The name typed so far must survive that.
    Engine::Global<Engine::SimulatedDevice>().facts.uses24HourClock = false;
    Engine::Global<Engine::Scene>().Pause(false);
    EXPECT_TRUE(alert.eventTime->Text().ends_with("M")) << alert.eventTime->Text();
    EXPECT_EQ(alert.NotificationName(), "Й");
    Close(alert);
}

TEST_F(ReminderScreensTest, AMomentThatHasPassedMeanwhileIsNotComing) {
    auto& alert = *root->Object().Instantiate(BuildAlertNotification, "Alert").Get<AlertNotification>();
    alert.SetNotification(provider->CreateNotification(Day(0.1)));
    EXPECT_EQ(alert.Title(), "Your moment is coming");
    Engine::Global<Engine::Scene>().Pause(true);
    auto& clock = Engine::Global<Engine::Clock>();
    // The moment was 2.4 hours ahead, so three hours put it in the past.
    clock.SetUtc(clock.Utc() + std::chrono::hours(3));
    Engine::Global<Engine::Scene>().Pause(false);
    EXPECT_EQ(alert.Title(), "Reminder");
}

TEST_F(ReminderScreensTest, ANameIsEditedInPlace) {
    auto& alert = *root->Object().Instantiate(BuildAlertEditField, "Alert").Get<AlertEditField>();
    // The text is set once the alert has opened, and typing goes on behind it: "Moon" and "rise"
    // make "Moonrise".
    alert.OnDidOpen.Add([&](Interface::Panel&) { alert.SetEditText("Moon"); });
    Open(alert);
    Type("rise");
    EXPECT_EQ(alert.EditText(), "Moonrise");
    EXPECT_TRUE(alert.buttonOk->MouseControl());
    Close(alert);
}

TEST_F(ReminderScreensTest, AChosenLeadTimeStays) {
    auto& view = *root->Object().Instantiate(BuildReminderView, "View").Get<ReminderView>();
    view.Init(*states);
    Open(view);
    int changes = 0;
    states->ReminderStateChanged.Add([&](int) { ++changes; });
    const auto tap = [&](int row) {
        Tap(view.reminderList->GetItem(0, row)->Position());
        Frame();
    };
    tap(0);
    // Tapping a row that is chosen already raises no event. That holds for row 0 in fresh states
    // and for the second tap on row 3.
    EXPECT_EQ(changes, 0);
    tap(3);
    tap(3);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(provider->FireDateMinutes(), 60);
    EXPECT_EQ(view.reminderList->CurrentAlertText(), "1 hour before");
    // A new States object finds the choice too, so it was stored and not just held in memory.
    EXPECT_EQ(States().ChosenReminder(), 3);
    for (int i = 0; i < 5; ++i) {
        const auto& row = dynamic_cast<Interface::ListItem&>(*view.reminderList->GetItem(0, i));
        EXPECT_EQ(row.Right()->Object().IsActive(), i == 3) << i;
    }
    // A stored number may have no row here, and the view must still show a valid text.
    states->SetChosenReminder(7);
    EXPECT_EQ(view.reminderList->CurrentAlertText(), "5 minutes before") << "of another version";
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
