/*
 * Answers questions about a satellite's path by passing them on to the satellite for the date
 * asked. Period and size are capped by the limits in RenderShared. It holds the satellite by
 * reference and remembers nothing between calls.
 */
#include "sky/model/bodies/OrbitTrajectoryObject.h"

#include <algorithm>

#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/RenderShared.h"

namespace Tovu::Sky {

const SolarOrbit* OrbitTrajectoryObject::TrajectoryOrbit(double jd) const {
    return baseObject_.OrbitByJd(jd);
}

const SolarObject* OrbitTrajectoryObject::TrajectoryParent(double jd) const {
    return baseObject_.Parent(jd);
}

MathLib::Vector3D OrbitTrajectoryObject::TrajectoryPosition(double jd) const {
    return baseObject_.LocalPosition(jd);
}

double OrbitTrajectoryObject::TrajectoryPeriod(double jd) const {
    return std::min(baseObject_.Period(jd), RenderShared::MaxPeriod);
}

double OrbitTrajectoryObject::TrajectorySize(double jd) const {
    return std::min(baseObject_.OrbitSize(jd), RenderShared::MaxSize);
}

ITrajectoryObject::NearFar OrbitTrajectoryObject::TrajectoryLocalNearFar(const Vector3D& objectPos, double jd,
                                                                         const IViewer& viewer) const {
    // Goes through TrajectorySize and not OrbitSize, so that the cap holds for the depth too.
    return GetLocalNearFar(objectPos, viewer, 2 * TrajectorySize(jd));
}

}  // namespace Tovu::Sky
