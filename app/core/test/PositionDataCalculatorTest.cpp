/*
 * Checks what the calculators from both factories have in common: positions at a moment or in
 * samples, rises and sets of a local day, and the steps from day to day. A day is given by its
 * moment, place and time zone, and it may last 23 or 25 hours. A Rise or Set of 0 means that the
 * event does not happen on that date. The last test makes sure that calculators made for the same
 * object hold no common state.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <stdexcept>

#include "app/core/calculators/CalculatorFactory.h"
#include "app/core/calculators/PeriodLoop.h"
#include "app/core/test/Days.h"
#include "mathlib/MathEx.h"

namespace Tovu::Quenvar {
namespace {

TEST(Position, TheMoonStandsBeforeTheSunInAnEclipse) {
    const BasicCalculatorFactory factory;
    const SkyParams mexico(Utc(2024, 4, 8, 18, 17), {25.29, -104.14, 0}, {});
    const auto sun = factory.SunDataCalculator()->PositionData(mexico);
    const auto moon = factory.MoonDataCalculator()->PositionData(mexico);
    // Circles of equal height shrink towards the zenith, so a difference in azimuth counts less
    // the higher the Sun stands: at 60 degrees only half.
    const double across = (sun.Azimuth - moon.Azimuth) * std::cos(sun.Altitude * MathLib::MathEx::Deg2Rad);
    EXPECT_LT(std::hypot(sun.Altitude - moon.Altitude, across), 0.05);
    EXPECT_GT(sun.Altitude, 60);
}

TEST(Position, SamplesHoldBothEnds) {
    const auto sun = BasicCalculatorFactory().SunDataCalculator();
    const SkyParams day = Day("UTC", 51.5, 0, 2024, 3, 20);
    const auto samples = sun->PositionData(day, 1, 0.25);
    // One day in steps of 0.25 gives 0, 6, 12, 18 and 24 hours: one sample more than there are
    // steps.
    ASSERT_EQ(samples.size(), 5u);
    EXPECT_EQ(samples[4].Jd, day.Jd + 1);
    // At the equinox the Sun is near east at 6:00 and near west at 18:00.
    EXPECT_NEAR(samples[1].Azimuth, 90, 3);
    EXPECT_NEAR(samples[3].Azimuth, 270, 3);
    EXPECT_EQ(sun->Position(day, 1, 0.25)[3], samples[3].Position);
}

TEST(Position, ACalculatorFollowsFromPlaceToPlace) {
    const auto sun = BasicCalculatorFactory().SunDataCalculator();
    const SkyParams london = Day("UTC", 51.5, 0, 2024, 3, 20), sydney(london.Jd, {-33.9, 151.2, 0}, {});
    const double night = sun->RiseSetCorrectedAltitude(london);
    EXPECT_LT(night, -30);
    EXPECT_GT(sun->RiseSetCorrectedAltitude(sydney), 40);
    // Exactly equal, not merely near: nothing of Sydney may remain in the calculator when it
    // returns to London.
    EXPECT_EQ(sun->RiseSetCorrectedAltitude(london), night);
}

// Florida, as the US Naval Observatory prints it.
TEST(RiseSet, TheMoonsDays) {
    const double none = 0;
    const struct {
        int day;
        // RiseSetOrdered keeps a set only if it follows the rise of the same date. On the 8th the
        // Moon sets at 0:16 and rises at 14:08, so orderedSet is none although set is not.
        double rise, set, orderedSet;
    } cases[] = {
        {1, Utc(2019, 1, 1, 8, 12), Utc(2019, 1, 1, 19, 34), Utc(2019, 1, 1, 19, 34)},
        {7, Utc(2019, 1, 7, 13, 27), none, none},
        {8, Utc(2019, 1, 8, 14, 8), Utc(2019, 1, 8, 0, 16), none},
    };
    const auto moon = BasicCalculatorFactory().MoonDataCalculator();
    for (const auto& c : cases) {
        const SkyParams day = Day("UTC", 29, -81, 2019, 1, c.day);
        const RiseSetData data = moon->RiseSet(day), ordered = moon->RiseSetOrdered(day);
        EXPECT_NEAR(data.Rise, c.rise, Minute) << c.day;
        EXPECT_NEAR(data.Set, c.set, Minute) << c.day;
        EXPECT_EQ(ordered.Rise, data.Rise) << c.day;
        EXPECT_NEAR(ordered.Set, c.orderedSet, Minute) << c.day;
    }
    int daysWithoutRise = 0;
    for (int i = 1; i <= 30; ++i) {
        const SkyParams day = Day("UTC", 29, -81, 2019, 1, i);
        if (moon->RiseSet(day).Rise != 0) continue;
        ++daysWithoutRise;
        // A day may lack a rise but still have its set; without a rise before it, the ordered pair
        // has no set.
        EXPECT_NE(moon->RiseSet(day).Set, 0);
        EXPECT_EQ(moon->RiseSetOrdered(day).Set, 0);
    }
    // The Moon comes about 50 minutes later each day, so its rise skips a date about once a month.
    EXPECT_EQ(daysWithoutRise, 1);
    // Two days give five events in order of time. The set of 0:16 appears once, on the 8th, and
    // the one that follows the last transit is already outside.
    const auto events = moon->ShortEventsData(Day("UTC", 29, -81, 2019, 1, 7), 2);
    const std::pair<SkyEventType, double> expected[] = {
        {SkyEventType::Rise, cases[1].rise},
        {SkyEventType::Transit, Utc(2019, 1, 7, 18, 51)},
        {SkyEventType::Set, cases[2].set},
        {SkyEventType::Rise, cases[2].rise},
        {SkyEventType::Transit, Utc(2019, 1, 8, 19, 36)},
    };
    ASSERT_EQ(events.size(), std::size(expected));
    for (std::size_t i = 0; i < events.size(); ++i) {
        EXPECT_EQ(events[i].Type, expected[i].first);
        EXPECT_NEAR(events[i].Jd(), expected[i].second, 2 * Minute);
    }
    // At its rise the middle of the Moon is still below the horizon: refraction and its radius
    // bring the upper edge into view first.
    EXPECT_NEAR(events[0].Position.Altitude, -0.7, 0.3);
}

TEST(RiseSet, ADayEndsAtMidnightAlsoWhenTheClocksAreChanged) {
    const auto moon = BasicCalculatorFactory().MoonDataCalculator();
    const RiseSetData longDay = moon->RiseSet(Day("Europe/Paris", 48.86, 2.35, 2009, 10, 25));
    EXPECT_NEAR(longDay.Rise, Utc(2009, 10, 25, 13, 13), Minute);
    // The day began at 22:00 UTC and the Moon sets 24 hours and 12 minutes later. A day of fixed
    // length would lose this set.
    EXPECT_NEAR(longDay.Set, Utc(2009, 10, 25, 22, 12), Minute);  // 23:12, in the 25th hour
    const RiseSetData shortDay = moon->RiseSet(Day("Europe/Paris", 48.86, 2.35, 2009, 3, 29));
    EXPECT_NEAR(shortDay.Rise, Utc(2009, 3, 29, 6, 15), Minute);
    // This day has 23 hours. Counted as 24, it would wrongly include that set.
    EXPECT_EQ(shortDay.Set, 0);  // it comes at 0:23 of the next day
    const RiseSetData lateDay = moon->RiseSet(Day("America/Santiago", -33.46, -70.65, 1984, 10, 14));
    EXPECT_EQ(lateDay.Rise, 0);  // at 0:31 of the next day; this one began at 1:00
}

TEST(RiseSet, EachDayOfAPeriodBeginsASecondLater) {
    const SkyParams day = Day("UTC", 0, 0, 2024, 1, 1);
    // The starts are 0 days, 1 day and 1 second, then 2 days and 2 seconds. Being further past
    // midnight, a start is not thrown back to the previous date by rounding.
    const auto starts =
        PositionDataCalculatorUtils::CalculationPeriodLoop(day, 3, [](const SkyParams& d) { return d.Jd; });
    ASSERT_EQ(starts.size(), 3u);
    EXPECT_EQ(starts[0], day.Jd);
    EXPECT_NEAR(starts[2], day.Jd + 2 + 2 * SkyParams::Second, SkyParams::Second / 100);
}

TEST(RiseSet, ADayOfAPeriodIsAskedAtTheSameTimeOnTheClocks) {
    const SkyParams midnight = Day("Europe/Paris", 48.86, 2.35, 2024, 3, 31), morning(midnight.Jd + 8 * Hour, midnight);
    // Next midnight is 23 hours away, because the clocks go forward in this night.
    EXPECT_NEAR(PositionDataCalculatorUtils::NextDay(midnight), midnight.Jd + 23 * Hour, 1e-8);
    EXPECT_NEAR(PositionDataCalculatorUtils::NextDay(morning), morning.Jd + 24 * Hour, 1e-8);  // both days at 9:00
}

TEST(Factory, CalculatorsShareNothing) {
    const BasicCalculatorFactory basic;
    const CachedCalculatorFactory cached;
    const SkyParams day = Day("UTC", 0, 0, 2024, 1, 1);
    const std::pair<Sky::SkyObjectType, int> keys[] = {
        {Sky::SkyObjectType::Planet, 0}, {Sky::SkyObjectType::Planet, 31}, {Sky::SkyObjectType::DeepSpace, 1000000}};
    // The cast gives both pointers one type, without which the list could not be deduced.
    for (const BasicCalculatorFactory* factory : {&basic, static_cast<const BasicCalculatorFactory*>(&cached)}) {
        for (const auto& [type, id] : keys) {
            const auto a = factory->PositionDataCalculator(type, id), b = factory->PositionDataCalculator(type, id);
            EXPECT_EQ(a->SkyObject().type(), type);
            // Two calculators for the same key must own separate objects, and separate home
            // planets below, so that moving one to another moment leaves the other alone.
            EXPECT_NE(&a->SkyObject(), &b->SkyObject());
            EXPECT_NE(&a->Navigator(day).Observer().GetHomeSolarObject(),
                      &b->Navigator(day).Observer().GetHomeSolarObject());
        }
        // Planet 0 and 31 are known above but 5 is not: an unknown key throws instead of returning
        // an empty pointer.
        EXPECT_THROW(factory->PositionDataCalculator(Sky::SkyObjectType::Planet, 5), std::invalid_argument);
        EXPECT_THROW(factory->PositionDataCalculator(Sky::SkyObjectType::Star, 0), std::invalid_argument);
    }
}

}  // namespace
}  // namespace Tovu::Quenvar
