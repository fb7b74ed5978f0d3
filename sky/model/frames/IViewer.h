#pragma once

#include "engine/math/Quaternion.h"
#include "engine/math/Vector.h"
#include "mathlib/QuaternionD.h"
#include "mathlib/Vector3D.h"
#include "sky/Sky.h"

namespace Tovu::Sky {

// The camera of a 3D sky, as far as objects and lines ask for it. Astronomical positions are Earth radii from the Sun;
// the scene has its own, smaller space around the viewer.
class IViewer {
public:
    using Vector3D = MathLib::Vector3D;
    using QuaternionD = MathLib::QuaternionD;

    virtual ~IViewer() = default;

    virtual Vector3D Position() const = 0;
    virtual Vector3D ZeroPoint() const = 0;
    virtual QuaternionD Rotation() const = 0;
    virtual Vector3D Forward() const = 0;
    virtual Vector3D Up() const = 0;

    // Degrees from bottom to top; the universal one goes along the shorter side of the screen.
    virtual float UniversalFieldOfView() const = 0;
    virtual float FieldOfView() const = 0;
    virtual float Scale() const = 0;
    virtual float MaxFOV() const = 0;
    virtual double UniversalTan() const = 0;
    virtual double Tan() const = 0;
    virtual double UniversalCos() const = 0;
    virtual double Near() const = 0;
    virtual double Far() const = 0;
    virtual double FarMNear() const = 0;
    virtual float Height() const = 0;
    virtual float UniversalHeight() const = 0;
    virtual Vector3D WorldToScreenCenteredPoint(const Vector3D& world) const = 0;

    virtual const SkyObject* TrackedObject() const = 0;
    virtual bool IsNeeded(const SkyObject& object) const = 0;
    virtual bool IsVisible(const SkyObject& object, double jd) const = 0;
    virtual float PixelSize(const SkyObject& object, double jd) const = 0;
    virtual double SurfaceRadius(const SkyObject& object, double jd) const = 0;
    virtual double TargetFov(const SkyObject& object) const = 0;
    virtual int LODNumber(const SolarObject& object, double jd) const = 0;
    virtual float LODCoef(const SolarObject& object, double jd, float minLOD, float maxLOD) const = 0;
    virtual float TrajectoryAlpha(const ITrajectoryObject& object) const = 0;

    virtual Engine::Vector3 AstroToScene(const Vector3D& astroPos, bool fixedCameraMode,
                                         bool ignoreViewerPosition) const = 0;
    virtual Engine::Quaternion AstroToScene(const QuaternionD& astroRot, bool fixedCameraMode) const = 0;
    virtual Vector3D SceneToAstro(const Engine::Vector3& scenePos, bool fixedCameraMode,
                                  bool ignoreViewerPosition) const = 0;
    virtual QuaternionD SceneToAstro(const Engine::Quaternion& sceneRot, bool fixedCameraMode) const = 0;
};

}  // namespace Tovu::Sky
