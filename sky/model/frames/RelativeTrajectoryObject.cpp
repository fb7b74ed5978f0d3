/*
 * Describes the daily circle of an object in the observer's own axes. The navigator's rotation
 * takes positions from the sky into these axes, and the size of the circle and the depth range it
 * needs both follow from the position found that way.
 */
#include "sky/model/frames/RelativeTrajectoryObject.h"

#include <utility>

#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/SkyObject.h"

namespace Tovu::Sky {

using MathLib::QuaternionD;
using MathLib::Vector3D;

RelativeTrajectoryObject::RelativeTrajectoryObject(const SkyObject& skyObject,
                                                   std::shared_ptr<const INavigator> navigator)
    : skyObject_(skyObject), navigator_(std::move(navigator)) {}

Vector3D RelativeTrajectoryObject::TrajectoryPosition(double jd) const {
    // The inverse of what TrajectoryRotation returns, so applying that rotation to the point gives
    // the direction in the sky again.
    return QuaternionD::Inverse(navigator_->LookRotation(jd)) * skyObject_.DrawnFromObserver(jd, *navigator_);
}

double RelativeTrajectoryObject::TrajectorySize(double jd) const {
    // The planet's pole, brought into the same axes as the position.
    const Vector3D pole =
        QuaternionD::Inverse(navigator_->LookRotation(jd)) * (navigator_->PlanetLocalRotation(jd) * Vector3D::up);
    // The pole is a unit vector, so the product is the distance from the planet's axis: 1000 away
    // and 30 degrees from the pole gives 500.
    return Vector3D::Cross(TrajectoryPosition(jd), pole).Magnitude();
}

double RelativeTrajectoryObject::TrajectoryObjectSize(double jd) const {
    const IViewer* viewer = SkyCoreBase::Viewer();
    return viewer ? viewer->SurfaceRadius(skyObject_, jd) : 0;
}

ITrajectoryObject::NearFar RelativeTrajectoryObject::TrajectoryLocalNearFar(const Vector3D& objectPos, double jd,
                                                                            const IViewer& viewer) const {
    // No two points of a circle are farther apart than its diameter, so twice the radius reaches
    // all of it from the object.
    return GetLocalNearFar(objectPos, viewer, 2 * TrajectorySize(jd));
}

}  // namespace Tovu::Sky
