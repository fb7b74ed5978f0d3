#pragma once

#include <set>

#include "engine/render/Camera.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"

namespace Tovu::Sky {

// Counts all places from the Sun, for a camera that is at home nowhere.
class SunNavigator : public INavigator {
public:
    MathLib::Vector3D Position(double) const override { return {}; }
    MathLib::Vector3D Center(double) const override { return {}; }
    MathLib::Vector3D Forward(double) const override { return MathLib::Vector3D::forward; }
    MathLib::Vector3D Up(double) const override { return MathLib::Vector3D::up; }
    MathLib::QuaternionD LookRotation(double) const override { return {}; }
    MathLib::QuaternionD PlanetLocalRotation(double) const override { return {}; }
};

// The camera of the developer scene. The scene has the same axes as the sky and its origin in the camera.
class SpaceViewer : public IViewer {
public:
    Vector3D place;  // from the Sun
    QuaternionD turn;
    float fieldOfView = 12;  // from bottom to top: a long lens
    const SkyObject* tracked = nullptr;
    std::set<const SkyObject*> tiled;   // whose ground is drawn in tiles at rest
    const SkyObject* ground = nullptr;  // on which somebody stands, who sees no globe

    SunNavigator navigator;

    // For a camera that draws everything in the order of its distance: nothing is too near or too far.
    void Aim(Engine::Camera& camera) const;

    Vector3D Position() const override { return place; }
    Vector3D ZeroPoint() const override { return {}; }
    QuaternionD Rotation() const override { return turn; }
    Vector3D Forward() const override { return turn * Vector3D::forward; }
    Vector3D Up() const override { return turn * Vector3D::up; }

    float UniversalFieldOfView() const override { return fieldOfView; }
    float FieldOfView() const override { return fieldOfView; }
    float Scale() const override { return 1; }
    float MaxFOV() const override { return 90; }
    double UniversalTan() const override { return Tan(); }
    double Tan() const override;
    double UniversalCos() const override;
    double Near() const override { return 1e-6; }
    double Far() const override { return 1e9; }
    double FarMNear() const override { return Far() - Near(); }
    float Height() const override;
    float UniversalHeight() const override { return Height(); }
    Vector3D WorldToScreenCenteredPoint(const Vector3D& world) const override;

    const SkyObject* TrackedObject() const override { return tracked; }
    bool IsNeeded(const SkyObject& object) const override { return &object == tracked; }
    bool IsVisible(const SkyObject& object, double jd) const override;
    // Whether a body stands before a place.
    bool IsBehind(const Vector3D& thing, const SolarObject& body, double jd) const;
    bool IsBehind(const SkyObject& object, const SolarObject& body, double jd) const {
        return IsBehind(object.GetPosition(jd, navigator), body, jd);
    }
    float PixelSize(const SkyObject& object, double jd) const override;
    double SurfaceRadius(const SkyObject& object, double jd) const override;
    double TargetFov(const SkyObject&) const override { return fieldOfView; }
    int LODNumber(const SolarObject& object, double jd) const override;
    float LODCoef(const SolarObject& object, double jd, float minLOD, float maxLOD) const override;
    float TrajectoryAlpha(const ITrajectoryObject&) const override { return 1; }

    Engine::Vector3 AstroToScene(const Vector3D& position, bool, bool ignoreViewerPosition) const override {
        return Engine::Vector3(ignoreViewerPosition ? position : position - place);
    }
    Engine::Quaternion AstroToScene(const QuaternionD& rotation, bool) const override {
        return Engine::Quaternion(rotation);
    }
    Vector3D SceneToAstro(const Engine::Vector3& position, bool, bool ignoreViewerPosition) const override {
        return ignoreViewerPosition ? Vector3D(position) : Vector3D(position) + place;
    }
    QuaternionD SceneToAstro(const Engine::Quaternion& rotation, bool) const override { return rotation; }

private:
    bool IsBehindSun(const Vector3D& thing) const;
    double Level(const SkyObject& object, double jd) const;
};

}  // namespace Tovu::Sky
