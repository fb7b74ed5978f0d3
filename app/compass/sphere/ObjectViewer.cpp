/*
 * Collects touches, wheel steps and animations as motion still to be made, and lets Update pay it
 * out in parts, frame by frame. OnBegin, OnMove, OnMove2 and OnWheel change only targets and
 * rests: targetTan_ for the zoom, mouseDelta_ and deltaRotation_ for the turn. Update first brings
 * the zoom forward, because the size of a pixel on the sphere depends on it, then takes a turn
 * from TurnAboutAxis or TurnFreely and puts it before userRotation. A running animation holds back
 * touches of its own kind.
 */
#include "app/compass/sphere/ObjectViewer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "mathlib/MathEx.h"

namespace Tovu::Quenvar {

using Engine::Global;
using Engine::Vector2;
using MathLib::Curve;
using MathLib::QuaternionD;
using MathLib::Vector3D;
namespace MathEx = MathLib::MathEx;

namespace {

constexpr double kPi = std::numbers::pi;
constexpr double kRubberStep = 0.2;  // the part of a motion that one frame takes
// Just under 90 degrees, about 89.98: straight along the axis the turn about it would have no
// direction.
constexpr double kHighestLift = 0.4999 * kPi;

Vector3D MiddleOfScreen() {
    return Vector3D(Global<Engine::Screen>().Size()) * 0.5;
}

}  // namespace

// With a baseFov of 45 the factor 1 gives 0.414; the factor 2 gives 0.828, which is a field of 79
// degrees, not of 90.
double ObjectViewer::Tan() const {
    return std::tan(baseFov / 2 * MathEx::Deg2Rad) * userTan_;
}

double ObjectViewer::FieldOfView() const {
    return 2 * std::atan(Tan()) * MathEx::Rad2Deg;
}

// The same for the height of the screen, since Tan() belongs to the longer side: at 1920 x 1080 it
// is 0.5625 of it.
double ObjectViewer::ScreenTan() const {
    const Vector2 screen = Global<Engine::Screen>().Size();
    return screen.y >= screen.x ? Tan() : Tan() * screen.y / screen.x;
}

// --- Touch

ObjectViewer::Hit ObjectViewer::HitTestOnSphere(const Vector3D& pos, double scale) const {
    // The size of a pixel on the plane through the sphere's centre. A scale below 1 draws the
    // touch towards the middle of the screen.
    const double perPixel = 2 * ScreenTan() / Global<Engine::Screen>().Height() * scale * cameraDistance;
    const Vector3D offset = (pos - MiddleOfScreen()) * perPixel;
    const Vector3D onPlane{offset.x, offset.y, cameraDistance};
    const double squareDistance = cameraDistance * cameraDistance;
    const double c = offset.x * offset.x + offset.y * offset.y;
    // The ray from the camera meets the sphere where a quadratic equation has its roots; the
    // smaller root is the near side. In the middle, with distance 5 and radius 1, this is 25 and
    // the factor below (25 - 5) / 25 = 0.8, so the point lies at depth 4.
    const double discriminant = colliderRadius * colliderRadius * (squareDistance + c) - c * squareDistance;
    if (!(discriminant >= 0)) return {onPlane, false};
    return {onPlane * ((squareDistance - std::sqrt(discriminant)) / (squareDistance + c)), true};
}

ObjectViewer::Step ObjectViewer::ScreenMoveToSphere(Vector3D pos, const Vector3D& delta) const {
    if (!axis) {  // through the middle, so that the view does not roll
        const Vector3D way = delta.Normalized();
        const Vector3D fromMiddle = pos - MiddleOfScreen();
        // Keeps the distance from the middle but moves the place onto the line through the middle
        // that runs along the motion.
        const Vector3D along = (way * Vector3D::Dot(way, fromMiddle)).Normalized();
        pos = MiddleOfScreen() + along * fromMiddle.Magnitude();
    }
    const Vector2 screen = Global<Engine::Screen>().Size();
    const double outline = std::tan(std::asin(MathEx::Clamp01(colliderRadius / cameraDistance)));
    // On a tall screen this scale puts the ends of the longer side just on the sphere's outline.
    // It is the second try for a finger that has left the sphere at the scale of its touch.
    const double wholeScreen = outline / (Tan() * std::max(screen.x, screen.y) / screen.y);
    for (const double scale : {mouseCoef_, wholeScreen}) {
        const Hit current = HitTestOnSphere(pos, scale);
        const Hit previous = HitTestOnSphere(pos - delta, scale);
        // Both places must hit at the same scale, or the way between them would be false. If
        // neither scale serves, the two equal directions of an empty Step mean no turn.
        if (!current.onSphere || !previous.onSphere) continue;
        return {(current.point - Centre()).Normalized(), (previous.point - Centre()).Normalized()};
    }
    return {};
}

// Drops what is still to be turned, so a new touch stops the glide. The zoom target stays.
void ObjectViewer::ForgetMotion() {
    mouseDelta_ = deltaAngle_ = {};
    deltaRotation_ = {};
}

void ObjectViewer::OnBegin(Vector2 pos) {
    touched_ = true;
    mouseCoef_ = 1;
    mousePos_ = pos;
    ForgetMotion();
    const Hit hit = HitTestOnSphere(mousePos_, 1);
    if (hit.onSphere) return;
    const double outline = cameraDistance * std::tan(std::asin(MathEx::Clamp01(colliderRadius / cameraDistance)));
    // A touch 2 units from the centre, with distance 5 and radius 1, gets 1.02 / 2 = 0.51 and so
    // starts on the outline. The factor holds until the next touch begins.
    mouseCoef_ = outline / Vector3D::Distance(hit.point, Centre());
}

void ObjectViewer::OnMove(Vector2 pos, Vector2 delta) {
    if (animatedRotation_.Processing()) return;
    mousePos_ = pos;
    mouseDelta_ = delta;
}

void ObjectViewer::OnMove2(const std::array<Vector2, 2>& pos, const std::array<Vector2, 2>& delta) {
    const std::array<Vector2, 2> previous{pos[0] - delta[0], pos[1] - delta[1]};
    if (!animatedZoom_.Processing()) {
        const auto angle = [this](const std::array<Vector2, 2>& fingers) {
            const auto& screen = Global<Engine::Screen>();
            const auto direction = [&](Vector2 finger) {
                return MathEx::ScreenToWorldPoint(finger, {}, ScreenTan(), {screen.Width(), screen.Height()});
            };
            return Vector3D::Angle(direction(fingers[0]), direction(fingers[1]));
        };
        const double now = angle(pos);
        const double before = angle(previous);
        // Fingers that were on one point say nothing about the zoom.
        if (now > 0 && before > 0) targetTan_ *= before / now;
    }
    if (!axis && !animatedRotation_.Processing()) {
        const auto way = [this](const std::array<Vector2, 2>& fingers) {
            return Rotation() * Vector3D(fingers[0] - fingers[1]).Normalized();
        };
        // From the new line between the fingers back to the old one: the view turns against the
        // fingers, so the sphere seems to turn with them.
        deltaRotation_ = QuaternionD::FromToRotation(way(pos), way(previous)) * deltaRotation_;
    }
}

void ObjectViewer::OnWheel(double wheel) {
    // One step of 1 halves the factor and one of -1 doubles it, so opposite steps cancel out.
    if (!animatedZoom_.Processing()) targetTan_ *= std::exp2(-wheel);
}

// --- Frames

void ObjectViewer::Update() {
    const double time = Global<Engine::Clock>().FrameTime();
    // 0.2 for frames of up to 1/50 s, 0.5 for one of 0.05 s, and the whole rest from 0.1 s on. It
    // must not pass 1, or the view would overshoot.
    const double part = std::min(1.0, std::max(1.0, 50 * time) * kRubberStep);
    UpdateZoom(part, time);

    const QuaternionD turn = axis && !animatedRotation_.Processing() ? TurnAboutAxis() : TurnFreely(part);
    if (animatedRotation_.Processing()) {
        // What is left of a glide goes into the start of the animation, so it fades out without
        // changing where the animation ends.
        animatedRotation_.SetSource(turn * animatedRotation_.Source());
        userRotation = animatedRotation_.Update(static_cast<float>(time));
    } else {
        userRotation = (turn * userRotation).Normalized();
    }
    // A finger that rests sends no moves; without this the last one would turn the view again in
    // each frame.
    mouseDelta_ = {};
    if (!touched_ && baseSpeed != 0) {
        const Vector3D about = axis ? *axis : Rotation() * Vector3D::up;
        userRotation = QuaternionD::AngleAxis(baseSpeed * time, about) * userRotation;
    }
}

void ObjectViewer::UpdateZoom(double part, double time) {
    if (animatedZoom_.Processing()) userTan_ = animatedZoom_.Update(static_cast<float>(time));
    // Asked again because the update above may have ended the animation; the easing then takes
    // over in the same frame.
    if (animatedZoom_.Processing()) return;
    userTan_ = part * ClampedTan(targetTan_, minUserTan, maxUserTan) + (1 - part) * userTan_;
    if (touched_) return;
    // After release the target itself comes back within the limits: 5 with an upper limit of 2.5
    // becomes 4.5 at a part of 0.2. During a touch it stays outside, so the fingers keep their
    // hold.
    targetTan_ = (1 - part) * targetTan_ + part * MathEx::Clamp(targetTan_, minUserTan, maxUserTan);
}

QuaternionD ObjectViewer::TurnAboutAxis() {
    // A frame whose up is the axis; in it the turn about the axis is an azimuth.
    const QuaternionD horizon = QuaternionD::LookRotation(axis->Orthogonal().Normalized(), *axis);
    const double lift = MathEx::RotationLiftOverHorizon(Rotation(), horizon);
    // The glide: 18 percent are added to the rest and a fifth of the sum is taken below, so about
    // 0.94 of it remains after each frame. Under a finger the step is replaced and only 0.8 of the
    // old rest remains.
    Vector3D step = deltaAngle_ * (kRubberStep * speedDecrease);
    if (touched_) {
        const auto [current, previous] = ScreenMoveToSphere(mousePos_, mouseDelta_);
        const QuaternionD toHorizon = horizon.Inverse() * Rotation();
        const Vector3D c = toHorizon * current;
        const Vector3D p = toHorizon * previous;
        // Near the axis a small way would be a large turn.
        const double fromAxis = std::cos(kPi / 10000) - std::max(std::abs(c.y), std::abs(p.y));
        // At zoom factor 1 the full turn holds up to a y of 0.9, half of it is left at 0.95 and
        // nothing at the axis. ToPi takes the short way where the azimuth jumps from pi to -pi.
        step.x = MathEx::ToPi(std::atan2(p.x, p.z) - std::atan2(c.x, c.z)) * MathEx::Clamp01(fromAxis * 10 / userTan_);
        step.y = std::asin(MathEx::Clamp(current.y, -1, 1)) - std::asin(MathEx::Clamp(previous.y, -1, 1));
    }
    const double highest = MathEx::Clamp(minCameraLift.value_or(kHighestLift), -kHighestLift, kHighestLift);
    deltaAngle_.x = MathEx::ToPi(deltaAngle_.x + step.x);
    // Limits the whole rest, not just this step: at a lift of 0.2 and a highest of 0.5 at most 0.3
    // may remain. A view already above the limit gets a negative rest and is led back down.
    deltaAngle_.y = MathEx::Clamp(deltaAngle_.y + step.y, -kHighestLift - lift, highest - lift);

    // Below 1/2000 of the field of view the rest is taken at once, since easing alone would not
    // come to an end.
    const bool isFar = deltaAngle_.Magnitude() > FieldOfView() * 0.0005 * MathEx::Deg2Rad;
    const Vector3D turn = isFar ? deltaAngle_ * kRubberStep : deltaAngle_;
    deltaAngle_ -= turn;
    // The lift comes first, about the view's left as it is now; the turn about the axis follows.
    return QuaternionD::AngleAxis(turn.x, *axis) * QuaternionD::AngleAxis(turn.y, Rotation() * Vector3D::left);
}

QuaternionD ObjectViewer::TurnFreely(double part) {
    QuaternionD step;
    if (touched_) {
        const auto [current, previous] = ScreenMoveToSphere(mousePos_, mouseDelta_);
        step = QuaternionD::FromToRotation(Rotation() * current, Rotation() * previous);
    } else {
        step = QuaternionD::Slerp({}, deltaRotation_, speedDecrease * kRubberStep);
    }
    // The rest grows by the new step, then splits about one axis into the part for this frame and
    // what remains.
    deltaRotation_ = step * deltaRotation_;
    const auto [about, angle] = deltaRotation_.GetAxisAngleAbs();
    // A rest of up to 0.09 degrees is handed out whole and cleared, which ends the glide.
    if (angle <= kPi / 2000) return std::exchange(deltaRotation_, {});
    deltaRotation_ = QuaternionD::AngleAxis((1 - part) * angle, about);
    return QuaternionD::AngleAxis(part * angle, about);
}

// --- Animations

void ObjectViewer::AnimatedRotation(const QuaternionD& rotation, double time) {
    // Rotation() is userRotation * baseRotation, so this target makes the whole view end at the
    // given rotation.
    animatedRotation_.StartAnimation(rotation * baseRotation.Inverse(), userRotation, Curve::NonLinear,
                                     static_cast<float>(time));
}

void ObjectViewer::AnimatedZoom(double tan, double time, std::function<void()> onFinish) {
    // The limits widen for good to hold the new factor; otherwise the easing would pull the zoom
    // back after the animation.
    maxUserTan = std::max(maxUserTan, tan);
    minUserTan = std::min(minUserTan, tan);
    targetTan_ = tan;
    animatedZoom_.OnFinish.Assign(std::move(onFinish));
    animatedZoom_.StartAnimation(tan, userTan_, Curve::NonLinear, static_cast<float>(time));
}

void ObjectViewer::AnimatedRotationAndZoom(const QuaternionD& rotation, double tan, double time,
                                           std::function<void()> onFinish) {
    AnimatedRotation(rotation, time);
    AnimatedZoom(tan, time, std::move(onFinish));
}

void ObjectViewer::AnimatedReset(bool withRotation, std::function<void()> onFinish) {
    ForgetMotion();
    double time = CalcTime(1);
    if (withRotation) {
        // Both animations get the longer of the two times, so that they end together.
        time = std::max(time, CalcTime(baseRotation));
        AnimatedRotation(baseRotation, time);
    }
    AnimatedZoom(1, time, std::move(onFinish));
}

void ObjectViewer::StopAnimation() {
    animatedRotation_.StopAnimation();
    animatedZoom_.StopAnimation();
    ForgetMotion();
    // Otherwise UpdateZoom would go on towards the old target.
    targetTan_ = userTan_;
}

double ObjectViewer::CalcTime(double tan) const {
    // One of the two terms is the way to go as a part of the way to the limit, the other is not
    // positive. With an upper limit of 2.5, from 2.5 to 1 takes 1 second and from 1.375 to 1 half
    // a second. The 0.5 keeps the divisor from reaching zero.
    return std::sqrt(std::max((userTan_ - tan) / std::max(0.5, maxUserTan - tan),
                              (tan - userTan_) / std::max(0.5, tan - minUserTan)));
}

double ObjectViewer::CalcTime(const QuaternionD& rotation) const {
    // Half a turn takes a second, 45 degrees half a second.
    return std::sqrt(QuaternionD::Angle(rotation, Rotation()) / kPi);
}

double ObjectViewer::CalcTime(const QuaternionD& rotation, double tan) const {
    return std::max(CalcTime(rotation), CalcTime(tan));
}

// --- Picking and limits

std::optional<Vector3D> ObjectViewer::ScreenToVertex(Vector2 pos) const {
    // Scale 1 and not mouseCoef_: what counts is what really lies under this place.
    const Hit hit = HitTestOnSphere(pos, 1);
    if (!hit.onSphere) return std::nullopt;
    return Rotation() * (hit.point - Centre());
}

double ObjectViewer::ClampedTan(double tan, double min, double max) {
    const double limit = MathEx::Clamp(tan, min, max);
    if (limit == tan) return tan;
    const double excess = tan / limit - 1;
    // With limits 0.25 and 2.5 a wish of 5 is an excess of 1 and gives 2.5 * 1.5 = 3.75; a wish of
    // 0.125 gives 0.167.
    return MathEx::Clamp(limit * (1 + excess / (std::abs(excess) + 1)), min / 2, 2 * max);
}

double ObjectViewer::MaxGoodTan(double tan, double baseFov) {
    // The factor at which the field reaches MaxFov: 2.41 for a baseFov of 45, so the result lies
    // between 1 and 4.83.
    const double widest = std::tan(MaxFov / 2 * MathEx::Deg2Rad) / std::tan(baseFov / 2 * MathEx::Deg2Rad);
    return MathEx::Clamp(tan, 1, 2 * widest);
}

}  // namespace Tovu::Quenvar
