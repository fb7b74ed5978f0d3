/*
 * Pins down the calendar, the time zones and the time scales by known dates and by round trips.
 * Most tests build an AstroDate from fields or from a Julian date, send it through a conversion or
 * a step, and compare text, which shows the local fields, or the Julian date, which shows the
 * moment. Later tests pass between UTC, TAI and TDB around a leap second, and the last one checks
 * the frame constants.
 */
#include "astronomy/mechanics/time/AstroDate.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "astronomy/mechanics/time/AstroConstants.h"

namespace Tovu::Astronomy {
namespace {

const AstronomyTimeZoneInfo Utc = AstronomyTimeZoneInfo::Utc();

AstronomyTimeZoneInfo Zone(const char* id) {
    return AstronomyTimeZoneInfo::FindSystemTimeZoneById(id).value();
}

TEST(AstroDate, JulianDatesOfKnownDays) {
    // The calendar is Julian up to 4 October 1582 and Gregorian from the next day, the 15th, so
    // their numbers differ by one. There is a year 0, a leap year: 1721423.5 - 1721057.5 = 366.
    // Julian dates count from noon on 1 January -4712.
    const struct {
        AstroDate date;
        double jd;
    } cases[] = {
        {{2000, 1, 1, 12, 0, 0, Utc}, 2451545.0},
        {{1972, 1, 1, Utc}, 2441317.5},
        {{2017, 1, 1, Utc}, 2457754.5},
        {{1582, 10, 15, Utc}, 2299160.5},
        {{1582, 10, 4, Utc}, 2299159.5},
        {{1, 1, 1, Utc}, 1721423.5},
        {{0, 1, 1, Utc}, 1721057.5},
        {{-998, 1, 1, Utc}, 1356538.5},
        {{4000, 1, 1, Utc}, 3182029.5},
        {{-4712, 1, 1, 12, 0, 0, Utc}, 0},
    };
    for (const auto& [date, jd] : cases) {
        EXPECT_EQ(date.JulianDate(), jd) << date.ToString();
        // Text is compared because equality of dates looks at the moment and would not notice
        // wrong fields.
        EXPECT_EQ(AstroDate(jd, Utc).ToString(), date.ToString());
    }
    // 712 Julian years of 365.25 days after -0.5, the midnight that begins -4712: 260058 - 0.5.
    EXPECT_EQ(AstroConstants::YearToJD(-4000), 260057.5);
}

TEST(AstroDate, EveryWeekFromMinus4400To4300RoundTrips) {
    // One week before the first date of the loop, so that the first comparison with a previous
    // date holds too.
    AstroDate previous(AstroConstants::YearToJD(-4400) - 7, Utc);
    for (double jd = AstroConstants::YearToJD(-4400); jd < AstroConstants::YearToJD(4300); jd += 7) {
        const AstroDate date(jd, Utc);
        // The loop makes some 450,000 dates, so it stops at the first failure. Steps of seven days
        // must keep the weekday even across the ten days left out in 1582.
        ASSERT_EQ(date.JulianDate(), jd) << date.ToString();
        ASSERT_EQ(date.DayOfWeek(), previous.DayOfWeek());
        ASSERT_EQ(previous.AddDays(7).ToString(), date.ToString());
        previous = date;
    }
}

TEST(AstroDate, MillisecondsSurvive) {
    for (int i = 0; i < 1000; ++i) {
        const AstroDate date(2024, 2, 29, 23, 59, 59, i, Zone("Asia/Kathmandu"));
        // Near today's Julian dates two neighbouring doubles are 2^-31 days apart, about 0.04 ms,
        // so rounding to the millisecond finds the right one again. Kathmandu's offset of 5:45
        // brings the minutes into play.
        ASSERT_EQ(AstroDate(date.JulianDate(), date.timeZone).ToString(), date.ToString());
    }
    // 0.9996 seconds round to 1000 milliseconds, which must carry into the seconds.
    EXPECT_EQ(AstroDate(2451545 + 0.9996 / 86400, Utc).ToString(), "2000.01.01 12:00:01:000 UTC");
    EXPECT_EQ(AstroDate(2024, 3, 5, 7, 8, 9, 10, Zone("Europe/Berlin")).ToString(),
              "2024.03.05 07:08:09:010 Europe/Berlin");
}

TEST(AstroDate, HugeAndUndefinedJulianDatesDoNoHarm) {
    // In C++ the conversion of such a value to an integer that can't hold it is undefined, so the
    // constructor has to catch it first. Even 1e12 days are 2.7 billion years, too many for an int
    // of 32 bits. Which date comes out is left open; it must be finite.
    for (const double jd : {std::nan(""), std::numeric_limits<double>::infinity(), -1e300, 1e12}) {
        EXPECT_TRUE(std::isfinite(AstroDate(jd, Zone("America/Santiago")).JulianDate()));
    }
}

TEST(AstroDate, DaysKeepTheTimeOfDayAndHoursDoNot) {
    // Clocks changed in the night between these days, by half an hour on Lord Howe.
    const struct {
        const char* zone;
        AstroDate before;
        int hourAfter24;
        int minuteAfter24;
    } cases[] = {
        {"Europe/Berlin", {2025, 3, 29, 9, 0, 0, {}}, 10, 0},
        {"Europe/Berlin", {2025, 10, 25, 9, 0, 0, {}}, 8, 0},
        {"Australia/Lord_Howe", {2025, 10, 4, 9, 0, 0, {}}, 9, 30},
    };
    // Copies each case, because the zone is put into the date only here.
    for (auto [zone, before, hour, minute] : cases) {
        before.timeZone = Zone(zone);
        const AstroDate next = before.AddDays(1);
        EXPECT_EQ(next.day, before.day + 1);
        EXPECT_EQ(next.hour, 9);
        EXPECT_EQ(next.minute, 0);
        // The night to 30 March 2025 is an hour short in Berlin, so 24 hours after 9:00 the clocks
        // show 10:00; in October the extra hour makes it 8:00.
        EXPECT_EQ(before.AddHours(24).hour, hour);
        EXPECT_EQ(before.AddHours(24).minute, minute);
    }
}

TEST(AstroDate, StepsOverAMidnightThatTheClocksSkip) {
    // In Santiago the clocks went from 6 September 24:00 to 7 September 1:00, at 4:00 UTC.
    const AstronomyTimeZoneInfo santiago = Zone("America/Santiago");
    // Midnight of 7 September doesn't exist there. The date must stand for the first moment after
    // the gap, 1:00 at three hours behind UTC.
    const AstroDate skipped = AstroDate(2025, 9, 6, santiago).AddDays(1);
    EXPECT_EQ(skipped.JulianDate(), AstroDate(2025, 9, 7, 4, 0, 0, Utc).JulianDate());
    EXPECT_EQ(AstroDate(skipped.JulianDate(), santiago).ToString(), "2025.09.07 01:00:00:000 America/Santiago");
    // The next step reaches midnight again: the hour of the gap must not stick to the date.
    EXPECT_EQ(skipped.AddDays(1).ToString(), "2025.09.08 00:00:00:000 America/Santiago");
}

TEST(AstroDate, MonthsAndYearsEndWhereTheyCan) {
    // A day that the target month lacks becomes its last: 31 March less one month is 28 February.
    // Steps may cross several years, and 24 months from the year -1 pass through the year 0 to the
    // year 1.
    const struct {
        AstroDate start;
        int months;
        const char* end;
    } cases[] = {
        {{2023, 3, 31, Utc}, -1, "2023.02.28"},  {{2024, 1, 31, Utc}, 1, "2024.02.29"},
        {{2024, 1, 15, Utc}, -13, "2022.12.15"}, {{2024, 12, 1, Utc}, 1, "2025.01.01"},
        {{2024, 1, 1, Utc}, -1, "2023.12.01"},   {{-1, 2, 28, Utc}, 24, "1.02.28"},
    };
    for (const auto& [start, months, end] : cases) {
        EXPECT_EQ(start.AddMonths(months).ToString(), std::string(end) + " 00:00:00:000 UTC");
    }
    EXPECT_EQ(AstroDate(2024, 2, 29, Utc).AddYears(1).day, 28);
    EXPECT_EQ(AstroDate(2024, 2, 29, Utc).AddYears(4).day, 29);
    EXPECT_EQ(AstroDate(2024, 12, 31, Utc).DayOfYear(), 366);
    EXPECT_EQ(AstroDate(2024, 2, 29, Utc).DayOfYear(), 60);
    // Divisible by 100 but not by 400, hence no leap year.
    EXPECT_EQ(AstroDate::DaysInMonth(1900, 2), 28);
    EXPECT_THROW(AstroDate::DaysInMonth(2024, 13), std::out_of_range);
}

TEST(AstroDate, DayOfWeekIsThatOfTheLocalDay) {
    // Sunday is 0, so Wednesday is 3.
    EXPECT_EQ(AstroDate(2026, 12, 23, Utc).DayOfWeek(), 3);
    // In UTC it is still Saturday the 19th, at 16:00; the local Sunday counts.
    EXPECT_EQ(AstroDate(2026, 12, 20, 1, 0, 0, Zone("Asia/Tokyo")).DayOfWeek(), 0);
    EXPECT_EQ(AstroDate(1582, 10, 4, Utc).DayOfWeek(), 4);
    EXPECT_EQ(AstroDate(1582, 10, 15, Utc).DayOfWeek(), 5);
    // The Julian date is -1.5 here, where a remainder that keeps its sign would give a negative
    // weekday.
    EXPECT_EQ(AstroDate(-4712, 1, 1, Utc).AddDays(-1).DayOfWeek(), 0);
}

TEST(AstroDate, ComparesMoments) {
    const AstroDate noon(2024, 7, 1, 12, 0, 0, Utc);
    // Berlin is two hours ahead in summer, so both are the same moment. The fields and the zones
    // differ, and must not count.
    EXPECT_EQ(noon, AstroDate(2024, 7, 1, 14, 0, 0, Zone("Europe/Berlin")));
    EXPECT_LT(noon, AstroDate(2024, 7, 1, 13, 0, 0, Zone("America/New_York")));
    EXPECT_GE(noon, AstroDate(2024, 7, 1, 12, 0, 0, Zone("Europe/Berlin")));
    EXPECT_NE(noon, noon.AddSeconds(0.002));
}

TEST(AstroDate, ConvertsToTheClocksTimeWithinTheYears1To9999) {
    using std::chrono::sys_days;
    const AstroDate date(2024, 3, 5, 1, 30, 0, 250, Zone("Asia/Kolkata"));
    const auto utc =
        sys_days(std::chrono::year(2024) / 3 / 4) + std::chrono::hours(20) + std::chrono::milliseconds(250);
    // Ends the test before an empty result is dereferenced below.
    ASSERT_TRUE(AstroDate::Convert(date));
    EXPECT_EQ(*AstroDate::Convert(date), utc);
    EXPECT_EQ(AstroDate::Convert(utc).ToString(), "2024.03.04 20:00:00:250 UTC");
    // Outside the years 1 to 9999, or on a day that the calendar lacks, the result is empty.
    EXPECT_FALSE(AstroDate::Convert(AstroDate(0, 1, 1, Utc)));
    EXPECT_FALSE(AstroDate::Convert(AstroDate(10000, 1, 1, Utc)));
    EXPECT_FALSE(AstroDate::Convert(AstroDate(2023, 2, 29, Utc)));
}

TEST(TimeScales, SecondsBetweenTheScales) {
    const auto seconds = [](double a, double b) { return (b - a) * 86400; };
    constexpr double tolerance = 5e-5;  // of a Julian date in doubles
    // 32 leap seconds and the fixed 32.184 between TAI and TT make 64.184; the small rest is the
    // periodic part of TDB.
    EXPECT_NEAR(seconds(2451545, AstroDate::JDtoTDB(2451545)), 64.18393, tolerance);
    EXPECT_NEAR(seconds(2457754.5, AstroDate::JDtoTAI(2457754.5)), 37, tolerance);
    // 14.4 minutes before the new year of 2017, when the 37th second had not yet been added.
    EXPECT_NEAR(seconds(2457754.49, AstroDate::JDtoTAI(2457754.49)), 36, tolerance);
    const Engine::Clock::TimePoint newYear2017(std::chrono::seconds(1483228800));
    EXPECT_NEAR(seconds(2457754.5, AstroDate::UTCtoTAI(newYear2017)), 37, tolerance);
    EXPECT_NEAR(seconds(2457754.5, AstroDate::UTCtoTDB(newYear2017)), 69.184, tolerance + 0.002);
    // In 1858, long before leap seconds: the offset stays at the 10 seconds with which they began.
    EXPECT_NEAR(seconds(2400000.5, AstroDate::JDtoTAI(2400000.5)), 10, tolerance);
    // TDB is ahead of TT by up to 1.7 ms, most of all three months after the perihelion.
    EXPECT_NEAR(AstroDate::TDBcorrection(2451545 + 3 + 91), 0.00166, 1e-5);
}

TEST(TimeScales, TheLeapSecondReadsAsTheSecondAfterIt) {
    const double midnight = 2457754.5;  // 1 January 2017; the second 23:59:60 came before it
    // The argument counts from the moment at which the old offset of 36 seconds reaches midnight.
    // With 0.5 it lies inside the leap second; with 1.5 the new offset holds, and 36 + 1.5 - 37
    // gives 0.5 once more.
    const auto utc = [&](double secondsAfterTheOldOffset) {
        return AstroDate::TAItoUTC(midnight + (36 + secondsAfterTheOldOffset) / 86400).ToString();
    };
    EXPECT_EQ(utc(-0.5), "2016.12.31 23:59:59:500 UTC");
    EXPECT_EQ(utc(0.5), "2017.01.01 00:00:00:500 UTC");
    EXPECT_EQ(utc(1.5), "2017.01.01 00:00:00:500 UTC");
    EXPECT_EQ(utc(2.5), "2017.01.01 00:00:01:500 UTC");
    EXPECT_EQ(AstroDate::TDBtoUTC(AstroDate::JDtoTDB(2460000.25)).ToString(), "2023.02.24 18:00:00:000 UTC");
}

TEST(AstroConstants, FramesAgreeWithTheObliquity) {
    const MathLib::Vector3D pole = AstroConstants::J2000EquatorFrameRotD * MathLib::Vector3D::forward;
    EXPECT_NEAR(MathLib::Vector3D::Angle(pole, MathLib::Vector3D::forward) * 57.29577951308232, 23.439291, 1e-6);
    // The single-precision constant must be the rounded double, not a value computed apart.
    EXPECT_EQ(static_cast<double>(AstroConstants::J2000EquatorFrameRot.x),
              static_cast<float>(AstroConstants::J2000EquatorFrameRotD.x));
}

}  // namespace
}  // namespace Tovu::Astronomy
