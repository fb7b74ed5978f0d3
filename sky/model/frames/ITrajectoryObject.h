#pragma once

#include "mathlib/QuaternionD.h"
#include "mathlib/Vector3D.h"
#include "sky/Sky.h"

namespace Tovu::Sky {

// How the path of one object is drawn as a line: its points, around what, how long one round takes and how large it is.
// Lengths are Earth radii, periods days.
class ITrajectoryObject {
public:
    using Vector3D = MathLib::Vector3D;

    virtual ~ITrajectoryObject() = default;

    virtual const SolarOrbit* TrajectoryOrbit(double jd) const = 0;
    virtual const SolarObject* TrajectoryParent(double jd) const = 0;
    virtual void SetTrajectoryParent(const SolarObject* parent) = 0;
    virtual Vector3D TrajectoryPosition(double jd) const = 0;
    virtual Vector3D TrajectoryFocus(double jd, const IViewer& viewer) const = 0;
    // From the line's points to the axes of the sky.
    virtual MathLib::QuaternionD TrajectoryRotation(double jd) const = 0;
    virtual double TrajectoryPeriod(double jd) const = 0;
    virtual double TrajectorySize(double jd) const = 0;
    virtual double TrajectoryObjectSize(double jd) const = 0;

    struct NearFar {
        double near;
        double farMNear;
    };
    virtual NearFar TrajectoryLocalNearFar(const Vector3D& objectPos, double jd, const IViewer& viewer) const = 0;
    // What the viewer needs to see everything within `space` of a position, and nothing nearer than he sees at all.
    static NearFar GetLocalNearFar(const Vector3D& objectPos, const IViewer& viewer, double space);
};

}  // namespace Tovu::Sky
