/*
 * Builds the whole main scene on stored preferences and drives it as a person would, by taps, by
 * the back key or through the methods behind its buttons, with a number of frames in between.
 * Start writes the states and makes the scene; Panel, IsOpen and OpenAlert then tell what it
 * shows. Much is about order: panels wait for each other, alerts lie over panels, and time or
 * place may change while something is open. Frame counts carry meaning: 40 or more let a movement
 * end, 5 to 15 catch it halfway.
 */
#include "app/screens/main/MainInterface.h"

#include <algorithm>
#include <cmath>

#include "app/core/providers/ServiceProvider.h"
#include "app/legend/LegendTemplate.h"
#include "app/screens/intro/Intro.h"
#include "app/screens/main/MainScene.h"
#include "app/screens/menu/MenuPages.h"
#include "app/screens/menu/MenuView.h"
#include "app/screens/places/LocationPickPanel.h"
#include "app/screens/reminders/NotificationsPanel.h"
#include "app/screens/reminders/ReminderList.h"
#include "app/screens/search/CalculatorPanel.h"
#include "app/templates/Templates.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/device/AndroidPermissions.h"
#include "common/foundation/startup/ApplicationQuit.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/HintControl.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/control/MouseManager.h"
#include "common/screens/test/ScreensFixture.h"
#include "common/services/reminders/NotificationScript.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Preferences.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/test/RenderFixture.h"

namespace Tovu::Quenvar::UI {
namespace {

using Calculator::CalculatorPanel;
using Engine::Global;
using Interface::Alerts::Alert;
using LocationService::Location;

// Prepares everything but the scene itself, so that a test may still set the screen, the clock,
// the language or a permission before it calls Start.
class MainInterfaceTest : public Interface::ScreensTest {
protected:
    void SetUp() override {
        ScreensTest::SetUp();
        // The main scene brings all it needs, so the root of the base fixture goes before it can
        // stand beside it.
        root->Object().Destroy();
        Global<Engine::Folders>().KeepAllIn(data.Path());
        RegisterTemplates();
        // Counts each question whether the application may quit and answers no. So a test can go
        // on after a quit and ask for another.
        quitAsked = Global<ApplicationQuit>().CanQuit.Subscribe([this](bool& may) {
            ++quits;
            may = false;
        });
    }

    // As at a start after the first one, with the place of the last time.
    void Start(Location::Type place, bool wasIntroSeen = true) {
        // States and place have to be stored before the scene is made, as it decides at its start
        // between sky and intro. The place is 47 north, 8 east; only its type differs between
        // tests.
        States states;
        states.ShouldShowIntro = !wasIntroSeen;
        states.Save();
        auto& preferences = Global<Engine::Preferences>();
        preferences.SetFloat("Location.Latitude", 47);
        preferences.SetFloat("Location.Longitude", 8);
        preferences.SetInt("Location.Type", static_cast<int>(place));
        screen = Global<Engine::Scene>().Root().Instantiate(BuildMainScene, "Main").GetBelow<MainInterface>();
        Frame(2);
    }
    // Gives null for a panel that was not made yet. It makes none itself, so a test may use it to
    // check that nothing has been made.
    template <class T>
    T* Panel() const {
        return screen->panelManager->GetPanel<T>(false);
    }
    // False for a panel that is missing, and also for one that still moves.
    template <class T>
    bool IsOpen() const {
        return Panel<T>() && Panel<T>()->IsOpened();
    }
    template <class T>
    void ExpectRows(void (MainInterface::*open)()) {
        (screen->*open)();
        // Long enough for one page to leave and the next to come, since the pages are opened one
        // after another without closing the last.
        Frame(80);
        ASSERT_TRUE(IsOpen<T>());
        EXPECT_TRUE(Panel<T>()->Object().template GetBelow<Interface::ListItem>());
    }
    // Into the field for places.
    bool CanType() const {
        // Asks by a real tap, as an alert in front would take it and leave the field without
        // focus. The keyboard is put away again, so that the answer changes nothing for what
        // follows. The panel must exist already.
        Interface::EditText& field = *Panel<LocationPickPanel>()->searchEdit;
        Tap(field.Position());
        const bool can = field.GetFocus();
        field.TurnKeyboard(false);
        return can;
    }
    // Finds only an alert that has come to rest. One that still opens or already leaves is passed
    // over, so tests let some frames go by before they ask.
    Alert* OpenAlert() const {
        for (Alert* alert : screen->alertManager->Object().GetAllBelow<Alert>()) {
            if (alert->IsOpened()) return alert;
        }
        return nullptr;
    }
    void Back() {
        Global<Interface::HardwareInputManager>().ExternalClick(Interface::HardwareInputManager::HardwareButton::Back);
        Frame();
    }

    // All files of a test go into this folder, so no test finds the states or reminders of
    // another.
    Engine::TemporaryFolder data;
    MainInterface* screen = nullptr;
    int quits = 0;
    Engine::Subscription quitAsked;
};

TEST_F(MainInterfaceTest, BeginsWithTheSkyOnlyWhereThePlaceIsKnown) {
    // The intro is expected whenever the sky is not: at the first start, without a place, or when
    // the place is the device's and the device may not be asked.
    struct Case {
        const char* what;
        Location::Type place;
        bool mayBeRead;
        bool wasIntroSeen;
        bool beginsWithSky;
    };
    for (const auto& [what, place, mayBeRead, wasIntroSeen, beginsWithSky] : {
             Case{"first start", Location::Type::User, false, false, false},
             Case{"chosen", Location::Type::User, false, true, true},
             Case{"the device's, which may no longer tell it", Location::Type::GPS, false, true, false},
             Case{"the device's", Location::Type::GPS, true, true, true},
             Case{"none", Location::Type::Default, true, true, false},
         }) {
        // Nothing takes the permission back between the cases, so those without it have to stand
        // before those with it.
        if (mayBeRead) {
            AndroidPermissions::Request(AndroidPermissions::FineLocation(), [](Engine::PermissionAnswer) {});
            Frame(2);
        }
        Start(place, wasIntroSeen);
        EXPECT_EQ(screen->fadeBackground->Object().IsActive(), !beginsWithSky) << what;
        EXPECT_EQ(Panel<Intro>() != nullptr, !beginsWithSky) << what;
        // Each case makes a scene of its own; the last one must be gone before the next start.
        screen->Object().Parent()->Destroy();
        Frame();
    }
}

// The position may come while the drums are open, as after a flight.
TEST_F(MainInterfaceTest, TheDrumsGoByTheClocksOfThePlaceThatIsShown) {
    Start(Location::Type::User);
    auto& provider = *ServiceProvider::LocationProvider();
    // Reads the time on display by the clocks of the place that is current at the moment of the
    // call, so it changes its answer with the place.
    const auto shown = [&] { return Astronomy::AstroDate(ServiceProvider::TimeProvider()->Jd(), provider.TimeZone()); };
    const double before = ServiceProvider::TimeProvider()->Jd();
    for (const bool isPicked : {false, true}) {
        // Back to the first place in each round, as otherwise the later move would change nothing
        // in the second one.
        provider.SetCurrentLocation({47, 8, 0});
        screen->timeMachine->SetTimeButtonClicked();
        Frame(40);
        auto* alert = dynamic_cast<AlertSetDateTime*>(OpenAlert());
        ASSERT_TRUE(alert);
        auto& drums = *alert->timePickView->timePicker;
        // Once somebody has turned the drums, their figures are what is meant: 21 stays 21 and is
        // then read by the clocks of the new place. Untouched drums follow the moment instead, and
        // show another hour for it.
        if (isPicked) drums.SetTime({2026, 6, 21, 21, 30});
        provider.SetCurrentLocation({35.7, 139.7, 0});
        Frame(2);
        // Read before the tap, as the alert with its drums leaves afterwards.
        const Interface::Alerts::PickedTime picked = drums.Time();
        Tap(alert->buttonOk->Position());
        Frame(40);
        EXPECT_EQ(picked.hour, shown().hour);
        EXPECT_EQ(picked.day, shown().day);
        if (isPicked) {
            EXPECT_EQ(picked.hour, 21);
        } else {
            // 0.01 of a day is about 14 minutes, far less than the hours between the two zones.
            EXPECT_NEAR(ServiceProvider::TimeProvider()->Jd(), before, 0.01) << "the same moment";
        }
    }
}

TEST_F(MainInterfaceTest, DrawsNothingNewWithinASecond) {
    // Pictures can only be counted where there is something to draw into.
    Engine::RenderTest::TestWindow();
    // Goes with the frames from now on, however long they take. No minute ends within them.
    Global<Engine::Clock>().SetUtc(std::chrono::sys_days(std::chrono::year(2026) / 6 / 21) + std::chrono::hours(12));
    Start(Location::Type::User);
    // Lets everything that moves at the start come to rest, so that only what changes by itself is
    // counted.
    Frame(120);
    int pictures = 0;
    for (int i = 0; i < 60; ++i) {
        Frame();
        // Adds one for each frame that was really drawn. Of 60 frames three may be, so the scene
        // must not draw as a matter of course.
        pictures += Global<Engine::Graphics>().DrawFrame();
    }
    EXPECT_LE(pictures, 3);
}

TEST_F(MainInterfaceTest, MakesTheListOfPlacesWhileNobodyTouchesIt) {
    Start(Location::Type::User);
    // Three times 90 frames are 270, more than twice the 130 that suffice below. As there is still
    // no panel, the waiting must begin anew with each touch.
    for (int i = 0; i < 3; ++i) {
        Frame(90);
        Tap({0, 0});
    }
    EXPECT_FALSE(Panel<LocationPickPanel>());
    Frame(130);
    ASSERT_TRUE(Panel<LocationPickPanel>());
    EXPECT_TRUE(Panel<LocationPickPanel>()->IsClosed());
    // The panel is only prepared: it must neither show nor work until somebody opens it.
    EXPECT_FALSE(Panel<LocationPickPanel>()->Object().IsActive());
}

TEST_F(MainInterfaceTest, OnePanelFollowsTheOther) {
    Start(Location::Type::User);
    screen->OpenLocations();
    EXPECT_TRUE(Panel<LocationPickPanel>()->IsOpening()) << "nothing was open";
    Frame(40);
    ASSERT_TRUE(IsOpen<LocationPickPanel>());
    screen->OpenMenu();
    Frame(40);
    ASSERT_TRUE(IsOpen<MenuView>());
    screen->OpenCalculator(Controls::ARButtonType::Moon, 12, 250);
    // Two panels are known by now, one closed and one open. The new one may not even be made
    // before the open one has left.
    EXPECT_FALSE(Panel<CalculatorPanel>());
    const auto areClosed = [this] { return Panel<LocationPickPanel>()->IsClosed() && Panel<MenuView>()->IsClosed(); };
    // Stops in the first frame in which both are closed. The limit keeps a panel that never closes
    // from hanging the test.
    for (int i = 0; i < 100 && !areClosed(); ++i) Frame();
    EXPECT_FALSE(Panel<CalculatorPanel>()) << "it comes in the frame after the last one has gone";
    Frame();
    ASSERT_TRUE(Panel<CalculatorPanel>());
    Frame(40);
    EXPECT_TRUE(IsOpen<CalculatorPanel>());

    int closed = 0;
    // Counts from here on, so that a calculator that closes and comes again would be noticed
    // although it is open at the end.
    Panel<CalculatorPanel>()->OnWillClose.Add([&](Interface::Panel&) { ++closed; });
    screen->OpenCalculator(Controls::ARButtonType::Sun, 5, 100);
    Frame(40);
    EXPECT_EQ(closed, 0) << "what is open only gets the new wish";
    // The first tab is the Sun's, as asked for last; before it was the Moon.
    EXPECT_TRUE(Panel<CalculatorPanel>()->tabs[0].view->Object().IsActive());
}

TEST_F(MainInterfaceTest, AQuickFingerOpensNoSecondPanel) {
    Start(Location::Type::User);
    screen->OpenMenu();
    Frame(40);
    screen->OpenCalculator();
    // Ends in the gap in which the menu is closed and the calculator has not come yet. Nothing is
    // open then, but one panel is already promised.
    for (int i = 0; i < 100 && !Panel<MenuView>()->IsClosed(); ++i) Frame();
    screen->OpenLocations();  // in the very frame in which the menu has gone
    Frame(80);
    // The earlier wish wins and the later one is dropped, not kept for afterwards.
    EXPECT_TRUE(IsOpen<CalculatorPanel>());
    EXPECT_TRUE(Panel<LocationPickPanel>()->IsClosed());
}

TEST_F(MainInterfaceTest, TheIntroComesBackAfterItsPlaces) {
    Start(Location::Type::Default, false);
    Frame(40);
    Panel<Intro>()->OpenLocationPick();
    Frame(12);
    // The intro is on its way out and the places are not there yet, but the button below must not
    // take the tap.
    Tap(screen->topBar->customLocationButton->Position());  // behind the cover
    Frame(80);
    ASSERT_TRUE(IsOpen<LocationPickPanel>());
    // While the intro is only interrupted, the menu stays out of reach. It is ShowMainScreen that
    // frees the bar and takes the cover away.
    EXPECT_FALSE(screen->topBar->IsMenuButtonActive());
    Panel<LocationPickPanel>()->Close();
    Frame(80);
    EXPECT_TRUE(IsOpen<Intro>());
    Panel<Intro>()->ShowMainScreen();
    EXPECT_TRUE(screen->topBar->IsMenuButtonActive());
    EXPECT_FALSE(screen->fadeBackground->Object().IsActive());
}

TEST_F(MainInterfaceTest, TheBackKeyQuitsOnlyWhenNothingIsOpenOrMoves) {
    Start(Location::Type::User);
    screen->OpenLocations();
    Frame(40);
    screen->ShowLocationErrorAlert();
    Frame(40);
    // The panel is still open, but no longer in front, and this is what takes its field out of
    // reach.
    EXPECT_FALSE(Panel<LocationPickPanel>()->IsForeground());
    EXPECT_FALSE(CanType()) << "the field would lie over the alert";
    // Four presses follow: the first goes to the alert, the second closes the panel, the third
    // falls into its movement and does nothing, and only the fourth asks to quit.
    Back();
    Frame(40);
    EXPECT_TRUE(IsOpen<LocationPickPanel>()) << "the alert took the key";
    EXPECT_TRUE(CanType());
    Back();
    EXPECT_TRUE(Panel<LocationPickPanel>()->IsClosing());
    Back();
    EXPECT_EQ(quits, 0) << "it still moves";
    Frame(40);
    Back();
    EXPECT_EQ(quits, 1);
}

TEST_F(MainInterfaceTest, TheBackKeyDoesNotQuitBetweenTheMenuAndItsPage) {
    Start(Location::Type::User);
    screen->OpenMenu();
    Frame(40);
    screen->OpenHelp();
    // Stops where the menu has gone and the help has not come. A press of the key here must
    // neither quit nor keep the help away.
    for (int i = 0; i < 100 && !Panel<MenuView>()->IsClosed(); ++i) Frame();
    Back();
    Frame(40);
    EXPECT_EQ(quits, 0);
    EXPECT_TRUE(IsOpen<HelpView>());
}

TEST_F(MainInterfaceTest, TheBackKeyReachesNothingBehindWhatStillOpens) {
    Start(Location::Type::User);
    // The legend also listens to the back key. It is the thing behind, which must stay as it is in
    // both parts.
    screen->legendController->MoveToLeft(0);
    Frame(120);
    ASSERT_TRUE(screen->legendController->IsShown());
    screen->OpenSettings();
    // After five frames the settings are still coming. The key turns them back and goes no
    // further.
    Frame(5);
    Back();
    Frame(40);
    EXPECT_TRUE(Panel<SettingsView>()->IsClosed());
    EXPECT_TRUE(screen->legendController->IsShown());

    screen->OpenLocations();
    Frame(40);
    screen->ShowLocationErrorAlert();
    // An alert in the same state does not take the key, but holds it back from the panel behind:
    // both are still there afterwards.
    Frame(5);
    Back();
    Frame(40);
    EXPECT_TRUE(OpenAlert());
    EXPECT_TRUE(IsOpen<LocationPickPanel>());
}

TEST_F(MainInterfaceTest, NoFieldLiesOverAnAlertThatWasQuickerThanItsPanel) {
    Start(Location::Type::User);
    screen->OpenLocations();
    // The panel is still opening when the alert is called. When it arrives, it must not bring its
    // field to the front as it would without the alert.
    Frame(12);
    screen->ShowLocationErrorAlert();
    Frame(40);
    EXPECT_TRUE(IsOpen<LocationPickPanel>());
    EXPECT_FALSE(CanType());
    Back();
    Frame(40);
    EXPECT_TRUE(CanType());
}

TEST_F(MainInterfaceTest, NoFieldLiesOverAnAlertThatFollowsAnother) {
    Start(Location::Type::User);
    screen->OpenLocations();
    Frame(40);
    Panel<LocationPickPanel>()->ShowManualLocationAlert(PanelCompletionHandler());
    Frame(40);
    // The first alert begins to leave and the second is called in the same frame. When the first
    // has gone, the panel must not take this for a free view.
    OpenAlert()->CloseAction(Alert::kOk);
    Global<Engine::FileWriter>().ReportLoss();  // the new place finds no room on the disk
    Frame(60);
    ASSERT_TRUE(OpenAlert());
    EXPECT_FALSE(CanType());
    // Once the second has gone as well, the field must come back, or nobody could search any more.
    Back();
    Frame(40);
    EXPECT_TRUE(CanType());
}

TEST_F(MainInterfaceTest, AReminderThatCannotRingAnyMoreIsNotPromised) {
    // Goes with the frames from now on.
    Global<Engine::Clock>().SetUtc(std::chrono::sys_days(std::chrono::year(2026) / 6 / 21) + std::chrono::hours(12));
    Start(Location::Type::User);
    const auto& time = *ServiceProvider::TimeProvider();
    // While the alert is open a minute passes. Of 9 minutes 8 are left, still more than the five
    // that are needed; of 5.5 only 4.5, so the ring would already lie in the past.
    for (const double minutes : {9.0, 5.5}) {  // five before its moment it rings
        const SkyParams moment(time.NowJd() + minutes * SkyParams::Minute, {47, 8, 0}, {});
        screen->timeMachine->NotificationClicked(moment);
        Frame(60 * 60);
        ASSERT_TRUE(OpenAlert());
        OpenAlert()->CloseAction(Alert::kOk);
        Frame(60);
        // The same look at the list tells whether it was kept or refused, and the alert below must
        // agree with it.
        EXPECT_EQ(screen->timeMachine->HasNotificationOnTime(moment), minutes == 9);
        EXPECT_EQ(OpenAlert() != nullptr, minutes != 9) << "it says so";
        // Clears the warning away, as the next round expects an alert of its own.
        if (OpenAlert()) Back();
    }
}

// Also when the position arrives while somebody writes its name.
TEST_F(MainInterfaceTest, ANewReminderIsForThePlaceOfTheBell) {
    Start(Location::Type::User);
    // A day ahead, so that the reminder still lies in the future when it is made.
    ServiceProvider::TimeProvider()->SetJd(ServiceProvider::TimeProvider()->NowJd() + 1);
    // Taken before the place changes. It holds time and place together, and the reminder is later
    // looked for by both.
    const SkyParams param = ServiceProvider::SkyDataProvider()->CurrentParam();
    screen->timeMachine->NotificationClicked(param);
    Frame(40);
    ServiceProvider::LocationProvider()->SetCurrentLocation({35.7, 139.7, 0});
    OpenAlert()->CloseAction(Alert::kOk);
    Frame(60);
    EXPECT_TRUE(screen->timeMachine->HasNotificationOnTime(param));
}

// It rings as it was scheduled before.
TEST_F(MainInterfaceTest, TheBellLeadsToAReminderThatIsNearerThanANewOneMayBe) {
    Start(Location::Type::User);
    const SkyParams now = ServiceProvider::SkyDataProvider()->CurrentParam();
    // Opened only to get at the provider that keeps the reminders; the panel is closed again, so
    // that the bell has to open it.
    screen->OpenNotification();
    Frame(40);
    auto& panel = *Panel<Notifications::NotificationsPanel>();
    panel.NotificationProvider()->AddNotification("Ferry", {now.Jd + 60 * SkyParams::Minute, now}, {});
    panel.Close();
    Frame(40);
    // With two hours to lead, neither 60 nor 70 minutes ahead is enough for a new reminder. So
    // what the bell does depends only on whether there is one already.
    screen->UserStates().SetChosenReminder(4);  // two hours before
    for (const bool isThere : {false, true}) {
        // 60 minutes ahead is exactly where the reminder was put, 70 is beside it.
        ServiceProvider::TimeProvider()->SetJd(now.Jd + (isThere ? 60 : 70) * SkyParams::Minute);
        Frame(2);
        Tap(screen->timeMachine->notificationMultistateButton->Position());
        Frame(60);
        EXPECT_EQ(IsOpen<Notifications::NotificationsPanel>(), isThere);
        EXPECT_EQ(OpenAlert() == nullptr, isThere) << "too late for a new one";
        Back();
        Frame(60);
    }
}

TEST_F(MainInterfaceTest, AReminderOfTheListShowsItsSkyOnceSomebodyAgrees) {
    Start(Location::Type::User);
    const double shown = ServiceProvider::TimeProvider()->Jd();
    // Another time and another half of the globe, so that both can be seen to change.
    const SkyParams moment(shown + 100, {-0.22, -78.51, 2850}, {});
    screen->OpenNotification(moment);
    Frame(40);
    auto& panel = *Panel<Notifications::NotificationsPanel>();
    const NotificationRef reminder = panel.NotificationProvider()->CreateNotification("Quito", moment, {});
    // The refusal has to come first: it leaves the list open for the second round, while the
    // agreement closes it and moves the sky.
    for (const bool isWanted : {false, true}) {
        panel.NotificationSelected(reminder);
        Frame(40);
        OpenAlert()->CloseAction(isWanted ? Alert::kOk : Alert::kCancel);
        Frame(60);
        EXPECT_EQ(IsOpen<Notifications::NotificationsPanel>(), !isWanted);
        EXPECT_NEAR(ServiceProvider::TimeProvider()->Jd(), isWanted ? moment.Jd : shown, 0.01);
        EXPECT_NEAR(ServiceProvider::LocationProvider()->CurrentLocation().Latitude, isWanted ? -0.22 : 47, 1e-6);
    }
}

TEST_F(MainInterfaceTest, AReminderOfThePhoneShowsItsSkyFromAnyPage) {
    Start(Location::Type::User);
    const SkyParams moment(ServiceProvider::TimeProvider()->Jd() + 100, {-0.22, -78.51, 2850}, {});
    // Some page lies over the sky when the reminder rings, and after the agreement it has to go by
    // itself.
    screen->OpenNotification(moment);
    Frame(40);
    const auto& reminders = *Panel<Notifications::NotificationsPanel>()->NotificationProvider();
    reminders.EventNotificationReceived(reminders.CreateNotification("Quito", moment, {}), false);
    Frame(40);
    ASSERT_TRUE(OpenAlert());
    OpenAlert()->CloseAction(Alert::kOk);
    Frame(60);
    EXPECT_FALSE(screen->panelManager->IsAnyOpened());
    EXPECT_NEAR(ServiceProvider::TimeProvider()->Jd(), moment.Jd, 0.01);
}

TEST_F(MainInterfaceTest, NeitherLegendNorTableStaysOverASkyThatSomebodyAsksFor) {
    Start(Location::Type::User);
    // Four ways to ask for the sky follow: a reminder that rings, one chosen from the list, the
    // row of the menu and a result of the calculator. Each leaves its own panel or alert to be
    // closed on the way.
    const auto tapReminder = [this] {
        screen->OpenNotification();
        Frame(40);
        const auto& reminders = *Panel<Notifications::NotificationsPanel>()->NotificationProvider();
        reminders.EventNotificationReceived(
            reminders.CreateNotification(ServiceProvider::SkyDataProvider()->CurrentParam()), false);
        Frame(40);
        OpenAlert()->CloseAction(Alert::kOk);
    };
    const auto chooseReminder = [this] {
        screen->OpenNotification();
        Frame(40);
        auto& list = *Panel<Notifications::NotificationsPanel>();
        list.NotificationSelected(
            list.NotificationProvider()->CreateNotification(ServiceProvider::SkyDataProvider()->CurrentParam()));
        Frame(40);
        OpenAlert()->CloseAction(Alert::kOk);
    };
    const auto chooseSky = [this] {
        screen->OpenMenu();
        Frame(40);
        for (const auto* row : Panel<MenuView>()->Object().GetAllBelow<Interface::ListItem>()) {
            // Looks for the row by its text, so the order of the rows in the menu does not matter.
            if (row->text->Text() == "Sky") Tap(row->Position());
        }
    };
    const auto chooseResult = [this] {
        screen->OpenCalculator();
        Frame(40);
        Panel<CalculatorPanel>()->resultList->ItemClicked(ResultItemData{.jd = ServiceProvider::TimeProvider()->Jd()});
    };
    for (const std::function<void()>& ask :
         std::vector<std::function<void()>>{tapReminder, chooseReminder, chooseSky, chooseResult}) {
        // Each way begins with both in front: the legend is drawn in first, then the table is
        // opened from it.
        screen->legendController->MoveToLeft(0);
        Frame(120);
        screen->legendController->OpenTable(TableKind::Sun_DayInfo);
        Frame(60);
        ask();
        // Longer than elsewhere, as alert, panel, table and legend may have to leave one after
        // another.
        Frame(150);
        EXPECT_EQ(screen->tableController->ShowProgress(), 0);
        EXPECT_FALSE(screen->legendController->IsShown());
        // Touches must work again at the end, whatever was closed on the way.
        EXPECT_TRUE(Global<Interface::MouseManager>().Active());
    }
}

// Only one that was not stored yet knows how its place was chosen.
TEST_F(MainInterfaceTest, AReminderForHereLeavesThePlaceToTheDevice) {
    // Asked for before the start, as without the permission a place of the device leads to the
    // intro.
    AndroidPermissions::Request(AndroidPermissions::FineLocation(), [](Engine::PermissionAnswer) {});
    Start(Location::Type::GPS);
    Frame(5);
    const auto& provider = *ServiceProvider::LocationProvider();
    SkyParams moment = ServiceProvider::SkyDataProvider()->CurrentParam();
    // 0.001 of a degree is about a hundred metres and still counts as here; one degree does not.
    // The steps add up to 0.001, 1.001 and 2.001. The near one must come first, since the others
    // turn the place into a chosen one.
    for (const auto& [away, isStored] : {std::pair{0.001, true}, {1.0, true}, {1.0, false}}) {
        moment.Location.Latitude += away;
        Notification reminder("Moonrise", moment, {});
        // Made again from what would be written to the store, so that only what survives there is
        // known to it.
        if (isStored) reminder = Notification(-1, reminder.UserInfo());
        screen->OpenNotification(moment);
        Frame(40);
        Panel<Notifications::NotificationsPanel>()->NotificationSelected(std::make_shared<Notification>(reminder));
        Frame(40);
        OpenAlert()->CloseAction(Alert::kOk);
        Frame(60);
        EXPECT_EQ(provider.CurrentLocation().type, away < 1 ? Location::Type::GPS : Location::Type::User);
    }
}

TEST_F(MainInterfaceTest, AReminderForHereShowsItsSkyAlsoWhenTheDeviceMayNotTellThePlaceAnyMore) {
    // The permission was not asked for, so the start ends in the intro instead of the sky.
    Start(Location::Type::GPS);
    Frame(60);
    ASSERT_TRUE(IsOpen<Intro>());
    const Notification reminder("Moonrise", ServiceProvider::SkyDataProvider()->CurrentParam(), {});
    // Goes the whole way of a reminder from the phone, through JSON and the script, where other
    // tests call the provider directly.
    NotificationScript::Instance()->OnLocalNotificationReceived.Add(
        NotificationPayload::FromJson(ToJson(reminder.UserInfo())));
    Frame(40);
    OpenAlert()->CloseAction(Alert::kOk);
    // The intro must leave together with its cover, although the place of the device can still not
    // be read.
    Frame(300);
    EXPECT_FALSE(screen->panelManager->IsAnyOpened());
    EXPECT_FALSE(screen->fadeBackground->Object().IsActive());
}

TEST_F(MainInterfaceTest, ASearchBeginsOnTheDateOfItsPlace) {
    Start(Location::Type::User);
    ServiceProvider::TimeProvider()->SetJd(2461213.3334);  // 21 June 2026, 20:00
    // By their own clocks it is 22:00 at the first place, still the 21st, and 05:00 at the second,
    // already the 22nd.
    const std::pair<Location, const char*> places[] = {{{47, 8, 0}, "Jun 21, 2026"},
                                                       {{35.7, 139.7, 0}, "Jun 22, 2026"}};
    for (const auto& [place, date] : places) {
        ServiceProvider::LocationProvider()->SetCurrentLocation(place);
        screen->OpenCalculator();
        Frame(40);
        EXPECT_EQ(Panel<CalculatorPanel>()->tabs[0].time->startText->Text(), date);
        // An open calculator would only get a new wish, so it is closed to begin anew at the other
        // place.
        Panel<CalculatorPanel>()->Close();
        Frame(40);
    }
}

TEST_F(MainInterfaceTest, SaysWhatTheTimeLineShows) {
    Start(Location::Type::User);
    using Interface::HintType;
    // The hint is looked up by where it should stand. With the legend drawn in, the same kind of
    // message has to appear in another place than without it.
    const auto says = [&](HintType place, const char* text) {
        Frame(2);
        const auto& hints = Interface::HintControl::Instance()->hints;
        return hints[static_cast<std::size_t>(place)]->text->Text() == text;
    };
    screen->timeMachine->ButtonTimeScaleClicked(TimeLineType::Year);
    EXPECT_TRUE(says(HintType::BottomMainScreen, "The line shows a year"));
    screen->legendController->MoveToLeft(0);
    Frame(60);
    screen->timeMachine->ButtonTimeScaleClicked(TimeLineType::Hour);
    EXPECT_TRUE(says(HintType::BottomTableScreen, "The line shows an hour"));
}

TEST_F(MainInterfaceTest, GoesOnAfterTheQuestionForAMoment) {
    Start(Location::Type::User);
    const SkyParams shown = ServiceProvider::SkyDataProvider()->CurrentParam();
    // Collects the calls instead of keeping the last value, so that a call without an agreement is
    // noticed too.
    std::vector<double> picked;
    for (const bool isPicked : {false, true}) {
        screen->ShowSetTimeAlert(
            shown, [&](double jd) { picked.push_back(jd); }, true, MainInterface::DrumMode::DateAndTime);
        Frame(40);
        ASSERT_TRUE(OpenAlert());
        // Only OK may hand over a moment. The back key closes the alert just as well, but without
        // any call.
        isPicked ? OpenAlert()->CloseAction(Alert::kOk) : Back();
        Frame(40);
        EXPECT_FALSE(OpenAlert());
        EXPECT_EQ(picked.size(), isPicked ? 1u : 0u);
    }
    // Nobody turned the drums, so what comes back is the moment that was given, to within a
    // minute.
    EXPECT_NEAR(picked.at(0), shown.Jd, SkyParams::Minute);
}

TEST_F(MainInterfaceTest, WhoRefusesTheTermsLeaves) {
    Start(Location::Type::User);
    // Tells whether the terms were asked for at all, and answers if they were.
    const auto answer = [&](const char* button) {
        screen->AgreePolicy();
        Frame(40);
        if (!OpenAlert()) return false;
        OpenAlert()->CloseAction(button);
        Frame(40);
        return true;
    };
    EXPECT_TRUE(answer(Alert::kCancel));
    // The fixture forbids the quit, so the screen is still there and can ask once more. The
    // refusal was not remembered, the agreement is.
    EXPECT_EQ(quits, 1);
    EXPECT_TRUE(answer(Alert::kOk));
    EXPECT_FALSE(answer(Alert::kOk)) << "nothing is asked twice";
    EXPECT_EQ(quits, 1);
}

TEST_F(MainInterfaceTest, PagesOfTheMenuHaveTheirRows) {
    Start(Location::Type::User);
    // Each page is opened while the one before is still open, so this also checks that they give
    // way to each other.
    ExpectRows<ReminderView>(&MainInterface::OpenReminderView);
    ExpectRows<SettingsView>(&MainInterface::OpenSettings);
    ExpectRows<HelpView>(&MainInterface::OpenHelp);
    ExpectRows<OurAppsView>(&MainInterface::OpenOurApps);
}

// On this phone the button that agrees comes to lie on the bin.
TEST_F(MainInterfaceTest, TwoTapsOnTheBinRemoveNoReminderUnasked) {
    Global<Engine::Screen>().Set(393, 852, 160, {});
    Start(Location::Type::User);
    screen->OpenNotification();
    Frame(40);
    auto& panel = *Panel<Notifications::NotificationsPanel>();
    auto& reminders = *panel.NotificationProvider();
    for (int day = 1; day <= 3; ++day) {
        reminders.AddNotification("Moonrise", {ServiceProvider::TimeProvider()->NowJd() + day, {47, 8, 0}, {}}, {});
    }
    // The reminders were added behind the back of the open list, so it has to be told to read them
    // again. The qualified name picks the version of KineticList.
    panel.list->KineticList::ResetContent();
    Frame(2);
    const auto& last = dynamic_cast<Notifications::NotificationCell&>(*panel.list->GetItem(0, 2));
    // Kept as a point, since the second tap must go to the same place on the glass, whatever lies
    // there by then.
    const Engine::Vector2 bin = last.removeButton->Position();
    Tap(bin);
    // The alert is already coming, but so soon after the first tap a second one must not count as
    // an answer.
    Frame(15);
    Tap(bin);
    Frame(40);
    // All three are still there, and the question still waits for an answer.
    EXPECT_EQ(reminders.Notifications().size(), 3u);
    EXPECT_TRUE(OpenAlert());
}

// The settings have the same list.
TEST_F(MainInterfaceTest, ThePageOfLeadTimesMarksWhatWasChosenElsewhere) {
    Start(Location::Type::User);
    const auto isMarked = [this](int row) {
        const auto& list = *Panel<ReminderView>()->reminderList;
        // The mark is the object on the right of the row, which is active for the chosen one only.
        return dynamic_cast<Interface::ListItem&>(*list.GetItem(0, row)).Right()->Object().IsActive();
    };
    for (const int chosen : {0, 3}) {
        // Changed while the page is closed. In the second round the page exists already, so it
        // must look again when it opens and not only when it is made.
        screen->UserStates().SetChosenReminder(chosen);
        screen->OpenReminderView();
        Frame(60);
        EXPECT_TRUE(isMarked(chosen)) << chosen;
        Panel<ReminderView>()->Close();
        Frame(60);
    }
}

TEST_F(MainInterfaceTest, TheLeadTimeLeadsBackToTheSettingsThatOpenedIt) {
    Start(Location::Type::User);
    screen->OpenSettings();
    Frame(15);  // its rows can be tapped while it opens
    screen->OpenReminderView();
    Frame(60);
    auto& settings = *Panel<SettingsView>();
    // The settings now show the way back on the left. The lead times were opened within them and
    // not as a panel of their own, although the settings had not yet arrived when they were asked
    // for.
    EXPECT_TRUE(settings.navigationBar->leftControl->Object().IsActive());
    Back();
    Frame(60);
    // The key goes one step back and not out: the settings stay, with their own control on the
    // right again.
    EXPECT_TRUE(settings.IsOpened());
    EXPECT_TRUE(settings.navigationBar->rightControl->Object().IsActive());
    // With the settings gone, the same call has to open a page of its own. The way there decides,
    // and it must not be remembered.
    settings.Close();
    Frame(60);
    screen->OpenReminderView();
    Frame(60);
    EXPECT_TRUE(Panel<ReminderView>()->IsOpened()) << "from the menu it is a page";
}

TEST_F(MainInterfaceTest, TheBarOfAMenusPageStaysAtTheTopWhenThePhoneIsTurned) {
    auto& phone = Global<Engine::Screen>();
    // A strip of 30 at the top, as under a camera, which the bar has to cover as well.
    phone.Set(360, 780, 160, {.top = 30});
    Start(Location::Type::User);
    ExpectRows<SettingsView>(&MainInterface::OpenSettings);
    const Interface::Control& bar = *Panel<SettingsView>()->navigationBar;
    for (int i = 0; i < 2; ++i) {
        // Positions count from the middle of the screen, so the upper edge is at half the height:
        // 390 upright and 180 after the turn. The comparison is exact, as even a small gap would
        // be seen.
        EXPECT_EQ(bar.Position().y + bar.Size().y / 2, static_cast<float>(phone.Height()) / 2) << i;
        phone.Turn();
        Frame(2);
    }
}

// The tabs of the legend take touches beside them, too.
TEST_F(MainInterfaceTest, TheSearchForTheMoonTakesAllTouchesOnIt) {
    auto& mouse = Global<Interface::MouseManager>();
    for (const auto& [width, height] : {std::pair{320, 568}, {360, 780}, {411, 891}, {640, 360}}) {
        Global<Engine::Screen>().Set(width, height, 160, {});
        Start(Location::Type::User);
        Controls::ARTarget& target = *screen->compassManager->arTarget;
        target.Switch(true);
        Frame(2);
        const Interface::Control& search = *target.moonButton;
        // One unit inside the right edge, the side on which the tabs of the legend are.
        Press(search.Position() + Engine::Vector2{search.Size().x / 2 - 1, 0});
        EXPECT_EQ(mouse.CurrentControl(), &search) << width << " x " << height;
        // Lets go of the button before the finger lifts, so that this is no click and opens no
        // calculator.
        mouse.ResetState();
        Lift();
        screen->Object().Parent()->Destroy();
        Frame();
    }
}

TEST_F(MainInterfaceTest, TwoTapsOnTheTargetSearchWhereItIsAimed) {
    Start(Location::Type::User);
    screen->compassManager->arTarget->Switch(true);
    Frame(5);
    // Read before the first tap, as this is the direction that the search has to take over.
    const auto aim = screen->compassManager->controller->AzimuthAltitude();
    const Engine::Vector2 place = screen->compassManager->arTarget->moonButton->Position();
    Tap(place);
    Frame(15);
    // By now the calculator is on its way and may lie under the finger. The tap must change
    // nothing in it.
    Tap(place);
    Frame(40);
    ASSERT_TRUE(IsOpen<CalculatorPanel>());
    EXPECT_NEAR(Panel<CalculatorPanel>()->tabs[1].azimuth->SelectedValue().value_or(0), aim.azimuth, 0.01f);
}

TEST_F(MainInterfaceTest, OnlyWhoTurnsTheCameraViewWithOneFingerIsToldToTakeTwo) {
    Global<Engine::Screen>().Set(360, 780, 160, {});
    Start(Location::Type::User);
    screen->compassManager->controller->SetMode(true, true, 0);
    Frame(60);
    Back();  // from the alert that there is no picture
    auto& input = Global<Engine::Input>();
    const auto isTold = [&](int fingers) {
        // Lets the hint of an earlier round run out, so that what is found at the end belongs to
        // these fingers.
        Frame(200);
        for (int id = 1; id <= fingers; ++id) input.PressTouch(id, {100.0f * static_cast<float>(id), 480});
        for (int i = 0; i < 20; ++i) {
            // After 16 steps the first of two fingers leaves and the second goes on for four more.
            // This rest of a turn with two fingers must not be taken for one with a single finger.
            if (i == 16 && fingers == 2) input.ReleaseTouch(1);  // two never leave at once
            // Up to then all fingers move, afterwards the last one only. With one finger both
            // ranges are the same.
            for (int id = i < 16 ? 1 : fingers; id <= fingers; ++id) {
                input.MoveTouch(id, {100.0f * static_cast<float>(id) + 5.0f * static_cast<float>(i), 480});
            }
            Frame();
        }
        input.ReleaseTouch(fingers);
        Frame();
        return Interface::HintControl::Instance()->hints[0]->Object().IsActive();
    };
    EXPECT_FALSE(isTold(2));
    EXPECT_TRUE(isTold(1));
}

TEST_F(MainInterfaceTest, HintsOfTheCameraViewStandBesideFigures) {
    const auto boxOf = [](const Interface::Control& control) {
        // Positions are those of the middle, so half the size leads to the corner.
        const Engine::Vector2 corner = control.Position() - control.Size() / 2;
        return Engine::Rect{corner.x, corner.y, control.Size().x, control.Size().y};
    };
    for (const auto& [width, height] : {std::pair{320, 568}, {568, 320}, {360, 780}}) {
        Global<Engine::Screen>().Set(width, height, 160, {});
        for (const std::string& language : Localization::SupportedLanguages()) {
            // Chosen before the start, so that the scene is built with the texts of this language.
            Localization::SetActiveLanguage(language);
            Start(Location::Type::User);
            const Controls::ARTarget& target = *screen->compassManager->arTarget;
            screen->compassManager->arTarget->Switch(true);
            for (const char* key : {"HINT_CONTROL_AR", "HINT_CONTROL_TwoFingers"}) {
                Frame(2);
                Interface::HintControl::ShowText(Interface::HintType::Top, key);
                Frame(2);
                const auto all = screen->Object().GetAllBelow<Interface::Hint>();
                // There are several hints in the scene, but only the one just called is active.
                const auto hint = std::ranges::find_if(all, [](auto* each) { return each->Object().IsActive(); });
                ASSERT_NE(hint, all.end());
                const Engine::Rect place = boxOf(**hint);
                Engine::Rect coordinates = boxOf(*screen->topBar->locationComment);
                // The control may be wider than what is written in it. Only the text itself must
                // stay free, so its real width is taken.
                coordinates.width = screen->topBar->locationComment->RealTextWidth();
                for (const Engine::Rect& figures : {boxOf(*target.bar), coordinates}) {
                    const Engine::Rect covered = place.Intersection(figures);
                    // It is enough that they are apart in one direction, as either side of the
                    // common part is then 0.
                    EXPECT_EQ(covered.width * covered.height, 0)
                        << language << " " << width << " " << (*hint)->text->Text() << " " << covered.width;
                }
            }
            screen->Object().Parent()->Destroy();
            Frame();
        }
    }
}

TEST_F(MainInterfaceTest, HintsOfTheTimeLineStandBesideTheLegend) {
    Global<Engine::Screen>().Set(320, 568, 160, {});
    for (const std::string& language : Localization::SupportedLanguages()) {
        Localization::SetActiveLanguage(language);
        Start(Location::Type::User);
        Frame(2);
        Interface::HintControl::ShowText(Interface::HintType::BottomMainScreen, "HINT_TIMESCALE_HOUR");
        Frame(2);
        const auto& hint =
            *Interface::HintControl::Instance()->hints[static_cast<std::size_t>(Interface::HintType::BottomMainScreen)];
        // The screen is 320 wide and counts from its middle, so its edges are at -160 and 160. On
        // the right the tabs of the legend take their part away.
        EXPECT_LE(hint.Position().x + hint.Size().x / 2, 160 - kLegendTabs) << hint.text->Text();
        EXPECT_GE(hint.Position().x - hint.Size().x / 2, -160) << hint.text->Text();
        screen->Object().Parent()->Destroy();
        Frame();
    }
}

TEST_F(MainInterfaceTest, TheSphereStandsBetweenTheBars) {
    // Upright, lying, almost square and large, as the room between the bars has another shape in
    // each.
    for (const auto& [width, height] :
         {std::pair{320, 568}, {568, 320}, {360, 780}, {411, 400}, {360, 390}, {560, 480}, {1024, 768}}) {
        Global<Engine::Screen>().Set(width, height, 160, {});
        Start(Location::Type::User);
        Frame(2);
        CompassController& sphere = *screen->compassManager->controller;
        const Engine::Camera& camera = *sphere.mainCamera;
        const Engine::Vector3 middle = sphere.targetObject->Position();
        const auto distance = static_cast<float>(sphere.Viewer().cameraDistance);
        // Where a look past the sphere meets the plane through its middle.
        const float rim = distance / std::sqrt(distance * distance - 1);
        // Turned with the camera, so that it points upwards in the picture and the distance can be
        // read from y alone.
        const Engine::Vector3 up = camera.Object().Rotation() * Engine::Vector3{0, rim, 0};
        const Engine::Vector3 place = camera.WorldToScreen(middle);
        const float radius = camera.WorldToScreen(middle + up).y - place.y;
        // From the middle of the screen, as for the positions of controls, to make the two
        // comparable.
        const Engine::Vector2 shift = place.XY() - Global<Engine::Screen>().Size() / 2;

        const auto& switches = *screen->compassTabController->Object().Get<Interface::Control>();
        // The lower right corner of the switches, the one that is nearest to the sphere.
        const Engine::Vector2 corner = switches.Position() + Engine::Vector2{switches.Size().x, -switches.Size().y} / 2;
        const TimeMachine& timeMachine = *screen->timeMachine;
        // The sphere may pass the switches on the right or below them. One of the two distances
        // has to be larger than its radius.
        EXPECT_GT(std::max(shift.x - corner.x, corner.y - shift.y), radius) << width << " x " << height;
        const float beforeLegend = static_cast<float>(width) / 2 - kLegendTabs - radius;
        // Where the legend leaves enough room, the sphere ends before it. Where it does not, the
        // sphere must at least not lie right of the middle by more than one unit.
        EXPECT_LT(shift.x, std::max(1.0f, beforeLegend)) << width << " x " << height;
        const float ground = height < 400 ? 0.6f : 0.95f;  // a phone on its side may cover what is below the ground
        // The lower edge, or the part of it that has to be seen, stays above the upper edge of the
        // time line.
        EXPECT_GT(shift.y - radius * ground, timeMachine.Position().y + timeMachine.Size().y / 2)
            << width << " x " << height;
        // Without this a tiny sphere would pass all the checks above. On a side of 320 the radius
        // must be more than 57.6.
        EXPECT_GT(radius, 0.18f * static_cast<float>(std::min(width, height))) << "not lost in the screen";
        screen->Object().Parent()->Destroy();
        Frame();
    }
}

TEST_F(MainInterfaceTest, ATurnedScreenShowsTheSphereInItsNewPlaceAtOnce) {
    Global<Engine::Screen>().Set(360, 640, 160, {});
    Start(Location::Type::User);
    Frame(5);
    const ObjectViewer& viewer = screen->compassManager->controller->Viewer();
    for (const auto& [width, height] : {std::pair{640, 360}, {360, 640}}) {
        Global<Engine::Screen>().Set(width, height, 160, {});
        Frame();
        // Taken one frame after the turn. If the camera still moved to its new distance, five more
        // frames would show another value.
        const double first = viewer.cameraDistance;
        Frame(5);
        EXPECT_EQ(viewer.cameraDistance, first) << width << " x " << height;
    }
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
