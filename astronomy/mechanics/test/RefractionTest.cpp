/*
 * Checks the lift that air gives to a body near the horizon, in degrees, from true to seen
 * altitude and back, for a pressure in millibars and a temperature in Celsius.
 */
#include "astronomy/mechanics/bodies/Refraction.h"

#include <gtest/gtest.h>

namespace Tovu::Astronomy::Refraction {
namespace {

TEST(Refraction, LiftsWhatStandsLow) {
    // Below -3.54 the lift fades evenly to nothing at -5: halfway, at -4.27, it is 0.1588, half of
    // 0.3176.
    const double cases[][2] = {{0, 0.4761}, {10, 0.0889}, {90, 0}, {-3.54, 0.3176}, {-4.27, 0.1588}, {-5, 0}, {-50, 0}};
    for (const auto& [altitude, lift] : cases) {
        EXPECT_NEAR(ForwardCorrection(altitude, 1013, 15), lift, 6e-5) << altitude;
    }
}

TEST(Refraction, TrueAltitudeOfWhatIsSeen) {
    const double cases[][2] = {{0, -0.5641}, {45, 44.98364}, {-5, -5}, {-6, -6}};
    for (const auto& [seen, altitude] : cases) EXPECT_NEAR(BackwardCorrection(seen, 1013, 15), altitude, 6e-5) << seen;
}

TEST(Refraction, ThereAndBack) {
    for (double altitude = -3; altitude < 89; altitude += 0.5) {
        const double seen = altitude + ForwardCorrection(altitude, 1013, 15);
        EXPECT_NEAR(BackwardCorrection(seen, 1013, 15), altitude, 0.05) << altitude;
    }
}

TEST(Refraction, FollowsTheWeather) {
    const double usual = ForwardCorrection(0, 1010, 10);
    EXPECT_NEAR(ForwardCorrection(0, 505, 10), usual / 2, 1e-12);
    // The lift goes inversely with absolute temperature: 273 + 10 over 273 - 20.
    EXPECT_NEAR(ForwardCorrection(0, 1010, -20), usual * 283 / 253, 1e-12);
}

}  // namespace
}  // namespace Tovu::Astronomy::Refraction
