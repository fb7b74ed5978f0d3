/*
 * Checks the search that turns a direction or height in the sky back into the times when the sun
 * or moon is there. The forward calculators serve as the measure: positions at the ends of the
 * found ranges must fit the target. The arguments after the place are the length of the search in
 * days, then each target with its tolerance to both sides.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "app/core/calculators/AzimuthAltitudeInverseCalculator.h"
#include "app/core/calculators/CalculatorFactory.h"
#include "app/core/test/Days.h"

namespace Tovu::Quenvar::AzimuthAltitudeInverseCalculator {
namespace {

class Inverse : public testing::Test {
protected:
    const std::unique_ptr<BasicSunDataCalculator> sun = BasicCalculatorFactory().SunDataCalculator();
    const std::unique_ptr<BasicMoonDataCalculator> moon = BasicCalculatorFactory().MoonDataCalculator();
    const SkyParams paris = Day("Europe/Paris", 48.86, 2.35, 2024, 3, 20);
    const SkyParams tromso = Day("Europe/Oslo", 69.65, 18.96, 2024, 6, 20);

    double AzimuthFrom(const BasicPositionDataCalculator& calculator, const SkyParams& param, double jd,
                       double target) const {
        // The remainder lies between -180 and 180, so the way over north counts as short: 359
        // against 1 gives 2 degrees and not 358.
        return std::abs(std::remainder(calculator.PositionData({jd, param}).Azimuth - target, 360));
    }
};

// The moon has to be within 115 to 125 degrees of azimuth and 12 to 28 of altitude at once. Two
// seconds inside each end both hold, and two seconds outside at least one fails.
TEST_F(Inverse, TimesEndWhereTheObjectLeavesTheTarget) {
    constexpr double step = 2 * SkyParams::Second;
    const auto ranges = JdByAzimuthAltitude(*moon, paris, 30, 120, 5, 20, 8);
    EXPECT_GT(ranges.size(), 3u);
    const auto inside = [&](double jd) {
        return AzimuthFrom(*moon, paris, jd, 120) <= 5 &&
               std::abs(moon->RiseSetCorrectedAltitude({jd, paris}) - 20) <= 8;
    };
    double before = paris.Jd;
    for (const DoubleRange& range : ranges) {
        // Ranges come in order and do not touch, and the first begins after the start of the
        // search.
        EXPECT_GT(range.low, before);
        before = range.High();
        EXPECT_TRUE(inside(range.low + step));
        EXPECT_FALSE(inside(range.low - step));
        EXPECT_TRUE(inside(range.High() - step));
        EXPECT_FALSE(inside(range.High() + step));
    }
}

// In June the sun stays up all night in Tromso and crosses north. The target reaches from 355 over
// 0 to 5 degrees and must come back as one range, not as two cut at 0. Without tolerance the range
// shrinks to a moment of length 0.
TEST_F(Inverse, NorthIsADirectionLikeOthers) {
    const auto night = JdByAzimuth(*sun, tromso, 1, 0, 5);
    ASSERT_EQ(night.size(), 1u);
    EXPECT_NEAR(AzimuthFrom(*sun, tromso, night[0].low, 0), 5, 0.01);
    EXPECT_NEAR(AzimuthFrom(*sun, tromso, night[0].High(), 0), 5, 0.01);
    const auto moment = JdByAzimuth(*sun, tromso, 1, 0, 0);
    ASSERT_EQ(moment.size(), 1u);
    EXPECT_EQ(moment[0].length, 0);
    EXPECT_NEAR(AzimuthFrom(*sun, tromso, moment[0].low, 0), 0, 0.01);
}

TEST_F(Inverse, TheEndsOfTheScale) {
    const DoubleRange all{paris.Jd, 10};
    // 20 with a tolerance of 90 covers -70 to 110 degrees, which the sun in Paris never leaves, so
    // the answer is the whole search.
    EXPECT_EQ(JdByAltitude(*sun, paris, 10, 20, 90), std::vector{all});
    EXPECT_EQ(JdByAzimuth(*sun, paris, 10, 20, 180), std::vector{all});
    EXPECT_TRUE(JdByAltitude(*sun, paris, 10, 80, 1).empty());
    // A negative tolerance matches nothing, even if just one of the two is negative.
    EXPECT_TRUE(JdByAltitude(*sun, paris, 10, 20, -1).empty());
    EXPECT_TRUE(JdByAzimuthAltitude(*sun, paris, 10, 20, -1, 20, 1).empty());

    // With no tolerance the altitude 0 is met twice in the day, at sunrise and at sunset.
    EXPECT_EQ(JdByAltitude(*sun, paris, 1, 0, 0).size(), 2u);
    const SkyParams noon(paris.Jd + 0.5, paris);
    const double altitude = sun->RiseSetCorrectedAltitude(noon);
    // The search is less than a tenth of a second long. When the object is on target, the answer
    // is its start with length 0.
    EXPECT_EQ(JdByAltitude(*sun, noon, 1e-6, altitude, 1), (std::vector{DoubleRange{noon.Jd, 0}}));
    EXPECT_TRUE(JdByAltitude(*sun, noon, 1e-6, altitude + 2, 1).empty());
}

}  // namespace
}  // namespace Tovu::Quenvar::AzimuthAltitudeInverseCalculator
