/*
 * Checks the computed directions of sun and moon against well-known events: a solstice, an equinox
 * and a solar eclipse. Times are Julian dates in UTC, whose whole numbers fall on noon.
 */
#include "engine/device/Heavens.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "engine/device/LocationSensor.h"

namespace Engine {
namespace {

constexpr double kDegrees = 180 / std::numbers::pi;

double Altitude(const Vector3& direction) {
    return std::asin(direction.z) * kDegrees;
}
// Counts clockwise from north, with x to the east and y to the north. Adding 360 before fmod turns
// -90 into 270.
double Azimuth(const Vector3& direction) {
    return std::fmod(std::atan2(direction.x, direction.y) * kDegrees + 360, 360);
}

TEST(HeavensTest, TheSunStandsWhereTheSeasonPutsIt) {
    // Noon at Greenwich, with the equation of time: the solstices and an equinox of 2024.
    const LocationFix greenwich{51.477, 0, 0};
    const Heavens june(greenwich, 2460483.0 + 1.9 / 1440);
    EXPECT_NEAR(Altitude(june.sun), 90 - 51.477 + 23.44, 0.05);
    EXPECT_NEAR(Azimuth(june.sun), 180, 0.2);
    const Heavens march(greenwich, 2460389.75);  // 20 March, 6:00: rising in the east
    EXPECT_NEAR(Azimuth(march.sun), 90, 2.5);
    EXPECT_NEAR(Altitude(march.sun), 0, 2);
}

TEST(HeavensTest, TheMoonCoversTheSunInAnEclipse) {
    const Heavens dallas({32.78, -96.80, 0}, 2460409.0 + 6 / 24.0 + 42.5 / 1440 + 0.0);  // 8 April 2024, 18:42
    // Rounding can lift the product slightly above 1, where acos would give NaN and fail the test.
    EXPECT_LT(std::acos(std::min(1.0f, Dot(dallas.sun, dallas.moon))) * kDegrees, 0.5);
    EXPECT_NEAR(Altitude(dallas.sun), 64.5, 1);
}

}  // namespace
}  // namespace Engine
