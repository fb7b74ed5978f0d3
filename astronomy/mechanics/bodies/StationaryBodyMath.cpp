/*
 * Places a point fixed to a turning parent by carrying its constant place on the parent through
 * the parent's spin and equator at the date. The orientation is then derived from that position.
 */
#include "astronomy/mechanics/bodies/StationaryBodyMath.h"

#include <cmath>
#include <utility>

#include "mathlib/MathEx.h"

namespace Tovu::Astronomy {

using MathLib::QuaternionD;
using MathLib::Vector3D;

StationaryBodyMath::StationaryBodyMath(std::shared_ptr<const IBodyMath> parent, double latitude, double longitude,
                                       double altitude)
    : parent_(std::move(parent)),
      latitude_(latitude),
      longitude_(longitude),
      onParent_(MathLib::MathEx::LonLatDegToDecart(longitude, latitude) * altitude) {
    orbitSize_ = altitude;
    // The point goes round once per turn of the parent; abs keeps the period positive when the
    // parent turns backwards. The parent must not be null.
    orbitPeriod_ = std::abs(parent_->RotationPeriod());
}

Vector3D StationaryBodyMath::GetPosition(double jd) const {
    const QuaternionD axes = parent_->GetSpin(jd) * parent_->GetEquatorOrientation(jd);
    return QuaternionD::Rh2Lh(QuaternionD::Conjugate(axes)) * onParent_;
}

QuaternionD StationaryBodyMath::GetEquatorOrientation(double jd) const {
    const Vector3D up = GetPosition(jd);
    const QuaternionD q = QuaternionD::LookRotation(up.Orthogonal().Normalized(), up.Normalized());
    return {-q.x, q.y, q.z, q.w};
}

}  // namespace Tovu::Astronomy
