/*
 * Checks the search for satellite passes over a ground site, from rise (Aos) over peak (Max) to
 * set (Los), and the text made from its results. CalcPassData takes a site and an orbit, or a bare
 * function that gives an elevation for a Julian date, along with a time window. Its passes then go
 * on to CalcPassSegments and ToString. Expected values come from a plain scan in steps of a
 * second, from the same search run another way, or from a curve worked out by hand. An end that
 * lies outside the window is an empty optional, not a time at the border.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/mechanics/time/AstroDate.h"
#include "astronomy/satellites/passes/PassText.h"
#include "astronomy/satellites/test/SpaceStation.h"

namespace Tovu::Astronomy::Satellites {
namespace {

using MathLib::MathEx::Deg2Rad;

// Julian dates count days, so a second is this fraction of one.
constexpr double Second = 1.0 / 86400;

TEST(Passes, AreThoseThatAWatcherSeesSecondBySecond) {
    const Orbit iss = SpaceStation();
    const Geo cities[] = {
        {52.52 * Deg2Rad, 13.4 * Deg2Rad, 0},
        {-33.87 * Deg2Rad, 151.2 * Deg2Rad, 0},
        {0, 0, 0},
        {70.4 * Deg2Rad, 305 * Deg2Rad, 0},  // where it peeps over the horizon for seconds
    };
    const double from = iss.Epoch(), to = from + 10;
    for (const Geo& city : cities) {
        const Site site(city);
        const auto elevation = [&](double jd) {
            return site.GetLookAngleElevation(iss.PositionAt(jd, true).position, jd);
        };
        std::vector<double> seen;
        bool up = elevation(from) > 0;
        for (double jd = from; jd < to; jd += Second) {
            // The scan notes the first sample after a crossing, so it lags behind the true moment
            // by up to a second. The 1.1 seconds allowed below cover that lag and a little error
            // of the search itself.
            if ((elevation(jd) > 0) == up) continue;
            up = !up;
            seen.push_back(jd);
        }
        std::vector<double> found;
        for (const PassData& pass : CalcPassData(site, iss, from, to)) {
            // A pass cut by the window lacks an end. The scan sees no crossing there either, so
            // skipping it keeps both lists in step.
            for (const auto& end : {pass.Aos, pass.Los}) {
                if (end) found.push_back(end->jd);
            }
            ASSERT_TRUE(pass.Max);
            // Two seconds to either side of its peak the satellite may not stand higher, but for a
            // rounding of 1e-9 radians.
            for (const double aside : {-2, 2}) {
                EXPECT_GE(pass.Max->elevation + 1e-9, elevation(pass.Max->jd + aside * Second));
            }
        }
        // A different count must stop the test, because the loop below reads both lists by one
        // index. At least six crossings keep it from passing on empty lists.
        ASSERT_EQ(found.size(), seen.size());
        EXPECT_GE(seen.size(), 6u);
        for (std::size_t i = 0; i < seen.size(); ++i) EXPECT_NEAR(found[i], seen[i], 1.1 * Second);
    }
}

TEST(Passes, AreTheSameOnAllProcessors) {
    // The second one stands above a place for hours, far longer than one processor looks at a time. The third one
    // falls.
    const Orbit satellites[] = {
        SpaceStation(),
        Orbit({"", "1 08195U 75081A   06176.33215444  .00000099  00000-0  11873-3 0   813",
               "2 08195  64.1586 279.0717 6877146 264.7651  20.2257  2.00491383225656"}),
        Orbit({"", "1 00001U 00001A   06176.40000000  .00000000  00000-0  10000-2 0  9990",
               "2 00001  72.8435 115.9689 0086731  52.6988 110.5714 16.30000000000010"}),
    };
    const Site berlin({52.52 * Deg2Rad, 13.4 * Deg2Rad, 0});
    for (const Orbit& orbit : satellites) {
        const double from = orbit.Epoch(), to = from + 10;
        const auto alone = CalcPassData(berlin, orbit, from, to);
        const auto together = CalcPassData(berlin, orbit, from, to, true, true);
        ASSERT_EQ(together.size(), alone.size());
        EXPECT_GT(alone.size(), 3u);
        for (std::size_t i = 0; i < alone.size(); ++i) {
            // Pointers to members let one body compare both ends. Where both are missing, 0 is
            // compared with 0.
            for (const auto end : {&PassData::Aos, &PassData::Los}) {
                ASSERT_EQ((together[i].*end).has_value(), (alone[i].*end).has_value());
                EXPECT_NEAR((together[i].*end ? (together[i].*end)->jd : 0), (alone[i].*end ? (alone[i].*end)->jd : 0),
                            Second / 4);
            }
            ASSERT_EQ(together[i].DecayJd.has_value(), alone[i].DecayJd.has_value());
            // An entry for a decay need not have a peak, so Max is read only where there is no
            // decay time.
            if (alone[i].DecayJd) continue;
            EXPECT_NEAR(together[i].Max->elevation, alone[i].Max->elevation, 1e-6);
        }
    }
}

TEST(Passes, MayBeCutByTheEndsOfTheSearch) {
    const Orbit iss = SpaceStation();
    const Site berlin({52.52 * Deg2Rad, 13.4 * Deg2Rad, 0});
    const PassData whole = CalcPassData(berlin, iss, iss.Epoch(), iss.Epoch() + 1).at(0);
    const double middle = whole.Max->jd;
    // The search starts a minute before the peak, with the satellite already up, so there is a set
    // but no rise. The window runs on for 0.01 days, or 14.4 minutes, after the set.
    const auto late = CalcPassData(berlin, iss, middle - 60 * Second, whole.Los->jd + 0.01);
    ASSERT_EQ(late.size(), 1u);
    EXPECT_FALSE(late[0].Aos);
    EXPECT_NEAR(late[0].Los->jd, whole.Los->jd, Second / 10);
    // The whole minute lies within the pass, so both ends are missing, yet the peak must still be
    // found.
    const auto inside = CalcPassData(berlin, iss, middle - 30 * Second, middle + 30 * Second);
    ASSERT_EQ(inside.size(), 1u);
    EXPECT_FALSE(inside[0].Aos || inside[0].Los);
    EXPECT_NEAR(inside[0].Max->jd, middle, Second);
    // With false as the last argument, a pass that the window cuts is left out. An empty window,
    // as in the next check, is an error and not an empty result.
    EXPECT_TRUE(CalcPassData(berlin, iss, middle - 30 * Second, middle + 30 * Second, false).empty());
    EXPECT_THROW(CalcPassData(berlin, iss, middle, middle), std::invalid_argument);
}

TEST(Passes, EndWithTheSatellite) {
    // Up for 10 minutes of every hour, until it falls.
    const auto falling = [](double jd) {
        if (jd > 1000.1) throw DecayException(jd, "Skylab");
        // The cosine peaks at each full hour and exceeds cos(30 degrees) for a twelfth of an hour,
        // 5 minutes, to either side. From 1000.01, which is minute 14.4, the passes last from
        // minute 55 to 65 and from 115 to 125. The fall at 1000.1 is minute 144, between two
        // passes, so the third entry has a decay time but no rise.
        return std::cos(2 * M_PI * 24 * jd) - std::cos(M_PI / 6);
    };
    const auto passes = CalcPassData(falling, 1000.01, 1001, false, false);
    ASSERT_EQ(passes.size(), 3u);
    EXPECT_NEAR(passes[0].Aos->jd, 1000 + 55 / 1440.0, Second);
    EXPECT_NEAR(passes[1].Los->jd, 1000 + 125 / 1440.0, Second);
    EXPECT_FALSE(passes[2].Aos);
    // The exception carries only the time that was asked for, so the search has to close in on the
    // first moment that throws to be right within a second.
    EXPECT_NEAR(passes[2].DecayJd.value(), 1000.1, Second);
    EXPECT_EQ(CalcPassData(falling, 1000.01, 1001, false, true).size(), 1u);
    // If the satellite is down from the start, the start of the window itself is given as the
    // decay time.
    EXPECT_EQ(CalcPassData(falling, 1000.2, 1001, true, false).at(0).DecayJd, 1000.2);

    // Unlike a decay, elements that cannot be computed leave no entry at all, and the exception
    // does not reach the caller.
    const auto broken = [](double) -> double { throw PropagationException("Error in elements data"); };
    EXPECT_TRUE(CalcPassData(broken, 1000, 1001, true, false).empty());
}

TEST(Passes, AreHiddenBehindWhatStandsInTheWay) {
    const Orbit iss = SpaceStation();
    Station berlin(Geo{52.52 * Deg2Rad, 13.4 * Deg2Rad, 0});
    PassData pass = CalcPassData(berlin, iss, iss.Epoch(), iss.Epoch() + 1).at(0);
    // Holds the station and the pass by reference, so a mask added later counts at the next call.
    const auto look = [&] { pass.Segments = CalcPassSegments(berlin, iss, pass, 0, 0); };
    look();
    ASSERT_EQ(pass.Segments.size(), 1u);
    EXPECT_EQ(pass.Availability(), 100);
    EXPECT_NEAR(pass.Segments[0].DurationMin(), (pass.Los->jd - pass.Aos->jd) * 1440, 0.03);

    // A mask takes degrees, while elevations in a pass are radians. At half the peak height all
    // around, it splits the pass into hidden, visible and hidden again.
    berlin.HorizonMasks.emplace_back(0, 360, pass.Max->elevation / Deg2Rad / 2);
    look();
    ASSERT_EQ(pass.Segments.size(), 3u);
    EXPECT_TRUE(pass.Segments[1].isVisible);
    EXPECT_NEAR(pass.Segments[1].start.elevation, pass.Max->elevation / 2, 0.01);
    EXPECT_GT(pass.Availability(), 5);
    EXPECT_LT(pass.Availability(), 95);
    // Even without a mask, nothing below the horizon is visible.
    EXPECT_FALSE(Station(Geo{}).IsVisible(0, -0.1 * Deg2Rad));
    EXPECT_THROW(HorizonMask(10, 10, 5), std::out_of_range);
    EXPECT_THROW(HorizonMask(-1, 10, 5), std::out_of_range);
}

TEST(Passes, ReadAsTheClocksShowThem) {
    const double jd = AstroDate(2024, 7, 1, 19, 4, 10, {}).JulianDate();
    const auto berlin = AstronomyTimeZoneInfo::FindSystemTimeZoneById("Europe/Berlin").value();
    PassData pass;
    pass.Aos = {jd, 265 * Deg2Rad, 0};
    // 201 seconds are 3:21 minutes, which takes 21:04:10 to 21:07:31.
    pass.Max = {jd + 201 * Second, 4 * Deg2Rad, 5.25 * Deg2Rad};
    EXPECT_EQ(ToString(pass, berlin, "CET", "CEST"),
              "2024-07-01 21:04:10 CEST AOS [AZ 265] 21:07:31 CEST MAX [AZ 004 EL  5.2] --:--:-- CEST LOS [AZ ---]");
    // South of the equator summer time is that of January.
    const auto santiago = AstronomyTimeZoneInfo::FindSystemTimeZoneById("America/Santiago").value();
    EXPECT_TRUE(ToString(pass, santiago, "CLT", "CLST").starts_with("2024-07-01 15:04:10 CLT "));
    // 1 July is day 183 of 2024, so 180 days earlier is 3 January. The clock then reads three
    // hours behind UTC instead of four, and the second of the two names is used.
    pass.Aos->jd -= 180;
    EXPECT_TRUE(ToString(pass, santiago, "CLT", "CLST").starts_with("2024-01-03 16:04:10 CLST "));
    PassData decay;
    decay.DecayJd = jd;
    EXPECT_EQ(ToStringUtc(decay), "2024-07-01 19:04:10 UTC DECAY");
}

TEST(Passes, HaveShortFormsForDevelopers) {
    // Angles go in as radians: 1 is 57.3 degrees and 0.5 is 28.6. With both flags off, the
    // elevation goes and the azimuth stays in radians.
    EXPECT_EQ(LookText(1, 0.5), "[AZ  57.3 EL 28.6]");
    EXPECT_EQ(LookText(1, 0.5, false, false), "[AZ 1.00]");
    PassData pass;
    pass.Aos = {2451545.5, 1, 0};
    pass.Max = {2451545.5 + 5 / 1440.0, 2, 0.5};
    // Times are minutes since the given Julian date: half a day is 720, and the peak comes 5
    // minutes later.
    EXPECT_EQ(ToString(pass, 2451545), "AOS: 720.00: [AZ  57.3] MAX: 725.00: [AZ 114.6 EL 28.6]");
    EXPECT_EQ(ToString(PassSegment{*pass.Aos, *pass.Max, true}, 2451545, false),
              "720.00: [AZ  57.3] 725.00: [AZ 114.6] T 5.02");
    Schedule<int> schedule;
    schedule.AddPeriod({std::chrono::sys_days(std::chrono::January / 2 / 2026),
                        std::chrono::sys_days(std::chrono::January / 3 / 2026),
                        {1}});
    EXPECT_EQ(ToString(schedule), "2026-01-02 00:00:00 2026-01-03 00:00:00 : 1\n");
}

}  // namespace
}  // namespace Tovu::Astronomy::Satellites
