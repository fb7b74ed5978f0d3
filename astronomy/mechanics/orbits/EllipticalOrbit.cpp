/*
 * Places a body on a Kepler orbit. A date becomes a mean anomaly, then an eccentric one, then a
 * position or velocity in the plane of the orbit, which FromPlane turns into scene axes. The
 * stored rotation is shared by all results in space, and it follows the three angles only when
 * RefreshPlaneRotation is called.
 */
#include "astronomy/mechanics/orbits/EllipticalOrbit.h"

#include <fmt/format.h>

#include <numbers>

#include "astronomy/mechanics/orbits/Kepler.h"
#include "engine/base/Log.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::TwoPi;

EllipticalOrbit::EllipticalOrbit(double pericenterDistance, double eccentricity, double inclination,
                                 double ascendingNode, double argOfPeriapsis, double meanAnomalyAtEpoch, double period,
                                 double epoch, bool doLog)
    : pericenterDistance(pericenterDistance),
      eccentricity(eccentricity),
      inclination(inclination),
      ascendingNode(ascendingNode),
      argOfPeriapsis(argOfPeriapsis),
      meanAnomalyAtEpoch(meanAnomalyAtEpoch),
      period(period),
      epoch(epoch) {
    // The rotation is derived from the angles, so it has to be filled before a position is asked
    // for.
    RefreshPlaneRotation();
    if (doLog) {
        Engine::Log::Info(
            fmt::format("EllipticalOrbit\nPericenter {}\nEcc {}\nInc {}\nAsc {}\nArgOfP {}\nMA {}\nPeriod {}\nEpoch {}",
                        pericenterDistance, eccentricity, inclination, ascendingNode, argOfPeriapsis,
                        meanAnomalyAtEpoch, period, epoch));
    }
}

void EllipticalOrbit::RefreshPlaneRotation() {
    orbitPlaneRotation = PlaneRotation(inclination, ascendingNode, argOfPeriapsis);
}

QuaternionD EllipticalOrbit::PlaneRotation(double inclination, double ascendingNode, double argOfPeriapsis) {
    // The rightmost turn acts first: the pericentre within the plane, then the tilt about x, then
    // the node about z. Another order gives another orbit.
    return QuaternionD::ZRotation(ascendingNode * Deg2Rad) * QuaternionD::XRotation(inclination * Deg2Rad) *
           QuaternionD::ZRotation(argOfPeriapsis * Deg2Rad);
}

void EllipticalOrbit::SetPlaneRotation(const Vector3D& ellipseAxis, double tilt) {
    // The tilt comes after the turn to the axis and goes about that same axis, so it leaves the
    // axis in place. A later RefreshPlaneRotation replaces the result.
    orbitPlaneRotation = QuaternionD::XRotation(-std::numbers::pi / 2) * QuaternionD::AngleAxis(tilt, ellipseAxis) *
                         QuaternionD::FromToRotation(Vector3D::left, ellipseAxis);
}

void EllipticalOrbit::SetPlaneRotation(const Vector3D& ellipseAxis, const Vector3D& ellipseUp) {
    const QuaternionD toAxis = QuaternionD::FromToRotation(Vector3D::left, ellipseAxis);
    // The second turn brings the carried forward vector to `ellipseUp`. It keeps the axis in place
    // only if `ellipseUp` is perpendicular to it.
    orbitPlaneRotation = QuaternionD::XRotation(-std::numbers::pi / 2) *
                         QuaternionD::FromToRotation(toAxis * Vector3D::forward, ellipseUp) * toAxis;
}

double EllipticalOrbit::EccentricAnomaly(double jd) const {
    // A quarter of a period after the epoch adds π/2 to the starting anomaly; dates before the
    // epoch subtract.
    return Kepler::EccentricAnomaly(eccentricity, meanAnomalyAtEpoch * Deg2Rad + (jd - epoch) * TwoPi / period);
}

Vector3D EllipticalOrbit::FromPlane(double x, double y) const {
    const Vector3D p = orbitPlaneRotation * Vector3D(x, y, 0);
    return {p.x, p.z, -p.y};
}

Vector3D EllipticalOrbit::PositionAtTime(double jd) {
    // A parabola has no finite semi-major axis, so it gets a default vector here; CometOrbit has
    // the formula for it.
    if (eccentricity == 1) return {};
    const auto [x, y] = Kepler::Position(pericenterDistance, eccentricity, EccentricAnomaly(jd));
    return FromPlane(x, y);
}

Vector3D EllipticalOrbit::VelocityAtTime(double jd) {
    if (eccentricity == 1) return {};
    const auto [x, y] = Kepler::Velocity(pericenterDistance, eccentricity, EccentricAnomaly(jd), TwoPi / period);
    return FromPlane(x, y);
}

double EllipticalOrbit::BoundingRadius() const {
    // The semi-major axis is q / (1 - e). With q = 100 and e = 0.5 it is 200, and the apocentre
    // lies at 300.
    return pericenterDistance * (1 + eccentricity) / (1 - eccentricity);
}

Vector3D EllipticalOrbit::EllipseCenter() const {
    // The same ellipse runs from x = 100 to x = -300, so its centre is at -100. For a hyperbola
    // the divisor is negative and the centre falls on the pericentre's side.
    return FromPlane(-eccentricity * pericenterDistance / (1 - eccentricity), 0);
}

}  // namespace Tovu::Astronomy::Planets::Theory
