/*
 * Tests the path of analytics events from the static calls to the calls recorded by the fake
 * phone, along with the filters, the launch counters and the crash reporter. Asked() and
 * Phone().Calls() show what arrived at the service, so the expectations cover both the form and
 * the order of the calls. Time is moved by setting the clock or by running frames, and restarts
 * are played through RunProcess().
 */
#include "common/foundation/metrics/Analytics.h"

#include "common/foundation/metrics/AnalyticsComponents.h"
#include "common/foundation/metrics/AnalyticsFilters.h"
#include "common/foundation/metrics/AppAnalytics.h"
#include "common/foundation/metrics/CrashlyticsHelper.h"
#include "common/foundation/metrics/FirebaseInitializer.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "common/foundation/test/Process.h"

namespace Tovu::Metrics {
namespace {

using Engine::Clock;
using Engine::Global;

class AnalyticsTest : public ServicesTest {};

TEST_F(AnalyticsTest, EventsReachTheServiceInTheirForm) {
    int raised = 0;
    // The token holds the subscription, so it has to live as long as events are counted.
    const auto token = Analytics::Instance()->OnLogEvent.Subscribe([&] { ++raised; });
    Analytics::LogEvent("Share", "Started");
    Analytics::LogScreen("Sky");
    Analytics::LogEvent("Share", "Finished", "Mail");
    Analytics::LogEvent("RequestError", "example.org", "404");
    Analytics::LogEvent("Intro", {{"Page", "2"}, {"Screen", "other"}});
    Analytics::LogEventWithValue("A", "b", "c", 42);
    Analytics::LogEventWithValue("A", "b", "", 42);
    // Six events were logged. LogScreen() is not one of them: it raises nothing and just adds its
    // screen to later events, which is why the first "Share" has none.
    EXPECT_EQ(raised, 6);
    // The current screen replaces a "Screen" parameter given by the caller, as "Intro" shows with
    // "other". A value goes along just with a label: the last event was given 42 but no label, and
    // arrives without it.
    EXPECT_EQ(Asked("ServiceKits.LogEvent"), (Texts{
                                                 "Share - Started",
                                                 "Share - Finished|Label=Mail|Screen=Sky",
                                                 "RequestError|Domain=example.org|ErrorCode=404|Screen=Sky",
                                                 "Intro|Page=2|Screen=Sky",
                                                 "A - b|Label=c|Value=42|Screen=Sky",
                                                 "A - b|Screen=Sky",
                                             }));
    EXPECT_EQ(Asked("ServiceKits.StartStatistics"), Texts{"defaultFlurryID|0.1.0"});

    Analytics::Instance()->AddAnalytics(std::make_shared<DebugAnalyticsComponent>());
    Analytics::LogEventBegin("Search", {{"Body", "Moon"}});
    Analytics::LogEventEnd("Search");
    // Begin and end raise the event once each, 6 + 2 = 8. Timed events go out without the screen.
    EXPECT_EQ(raised, 8);
    EXPECT_EQ(Asked("ServiceKits.BeginTimedEvent"), Texts{"Search|Body=Moon"});
    EXPECT_EQ(Asked("ServiceKits.EndTimedEvent"), Texts{"Search"});
    Analytics::LogError("no sky", true);
    // An error reaches the service as an event of its own but does not raise OnLogEvent, so the
    // count stays at 8.
    EXPECT_EQ(raised, 8);
    EXPECT_EQ(Asked("ServiceKits.LogEvent").back(), "Error|Message=no sky|IsFatal=True|Screen=Sky");
    EXPECT_EQ(log_.Lines().back(), "Analytics.error: no sky isFatal: True");

    Analytics::Instance()->Object().Destroy();
    Analytics::LogEvent("Share", "Late");
    // Six events and the error make 7. After the component is destroyed Instance() answers null,
    // and the static call has to bear that and send nothing.
    EXPECT_EQ(Asked("ServiceKits.LogEvent").size(), 7u);
}

// Each filter either turns category, action and label into an event with named parameters or
// answers nothing for what it does not handle.
TEST_F(AnalyticsTest, FiltersGiveEventsTheirOwnParameters) {
    struct Case {
        AnalyticsFilter filter;
        std::string category, action, label;
        std::optional<AnalyticsEvent> event;
    };
    // Categories are compared by case, so "requesterror" gives nothing. The news filter takes the
    // source from the rest of the action, "OpenMarket" + "store", and leaves out a parameter whose
    // label is empty. The ad filter splits both texts at the colon, and "c1" without one gives no
    // event.
    const std::vector<Case> cases{
        {NetworkFilter, "RequestParseError", "app", "null",
         AnalyticsEvent{"RequestParseError", {{"QueryName", "app"}, {"Error", "null"}}}},
        {NetworkFilter, "requesterror", "a", "b", {}},
        {RemoteConfigFilter, "RemoteConfig", "key", "", AnalyticsEvent{"RemoteConfig", {{"Key", "key"}}}},
        {TextExperimentFilter, "TextExperiment", "title", "B",
         AnalyticsEvent{"TextExperiment", {{"Key", "title"}, {"Value", "B"}}}},
        {NewsFeedFilter, "NewsFeed", "OpenMarketstore", "x",
         AnalyticsEvent{"NewsFeed - OpenMarket", {{"Source", "store"}, {"URL", "x"}}}},
        {NewsFeedFilter, "NewsFeed", "OpenNews", "7", AnalyticsEvent{"NewsFeed", {{"ID", "7"}}}},
        {NewsFeedFilter, "NewsFeed", "OpenNewsList", "x", AnalyticsEvent{"NewsFeed", {{"URL", "x"}}}},
        {NewsFeedFilter, "NewsFeed", "OpenNews", "", AnalyticsEvent{"NewsFeed", {}}},
        {NewsFeedFilter, "NewsFeed", "Close", "7", {}},
        {AdCoreFilter, "AdCoreFinishImpression", "c1:a7", "unit3:click",
         AnalyticsEvent{"AdCoreFinishImpression",
                        {{"Campaign", "c1"}, {"Ad", "a7"}, {"UnitId", "unit3"}, {"Action", "click"}}}},
        {AdCoreFilter, "AdCoreStartImpression", "c1", "unit3", {}},
    };
    for (const Case& c : cases) EXPECT_EQ(c.filter(c.category, c.action, c.label), c.event) << c.category << c.action;
    // Three cases expect no event but a single error is logged, so answering nothing is not an
    // error in itself.
    EXPECT_EQ(log_.Errors().size(), 1u);
}

class AppAnalyticsTest : public ServicesTest {
protected:
    static AppAnalytics& Add() { return Global<Engine::Scene>().Add("Analytics").Add<AppAnalytics>(); }
    // The clock moves before the pause, so the component meets the new time when the scene pauses
    // and resumes.
    static void GoOn(std::chrono::minutes time) {
        Clock& clock = Global<Clock>();
        clock.SetUtc(clock.Utc() + time);
        Global<Engine::Scene>().Pause(true);
        Global<Engine::Scene>().Pause(false);
    }
};

TEST_F(AppAnalyticsTest, CountsOverRestartsAndAChangeOfTheVersion) {
    const Clock::TimePoint start{std::chrono::days(20000)};
    const auto launch = [&](int day, const std::string& version, const std::vector<int>& expected) {
        // Each launch is a process of its own, with fresh globals, on the same data folder; what
        // the counters remember has to come from there.
        RunProcess(data_.Path(), [&] {
            Global<Clock>().SetUtc(start + std::chrono::days(day));
            // The file and its folder must be in place before Add(), because Versions reads
            // "versions.json" once, in its constructor.
            Engine::Files::Write(data_ / "versions.json", "{\"version\": \"" + version + "\"}");
            Global<Engine::Folders>().SetReadOnlyData(data_.Path());
            AppAnalytics& analytics = Add();
            EXPECT_EQ((std::vector{analytics.LaunchesAfterInstall(), analytics.LaunchesAfterLastUpdate(),
                                   analytics.DaysAfterInstall(), analytics.DaysAfterLastUpdate()}),
                      expected);
        });
    };
    launch(0, "1.0", {1, 1, 0, 0});
    launch(2, "1.0", {2, 2, 2, 2});
    // Day 5 brings the third launch, the first with 1.1: the counts since the installation go on
    // to 3 launches and 5 days, while those since the update start again at 1 and 0.
    launch(5, "1.1", {3, 1, 5, 0});
    launch(6, "1.1", {4, 2, 6, 1});
}

TEST_F(AppAnalyticsTest, AsksForFreshDataAfterMoreThanAnHour) {
    int asked = 0;
    const auto token = Add().NeedToRefreshData.Subscribe([&] { ++asked; });
    // Two gaps of 59 minutes make 118 together and still ask for nothing, so each gap counts by
    // itself. The one of 61 minutes asks, and the minute after it does not ask again.
    GoOn(std::chrono::minutes(59));
    GoOn(std::chrono::minutes(59));
    EXPECT_EQ(asked, 0);
    GoOn(std::chrono::minutes(61));
    GoOn(std::chrono::minutes(1));
    EXPECT_EQ(asked, 1);
}

class CrashlyticsHelperTest : public ServicesTest {
protected:
    // Made here on the main thread, where the first call of Instance() belongs, since one of the
    // tests logs from a second thread.
    CrashlyticsHelperTest() { Dispatcher::Instance(); }

    // What reached the reporter, in its order.
    static Texts Reported() {
        Texts texts;
        for (const auto& [name, arguments] : Phone().Calls()) {
            if (name == "ServiceKits.SetCrashKey" || name == "ServiceKits.LogForCrash" ||
                name == "ServiceKits.RecordException") {
                // The first argument is enough to tell the calls apart; for a custom key this is
                // its name, not its value.
                texts.push_back(arguments.front());
            }
        }
        return texts;
    }
};

TEST_F(CrashlyticsHelperTest, KeepsWhatComesBeforeTheReporterIsReady) {
    CrashlyticsHelper::LogException("exception");
    CrashlyticsHelper::Log("first");
    // Joined at once, so that "second" surely comes after "first" while still being logged from
    // another thread.
    std::jthread([] { CrashlyticsHelper::Log("second"); }).join();
    CrashlyticsHelper::SetCustomKey("key", "value");
    Frame();
    // One frame is not enough for the reporter to become ready, so everything is still waiting
    // here.
    EXPECT_TRUE(Reported().empty());
    Frame();
    Frame();
    // What waited is handed over by kind and not by time: keys, then messages in their order, then
    // exceptions. The exception came first and is reported last, so that the reporter already has
    // the keys and messages that belong to it.
    EXPECT_EQ(Reported(), (Texts{"key", "first", "second", "exception"}));
    CrashlyticsHelper::Log("late");
    Frame();
    EXPECT_EQ(Reported().back(), "late");
}

// With neither a message nor a key waiting, the exception by itself must start the delivery.
TEST_F(CrashlyticsHelperTest, AnExceptionAloneIsSentToo) {
    CrashlyticsHelper::LogException("exception");
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_EQ(Reported(), Texts{"exception"});
}

TEST_F(CrashlyticsHelperTest, WithoutAReporterTheMemoryHasALimit) {
    // Has to be set before the first frame, as the dependencies are resolved while the frames run.
    Phone().answers.kitsProblem = "UnavailableMissing";
    for (int i = 0; i < 1500; ++i) CrashlyticsHelper::Log(std::to_string(i));
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_TRUE(Reported().empty());
    EXPECT_EQ(log_.Errors(), Texts{"Could not resolve all Firebase dependencies: UnavailableMissing"});

    // What waits is seen once the reporter is there after all.
    Initializer::FirebaseInitializer::Instance()->DependenciesResolved();
    // No frame runs in between: DependenciesResolved() delivers what waits before it returns.
    const Texts reported = Reported();
    ASSERT_EQ(reported.size(), 1000u);
    // The oldest messages are dropped: of 0 to 1499 the last 1000 remain, which begin at 500.
    EXPECT_EQ(reported.front(), "500");
}

}  // namespace
}  // namespace Tovu::Metrics
