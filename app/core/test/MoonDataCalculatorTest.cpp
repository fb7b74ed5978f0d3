/*
 * Compares the Moon calculator with published times, distances and sizes: new and full Moons over
 * a period, the lit side, phase and age at a moment, and the values at the passage of the
 * meridian. One constant calculator serves all questions of a test; moment, place and time zone
 * travel in SkyParams. LongEventsData returns its events grouped by type, the new Moons first, so
 * the tests pick them by index and not by date.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "app/core/calculators/MoonDataCalculator.h"
#include "app/core/test/Days.h"

namespace Tovu::Quenvar {
namespace {

class Moon : public testing::Test {
protected:
    const BasicMoonDataCalculator moon;
    const LocationService::Location paris{48.8566, 2.3522, 0};
};

// A year as almanacs print it.
TEST_F(Moon, IsNewAndFull) {
    const double news[] = {Utc(2000, 1, 6, 18, 14),  Utc(2000, 2, 5, 13, 3),   Utc(2000, 3, 6, 5, 17),
                           Utc(2000, 4, 4, 18, 12),  Utc(2000, 5, 4, 4, 12),   Utc(2000, 6, 2, 12, 14),
                           Utc(2000, 7, 1, 19, 20),  Utc(2000, 7, 31, 2, 25),  Utc(2000, 8, 29, 10, 19),
                           Utc(2000, 9, 27, 19, 53), Utc(2000, 10, 27, 7, 58), Utc(2000, 11, 25, 23, 11),
                           Utc(2000, 12, 25, 17, 22)};
    const double fulls[] = {Utc(2000, 1, 21, 4, 40),  Utc(2000, 2, 19, 16, 27),  Utc(2000, 3, 20, 4, 44),
                            Utc(2000, 4, 18, 17, 42), Utc(2000, 5, 18, 7, 34),   Utc(2000, 6, 16, 22, 27),
                            Utc(2000, 7, 16, 13, 55), Utc(2000, 8, 15, 5, 13),   Utc(2000, 9, 13, 19, 37),
                            Utc(2000, 10, 13, 8, 53), Utc(2000, 11, 11, 21, 15), Utc(2000, 12, 11, 9, 3)};
    // 2000 is a leap year, so 366 days reach its end.
    const auto events = moon.LongEventsData({Utc(2000, 1, 1), paris, {}}, 366);
    ASSERT_EQ(events.size(), std::size(news) + std::size(fulls));
    for (std::size_t i = 0; i < events.size(); ++i) {
        const bool isNew = i < std::size(news);
        EXPECT_EQ(events[i].Type, isNew ? SkyEventType::NewMoon : SkyEventType::FullMoon);
        // With 13 new Moons, events[13] is compared with fulls[0].
        EXPECT_NEAR(events[i].Jd(), isNew ? news[i] : fulls[i - std::size(news)], Minute);
    }
}

TEST_F(Moon, IsNewAndFullToTheEndOfAPeriod) {
    const auto events = [&](double from, double period) { return moon.LongEventsData({from, paris, {}}, period); };
    const auto year = events(Utc(2024, 1, 1), 365);
    ASSERT_EQ(year.size(), 25u);
    EXPECT_NEAR(year[0].Jd(), Utc(2024, 1, 11, 11, 57), Minute);
    EXPECT_NEAR(year[13].Jd(), Utc(2024, 1, 25, 17, 54), Minute);
    // The last new Moon, at index 12, comes only 93 minutes before the end: 365 days from January
    // 1 of a leap year stop at 0:00 on December 31.
    EXPECT_NEAR(year[12].Jd(), Utc(2024, 12, 30, 22, 27), Minute);
    // Half days count: the period ends on February 9 at 12:00, and the full Moon of 7:33 is still
    // inside. The new Moon of January 24 fell a little before the start and stays out.
    const auto month = events(Utc(2020, 1, 25), 15.5);
    ASSERT_EQ(month.size(), 1u);
    EXPECT_EQ(month[0].Type, SkyEventType::FullMoon);
    EXPECT_NEAR(month[0].Jd(), Utc(2020, 2, 9, 7, 33), Minute);
    // One-day periods on either side of a midnight: the new Moon of January 11 belongs to the
    // first alone.
    EXPECT_EQ(events(Utc(2024, 1, 11), 1).size(), 1u);
    EXPECT_TRUE(events(Utc(2024, 1, 12), 1).empty());
}

TEST_F(Moon, ShowsItsLitSide) {
    const SkyParams eclipse(Utc(2024, 4, 8, 18, 17), {25.29, -104.14, 0}, {}),
        full(Utc(2024, 1, 25, 17, 50), paris, {});
    EXPECT_NEAR(moon.IlluminationPercent(eclipse), 0, 0.01);
    EXPECT_NEAR(moon.IlluminationPercent(full), 100, 0.5);
    EXPECT_EQ(moon.Phase(full), Sky::MoonPhase::Full);
    const SkyParams firstQuarter(Utc(2000, 1, 14, 13, 34), paris, {}), lastQuarter(Utc(2000, 1, 28, 7, 57), paris, {});
    for (const SkyParams& quarter : {firstQuarter, lastQuarter}) EXPECT_NEAR(moon.IlluminationPercent(quarter), 50, 1);
    // The sign tells the two quarters apart, which the percentage cannot: positive while the Moon
    // grows, negative while it wanes.
    EXPECT_NEAR(moon.IlluminationAngle(firstQuarter), std::numbers::pi / 2, 0.03);
    EXPECT_NEAR(moon.IlluminationAngle(lastQuarter), -std::numbers::pi / 2, 0.03);
}

// The last quarter comes at 0:44, after a day of 23 hours.
TEST_F(Moon, IsInItsQuarterOnOneDateWhenTheClocksAreChanged) {
    const SkyParams saturday = Day("America/Denver", 39.74, -104.99, 2034, 3, 11);
    using enum Sky::MoonPhase;
    // March 12 lasts 23 hours. Counted as 24 it would run until 1:00 on the 13th and take the
    // quarter of 0:44 with it.
    EXPECT_EQ(moon.Phase(saturday, 4), (std::vector{WaningGibbous, WaningGibbous, LastQuarter, WaningCrescent}));
}

// From new Moon to new Moon, as almanacs print them.
TEST_F(Moon, AgesFromTheLastNewMoon) {
    const double march = Utc(2026, 3, 19, 1, 23), april = Utc(2026, 4, 17, 11, 52);
    const auto age = [&](double jd) { return moon.Age({jd, paris, {}}); };
    // From March 19, 1:23 to March 29, 10:00 are 10 days and 8:37 hours, or 10.36 days.
    EXPECT_NEAR(age(Utc(2026, 3, 29, 10)), 10.36, 0.01);
    EXPECT_NEAR(age(march + 2 * Minute), 0, 3 * Minute);
    // Just before the next new Moon the age is the whole month, 29.44 days; four minutes later it
    // starts again near 0. The margin of two minutes covers times printed to the minute.
    EXPECT_NEAR(age(april - 2 * Minute), april - march, 3 * Minute);
    EXPECT_NEAR(age(april + 2 * Minute), 0, 3 * Minute);
    EXPECT_EQ(moon.Age({march, paris, {}}, 3).size(), 3u);
}

TEST_F(Moon, PassesTheMeridianOnMostDays) {
    const SkyParams day = Day("Europe/Paris", 48.8566, 2.3522, 2024, 3, 20), transit(Utc(2024, 3, 20, 21, 2), day);
    ASSERT_TRUE(moon.IlluminationPercentInMeridian(day));
    EXPECT_NEAR(*moon.IlluminationPercentInMeridian(day), moon.IlluminationPercent(transit), 0.01);
    EXPECT_NEAR(moon.IlluminationAngleInMeridian(day).value(), moon.IlluminationAngle(transit), 0.001);
    EXPECT_NEAR(moon.AngleInMeridian(day).value(), moon.Angle(transit), 0.01);
    // Three minutes after the passage. The Moon returns to the meridian about 50 minutes later
    // each day, so the next passage is more than 24 hours away and the result is empty.
    const SkyParams between(Utc(2024, 3, 20, 21, 5), day);
    EXPECT_FALSE(moon.IlluminationPercentInMeridian(between));
    EXPECT_FALSE(moon.AngleInMeridian(between));
}

TEST_F(Moon, ComesNearAndGoesFar) {
    // Published distances from the Earth's centre: an observer is nearer by up to its radius.
    const SkyParams perigee(Utc(2024, 3, 10, 7, 4), paris, {}), apogee(Utc(2024, 10, 2, 19, 39), paris, {});
    EXPECT_NEAR(moon.Distance(perigee, moon.PositionData(perigee)), 356895, 6400);
    EXPECT_NEAR(moon.Distance(apogee, moon.PositionData(apogee)), 406516, 6400);
    EXPECT_NEAR(moon.AngularSize(perigee), 0.56, 0.01);
    EXPECT_NEAR(moon.AngularSize(apogee), 0.49, 0.01);
    for (const SkyParams& now : {perigee, apogee}) {
        // The angle across a ball of radius 1737 km is twice the arctangent of radius over
        // distance; 360 / pi is that 2 together with the change to degrees. At 356895 km this
        // gives 0.558 degrees.
        const double seen = std::atan(1737 / moon.Distance(now, moon.PositionData(now))) * 360 / std::numbers::pi;
        EXPECT_NEAR(moon.AngularSize(now), seen, 1e-4);
    }
    EXPECT_NEAR(moon.Magnitude({Utc(2024, 1, 25, 17, 54), paris, {}}), -12.5, 0.3);
}

}  // namespace
}  // namespace Tovu::Quenvar
