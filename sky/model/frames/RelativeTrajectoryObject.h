#pragma once

#include <memory>

#include "sky/model/frames/INavigator.h"
#include "sky/model/frames/ITrajectoryObject.h"

namespace Tovu::Sky {

// The way that an object takes through the sky of an observer: the daily circle of a star. Its points are in the
// observer's axes: z to the north, y to the zenith.
class RelativeTrajectoryObject : public ITrajectoryObject {
public:
    // The path lives no longer than its object.
    RelativeTrajectoryObject(const SkyObject& skyObject, std::shared_ptr<const INavigator> navigator);

    const SolarOrbit* TrajectoryOrbit(double) const override { return nullptr; }
    const SolarObject* TrajectoryParent(double) const override { return nullptr; }
    void SetTrajectoryParent(const SolarObject*) override {}
    Vector3D TrajectoryPosition(double jd) const override;
    Vector3D TrajectoryFocus(double jd, const IViewer&) const override { return navigator_->Position(jd); }
    MathLib::QuaternionD TrajectoryRotation(double jd) const override { return navigator_->LookRotation(jd); }
    double TrajectoryPeriod(double) const override { return 1; }
    // The radius of the daily circle.
    double TrajectorySize(double jd) const override;
    double TrajectoryObjectSize(double jd) const override;
    NearFar TrajectoryLocalNearFar(const Vector3D& objectPos, double jd, const IViewer& viewer) const override;

private:
    const SkyObject& skyObject_;
    std::shared_ptr<const INavigator> navigator_;
};

}  // namespace Tovu::Sky
