/*
 * Checks the time searches on made-up curves whose answers can be worked out by hand, then on the
 * Sun above a place on Earth. Daily is the yardstick: a cosine that peaks at jd .5, lowered by
 * `level`, so it crosses zero at Half() either side of noon. The tests go from single crossings
 * and extremes to whole appearances and to ranges of azimuth and altitude. A returned 0 means that
 * nothing was found, and made-up times near 1000 can't be mistaken for it.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "engine/base/Log.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/search/AzimuthAltitudeInverseCalculator.h"
#include "sky/model/test/PlannerSky.h"

namespace Tovu::Sky {
namespace {

using namespace SkyObjectCalculator;

// Up for `share` of each day, around noon.
struct Daily {
    double level;
    double operator()(double jd) const { return std::cos(2 * M_PI * (jd - 0.5)) - level; }
    // Needs a level from -1 to 1, or acos gives NaN. Level 0 gives 0.25, so that curve rises at
    // 1000.25 and sets at 1000.75.
    double Half() const { return std::acos(level) / (2 * M_PI); }  // from rise to noon, days
};

// So exactly that the clocks show the same minute, wherever a search begins.
TEST(Search, FindsEachCrossing) {
    constexpr double exact = Second / 1000;
    // The outer levels put two crossings close together: 0.99999 is up for about two minutes,
    // -0.999 is down for about twenty.
    for (const double level : {-0.999, -0.5, 0.0, 0.3, 0.99, 0.99999}) {
        const Daily f{level};
        const double rise = 1000.5 - f.Half(), set = 1000.5 + f.Half();
        EXPECT_NEAR(NextCrossZeroTime(f, 1000, 1001), rise, exact) << level;
        // Starting a second past the rise makes the set the next crossing. A range given backwards
        // is walked backwards from its first time.
        EXPECT_NEAR(NextCrossZeroTime(f, rise + Second, 1001), set, exact) << level;
        EXPECT_NEAR(NextCrossZeroTime(f, 1001, 1000), set, exact) << level;
        EXPECT_NEAR(NextCrossZeroTime(f, set - Second, 1000), rise, exact) << level;
    }
    EXPECT_EQ(NextCrossZeroTime(Daily{1.001}, 1000, 1003), 0);
    EXPECT_EQ(NextCrossZeroTime(Daily{-1.001}, 1000, 1003), 0);
}

TEST(Search, SeesAGrazeBetweenItsSamplesWhereverItBegins) {
    // Up for five minutes a day; the search's half hours fall differently each time.
    const Daily f{std::cos(2 * M_PI * 2.5 / 1440)};
    // Steps of about a minute. The last start is still before the rise at 1000.4983 and the first
    // range ends after it, at 1000.7, so the answer is the same for each start.
    for (double start = 999.7; start < 1000.49; start += 0.0007) {
        ASSERT_NEAR(NextCrossZeroTime(f, start, start + 1), 1000.5 - f.Half(), Second / 2) << start;
    }
    // Also at the very beginning and the very end of the search.
    EXPECT_NEAR(NextCrossZeroTime(f, 1000.5 - f.Half() - 3 * Second, 1001), 1000.5 - f.Half(), Second / 2);
    // The curve is negative at both ends of this range, so comparing the ends alone would miss the
    // rise.
    EXPECT_NEAR(NextCrossZeroTime(f, 1000, 1000.5 + f.Half() + Second), 1000.5 - f.Half(), Second / 2);
}

TEST(Search, ItsEndsAreThoseOfTheRange) {
    const Daily f{0};
    // The crossing is a quarter second after the start, and the answer is a quarter second beyond
    // the crossing.
    EXPECT_EQ(NextCrossZeroTime(f, 1000.25 - Second / 4, 1001), 1000.25 + Second / 4);
    EXPECT_EQ(NextCrossZeroTime(f, 1000.3, 1000.3), 0);
    // The range ends about seven minutes before the crossing at 1000.25. By default it is still
    // found; with false as the last argument it is not.
    EXPECT_NEAR(NextCrossZeroTime(f, 1000, 1000.245), 1000.25, Second / 2);
    EXPECT_EQ(NextCrossZeroTime(f, 1000, 1000.245, false), 0);
    EXPECT_THROW(NextCrossZeroTime([](double) { return std::nan(""); }, 0, 1), std::domain_error);
}

TEST(Search, AsksSeldom) {
    int calls = 0;
    const auto counted = [&](double jd) { return ++calls, Daily{0.1}(jd); };
    // The rise at about 1001.266 is some 18 half hours after the start, so the limit leaves about
    // as many calls again for narrowing it down.
    NextCrossZeroTime(counted, 1000.9, 1001.9);
    EXPECT_LT(calls, 35);
    calls = 0;
    GetCulminationTime(counted, 1000, 1001, 1);
    EXPECT_LT(calls, 80);
}

TEST(Search, FindsTheHighestAndTheLowestPoint) {
    const Daily f{0};
    EXPECT_NEAR(GetCulminationTime(f, 1000.1, 1001.1, 1), 1000.5, Second);
    EXPECT_NEAR(GetCulminationTime(f, 1001.6, 1000.6, -1), 1001, Second);
    // This peak is a sharp corner, so the search can't count on a curve that is smooth at the top.
    EXPECT_NEAR(GetCulminationTime([](double jd) { return -std::abs(jd - 1000.123); }, 1000, 1001, 1), 1000.123,
                Second);
    // It may be an end, and for less than a second it is.
    EXPECT_EQ(GetCulminationTime(f, 1000.1, 1000.4, 1), 1000.4);
    EXPECT_EQ(GetCulminationTime(f, 1000.1, 1000.4, -1), 1000.1);
    EXPECT_EQ(GetCulminationTime([](double) { return 1.0; }, 1000, 1000 + Second / 2, 1), 1000 + Second / 2);
    EXPECT_EQ(GetCulminationTime([](double) { return 1.0; }, 1000, 1000 + Second / 2, -1), 1000);
}

void ExpectNear(const Appearance& a, const Appearance& b) {
    EXPECT_NEAR(a.rise, b.rise, Second);
    EXPECT_NEAR(a.set, b.set, Second);
    EXPECT_NEAR(a.max, b.max, Second);
}

TEST(Search, AnAppearanceIsWholeFromWhereverItIsSought) {
    const Daily f{0};
    const auto on = [](double day) { return Appearance{day + 0.25, day + 0.75, day + 0.5}; };
    ExpectNear(GetNextAppearance(f, 1000.1, 1001.1), on(1000));
    ExpectNear(GetNextAppearance(f, 1000.6, 1001.6), on(1000));
    ExpectNear(GetNextAppearance(f, 1000.6, 999.6), on(1000));
    ExpectNear(GetNextAppearance(f, 1000.9, 999.9), on(1000));
    EXPECT_EQ(GetNextAppearance(Daily{2}, 1000, 1001), Appearance{});

    // With a higher horizon, and only when it gets high enough.
    const auto growing = [](double jd) { return (jd - 1000) * std::cos(2 * M_PI * (jd - 0.5)); };
    // Noon of day n reaches about n + 0.5, so 3.2 is first passed on day 1003. The growth moves
    // the peak some 0.007 day past noon, hence the wide tolerance.
    EXPECT_NEAR(GetNextAppearance(growing, 1000.1, 1009, 3.2, 0).max, 1003.5, 0.01);
    // The last argument is the horizon and the one before it the height to be reached: cos(2 * pi
    // / 6) is 0.5, which puts rise and set a sixth of a day from noon.
    ExpectNear(GetNextAppearance(f, 1000.1, 1001.1, 0.9, 0.5), {1000.5 - 1 / 6.0, 1000.5 + 1 / 6.0, 1000.5});

    // The appearance already under way at 1000.4 is in the list, followed by the next two.
    const std::vector<Appearance> list = GetAppearances(f, 2, 1000.4, 1010, 0);
    ASSERT_EQ(list.size(), 3u);
    for (int i = 0; i < 3; ++i) ExpectNear(list[i], on(1000 + i));
}

TEST(Search, WhatFailsOnTheWayLeavesWhatWasFound) {
    std::vector<std::string> lines;
    const int listener = Engine::Log::AddListener([&](const auto& line) { lines.emplace_back(line.message); });
    const auto breaks = [](double jd) { return jd > 1000.3 ? std::nan("") : Daily{0}(jd); };
    const Appearance found = GetNextAppearance(breaks, 1000, 1001);
    // Removed before the checks, because the listener refers to `lines` and a failing ASSERT
    // leaves the test at once.
    Engine::Log::RemoveListener(listener);
    EXPECT_NEAR(found.rise, 1000.25, Second);
    EXPECT_EQ(found.set, 0);
    EXPECT_EQ(found.max, 0);
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_EQ(lines[0].rfind("GetNextAppearance.Exception: ", 0), 0u);
}

TEST(Search, APlaceInTheSkyHasItsTimes) {
    using namespace AzimuthAltitudeInverseCalculator;
    const auto altitude = [](double jd) { return 40 * Daily{0}(jd); };
    const auto azimuth = [](double jd) { return 360 * (jd - 1000); };
    // Asks for an azimuth within 9 of the target and an altitude within 20 of 40. For 108 that is
    // 99 to 117, over before the altitude suffices at 120; for 117 it is 108 to 126, which leaves
    // 120 to 126.
    const auto both = [&](double target) { return JdByAzimuthAltitude(azimuth, altitude, 1000, 1, target, 9, 40, 20); };
    // Higher than 20 degrees between 120 and 240.
    EXPECT_TRUE(both(108).empty());
    const std::vector<DoubleRange> found = both(117);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_NEAR(found[0].low, 1000 + 120 / 360.0, 2 * Second);
    EXPECT_NEAR(found[0].High(), 1000 + 126 / 360.0, 2 * Second);
    // So much tolerance asks for nothing.
    for (const auto& all : {JdByAltitude(altitude, 1000, 1, 80, 90), JdByAzimuth(azimuth, 1000, 1, 80, 180)}) {
        // The tolerance itself switches the condition off: at midnight the altitude is -40, which
        // is 120 from the target 80, and still the whole day comes back.
        ASSERT_EQ(all.size(), 1u);
        EXPECT_EQ(all[0].low, 1000);
        EXPECT_EQ(all[0].length, 1);
    }
}

TEST(Search, TellsEastFromWestAlsoBesideTheZenith) {
    // Climbs from 80 to 90, jumps to 270 at 1000.5 and climbs on to 280. The jump has to end the
    // range around 90 and begin the one around 270.
    const auto azimuth = [](double jd) { return (jd < 1000.5 ? 80 : 260) + 20 * (jd - 1000); };
    for (const auto& [target, begin, end] : {std::tuple(90, 1000.4, 1000.5), {270, 1000.5, 1000.6}}) {
        const auto found = AzimuthAltitudeInverseCalculator::JdByAzimuth(azimuth, 1000, 1, target, 2);
        ASSERT_EQ(found.size(), 1u) << target;
        EXPECT_NEAR(found[0].low, begin, 2 * Second);
        EXPECT_NEAR(found[0].High(), end, 2 * Second);
    }
}

TEST(Search, PassesAnAltitudeInTheAskedDirection) {
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(48.8566, 2.3522);
    const double midnight = PlannerSky::Utc(2024, 3, 20);
    // 6 degrees without refraction.
    const auto none = [](double) { return 0.0; };
    const double up = GetCrossTime(*sky.sun, navigator, 6, 1, midnight, midnight + 1, none, Second);
    const double down = GetCrossTime(*sky.sun, navigator, 6, -1, midnight, midnight + 1, none, Second);
    EXPECT_NEAR(up, PlannerSky::Utc(2024, 3, 20, 6, 34, 16), 6 * Second);
    EXPECT_NEAR(down, PlannerSky::Utc(2024, 3, 20, 17, 22, 20), 6 * Second);
    // The range begins after the way up and ends before the way down, so there is nothing to find.
    EXPECT_EQ(GetCrossTime(*sky.sun, navigator, 6, 1, up + 0.01, up + 0.3, none), 0);
    EXPECT_EQ(GetCrossTime(*sky.sun, navigator, 60, 1, midnight, midnight + 1), 0);

    EXPECT_EQ(MinimizationIntervals(1).count, 5u);
    // A 204800th of a day is about 4.9e-6, below 1e-5 but not below 1e-6, which is why the finer
    // precision takes a sixth interval.
    EXPECT_EQ(MinimizationIntervals(1).length[4], 1 / 204800.0);
    EXPECT_EQ(MinimizationIntervals(1, 1e-5).count, 5u);
    EXPECT_EQ(MinimizationIntervals(1, 1e-6).count, 6u);
    EXPECT_EQ(MinimizationIntervals(1, 1e-9).count, 8u);
}

}  // namespace
}  // namespace Tovu::Sky
