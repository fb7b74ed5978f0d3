#pragma once

#include "sky/model/frames/ITrajectoryObject.h"

namespace Tovu::Sky {

// The orbit of a satellite around the Earth, in a space of its own that is just deep enough.
class OrbitTrajectoryObject : public ITrajectoryObject {
public:
    // The path lives no longer than its object. The radius is that of the drawn satellite.
    OrbitTrajectoryObject(const SolarObject& baseObject, double objectRadius)
        : baseObject_(baseObject), objectRadius_(objectRadius) {}

    const SolarOrbit* TrajectoryOrbit(double jd) const override;
    const SolarObject* TrajectoryParent(double jd) const override;
    void SetTrajectoryParent(const SolarObject*) override {}
    Vector3D TrajectoryPosition(double jd) const override;
    Vector3D TrajectoryFocus(double, const IViewer&) const override { return {}; }
    MathLib::QuaternionD TrajectoryRotation(double) const override { return {}; }
    double TrajectoryPeriod(double jd) const override;
    double TrajectorySize(double jd) const override;
    double TrajectoryObjectSize(double) const override { return objectRadius_; }
    NearFar TrajectoryLocalNearFar(const Vector3D& objectPos, double jd, const IViewer& viewer) const override;

private:
    const SolarObject& baseObject_;
    double objectRadius_;
};

}  // namespace Tovu::Sky
