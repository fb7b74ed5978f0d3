/*
 * Finds a moon of Uranus from a table of constants and short sums of periodic terms.
 * ComputePosition corrects the mean longitude, draws eccentricity and inclination as vectors from
 * two further sums, solves Kepler's equation and turns the orbit into the planet's equator. All
 * angles are in radians, the time is in days from one epoch, and y is the pole.
 */
#include "astronomy/mechanics/orbits/UranusMoonsOrbit.h"

#include <cmath>
#include <numbers>

#include "mathlib/QuaternionD.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;

// Where the theory begins to count longitudes, from the node of Uranus' equator.
constexpr double kToNode = 174.99 * std::numbers::pi / 180;

struct MoonTerm {
    double amplitude;
    double frequency;  // revolutions per day
    double phase;
};

double AngleAt(const MoonTerm& term, double t) {
    return 2 * std::numbers::pi * term.frequency * t + term.phase;
}

struct MoonElements {
    double semiMajorAxis;  // km
    // Serves the period alone: 2 pi / 4.44352267 is 1.414 days for Miranda. The position runs on
    // longitudeRate.
    double meanMotion;     // radians per day
    double longitude;
    double longitudeRate;
    // Terms left out of a row are zero and add nothing to a sum.
    MoonTerm longitudeTerms[3];
    MoonTerm eccentricity[5];  // the sum is a vector toward the pericentre
    MoonTerm inclination[2];   // the same toward the node, of length sin(i/2)
};

// In the order of UranusMoonsOrbit::Moon, as moon_ is the index.
constexpr MoonElements kUranusMoons[] = {
    {129800,
     4.44352267,
     -0.23805158,
     4.44519055,
     {{0.02547217, -0.000218167, 1.32}, {-0.00308831, -0.000436336, 2.64}, {-0.0003181, -0.000654502, 3.97}},
     {{0.00131238, 0.00015273, 0.61}, {-0.00012331, 0.08606, 0.15}, {-0.0001941, 0.709, 6.04}},
     {{0.03787171, -0.000154449, 5.7}}},
    {191200,
     2.49254257,
     3.09804641,
     2.49295252,
     {{-0.0018605, -0.000218167, 1.32}, {0.00021999, -0.000436336, 2.64}},
     {{0.00118763, 4.727824e-05, 2.41}, {0.00086159, 2.179316e-05, 2.07}},
     {{0.00035825, -4.782474e-05, 0.4}, {0.00029008, -2.156628e-05, 0.59}}},
    {266000,
     1.5159549,
     2.28540169,
     1.51614811,
     {{0.00066057, -0.000218167, 1.32}},
     {{-0.00022795, 4.727824e-05, 2.41},
      {0.00390496, 2.179132e-05, 2.07},
      {0.00030917, 1.580524e-05, 0.74},
      {0.00022192, 2.9363068e-06, 0.43},
      {0.00054923, -0.01157, 5.71}},
     {{0.00111336, -2.156628e-05, 0.59}, {0.00035014, -1.401373e-05, 1.75}}},
    {435800,
     0.72166316,
     0.85635879,
     0.72171851,
     {},
     {{0.00093281, 1.580524e-05, 0.74}, {0.00112089, 2.9363068e-06, 0.43}, {0.00079343, -0.0069008, 1.82}},
     {{0.00068572, -1.401373e-05, 1.75}, {0.00037832, -1.9713918e-06, 4.21}}},
    {583600,
     0.46658054,
     -0.9155918,
     0.46669212,
     {},
     {{-0.00075868, 1.580524e-05, 0.74}, {0.00139734, 2.9363068e-06, 0.43}, {-0.00098726, -0.0069008, 1.82}},
     {{-0.00059633, -1.401373e-05, 1.75}, {0.00045169, -1.9713918e-06, 4.21}}},
};

struct Polar {
    double length;
    double angle;
};

// Adds the terms as arrows in a plane. N comes from the array, so one function serves five terms
// and two.
template <int N>
Polar Sum(const MoonTerm (&terms)[N], double t) {
    double x = 0;
    double y = 0;
    for (const MoonTerm& term : terms) {
        x += term.amplitude * std::cos(AngleAt(term, t));
        y += term.amplitude * std::sin(AngleAt(term, t));
    }
    return {std::hypot(x, y), std::atan2(y, x)};
}

}  // namespace

double UranusMoonsOrbit::Period() const {
    return 2 * std::numbers::pi / kUranusMoons[moon_].meanMotion;
}

double UranusMoonsOrbit::BoundingRadius() const {
    // The sums keep the eccentricity below 0.0053, so a fifth above the semi-major axis is ample.
    return 1.2 * kUranusMoons[moon_].semiMajorAxis;
}

Vector3D UranusMoonsOrbit::ComputePosition(double jd) {
    const MoonElements& moon = kUranusMoons[moon_];
    const double t = jd - 2444239.5;
    double longitude = moon.longitude + moon.longitudeRate * t;
    for (const MoonTerm& term : moon.longitudeTerms) {
        longitude += term.amplitude * std::sin(AngleAt(term, t));
    }
    const auto [e, pericentre] = Sum(moon.eccentricity, t);
    const auto [halfSine, node] = Sum(moon.inclination, t);

    const double M = longitude - pericentre;
    double E = M;
    // The start is off by at most e and each pass multiplies the error by at most e. With e up to
    // 0.0052, four passes leave some 4e-12 radians.
    for (int i = 0; i < 4; i++) E = M + e * std::sin(E);
    const double a = moon.semiMajorAxis;
    const Vector3D inPlane{a * (std::cos(E) - e), 0, -a * std::sqrt(1 - e * e) * std::sin(E)};
    // From the right: pericentre counted from the node, tilt, then the node itself. Miranda's main
    // term of 0.03787 is sin(i/2) and gives a tilt of 4.34 degrees.
    return QuaternionD::YRotation(node + kToNode) * QuaternionD::XRotation(2 * std::asin(halfSine)) *
           QuaternionD::YRotation(pericentre - node) * inPlane;
}

}  // namespace Tovu::Astronomy::Planets::Theory
