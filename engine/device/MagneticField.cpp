/*
 * Sums a table of spherical harmonics to the field's east, north and up parts at one place. One
 * pass over degree n and order m builds the Legendre functions, their slopes and their factors
 * from entries already computed, and adds each term at once. The loops must therefore run upwards
 * in both n and m.
 */
#include "engine/device/MagneticField.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/device/LocationSensor.h"

namespace Engine {
namespace {

constexpr int kDegrees = 4;

// The spherical harmonics of the International Geomagnetic Reference Field, in nanotesla: cosine and sine parts.
struct Harmonic {
    double g;
    double h;
};
// Row n, column m. Column 0 needs no h, because its sine is zero at any longitude.
constexpr Harmonic kHarmonics[kDegrees + 1][kDegrees + 1] = {
    {},
    {{-29404.8, 0}, {-1450.9, 4652.5}},
    {{-2499.6, 0}, {2982.0, -2991.6}, {1677.0, -734.6}},
    {{1363.2, 0}, {-2381.2, -82.1}, {1236.2, 241.9}, {525.7, -543.4}},
    {{903.0, 0}, {809.5, 281.9}, {86.3, -158.4}, {-309.4, 199.7}, {48.0, -349.7}},
};

}  // namespace

Vector3 MagneticField(const LocationFix& place) {
    constexpr double radians = std::numbers::pi / 180;
    // At the poles themselves there is no east.
    const double toPole = std::clamp(90 - place.latitude, 0.01, 179.99) * radians;
    const double longitude = place.longitude * radians;
    const double c = std::cos(toPole);
    const double s = std::sin(toPole);

    // Legendre functions with their slopes, and the factors that make them those of the table.
    double p[kDegrees + 1][kDegrees + 1] = {{1}};
    // Derivatives by the angle from the pole, not by latitude.
    double slope[kDegrees + 1][kDegrees + 1] = {};
    double factor[kDegrees + 1][kDegrees + 1] = {{1}};
    double east = 0;
    double north = 0;
    double up = 0;
    for (int n = 1; n <= kDegrees; ++n) {
        for (int m = 0; m <= n; ++m) {
            if (m == n) {
                p[n][n] = s * p[n - 1][n - 1];
                slope[n][n] = s * slope[n - 1][n - 1] + c * p[n - 1][n - 1];
            } else {
                // Row n - 2 does not exist for n = 1, so k is 0 there. For n = 2, m = 0 it is 1/3,
                // and p becomes c² - 1/3.
                const double k = n < 2 ? 0 : ((n - 1.0) * (n - 1) - m * m) / ((2.0 * n - 1) * (2 * n - 3));
                const double before = n < 2 ? 0 : p[n - 2][m];
                const double slopeBefore = n < 2 ? 0 : slope[n - 2][m];
                p[n][m] = c * p[n - 1][m] - k * before;
                slope[n][m] = c * slope[n - 1][m] - s * p[n - 1][m] - k * slopeBefore;
            }
            // Column 0 follows from the row above, the others from their left neighbour. For n =
            // 2, m = 0 it is 1.5, which makes p the usual (3c² - 1) / 2.
            factor[n][m] = m == 0 ? factor[n - 1][0] * (2 * n - 1) / n
                                  : factor[n][m - 1] * std::sqrt((n - m + 1.0) * (m == 1 ? 2 : 1) / (n + m));
            const auto [g, h] = kHarmonics[n][m];
            const double along = factor[n][m] * (g * std::cos(m * longitude) + h * std::sin(m * longitude));
            const double across = factor[n][m] * (g * std::sin(m * longitude) - h * std::cos(m * longitude));
            // The slope is taken towards the south, which makes up for the minus of the gradient:
            // on the equator the first term gives -29404.8 * -1, so 29404.8 to the north.
            north += along * slope[n][m];
            // The clamp of toPole keeps s above zero here.
            east += m * across * p[n][m] / s;
            up += (n + 1) * along * p[n][m];
        }
    }
    // From nanotesla to microtesla.
    return Vector3{static_cast<float>(east), static_cast<float>(north), static_cast<float>(up)} / 1000;
}

}  // namespace Engine
