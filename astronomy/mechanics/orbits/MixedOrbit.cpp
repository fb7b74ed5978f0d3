/*
 * Answers from a theory between two dates and from fixed ellipses outside them. The constructor
 * asks the theory for its position and velocity at both limits, and StateVectorToOrbit makes an
 * ellipse of each; At then picks the source for every question.
 */
#include "astronomy/mechanics/orbits/MixedOrbit.h"

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {

using MathLib::Vector3D;

namespace {

constexpr double kSecondsPerDay = 86400;

EllipticalOrbit OrbitAt(Orbit& theory, double jd, double mass) {
    return MixedOrbit::StateVectorToOrbit(theory.PositionAtTime(jd), theory.VelocityAtTime(jd) / kSecondsPerDay, mass,
                                          jd);
}

}  // namespace

// The ellipses are computed from primary_, so it must be declared before them. The theory must
// also answer at `end`, though At no longer uses it there.
MixedOrbit::MixedOrbit(std::shared_ptr<Orbit> primary, double begin, double end, double mass)
    : primary_(std::move(primary)),
      begin_(begin),
      end_(end),
      before_(OrbitAt(*primary_, begin, mass)),
      after_(OrbitAt(*primary_, end, mass)) {}

Orbit& MixedOrbit::At(double jd) {
    if (jd < begin_) return before_;
    if (jd >= end_) return after_;
    return *primary_;
}

double MixedOrbit::BoundingRadius() const {
    return std::max({before_.BoundingRadius(), primary_->BoundingRadius(), after_.BoundingRadius()});
}

EllipticalOrbit MixedOrbit::StateVectorToOrbit(const Vector3D& position, const Vector3D& velocity, double mass,
                                               double jd) {
    const double gm = mass * AstroConstants::G * 1e-9;  // km³/s²
    const double distance = position.Magnitude();
    // From the energy of the motion; on a circle the squared speed is gm / distance, and a equals
    // the distance. The speed must stay below escape, as the roots below need a positive a.
    const double a = 1 / (2 / distance - velocity.SqrMagnitude() / gm);
    const Vector3D momentum = Vector3D::Cross(position, velocity);
    const Vector3D normal = momentum.Normalized(), outward = position.Normalized();
    const Vector3D forward = Vector3D::Cross(normal, outward);

    // These are e cos E and e sin E, so e and E follow without dividing by e.
    const double ex = 1 - distance / a, ey = Vector3D::Dot(position, velocity) / std::sqrt(a * gm);
    const double e = std::hypot(ex, ey), eccentricAnomaly = std::atan2(ey, ex);

    // The second axis points to the north pole.
    const double inclination = std::acos(std::clamp(normal.y, -1.0, 1.0));
    const double node = std::atan2(normal.x, normal.z);
    // A circle has no pericentre of its own: it begins here.
    const double k = momentum.Magnitude() / gm;
    // Sine and cosine of the true anomaly, from the outward and forward parts of the velocity.
    // Turning `outward` back by that angle gives the pericentre.
    const double sine = e > 0 ? Vector3D::Dot(velocity, outward) * k / e : 0;
    const double cosine = e > 0 ? (Vector3D::Dot(velocity, forward) * k - 1) / e : 1;
    const Vector3D toPericenter = outward * cosine - forward * sine;
    const Vector3D toNode(std::cos(node), 0, -std::sin(node));
    const double argument =
        std::atan2(Vector3D::Dot(toPericenter, Vector3D::Cross(normal, toNode)), Vector3D::Dot(toPericenter, toNode));

    using MathLib::MathEx::Rad2Deg;
    // Kepler's equation gives the mean anomaly at jd, which becomes the epoch.
    return {a * (1 - e),
            e,
            inclination * Rad2Deg,
            node * Rad2Deg,
            argument * Rad2Deg,
            (eccentricAnomaly - e * std::sin(eccentricAnomaly)) * Rad2Deg,
            std::sqrt(a * a * a / gm) * MathLib::MathEx::TwoPi / kSecondsPerDay,
            jd};
}

}  // namespace Tovu::Astronomy::Planets::Theory
