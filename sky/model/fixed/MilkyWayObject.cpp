/*
 * Builds the rotation of the Milky Way's band from its centre and tilt, first in the model's axes,
 * then in the observer's.
 */
#include "sky/model/fixed/MilkyWayObject.h"

#include "mathlib/MathEx.h"

namespace Tovu::Sky {

using MathLib::QuaternionD;

QuaternionD MilkyWayObject::PlaneRotationInEclipticSystem() const {
    const Vector3D up = QuaternionD::ZRotation(Angle * MathLib::MathEx::Deg2Rad) * Vector3D::up;
    return QuaternionD::LookRotation(Direction(), up);
}

QuaternionD MilkyWayObject::PlaneRotation(double jd, const INavigator& navigator) const {
    // The right factor acts first: band to model, then model to observer.
    return QuaternionD::Inverse(navigator.LookRotation(jd)) * PlaneRotationInEclipticSystem();
}

}  // namespace Tovu::Sky
