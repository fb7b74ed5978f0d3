#pragma once

#include <array>
#include <functional>
#include <optional>

#include "engine/math/Vector.h"
#include "mathlib/AnimatedEntity.h"
#include "mathlib/QuaternionD.h"

namespace Tovu::Quenvar {

// Turns touches into a view of a sphere: its touched point follows the finger, and glides on when the finger leaves.
//
//   viewer.OnBegin(pos);
//   viewer.OnMove(pos, delta);  // pixels from the bottom left
//   viewer.Update();            // each frame
//   camera.SetPerspective(viewer.FieldOfView());
//
// The field of view spans the longer side of the screen. It is in degrees, all turns are in radians.
class ObjectViewer {
public:
    static constexpr double MaxFov = 90;

    double baseFov = 45;   // at zoom factor 1
    double baseSpeed = 0;  // turns by itself, radians a second
    double speedDecrease = 0.9;
    double cameraDistance = 5;
    double colliderRadius = 1;
    std::optional<MathLib::Vector3D> axis;  // turns about it and lifts across it; free without one
    std::optional<double> minCameraLift;    // the view looks no higher than this
    double minUserTan = 0.25;
    double maxUserTan = 2.5;
    MathLib::QuaternionD baseRotation;
    MathLib::QuaternionD userRotation;

    MathLib::QuaternionD Rotation() const { return userRotation * baseRotation; }
    // The zoom factor: what the tangent of half the field of view is multiplied with.
    double UserTan() const { return userTan_; }
    void SetUserTan(double value) { userTan_ = targetTan_ = value; }
    double FieldOfView() const;

    void OnBegin(Engine::Vector2 pos);
    void OnMove(Engine::Vector2 pos, Engine::Vector2 delta);
    void OnSlide(Engine::Vector2 pos, Engine::Vector2 delta) { OnMove(pos, delta); }
    void OnMove2(const std::array<Engine::Vector2, 2>& pos, const std::array<Engine::Vector2, 2>& delta);
    void OnWheel(double wheel);
    void OnEnd() { touched_ = false; }

    void Update();

    void AnimatedRotation(const MathLib::QuaternionD& rotation, double time);
    void AnimatedZoom(double tan, double time, std::function<void()> onFinish = {});
    void AnimatedRotationAndZoom(const MathLib::QuaternionD& rotation, double tan, double time,
                                 std::function<void()> onFinish = {});
    void AnimatedReset(bool withRotation, std::function<void()> onFinish = {});
    void StopAnimation();
    // Seconds that suit the way.
    double CalcTime(double tan) const;
    double CalcTime(const MathLib::QuaternionD& rotation) const;
    double CalcTime(const MathLib::QuaternionD& rotation, double tan) const;

    // The point of the sphere at a place of the screen, from the sphere's centre.
    std::optional<MathLib::Vector3D> ScreenToVertex(Engine::Vector2 pos) const;

    // Beyond the limits the way gets harder; it ends at half the lower and twice the upper one.
    static double ClampedTan(double tan, double min, double max);
    static double MaxGoodTan(double tan, double baseFov);

private:
    struct Hit {
        MathLib::Vector3D point;  // beside the sphere: on the plane through its centre
        bool onSphere;
    };
    // Where the finger is on the sphere and where it was, as seen from the sphere's centre.
    struct Step {
        MathLib::Vector3D current{0, 0, -1};
        MathLib::Vector3D previous{0, 0, -1};
    };

    double Tan() const;
    double ScreenTan() const;
    MathLib::Vector3D Centre() const { return {0, 0, cameraDistance}; }
    Hit HitTestOnSphere(const MathLib::Vector3D& pos, double scale) const;
    Step ScreenMoveToSphere(MathLib::Vector3D pos, const MathLib::Vector3D& delta) const;
    void UpdateZoom(double part, double time);
    MathLib::QuaternionD TurnAboutAxis();
    MathLib::QuaternionD TurnFreely(double part);
    void ForgetMotion();

    double userTan_ = 1;
    double targetTan_ = 1;
    MathLib::AnimatedDouble animatedZoom_;
    MathLib::AnimatedQuaternionD animatedRotation_;
    bool touched_ = false;
    double mouseCoef_ = 1;  // brings a touch beside the sphere to its outline
    MathLib::Vector3D mousePos_;
    MathLib::Vector3D mouseDelta_;
    MathLib::Vector3D deltaAngle_;  // still to be turned: about the axis (x) and across it (y)
    MathLib::QuaternionD deltaRotation_;
};

}  // namespace Tovu::Quenvar
