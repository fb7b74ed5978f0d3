/*
 * Joins an orbit theory with its frame and brings the theory's kilometres into scene axes and
 * Earth radii. The constructors that take a parent build frames from it and end in the first one.
 */
#include "astronomy/mechanics/bodies/BodyMath.h"

#include <utility>

#include "astronomy/mechanics/orbits/Orbit.h"
#include "astronomy/mechanics/time/AstroConstants.h"

namespace Tovu::Astronomy {

using MathLib::QuaternionD;
using MathLib::Vector3D;

// The orbit must not be null. Its period and size are read here once, from the member, as the
// argument has been moved from.
BodyMath::BodyMath(OrbitPtr orbit, RotationPtr rotation, FramePtr bodyFrame, FramePtr orbitFrame)
    : orbit_(std::move(orbit)), orbitFrame_(std::move(orbitFrame)) {
    rotation_ = std::move(rotation);
    bodyFrame_ = std::move(bodyFrame);
    orbitPeriod_ = orbit_->Period();
    orbitSize_ = orbit_->BoundingRadius() * AstroConstants::EarthRadiusKMInverse;
}

BodyMath::BodyMath(OrbitPtr orbit, RotationPtr rotation, FramePtr bodyFrame, BodyPtr parent)
    : BodyMath(std::move(orbit), std::move(rotation), std::move(bodyFrame),
               std::make_shared<BodyMeanEquatorFrame>(std::move(parent))) {}

// The parent serves both frames, so it is copied and not moved: the order in which arguments are
// evaluated is open.
BodyMath::BodyMath(OrbitPtr orbit, RotationPtr rotation, BodyPtr parent)
    : BodyMath(std::move(orbit), std::move(rotation), std::make_shared<BodyMeanEquatorFrame>(parent), parent) {}

Vector3D BodyMath::ToScene(const Vector3D& kilometres, const ReferenceFrame& frame, double jd) {
    const Vector3D inFrame = kilometres * AstroConstants::EarthRadiusKMInverse;
    // The orientation leads from the ecliptic into the frame, so its conjugate leads back. Without
    // a turn, 6371 km along x become (-1, 0, 0).
    const Vector3D p = QuaternionD::Conjugate(frame.GetOrientation(jd)) * inFrame;
    return {-p.x, p.y, p.z};
}

Vector3D BodyMath::GetPosition(double jd) const {
    return ToScene(orbit_->PositionAtTime(jd), *orbitFrame_, jd);
}

const BodyMath::FramePtr& BodyMath::EquatorFrame() {
    static const FramePtr frame = std::make_shared<J2000EquatorFrame>();
    return frame;
}

const BodyMath::FramePtr& BodyMath::EclipticFrame() {
    static const FramePtr frame = std::make_shared<J2000EclipticFrame>();
    return frame;
}

}  // namespace Tovu::Astronomy
