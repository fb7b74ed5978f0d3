/*
 * Places bodies at or around the libration points of a smaller body and its parent, by scaling the
 * position of the smaller body. LagrangeBodyMath answers relative to that parent and reads the
 * cache of the smaller body, which must exist by then. HaloBodyMath circles such a point and
 * answers relative to the smaller body itself.
 */
#include "astronomy/satellites/missions/LibrationLegs.h"

#include <cmath>
#include <stdexcept>
#include <utility>

#include "astronomy/mechanics/bodies/OrbitCache.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Missions {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::TwoPi;

double LagrangeBodyMath::PosCoef(double massRatio, int number) {
    // The cube root is the usual first approximation for a small mass. A ratio of 0.0123 gives
    // about 0.159, so points 1 and 2 lie at 0.841 and 1.159 of the distance.
    const double share = massRatio / (massRatio + 1), near = std::cbrt(share / 3);
    switch (number) {
        case 1:
            return 1 - near;
        case 2:
            return 1 + near;
        case 3:
            return -(1 + 5 * share / 12);
        default:
            return 1;
    }
}

LagrangeBodyMath::LagrangeBodyMath(Body smallBody, double massRatio, int number, double radiusCorrection)
    : smallBody_(std::move(smallBody)), posCoef_(PosCoef(massRatio, number) * radiusCorrection) {}

Vector3D LagrangeBodyMath::GetPosition(double jd) const {
    const auto cache = smallBody_->Cache();
    if (!cache) throw std::invalid_argument("a body of a mission has no cache");
    const Vector3D point = cache->GetPositionFromCache(jd) * posCoef_;
    return GetDeviation ? point + GetDeviation(jd) : point;
}

Vector3D LagrangeBodyMath::LissajousDeviation(double jd, double fromJd, double period, double amplitude,
                                              double phaseDeg, double kY, double kZ, double cZ) const {
    const double side = posCoef_ < 1 ? -1 : posCoef_ > 1 ? 1 : 0;
    const double turn = (jd - fromJd) * TwoPi / period, phase = phaseDeg * MathLib::MathEx::Deg2Rad;
    // kY and kZ count cycles per period for their components: a kY of 2 makes the second one swing
    // twice. The phase does not shift the third.
    const Vector3D v{-std::sin(turn + phase), std::cos(phase + kY * turn), cZ * std::cos(kZ * turn)};
    return QuaternionD::LookRotation(smallBody_->GetPosition(jd).Normalized() * side) * v * amplitude;
}

HaloBodyMath::HaloBodyMath(Body parentBody, double epochJd, double centerCoef, double radius, double period,
                           double phase)
    : parentBody_(std::move(parentBody)), epochJd_(epochJd), centerCoef_(centerCoef), period_(period), phase_(phase) {
    orbitSize_ = radius;
    // A negative period reverses the circling, but the period reported for the orbit stays
    // positive.
    orbitPeriod_ = std::abs(period);
    curvature_ = 10000;
    minValidDate_ = parentBody_->MinValidDate();
    maxValidDate_ = parentBody_->MaxValidDate();
}

Vector3D HaloBodyMath::GetPosition(double jd) const {
    const Vector3D body = parentBody_->GetPosition(jd);
    const double turn = std::fmod(phase_ + (jd - epochJd_) * TwoPi / period_, TwoPi);
    const double radius = GetRadius ? GetRadius(jd) : orbitSize_, center = GetCenter ? GetCenter(jd) : centerCoef_;
    const Vector3D around = QuaternionD::LookRotation(body.Normalized()) * Vector3D{-std::sin(turn), std::cos(turn), 0};
    // Subtracting 1 moves the origin from the parent to the body: at a distance of 60, a center of
    // 1.16 lies 9.6 beyond the body.
    return body * (center - 1) + around * radius;
}

}  // namespace Tovu::Astronomy::Missions
