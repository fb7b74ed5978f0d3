/*
 * Checks the searches for rise, set, meridian passage and darkness against times from almanacs.
 * The parameterized test walks through a whole year, starting each search just after the crossing
 * found before; the others ask about single days and places where an event is missing or falls on
 * another date. Dates are Julian dates in UTC, and 0 as a result means that there is no such
 * event.
 */
#include <gtest/gtest.h>

#include <span>

#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/search/SunObjectCalculator.h"
#include "sky/model/test/PlannerSky.h"
#include "sky/model/test/RiseSetAlmanac.h"

namespace Tovu::Sky {
namespace {

// The minutes are the gaps between successive events, rises and sets mixed, and the first is
// counted from the start of 2019. Gaps of 400 and 640 stand for 6:40 and 17:20 on 1 January. The
// span does not own its table, which has to outlive the series.
struct Series {
    const char* name;
    bool isMoon;
    double latitude;
    double longitude;
    std::span<const short> minutes;
};

class Almanac : public testing::TestWithParam<Series> {};

TEST_P(Almanac, EveryRiseAndSetOfAYearComesAsPrinted) {
    const Series& series = GetParam();
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(series.latitude, series.longitude);
    const PlanetSolarObject& body = series.isMoon ? *sky.moon : *sky.sun;

    // Printed times add up from the table alone, so an error in a found time does not spread into
    // the expected ones.
    double printed = PlannerSky::Utc(2019, 1, 1), found = printed;
    const double end = PlannerSky::Utc(2020, 1, 1);
    for (const short minutes : series.minutes) {
        printed += minutes * Minute;
        // Starting at the last crossing itself could find it again, hence the second added.
        found =
            SkyObjectCalculator::NextCrossZeroTime(body, navigator, found + SkyObjectCalculator::Second, end, false);
        // Fatal, because after one missed or extra crossing all later pairs would be out of step.
        ASSERT_NEAR(found, printed, Minute) << "at " << printed;
    }
    // Nothing may be left before the end of the year, so the search finds no more events than the
    // table has.
    EXPECT_EQ(SkyObjectCalculator::NextCrossZeroTime(body, navigator, found + SkyObjectCalculator::Second, end, false),
              0);
}

INSTANTIATE_TEST_SUITE_P(, Almanac,
                         testing::Values(Series{"MoonInFlorida", true, 29, -81, Printed::MoonInFlorida},
                                         Series{"SunInFlorida", false, 29, -81, Printed::SunInFlorida},
                                         Series{"SunInShetland", false, 60, 0, Printed::SunInShetland}),
                         [](const auto& info) { return info.param.name; });

// Tromsø, by an ephemeris library; the first and last days of the seasons are those of the local calendar.
TEST(RiseSet, NearThePolesSomeDaysHaveNone) {
    // Minutes count from midnight UTC, which puts some sets before the rise: on 16 May the Sun is
    // down only from 22:12 to 23:08.
    const struct {
        bool isMoon;
        int month, day;
        int rise, set;  // minutes after midnight, -1 for none
    } cases[] = {
        {false, 5, 16, 23 * 60 + 8, 22 * 60 + 12},
        {false, 5, 17, -1, -1},
        {false, 6, 21, -1, -1},
        {false, 7, 26, 23 * 60 + 37, 22 * 60 + 6},
        {false, 11, 26, 10 * 60 + 6, 10 * 60 + 57},
        {false, 11, 27, -1, -1},
        {false, 12, 21, -1, -1},
        {true, 6, 21, -1, -1},
        {true, 6, 25, 23 * 60 + 52, -1},
        {true, 7, 5, -1, -1},
        {true, 7, 8, -1, 23 * 60 + 10},
    };
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(69.65, 18.96);
    for (const auto& c : cases) {
        const PlanetSolarObject& body = c.isMoon ? *sky.moon : *sky.sun;
        const double midnight = PlannerSky::Utc(2024, c.month, c.day), noon = midnight + 0.5;
        const auto minutes = [&](double jd) { return jd == 0 ? -1 : (jd - midnight) * 1440; };
        const double rise = SkyObjectCalculator::GetTodayRiseTime(body, noon, navigator, {});
        const double set = SkyObjectCalculator::GetTodaySetTime(body, noon, navigator, {});
        // Near the poles the path runs almost along the horizon, so a tiny difference in altitude
        // moves the time by minutes.
        EXPECT_NEAR(minutes(rise), c.rise, 3) << c.month << "-" << c.day;
        EXPECT_NEAR(minutes(set), c.set, 3) << c.month << "-" << c.day;
    }
}

TEST(RiseSet, TheMoonSkipsADayNowAndThen) {
    const PlannerSky sky;
    const PlanetNavigator london = sky.At(51.5, -0.12);
    const double june11 = PlannerSky::Utc(2024, 6, 11), june29 = PlannerSky::Utc(2024, 6, 29);
    // An appearance runs on to its set even past midnight, while GetTodaySetTime looks at the day
    // alone and gives 0 for the same date.
    const Appearance late = SkyObjectCalculator::GetTodayAppearance(*sky.moon, june11, london, {});
    EXPECT_NEAR(late.rise, PlannerSky::Utc(2024, 6, 11, 8, 31), Minute);
    EXPECT_GT(late.set, june11 + 1);
    EXPECT_EQ(SkyObjectCalculator::GetTodaySetTime(*sky.moon, june11, london, {}), 0);
    EXPECT_EQ(SkyObjectCalculator::GetTodayRiseTime(*sky.moon, june29, london, {}), 0);
    EXPECT_NEAR(SkyObjectCalculator::GetTodaySetTime(*sky.moon, june29, london, {}),
                PlannerSky::Utc(2024, 6, 29, 13, 3), Minute);

    // A day's appearance begins with the day's rise, where there is one.
    for (double noon = june11 + 0.5; noon < june11 + 30; ++noon) {
        // Thirty days span a whole lunar month, so days without a rise occur and are skipped.
        const double rise = SkyObjectCalculator::GetTodayRiseTime(*sky.moon, noon, london, {});
        if (rise == 0) continue;
        EXPECT_EQ(SkyObjectCalculator::GetTodayAppearance(*sky.moon, noon, london, {}).rise, rise) << noon;
    }
}

TEST(RiseSet, ADayIsAsLongAsTheClocksSay) {
    const PlannerSky sky;
    const PlanetNavigator berlin = sky.At(52.52, 13.4);
    // That October day lasts from 22:00 UTC on the 26th to 23:00 UTC on the 27th. Cut off after 24
    // hours, it would miss the rise at 22:45 UTC.
    const auto zone = AstronomyTimeZoneInfo::FindSystemTimeZoneById("Europe/Berlin").value();
    // In the 25th hour: 23:45 on the clocks.
    EXPECT_NEAR(SkyObjectCalculator::GetTodayRiseTime(*sky.moon, PlannerSky::Utc(2013, 10, 27, 12), berlin, zone),
                PlannerSky::Utc(2013, 10, 27, 22, 45), 2 * Minute);
    // The night before the clocks are put forward ends as any other.
    const SkyParams night(PlannerSky::Utc(2025, 3, 29, 22, 30), {52.52, 13.4, 0}, zone);
    // The clocks change at 01:00 UTC, so this darkness begins before the change and ends after it.
    const auto dark = SunObjectCalculator::TotalDarknessTimePeriod(*sky.sun, *sky.moon, night, berlin);
    ASSERT_TRUE(dark);
    EXPECT_NEAR(dark->EndJd, PlannerSky::Utc(2025, 3, 30, 2, 44), 3 * Minute);
}

TEST(RiseSet, TheMoonPassesTheMeridianOncePerDayOrNotAtAll) {
    const PlannerSky sky;
    const PlanetNavigator paris = sky.At(48.8566, 2.3522);
    const auto find = [&](double jd) { return SkyObjectCalculator::MeridianTime(*sky.moon, paris, jd, jd + 1); };
    const double transit = find(PlannerSky::Utc(2024, 3, 19, 23));
    EXPECT_NEAR(transit, PlannerSky::Utc(2024, 3, 20, 21, 2), Minute);
    // The Moon needs about 24 hours and 50 minutes from one transit to the next, so a one-day
    // window opened just after a transit holds none.
    EXPECT_EQ(find(transit + 10 * SkyObjectCalculator::Second), 0);
    EXPECT_NEAR(SkyObjectCalculator::GetMaximalRise(*sky.moon, transit + 0.1, paris, {}),
                sky.moon->GetAltitude(transit, paris), 0.1);
}

}  // namespace
}  // namespace Tovu::Sky
