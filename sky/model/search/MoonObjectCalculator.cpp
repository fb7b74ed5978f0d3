/*
 * Computes the Moon's lead over the Sun from mean motions and a handful of periodic corrections,
 * and its age from that lead. Kepler's equation supplies the Sun's true place on the way. The lean
 * of the Moon's axis is separate and uses the full position and rotation of the body instead.
 */
#include "sky/model/search/MoonObjectCalculator.h"

#include <cmath>

#include "mathlib/MathEx.h"
#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky::MoonObjectCalculator {

using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;

namespace {

// Longitudes and perigees below hold at this Julian date, in degrees; the motions are degrees per
// day counted from it.
constexpr double kEpoch = 2444238.5;
constexpr double kSunLongitude = 278.83354, kSunMotion = 0.9856473320990837, kSunPerigee = 282.596403;
// The factor is sqrt((1 + e) / (1 - e)) for this eccentricity, so the two must change together.
constexpr double kEccentricity = 0.016718, kTrueAnomalyFactor = 1.0168601118216303;
constexpr double kMoonLongitude = 64.975464, kMoonMotion = 13.1763966;
constexpr double kMoonPerigee = 349.383063, kMoonPerigeeMotion = 0.1114041;

// Into 0 up to 360, for negative angles too: -30 becomes 330, where fmod would keep the sign.
double Reduced(double degrees) {
    return degrees - std::floor(degrees / 360) * 360;
}

double Sin(double degrees) {
    return std::sin(degrees * Deg2Rad);
}

}  // namespace

// Newton's method on E - e sin E = M, starting from M. The miss is measured before each
// correction, so the result is one step better than the value that met the tolerance. An
// eccentricity below 1 keeps the divisor above 0.
double Kepler(double meanAnomaly, double eccentricity) {
    constexpr double tolerance = 1e-6;
    double anomaly = meanAnomaly, miss;
    do {
        miss = anomaly - eccentricity * std::sin(anomaly) - meanAnomaly;
        anomaly -= miss / (1 - eccentricity * std::cos(anomaly));
    } while (std::abs(miss) > tolerance);
    return anomaly;
}

double AgeDegrees(double jd) {
    const double days = jd - kEpoch;
    const double sunAnomaly = Reduced(Reduced(days * kSunMotion) + kSunLongitude - kSunPerigee);
    const double eccentric = Kepler(sunAnomaly * Deg2Rad, kEccentricity);
    // The arctangent yields half the true anomaly; doubled and added to the perigee it is the
    // Sun's longitude.
    const double sun = Reduced(2 * std::atan(kTrueAnomalyFactor * std::tan(eccentric / 2)) * Rad2Deg + kSunPerigee);

    const double mean = Reduced(kMoonMotion * days + kMoonLongitude);
    const double anomaly = Reduced(mean - kMoonPerigeeMotion * days - kMoonPerigee);
    const double evection = 1.2739 * Sin(2 * (mean - sun) - anomaly);
    const double annual = 0.1858 * Sin(sunAnomaly);
    const double corrected = anomaly + evection - annual - 0.37 * Sin(sunAnomaly);
    const double longitude = mean + evection + 6.2886 * Sin(corrected) - annual + 0.214 * Sin(2 * corrected);
    // Comes last because it depends on the longitude already corrected by the other terms.
    const double variation = 0.6583 * Sin(2 * (longitude - sun));
    return longitude + variation - sun;
}

// A lead of -90 degrees becomes 270, three quarters of a cycle, or about 22.1 days.
double Age(double jd) {
    return Reduced(AgeDegrees(jd)) * SynodicMonth / 360;
}

double Angle(const SolarObject& moon, double jd, const INavigator& navigator) {
    const Vector3D sight = moon.GetPosition(jd, navigator).Normalized();
    // Removes the part along the line of sight, so that both directions lie in the plane of the
    // sky and the angle is the one seen there.
    const auto across = [&](const Vector3D& v) { return v - sight * Vector3D::Dot(sight, v); };
    const Vector3D pole = moon.LocalRotation(jd) * Vector3D::up;
    return -Vector3D::SignedAngle(across(pole), across(navigator.Up(jd)), sight);
}

}  // namespace Tovu::Sky::MoonObjectCalculator
