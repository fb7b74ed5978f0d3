/*
 * Combines an optional rotation model with the optional frame in which it is given.
 */
#include "astronomy/mechanics/bodies/BaseBodyMath.h"

namespace Tovu::Astronomy {

using MathLib::QuaternionD;

QuaternionD BaseBodyMath::GetSpin(double jd) const {
    return rotation_ ? rotation_->ComputeSpin(jd) : QuaternionD();
}

QuaternionD BaseBodyMath::GetEquatorOrientation(double jd) const {
    if (!rotation_) return {};
    const QuaternionD equator = rotation_->ComputeEquatorOrientation(jd);
    // The right factor acts first: from the ecliptic to the frame, then on to the equator.
    return bodyFrame_ ? equator * bodyFrame_->GetOrientation(jd) : equator;
}

double BaseBodyMath::RotationPeriod() const {
    return rotation_ ? rotation_->Period() : Infinity;
}

}  // namespace Tovu::Astronomy
