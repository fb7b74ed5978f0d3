/*
 * Plays a person's actions against the analytics helper and compares the events that reach the
 * log, in their order. Each expected text is the name of an event followed by its parameters,
 * parted by bars. Counts that must outlast the process are checked by restarting the services in
 * between. The fixture starts the services before each test, so the helper is there from the first
 * line.
 */
#include "app/core/test/CoreFixture.h"
#include "common/services/links/Sharing.h"
#include "engine/files/Preferences.h"

namespace Tovu::Quenvar::Services {
namespace {

using Engine::Global;
using LocationService::Location;

class AnalyticsHelperTest : public CoreTest {
protected:
    static AnalyticsHelper& Helper() { return *ServiceProvider::AnalyticsHelper(); }
    static Texts Events() { return Asked("ServiceKits.LogEvent"); }
    // One whole visit to the location picker. The place changes between opening and closing, so
    // the helper can tell on closing whether another one was picked.
    static void Pick(const Location& location) {
        Helper().OpenLocationPick();
        Place().SetCurrentLocation(location);
        Helper().CloseLocationPick();
    }
};

// The count that the helper gives is already one ahead of the stored one: 1 against 0 until
// StartSession stores it. A session without that call leaves nothing behind, so the next one is
// still number 1; after the call the next is number 2.
TEST_F(AnalyticsHelperTest, CountsASessionWithItsFirstEvent) {
    const auto stored = [] { return Global<Engine::Preferences>().GetInt("Analytics.SessionCount"); };
    Restart();  // nothing happened in the first one
    EXPECT_EQ(Helper().SessionCount(), 1);
    EXPECT_EQ(stored(), 0);
    Helper().StartSession();
    EXPECT_EQ(stored(), 1);
    Restart();
    EXPECT_EQ(Helper().SessionCount(), 2);
}

TEST_F(AnalyticsHelperTest, TellsWhichKindOfPlaceWasPicked) {
    const Location rio(-22.9, -43.2, 5);
    Pick(rio);
    // The same place again is logged as NotChanged and adds nothing to the count, which is why
    // five picks end with a count of 4.
    Pick(rio);
    // From here on bare coordinates are logged as ManualDMS instead of ManualDDD.
    Helper().ManualLocationMode(true);
    Pick({48.1, 11.6, 520});
    Pick({7, "Zagreb", "", "Europe/Zagreb", "HR", 45.8, 16, 122});
    // The coordinates are those of the first pick, but the type decides: this is logged as
    // Current, and it counts as a change because the place before it was Zagreb.
    Pick({Location::Type::GPS, rio});
    EXPECT_EQ(Events(), (Texts{
                            "LocationPick|LocationType=ManualDDD|Intro=False",
                            "LocationChanged|SessionCount=1|Count=1",
                            "LocationPick|LocationType=NotChanged|Intro=False",
                            "LocationPick|LocationType=ManualDMS|Intro=False",
                            "LocationChanged|SessionCount=1|Count=2",
                            "LocationPick|LocationType=City|Intro=False",
                            "LocationChanged|SessionCount=1|Count=3",
                            "LocationPick|LocationType=Current|Intro=False",
                            "LocationChanged|SessionCount=1|Count=4",
                        }));
    // The number of changes is kept over a restart, unlike the events of the session.
    Restart();
    EXPECT_EQ(Helper().LocationChangedCount(), 4);
}

// Two requests leave one event: the failed one is not logged, and the mail is logged with the type
// Unknown.
TEST_F(AnalyticsHelperTest, CountsWhatWasShared) {
    Helper();
    Sharing::Instance()->ShareEmail("text", "", "subject", "");
    Sharing::Instance()->SaveImageToGallery("title", "", "", "");  // fails
    EXPECT_EQ(Events(), Texts{"SharingFinished|Type=Unknown"});
}

// The helper is told the state of the pages again and again and must log only the steps between
// states. Each loop reports one state twice and yields a single finish event.
TEST_F(AnalyticsHelperTest, FollowsTheIntroFromPageToPage) {
    Helper().UpdateIntroPageState(true, false, false, false);
    // A pick during the intro is marked with Intro=True and gives its type to the finish of the
    // location page. It does not count as a change of place: the later pick outside the intro is
    // the one with Count=1.
    Pick({-22.9, -43.2, 5});
    for (int i = 0; i < 2; ++i) Helper().UpdateIntroPageState(true, true, false, false);
    Helper().UpdateIntroPageState(false, true, true, false);
    for (int i = 0; i < 2; ++i) Helper().UpdateIntroPageState(false, true, true, true);
    Pick({48.1, 11.6, 520});
    // Going back to an unfinished notification page starts that page once more, with no event for
    // the location page.
    Helper().UpdateIntroPageState(false, true, true, false);  // without the first page
    EXPECT_EQ(Events(), (Texts{
                            "StartIntroPage|Page=Location",
                            "LocationPick|LocationType=ManualDDD|Intro=True",
                            "FinishIntroPage|Page=Location|LocationType=ManualDDD",
                            "StartIntroPage|Page=Notification",
                            "FinishIntroPage|Page=Notification|Success=True",
                            "LocationPick|LocationType=ManualDDD|Intro=False",
                            "LocationChanged|SessionCount=1|Count=1",
                            "StartIntroPage|Page=Notification",
                        }));
}

// A reminder names the calculator as its source after the calculator gave an item for the shown
// moment. The second half moves the time by 0.1 day, which is 2 hours 24 minutes, and closes
// without an item, so the source is None.
TEST_F(AnalyticsHelperTest, KnowsAReminderForAFoundMoment) {
    Time().SetJd(2461300);
    Helper().CalculatorOpened(CalculatorSource::AR);
    Helper().CalculatorClosed(CalculatorResult::Item);
    Helper().NotificationScheduled(NotificationResult::Scheduled, 15);
    Time().SetJd(2461300.1);
    // There is no second opening: the helper still knows AR as the source from the first one.
    Helper().CalculatorClosed(CalculatorResult::None);
    Helper().NotificationScheduled(NotificationResult::PermissionDenied, 15);
    EXPECT_EQ(Events(), (Texts{
                            "Calculator|Source=AR|Result=Item",
                            "NotificationScheduled|Result=Scheduled|Length=15|Source=CalculatorAR",
                            "Calculator|Source=AR|Result=None",
                            "NotificationScheduled|Result=PermissionDenied|Length=15|Source=None",
                        }));
}

// Each call here makes exactly one event. Flags are written as True and False, and the names of
// tables and of the kind of selection go through as they were given.
TEST_F(AnalyticsHelperTest, TellsWhatWasDoneWithRemindersTimesAndTables) {
    Helper().NotificationRenamed();
    Helper().NotificationRemoved();
    Helper().NotificationOpened(NotificationOpenSource::List, false);
    Helper().ManualTimeSelection("DateAndTime", true);
    Helper().TableOpened("Sun_DayInfo");
    Helper().TableTimeSet("Moon_DayInfo");
    EXPECT_EQ(Events(),
              (Texts{"NotificationRenamed", "NotificationRemoved", "NotificationOpened|Source=List|Success=False",
                     "TimeSelected|Type=DateAndTime|Success=True", "TableOpened|Type=Sun_DayInfo",
                     "TableTimeSet|Type=Moon_DayInfo"}));
}

}  // namespace
}  // namespace Tovu::Quenvar::Services
