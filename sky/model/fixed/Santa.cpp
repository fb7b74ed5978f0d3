/*
 * Moves a sleigh along a tilted ellipse around the observer. Each Update advances the boost first,
 * as the flight time depends on it, then derives the angle, the rotation and the place from that
 * time. The getters and TargetFov return or use what the last Update stored.
 */
#include "sky/model/fixed/Santa.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/math/Random.h"
#include "mathlib/MathEx.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {

using Engine::Quaternion;
using Engine::Vector3;
using MathLib::QuaternionD;
using MathLib::Vector3D;

namespace {

constexpr float kAccelerationTime = 0.5f, kDecelerationTime = 5, kBoostTime = kAccelerationTime + kDecelerationTime;
constexpr float kBoostAmplitude = 10;
constexpr float kTiny = 1e-6f;

// Of the flight, around the observer: it goes deep under the horizon.
constexpr float kEllipseWidth = 5, kEllipseHeight = 0.5f, kDepthFactor = 5, kEllipseShift = 0.2f;
constexpr float kSpeed = 0.04f;  // radians a second

Quaternion Look(const Vector3& forward, const Vector3& up) {
    return Quaternion(QuaternionD::LookRotation(Vector3D(forward).Normalized(), up));
}

}  // namespace

// A random turn about the vertical axis gives each sleigh its own path.
Santa::Santa() : surfaceRadius_(Constellation::MagicDistance * 0.025f) {
    name = "Santa";
    const auto degrees = static_cast<float>(360 * Engine::Random().NextDouble());
    ellipseRotation_ = Quaternion::AngleAxis(degrees, {0, 1, 0});
}

double Santa::TargetFov(const Vector3D& from, double, const INavigator&) const {
    const double distance = Vector3D::Distance(position_, from);
    return 4 * std::atan2(SkyUtils::FramingRatio() * surfaceRadius_, distance) * MathLib::MathEx::Rad2Deg;
}

void Santa::Accelerate() {
    // Refused until the countdown has run out, so a roll is not restarted halfway.
    if (boostTime_ <= kTiny) boostTime_ = kBoostTime;
}

void Santa::UpdateBoost(float frameTime) {
    if (boostTime_ < kTiny) {
        boost_ = 0;  // however long the last frame took
        return;
    }
    // The countdown starts at 5.5 seconds. While it is above 5, the boost climbs as a square: 5.25
    // left gives rising 0.5 and a boost of 2.5. After that it sinks to 0: 2.5 left gives falling
    // 0.5 and a boost of 7.5.
    const float rising = (boostTime_ - kDecelerationTime) / kAccelerationTime;  // from 1 to 0, then below
    const float falling = 1 - boostTime_ / kDecelerationTime;
    boost_ = kBoostAmplitude * (rising > 0 ? (1 - rising) * (1 - rising) : 1 - falling * falling);
    boostTime_ -= frameTime;
}

void Santa::Update(const Vector3D& navigatorPosition, const QuaternionD& navigatorRotation, const IViewer& viewer) {
    const float fade = Engine::Global<InfoState>().infoFade;
    const float frameTime = Engine::Global<Engine::Clock>().FrameTime();
    // While the information is hidden, the boost, the flight and the place all stand still.
    if (fade <= kTiny) return;
    UpdateBoost(frameTime);
    // Time runs at up to 11 times the usual rate at the top of the boost. During a partial fade
    // the sleigh waits at its place, though the boost still counts down.
    if (fade >= 1) flightTime_ += frameTime * (boost_ + 1);

    // Without a boost, a full round takes about 157 seconds.
    const float angle = std::fmod(flightTime_ * kSpeed, 2 * std::numbers::pi_v<float>);
    const float c = std::cos(angle), s = std::sin(angle);
    // The lower half is five times deeper. Both halves meet at height 0, so the path has no jump.
    const float height = s < 0 ? kEllipseHeight * kDepthFactor : kEllipseHeight;
    const Quaternion ellipse = Quaternion(navigatorRotation) * ellipseRotation_;
    const Vector3 place = ellipse * Vector3{c * kEllipseWidth, s * height, kEllipseShift};

    // Along the way, with its head to the outside.
    rotation_ = ellipse * Look({-s * kEllipseWidth, c * height, 0}, {c * kEllipseWidth, s * height, 0});
    if (boost_ > kTiny) {
        // The smooth step makes one full roll that starts and ends gently; halfway through the
        // boost it stands at 180 degrees.
        const float t = std::clamp((kBoostTime - boostTime_) / kBoostTime, 0.0f, 1.0f);
        rotation_ = rotation_ * Quaternion::AngleAxis(360 * t * t * (3 - 2 * t), {0, 0, 1});
    }
    static const Quaternion upright = Quaternion::Euler(-90, 180, 0);  // as the model is made
    // Rightmost, so it turns the model upright before the roll and the flight act on it.
    rotation_ = rotation_ * upright;
    if (fade < 1) rotation_ = Engine::Slerp(Quaternion(viewer.Rotation()), rotation_, fade);

    direction_ = Vector3D(place).Normalized();
    position_ = Vector3D(place) * Constellation::MagicDistance + navigatorPosition;
}

}  // namespace Tovu::Sky
