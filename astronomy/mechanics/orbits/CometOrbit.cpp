/*
 * Turns the days since perihelion into an angle of mean motion, that into a point of the orbit's
 * plane, and rotates the point into space. An eccentricity of exactly 1 takes a closed formula,
 * while other values go through Kepler's equation. The constructor fixes units and rotation once,
 * so positions can be asked for in whatever order of dates.
 */
#include "astronomy/mechanics/orbits/CometOrbit.h"

#include <cmath>
#include <limits>

#include "astronomy/mechanics/orbits/EllipticalOrbit.h"
#include "astronomy/mechanics/orbits/Kepler.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {

namespace {

// On a parabola the tangent of half the true anomaly, s, solves s³ + 3s = 2·motion.
Kepler::PlanePoint OnParabola(double pericenterDistance, double motion) {
    // With u³ = |motion| + hypot(motion, 1), u - 1/u solves the cubic. Motion 2 gives u = 1.618
    // and s = 1, and indeed 1 + 3 = 2·2. The absolute value keeps u at 1 or more, so 1/u is never
    // a division by zero, and copysign restores the side of the perihelion.
    const double u = std::cbrt(std::abs(motion) + std::hypot(motion, 1));
    const double s = std::copysign(u - 1 / u, motion);
    return {pericenterDistance * (1 - s * s), 2 * pericenterDistance * s};
}

}  // namespace

CometOrbit::CometOrbit(double pericenterDistance, double eccentricity, double inclination, double ascendingNode,
                       double argOfPerihelion, double timeAtPerihelion, double meanMotion)
    : pericenterDistance_(pericenterDistance * AstroConstants::KmPerAu),
      eccentricity_(eccentricity),
      timeAtPerihelion_(timeAtPerihelion),
      meanMotion_(meanMotion * MathLib::MathEx::Deg2Rad),
      planeRotation_(EllipticalOrbit::PlaneRotation(inclination, ascendingNode, argOfPerihelion)) {}

MathLib::Vector3D CometOrbit::PositionAtTime(double jd) {
    const double motion = meanMotion_ * (jd - timeAtPerihelion_);
    const auto [x, y] = eccentricity_ == 1 ? OnParabola(pericenterDistance_, motion)
                                           : Kepler::Position(pericenterDistance_, eccentricity_,
                                                              Kepler::EccentricAnomaly(eccentricity_, motion));
    const MathLib::Vector3D p = planeRotation_ * MathLib::Vector3D(x, y, 0);
    // The z of the reference plane becomes the scene's y, its up axis.
    return {p.x, p.z, -p.y};
}

double CometOrbit::Period() const {
    return IsPeriodic() ? MathLib::MathEx::TwoPi / meanMotion_ : std::numeric_limits<double>::infinity();
}

double CometOrbit::BoundingRadius() const {
    // The apocentre exists only below an eccentricity of 1, where the divisor stays positive.
    return IsPeriodic() ? pericenterDistance_ * (1 + eccentricity_) / (1 - eccentricity_)
                        : std::numeric_limits<double>::infinity();
}

}  // namespace Tovu::Astronomy::Planets::Theory
