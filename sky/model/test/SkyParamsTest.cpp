/*
 * Checks when two sets of sky parameters count as the same, and how the sky's time follows the
 * device clock or runs by itself. The SkyClock fixture pins the global clock to a whole day count
 * plus some hours, so the expected times are exact sums. TimeManager reads that clock while in now
 * mode; setting a speed takes it out of that mode, and Update then adds speed times seconds and
 * keeps the result within its limits.
 */
#include "sky/model/search/SkyParams.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "sky/model/search/TimeManager.h"

namespace Tovu::Sky {
namespace {

TEST(SkyParams, OnePlaceWithinASecondIsOneKey) {
    const auto paris = *AstronomyTimeZoneInfo::FindSystemTimeZoneById("Europe/Paris");
    const SkyParams noon(2460390.958, {48.85, 2.35, 35}, paris);
    const double second = SkyParams::Second;
    EXPECT_EQ(noon, SkyParams(noon.Jd + second / 2, noon));
    EXPECT_NE(noon, SkyParams(noon.Jd + second * 1.5, noon));
    EXPECT_EQ(noon, SkyParams(noon.Jd, noon.Location, {}));
    EXPECT_NE(noon, SkyParams(noon.Jd, {48.85, 2.36, 35}, paris));
    // A distance, not the same minute on the clock: 10:59:31 UTC less 58 seconds is 10:58:33 and
    // still counts.
    EXPECT_TRUE(noon.EqualsJdMinute(noon.Jd - 58 * second));
    EXPECT_FALSE(noon.EqualsJdMinute(noon.Jd + 60 * second));
    // 21 March 2024 from midnight to midnight on the clocks.
    const double midnight = 2460390.5 - 1 / 24.0;
    EXPECT_TRUE(noon.EqualsJdDay(midnight));
    EXPECT_FALSE(noon.EqualsJdDay(midnight + 1));
    // On 31 March the clocks are put forward.
    EXPECT_TRUE(SkyParams(noon.Jd + 10, noon).EqualsJdDay(midnight + 10));
    // This day has 23 hours, so the time asked for is already 00:30 on 1 April.
    EXPECT_FALSE(SkyParams(noon.Jd + 10, noon).EqualsJdDay(midnight + 11 - 0.5 / 24));
}

class SkyClock : public testing::Test {
protected:
    void SetUp() override { SetDevice(0); }
    // The clock is global, so a pinned time would otherwise reach the tests that run afterwards.
    void TearDown() override { Engine::ResetGlobals(); }
    static void SetDevice(int hours) {
        auto& clock = Engine::Global<Engine::Clock>();
        clock.SetFixedStep(0.25);
        clock.SetUtc(Engine::Clock::TimePoint(std::chrono::hours(24 * 20000 + hours)));
    }
    static constexpr double Start = 2440587.5 + 20000;
};

TEST_F(SkyClock, FollowsTheDeviceOrRuns) {
    TimeManager time;
    EXPECT_TRUE(time.NowMode());
    EXPECT_EQ(time.JdSpeed(), 0);
    SetDevice(12);
    EXPECT_EQ(time.Update(0.5f), Start + 0.5);

    time.SetJdSpeed(3);
    EXPECT_FALSE(time.NowMode());
    // Half a second at 3 days a second adds 1.5 to the Start + 0.5 it had reached.
    EXPECT_EQ(time.Update(0.5f), Start + 2);
    EXPECT_EQ(time.NowJd(), Start + 0.5);
    Engine::Global<Engine::Clock>().NextFrame();
    EXPECT_EQ(time.JdStep(), 0.75);

    time.SetJd(0);
    // SetJd takes a date outside the limits as it is; the next Update brings it back, even with no
    // time passed.
    EXPECT_EQ(time.Jd(), 0);
    EXPECT_EQ(time.Update(0), TimeManager::FromJd);
    time.SetJd(TimeManager::ToJd);
    EXPECT_EQ(time.Update(1), TimeManager::ToJd);

    SetDevice(18);
    time.SetNowMode(true);
    EXPECT_EQ(time.Jd(), Start + 0.75);
    EXPECT_EQ(time.JdSpeed(), TimeManager::NowSpeed);
}

TEST_F(SkyClock, ACopyKeepsDateModeAndSpeed) {
    TimeManager time;
    time.SetJdSpeed(2);
    time.SetJd(Start - 100);
    time.MinJd = Start - 200;
    time.MaxJd = Start;
    SetDevice(6);
    TimeManager copy(time);
    EXPECT_EQ(copy.Jd(), Start - 100);
    EXPECT_EQ(copy.JdSpeed(), 2);
    EXPECT_FALSE(copy.NowMode());
    EXPECT_EQ(copy.NowJd(), Start + 0.25);
    // Two thousand days forward would pass MaxJd, and as many backward MinJd, so the limits were
    // copied too.
    EXPECT_EQ(copy.Update(1000), Start);
    copy.SetJdSpeed(-2);
    EXPECT_EQ(copy.Update(1000), Start - 200);
}

}  // namespace
}  // namespace Tovu::Sky
