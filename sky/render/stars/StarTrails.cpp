/*
 * Eases a trail length towards the turn of the sky and hands it to the trail material.
 * SetTailAngle moves the stored angle a little on each call and switches the object on or off.
 * OnLateUpdate then passes the angle and Share() to the shader, and BeforeDraw adds what depends
 * on the camera that draws.
 */
#include "sky/render/stars/StarTrails.h"

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "common/foundation/device/PixelScale.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"

namespace Tovu::Sky {

using Engine::Quaternion;
using Engine::Vector3;

namespace {

constexpr float kStep = 0.05f;  // of the way, each frame
constexpr float kNoAngle = 0.0005f;

}  // namespace

void StarTrails::SetTailAngle(float angle) {
    // The sign flips, since trails lie against the turn. With a limit of 4, an angle of 10 gives
    // the target -4, and calls from 0 reach -0.2, then -0.39.
    const float target = -std::clamp(angle, -maxTailAngle, maxTailAngle);
    const float next = std::lerp(tailAngle_, target, kStep);
    const bool isThere = std::abs(next - target) < kNoAngle;
    tailAngle_ = isThere ? target : next;
    // While the angle shrinks towards 0 the object stays as it is, and goes off only once kNoAngle
    // lets the angle snap to 0.
    if (target != 0 || isThere) Object().SetActive(target != 0);
}

float StarTrails::Share() const {
    return Object().IsActive() ? std::min(std::abs(tailAngle_), 1.0f) : 0;
}

void StarTrails::OnCreate() {
    beforeDraw_ = Object().Get<Engine::MeshRenderer>()->BeforeDraw.Subscribe(
        [this](const Engine::Camera& camera) { BeforeDraw(camera); });
    // Upright on the Earth's equator.
    Object().SetLocalRotation(
        Quaternion(MathLib::QuaternionD::Conjugate(Astronomy::AstroConstants::J2000EquatorFrameRotD)));
}

void StarTrails::OnLateUpdate() {
    Engine::Material& material = *Object().Get<Engine::MeshRenderer>()->SharedMaterial();
    const Vector3 pole = Object().LocalRotation() * Vector3{0, 1, 0};
    material.SetVector("_Pole", {pole.x, pole.y, pole.z, 0});
    material.SetFloat("_Transparency", transparency);
    material.SetFloat("_Rotation", tailAngle_ * static_cast<float>(MathLib::MathEx::Deg2Rad));
    material.SetFloat("_Share", Share());
}

void StarTrails::BeforeDraw(const Engine::Camera& camera) {
    // The width takes the sign of the angle, and _TanCamera with it.
    const float width = std::copysign(baseWidth * PixelScale(1), tailAngle_);
    const auto tan = static_cast<float>(SkyCoreBase::Viewer()->Tan());
    Object().Get<Engine::MeshRenderer>()->SharedMaterial()->SetFloat("_TanCamera",
                                                                     tan * width / camera.PixelViewport().height);
}

}  // namespace Tovu::Sky
