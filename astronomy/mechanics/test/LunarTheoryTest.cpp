/*
 * Tests the lunar series from its tables up to the orbit that uses them. Published places check
 * the full sum, a count of the waves checks that the tables are complete, and the short sum of
 * large terms is held against the full one. The last test compares an orbit that is asked again
 * and again with new ones, since the former may answer from earlier work.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/mechanics/orbits/LunarElp82Orbit.h"
#include "astronomy/mechanics/series/LunarTables.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::Vector3D;

// From the notice that the authors publish with the series.
TEST(LunarTheory, StandsWhereItsAuthorsPutIt) {
    const struct {
        double jd, x, y, z;
    } places[] = {
        {2469000.5, -361602.98536, 44996.99510, -30696.65316},  {2449000.5, -363132.34248, 35863.65378, -33196.00409},
        {2429000.5, -371577.58161, 75271.14315, -32227.94618},  {2409000.5, -373896.15893, 127406.79129, -30037.79225},
        {2389000.5, -346331.77361, 206365.40364, -28502.11732},
    };
    for (const auto& [jd, x, y, z] : places) {
        // A new orbit for each date, so that no earlier date has a hand in the answer. The theory
        // has z up, the orbit y, hence the changed order. The limit is 10 centimetres.
        EXPECT_LT(Vector3D::Distance(LunarElp82Orbit().PositionAtTime(jd), {x, z, -y}), 1e-4) << jd;
    }
}

TEST(LunarTheory, EveryTermIsThere) {
    const LunarTables& tables = LunarTables::Elp2000;
    int terms = 0;
    const auto count = [&](double cosine1, double sine1, double cosine2, double sine2) {
        // Either one wave, turned by a right angle, or two that share their factors.
        const bool one = std::abs(cosine1) == std::abs(sine2) && std::abs(sine1) == std::abs(cosine2);
        terms += one ? 1 : 2;
    };
    for (std::size_t i = 0; i < tables.large.places.size(); ++i) {
        // Large terms keep two phasors each in a row, while one Wave holds all four numbers of a
        // small term.
        const Phasor a = tables.large.coefficients[2 * i], b = tables.large.coefficients[2 * i + 1];
        count(a[0], a[1], b[0], b[1]);
    }
    for (const Wave& k : tables.small.coefficients) count(k[0], k[1], k[2], k[3]);
    EXPECT_EQ(terms, 37511 - 1);  // one wave has no height once it is fitted to the Moon
}

TEST(LunarTheory, ItsLargeTermsAreEnoughForTheEye) {
    constexpr double arcsecond = M_PI / 648000;
    for (double t = -20; t <= 20; t += 0.037) {
        const LunarPlace all = SumLunarSeries(t), large = SumLargeLunarTerms(t);
        ASSERT_NEAR(large.longitude, all.longitude, 0.5 * arcsecond) << t;
        ASSERT_NEAR(large.latitude, all.latitude, 0.5 * arcsecond) << t;
        ASSERT_NEAR(large.distance, all.distance, 1) << t;
    }
}

TEST(LunarTheory, MovesOnHourlyLines) {
    constexpr double hour = 1.0 / 24, start = 2451545;
    // An orbit that has not been asked before sums the series at the very date.
    const auto exactly = [](double jd) { return LunarElp82Orbit().PositionAtTime(jd); };
    LunarElp82Orbit orbit;
    EXPECT_EQ(Vector3D::Distance(orbit.PositionAtTime(start), exactly(start)), 0);
    // Half-hour steps meet the ends and the middles of the lines in turn.
    for (double jd = start; jd < start + 1; jd += hour / 2) {
        EXPECT_LT(Vector3D::Distance(orbit.PositionAtTime(jd), exactly(jd)), 1) << jd;
    }
    // Off the hours of the first date the line shows, until a leap starts anew.
    const double late = start + 1.02 * hour;
    EXPECT_GT(Vector3D::Distance(orbit.PositionAtTime(start + 1.5 * hour + 1), exactly(start + 1.5 * hour + 1)), 0.01);
    // This goes back by about a day, which is a leap: the orbit starts anew and the result is
    // equal to the last digit.
    EXPECT_EQ(Vector3D::Distance(orbit.PositionAtTime(late), exactly(late)), 0);
    // Backwards, and by more than an hour, so that each step leaves the line of the one before.
    for (double jd = late; jd > late - 1; jd -= 1.7 * hour) {
        EXPECT_LT(Vector3D::Distance(orbit.PositionAtTime(jd), exactly(jd)), 1) << jd;
    }
}

}  // namespace
}  // namespace Tovu::Astronomy::Planets::Theory
