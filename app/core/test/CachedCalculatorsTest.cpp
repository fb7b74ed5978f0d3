/*
 * Checks that cached results are reused for nearly the same moment and place, and that the cached
 * sun agrees with the basic one. The cache tests count calculations and return the count as the
 * result, so a number tells which calculation an answer came from.
 */
#include <gtest/gtest.h>

#include "app/core/calculators/CachedCalculators.h"
#include "app/core/test/Days.h"

namespace Tovu::Quenvar {
namespace {

// Inside this namespace it hides the constant of the same name from Days.h.
constexpr double Second = SkyParams::Second;

TEST(ResultCache, AnswersForTheSameMomentAndPlace) {
    ResultCache<int> cache;
    int calculations = 0;
    const auto ask = [&](double seconds, double latitude, double altitude = 0) {
        return cache.GetOrCalc({Utc(2024, 1, 1) + seconds * Second, {latitude, 20, altitude}, {}},
                               [&] { return ++calculations; });
    };
    EXPECT_EQ(ask(10, 50), 1);
    EXPECT_EQ(ask(10, 50), 1);
    EXPECT_EQ(ask(10.2, 50), 1);
    EXPECT_EQ(ask(9.8, 50), 1);
    // A shift of 0.2 seconds still found the first result, 0.3 does not. Latitude and altitude are
    // part of the key too, and the first entry outlives the others.
    EXPECT_EQ(ask(10.3, 50), 2);
    EXPECT_EQ(ask(9.7, 50), 3);
    EXPECT_EQ(ask(10, 51), 4);
    EXPECT_EQ(ask(10, 50, 3000), 5);
    EXPECT_EQ(ask(10, 50), 1);
}

TEST(ResultCache, StartsAnewWhenItIsFull) {
    ResultCache<int> cache;
    int calculations = 0;
    const auto ask = [&](std::size_t day) {
        return cache.GetOrCalc({static_cast<double>(day), {}, {}}, [&] { return ++calculations; });
    };
    for (std::size_t day = 1; day <= cache.CacheLimit; ++day) ask(day);
    EXPECT_EQ(ask(1), 1);
    // One entry beyond the limit drops the older ones: the new day is then remembered, but day 1
    // has to be calculated again.
    const int next = ask(cache.CacheLimit + 1);
    EXPECT_EQ(ask(cache.CacheLimit + 1), next);
    EXPECT_EQ(ask(1), next + 1);
}

TEST(CachedSun, KnowsTheSameDaysAsTheBasicOne) {
    const CachedSunDataCalculator cached;
    const BasicSunDataCalculator basic;
    const SkyParams day = Day("Europe/Paris", 48.86, 2.35, 2024, 3, 20), later(day.Jd + 0.2 * Second, day);
    using Light = BasicSunDataCalculator::Light;
    const auto golden = cached.GoldenHour(day);
    EXPECT_NEAR(golden.EveningStart.Jd, basic.GoldenHour(day).EveningStart.Jd, Second);
    EXPECT_EQ(cached.GoldenHour(later).EveningStart.Jd, golden.EveningStart.Jd);
    // Half days go to the even number: 2.5 gives 2 entries and 3.5 gives 4.
    EXPECT_EQ(cached.LightPhase(Light::GoldenHour, day, 2.5).size(), 2u);
    EXPECT_EQ(cached.LightPhase(Light::BlueHour, day, 3.5).size(), 4u);
    // Index 2 is the third day, two days after the start.
    EXPECT_NEAR(cached.RiseSet(day, 3)[2].Rise, basic.RiseSet({day.Jd + 2, day}).Rise, Second);
    const auto events = cached.ShortEventsData(day, 2);
    ASSERT_EQ(events.size(), 26u);
    // Each day has 13 events, so index 13 is the first of the second day.
    EXPECT_EQ(events[13].Type, SkyEventType::AstronomicalTwilightMorningBegin);
    EXPECT_NEAR(cached.DayLengthIncreasing(day), basic.DayLengthIncreasing(day), Second);
}

}  // namespace
}  // namespace Tovu::Quenvar
