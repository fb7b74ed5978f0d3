/*
 * Moves each moon along an ellipse and turns it into the frame of Mars's equator. ComputePosition
 * finds the place in the orbit's plane, then applies the orbit's own angles and the tilts of the
 * two planes.
 */
#include "astronomy/mechanics/orbits/MarsMoonsOrbit.h"

#include <cmath>

#include "mathlib/MathEx.h"
#include "mathlib/QuaternionD.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;

// Angles in degrees.
constexpr struct {
    double period;          // days
    double boundingRadius;  // km
    double semiMajorAxis;   // km
    double eccentricity;
    // Per day: 1128.8444155 over 0.319 days makes about 360.
    double meanMotion;
    double meanAnomaly;
    double apsidesPerYear;
    double nodePerYear;
    double node;
    double pericentre;
    double inclination;
    // The plane that the orbit keeps to, against the equator of the Earth.
    double planeNode;
    double planeTilt;
} kMarsMoons[] = {
    {0.319, 11256, 9380, 0.0151, 1128.8444155, 92.474, 318.3023872679045, 159.15119363395226, 164.931, 150.247, 1.075,
     317.724, 37.076},
    {1.262441, 28154.4, 23460, 0.0002, 285.1618919, 296.23, 13.386880856760374, 6.60114419832771, 339.6, 290.496, 1.793,
     316.7, 36.436},
};

// Tilts about the line of nodes alone: the node is turned onto the x axis, tilted there and turned
// back.
QuaternionD Tilt(double node, double tilt) {
    const QuaternionD toNode = QuaternionD::YRotation(node * Deg2Rad);
    return toNode * QuaternionD::XRotation(tilt * Deg2Rad) * QuaternionD::Conjugate(toNode);
}

}  // namespace

double MarsMoonsOrbit::Period() const {
    return kMarsMoons[moon_].period;
}

double MarsMoonsOrbit::BoundingRadius() const {
    return kMarsMoons[moon_].boundingRadius;
}

Vector3D MarsMoonsOrbit::ComputePosition(double jd) {
    const auto& moon = kMarsMoons[moon_];
    // The added 630 seconds carry Phobos about 8.2 degrees onward, Deimos 2.1.
    const double days = jd - 2433282.5 + 630.0 / 86400;
    const double apsides = moon.apsidesPerYear * days / 365.25;
    const double node = moon.nodePerYear * days / 365.25;

    const double e = moon.eccentricity;
    const double M = (moon.meanMotion * days + moon.meanAnomaly - apsides) * Deg2Rad;
    double E = M;
    // Each pass shrinks the error by about the eccentricity, so three leave at most 0.0151⁴, some
    // 5e-8 radians. A rounder orbit needs fewer, a longer one more.
    for (int i = 0; i < 3; i++) E = M + e * std::sin(E);
    const double a = moon.semiMajorAxis;
    const Vector3D inPlane{a * (std::cos(E) - e), 0, -a * std::sqrt(1 - e * e) * std::sin(E)};

    // The rightmost rotation acts first. The apsides' motion includes the node's, which is
    // therefore subtracted here.
    const QuaternionD orbit = QuaternionD::YRotation((moon.node + node) * Deg2Rad) *
                              QuaternionD::XRotation(moon.inclination * Deg2Rad) *
                              QuaternionD::YRotation((moon.pericentre + apsides - node) * Deg2Rad);
    return Tilt(317.681, -37.114) * Tilt(moon.planeNode, moon.planeTilt) * orbit * inPlane;
}

}  // namespace Tovu::Astronomy::Planets::Theory
