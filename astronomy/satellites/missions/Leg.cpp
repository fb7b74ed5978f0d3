/*
 * Holds the geometry that the legs share: places on a turning body, differences between cached
 * positions, and the shaping of angles and transitions. The functions keep no state and depend
 * only on their arguments and on the bodies passed in.
 */
#include "astronomy/satellites/missions/Leg.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

#include "astronomy/mechanics/bodies/OrbitCache.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Missions {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::TwoPi;

QuaternionD LocalRotation(const IBodyMath& body, double jd) {
    // The conjugate reverses the rotation of spin and orientation together.
    return QuaternionD::Rh2Lh(QuaternionD::Conjugate(body.GetSpin(jd) * body.GetEquatorOrientation(jd)));
}

Vector3D Direction(const SurfacePoint& point, const IBodyMath& body, double jd) {
    // The point's radius is not applied here.
    return LocalRotation(body, jd) * MathLib::MathEx::LonLatDegToDecart(point.longitude, point.latitude);
}

Vector3D Relative(const IBodyMath& body, const IBodyMath& parent, double jd) {
    const auto position = [jd](const IBodyMath& of) {
        const auto cache = of.Cache();
        if (!cache) throw std::invalid_argument("a body of a mission has no cache");
        return cache->GetRealPositionFromCache(jd);
    };
    return position(body) - position(parent);
}

double Span(const IBodyMath& body) {
    return body.MaxValidDate() - body.MinValidDate();
}

double Ramp(double part) {
    // Gives 0.146 for 0.25 and 0.5 for 0.5. The part is not limited, and beyond 1 the value falls
    // again.
    return (1 - std::cos(std::numbers::pi * part)) / 2;
}

double SweepAngle(const Vector3D& from, const Vector3D& to, const Vector3D& axis, double rate, double duration) {
    double angle = Vector3D::Angle(from, to);
    if (Vector3D::Dot(axis, Vector3D::Cross(from, to)) < 0) angle = TwoPi - angle;
    // Rounds to the nearest whole turn, never below none. An angle of π/2 with a wanted sweep of
    // 5π gets 2 turns, 4.5π in all.
    return angle + TwoPi * std::floor(std::max(0.0, duration * rate - angle) / TwoPi + 0.5);
}

}  // namespace Tovu::Astronomy::Missions
