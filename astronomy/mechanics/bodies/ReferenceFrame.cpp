/*
 * Gives the rotation from the ecliptic of J2000 into a frame, be it fixed, of date or tied to
 * another body's equator.
 */
#include "astronomy/mechanics/bodies/ReferenceFrame.h"

#include <utility>

#include "astronomy/mechanics/bodies/IBodyMath.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "engine/base/Log.h"

namespace Tovu::Astronomy {

using MathLib::QuaternionD;

QuaternionD J2000EquatorFrame::GetOrientation(double) const {
    return AstroConstants::J2000EquatorFrameRotD;
}

QuaternionD DateEclipticFrame::GetOrientation(double tdb) const {
    // First to the Earth's equator of date, then back about x by the obliquity of the same date.
    return QuaternionD::XRotation(-VondrakPrecessionAngles::Calculate(tdb).epsilon) *
           earth_.ComputeEquatorOrientation(tdb);
}

BodyMeanEquatorFrame::BodyMeanEquatorFrame(std::shared_ptr<const IBodyMath> equatorObject,
                                           std::optional<double> freezeEpoch)
    : equatorObject_(std::move(equatorObject)), freezeEpoch_(freezeEpoch) {
    // Only logged: the frame stays usable and answers with a default quaternion.
    if (!equatorObject_) Engine::Log::Error("BodyMeanEquatorFrame.ctor.Null equatorObject");
}

QuaternionD BodyMeanEquatorFrame::GetOrientation(double tdb) const {
    // A freeze epoch, if given, replaces the date, so the frame no longer follows the body's axis.
    return equatorObject_ ? equatorObject_->GetEquatorOrientation(freezeEpoch_.value_or(tdb)) : QuaternionD();
}

}  // namespace Tovu::Astronomy
