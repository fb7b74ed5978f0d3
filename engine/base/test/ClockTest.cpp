/*
 * Checks how the clock's times move from frame to frame: after a long pause, with a fixed step and
 * a set date, and at the limits of IsRecent.
 */
#include "engine/base/Clock.h"

#include <gtest/gtest.h>

#include <thread>

namespace Engine {
namespace {

TEST(Clock, AnimationsDoNotJumpAfterAStandstill) {
    Clock clock;
    clock.NextFrame();
    const double running = clock.RunningTime();
    const double real = clock.RealTime();
    // Has to be longer than kLongestFrame, or the frame would not be cut to it. Real time is
    // expected to count the whole pause.
    std::this_thread::sleep_for(std::chrono::milliseconds(400));
    clock.NextFrame();
    EXPECT_EQ(clock.FrameTime(), static_cast<float>(Clock::kLongestFrame));
    EXPECT_DOUBLE_EQ(clock.RunningTime(), running + Clock::kLongestFrame);
    EXPECT_GT(clock.RealTime(), real + 0.4);
}

TEST(Clock, ASetClockGoesOnWithTheFrames) {
    Clock clock;
    clock.SetFixedStep(0.5);
    const Clock::TimePoint noon = std::chrono::sys_days(std::chrono::year(2026) / 8 / 12) + std::chrono::hours(12);
    clock.SetUtc(noon);
    clock.NextFrame();
    EXPECT_EQ(clock.Utc(), noon + std::chrono::milliseconds(500));
    // Julian days begin at noon, so noon itself is a whole number and the frame adds half a second
    // of 86400.
    EXPECT_DOUBLE_EQ(clock.JulianDate(), 2461265.0 + 0.5 / 86400);
    clock.SetTimeZone("Asia/Kolkata");
    EXPECT_EQ(clock.UtcOffset(), std::chrono::minutes(330));
    clock.SetTimeZone("Nowhere");
    // An unknown zone is expected to count as UTC, not to keep the 330 minutes of the zone before.
    EXPECT_EQ(clock.UtcOffset(), std::chrono::minutes(0));
}

TEST(Clock, OnlyThePastIsRecent) {
    using namespace std::chrono_literals;
    Clock clock;
    clock.SetFixedStep(1);
    clock.SetUtc(Clock::TimePoint(1h));
    const Clock::TimePoint now = clock.Utc();
    EXPECT_TRUE(clock.IsRecent(now, 1min));
    EXPECT_TRUE(clock.IsRecent(now - 59s, 1min));
    // The limit itself is outside: 59 seconds are within a minute, 60 are not.
    EXPECT_FALSE(clock.IsRecent(now - 60s, 1min));
    EXPECT_FALSE(clock.IsRecent(now + 1s, 1min));
}

}  // namespace
}  // namespace Engine
