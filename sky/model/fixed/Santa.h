#pragma once

#include "engine/math/Quaternion.h"
#include "engine/math/Vector.h"
#include "sky/model/frames/SkyObject.h"

namespace Tovu::Sky {

// A sleigh that flies around the observer in winter. It stands in the scene, not in space: whoever draws it moves it
// with every frame.
class Santa : public SkyObject {
public:
    Santa();

    SkyObjectType type() const override { return SkyObjectType::UFO; }
    // Where the last frame left it, at any date.
    Vector3D GetPosition(double, const Vector3D&) const override { return position_; }
    Vector3D GetPosition(double, const INavigator&) const override { return position_; }
    using SkyObject::GetDirection;
    Vector3D GetDirection(const Vector3D&, double, const INavigator&) const override { return direction_; }
    float GetMagnitude(const SkyObject&, double, const INavigator&) const override { return 0; }
    double TargetFov(const Vector3D& from, double jd, const INavigator& navigator) const override;

    double SurfaceRadius() const { return surfaceRadius_; }
    const Engine::Quaternion& Rotation() const { return rotation_; }
    Engine::Vector3 Scale() const { return Engine::Vector3{1, 1, 1} * surfaceRadius_; }
    // How much faster than usual it flies.
    float Boost() const { return boost_; }

    // Once a frame, with the place of the observer and the way he is turned.
    void Update(const Vector3D& navigatorPosition, const MathLib::QuaternionD& navigatorRotation,
                const IViewer& viewer);
    // For some seconds, with a roll. While it does so another call changes nothing.
    void Accelerate();

private:
    void UpdateBoost(float frameTime);

    float surfaceRadius_;
    Engine::Quaternion ellipseRotation_;
    Engine::Quaternion rotation_;
    Vector3D direction_;
    Vector3D position_;
    float boostTime_ = 0;  // seconds that are left
    float boost_ = 0;
    float flightTime_ = 0;
};

// A service of the host, which has the sleigh.
class ISantaObjects {
public:
    virtual ~ISantaObjects() = default;
    virtual Sky::Santa& Santa() = 0;
};

}  // namespace Tovu::Sky
