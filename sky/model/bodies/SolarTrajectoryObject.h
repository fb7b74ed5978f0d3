#pragma once

#include "sky/model/frames/ITrajectoryObject.h"

namespace Tovu::Sky {

// The path of a body around its parent, or around another body that somebody chose.
class SolarTrajectoryObject : public ITrajectoryObject {
public:
    // The path lives no longer than its body.
    explicit SolarTrajectoryObject(const SolarObject& solar) : solar_(solar) {}

    const SolarOrbit* TrajectoryOrbit(double jd) const override;
    const SolarObject* TrajectoryParent(double jd) const override;
    // None for the body's own.
    void SetTrajectoryParent(const SolarObject* parent) override { userParent_ = parent; }
    Vector3D TrajectoryPosition(double jd) const override;
    Vector3D TrajectoryFocus(double jd, const IViewer& viewer) const override;
    MathLib::QuaternionD TrajectoryRotation(double) const override { return {}; }
    double TrajectoryPeriod(double jd) const override;
    double TrajectorySize(double jd) const override;
    double TrajectoryObjectSize(double jd) const override;
    NearFar TrajectoryLocalNearFar(const Vector3D& objectPos, double jd, const IViewer& viewer) const override;

    // The body whose orbit makes the path: for a moon that is drawn around the Sun, its planet.
    const SolarObject& ReferenceObject(double jd) const;

private:
    const SolarObject& solar_;
    const SolarObject* userParent_ = nullptr;
};

}  // namespace Tovu::Sky
