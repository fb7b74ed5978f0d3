/*
 * Checks when the rating prompt may appear, with rules, day and application version all chosen by
 * the test. SetRules writes RateRules.json, Launch then plays a start of the application, and the
 * center it returns is asked about a place such as "launch" or "menu". Launch counts and the last
 * answer outlive the center object, so the number and order of Launch calls are part of what a
 * test checks.
 */
#include "common/services/updates/RateNotificationCenter.h"

#include "common/foundation/startup/Versions.h"
#include "common/foundation/test/Fixture.h"
#include "engine/files/Files.h"

namespace Tovu::Service {
namespace {

using Engine::Global;
using Rule = RateNotificationCenter::RuleType;

class RateNotificationCenterTest : public ServicesTest {
protected:
    // A call counts as a launch even when it is made just to ask one question, so adding one to a
    // test shifts the counts after it.
    RateNotificationCenter Launch(int day, const std::string& version = "1.0") {
        Reset();
        Global<Engine::Clock>().SetUtc(Engine::Clock::TimePoint(std::chrono::days(20000 + day)));
        Global<Versions>().version = *Version::Parse(version);
        return RateNotificationCenter(nullptr);
    }
    void SetRules(const std::string& rules) { ASSERT_TRUE(Engine::Files::Write(data_ / "RateRules.json", rules)); }
};

TEST_F(RateNotificationCenterTest, AsksAfterDaysAndLaunches) {
    SetRules(R"({"Update": {"whereToShow": ["launch"],
                            "conditions": [{"TimeAfterUpdate": 3, "LaunchAfterUpdateCount": 5}]},
                 "Like": {"conditions": []},
                 "Ignore": {"whereToShow": ["launch", "menu"],
                            "conditions": [{"LaunchAfterLastShow": 2}, {"IsNewVersion": 1}]}})");
    // Both numbers in one condition must hold. On day 4 the three days are over, but this fifth
    // launch is just the fourth after the first, and 5 are needed.
    for (const int day : {0, 1, 2, 3, 4}) EXPECT_FALSE(Launch(day).AvailableToShow("launch")) << day;
    RateNotificationCenter center = Launch(4);  // the sixth launch, on the fourth day after the first
    EXPECT_FALSE(center.AvailableToShow("menu"));
    int shown = 0;
    EXPECT_TRUE(center.TryShow("launch", [&] { ++shown; }));
    EXPECT_EQ(shown, 1);
    center.ChangeState(Rule::Ignore);
    EXPECT_FALSE(center.AvailableToShow());

    // LaunchAfterLastShow 2 refuses the first two launches after the answer and lets the third
    // through.
    EXPECT_FALSE(Launch(5).AvailableToShow("menu"));
    EXPECT_FALSE(Launch(5).AvailableToShow("menu"));
    EXPECT_TRUE(Launch(5).AvailableToShow("menu"));
    center = Launch(6);
    center.ChangeState(Rule::Ignore);
    EXPECT_FALSE(Launch(7).AvailableToShow("menu"));
    // Entries of "conditions" are alternatives: this is the second launch since the answer, too
    // early for the first entry, but the new version satisfies the other.
    EXPECT_TRUE(Launch(7, "1.1").AvailableToShow("menu"));
    EXPECT_FALSE(log_.Errors().empty());  // "Like" says no places
}

TEST_F(RateNotificationCenterTest, CountsTheLaunchesOfEachVersion) {
    SetRules(R"({"Update": {"whereToShow": ["menu"], "conditions": [{"LaunchAfterUpdateCount": 1}]}})");
    for (const char* version : {"1.0", "1.1"}) {
        // The first launch of 1.1 is refused although two launches of 1.0 came before it.
        EXPECT_FALSE(Launch(0, version).AvailableToShow("menu")) << version;
        EXPECT_TRUE(Launch(0, version).AvailableToShow("menu")) << version;
    }
}

TEST_F(RateNotificationCenterTest, CountsWhatWasOpenedSinceTheLastAnswer) {
    const char* const rule = R"({"whereToShow": ["menu"], "conditions": [{"OpenContentCount": 1}]})";
    SetRules(std::string(R"({"filtering": 0, "Update": )") + rule + R"(, "Like": )" + rule + "}");
    RateNotificationCenter center = Launch(0);
    EXPECT_EQ(center.filteringEnabled, false);
    for (int i = 0; i < 2; ++i) center.ShowContent();
    EXPECT_TRUE(center.AvailableToShow("menu"));
    center.ChangeState(Rule::Like);
    center.ShowContent();
    EXPECT_FALSE(center.AvailableToShow("menu"));
}

TEST_F(RateNotificationCenterTest, TheStoresPromptHasItsOwnRule) {
    SetRules(R"({"filtering": true, "Native": {"whereToShow": ["menu"], "conditions": [{"LaunchAfterLastShow": 0}]}})");
    RateNotificationCenter center = Launch(0);
    EXPECT_EQ(center.filteringEnabled, true);
    center.ChangeState(Rule::Like);
    // Even a count of 0 waits for the launch after the answer.
    EXPECT_FALSE(center.TryShowNativeRate("menu", [] {}));
    center = Launch(1);
    EXPECT_FALSE(center.TryShowNativeRate("launch", [] {}));
    // The level is read when the prompt is asked for, so the same center can refuse at 20 and
    // agree at 21.
    Phone().facts.apiLevel = 20;
    EXPECT_FALSE(center.TryShowNativeRate("menu", [] {}));
    Phone().facts.apiLevel = 21;
    EXPECT_TRUE(center.TryShowNativeRate("menu", [] {}));
    EXPECT_EQ(center.ActiveRuleString(), "Native");
    EXPECT_FALSE(center.TryShowNativeRate("menu", [] {}));
}

}  // namespace
}  // namespace Tovu::Service
