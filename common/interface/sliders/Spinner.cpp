/*
 * Shows a strip of a texture that a finger or its own speed scrolls, by moving texture coordinates
 * over a fixed quad. sliderPos_ and sliderSpeed_ are the shared state: OnSlide sets them during a
 * drag, OnUpdate carries them on by physicsType when the spinner is not held, and SetUV shows
 * them, with the speed choosing a blurred strip. Stop and Continue park and restore the speed and
 * position. slowdown_ holds a planned way to a bound, so whatever else places the slider must drop
 * it.
 */
#include "common/interface/sliders/Spinner.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <utility>

#include "common/interface/buttons/Button.h"
#include "common/interface/control/MouseManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "mathlib/MathEx.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
namespace MathEx = MathLib::MathEx;

// Speeds in positions per second.
constexpr double kMaxSpeed = 1000;
constexpr double kMinSpeed = 100;  // below it the brake lets go
// WalkToStep leaves exactly this speed: too small for InertionTarget to add any way, yet its sign
// still tells the direction.
constexpr double kZeroSpeed = 1.0 / 256;
// Positions per second squared: in a second, 700 falls to 100.
constexpr double kBraking = 600;

constexpr double kHistory = 0.3;         // seconds of a drag that say how fast it is
constexpr double kStepHesitation = 0.1;  // seconds without a step after which a finger counts as resting
constexpr float kStopSensitivity = 5;
constexpr double kNearStep = 0.1;  // of a step

}  // namespace

void Spinner::OnCreate() {
    SpriteBase::OnCreate();
    if (!stopButton) {
        // The callback has to run before this call returns, since stopButton is used right after
        // it.
        Object().Instantiate(
            [this](Engine::SceneObject& object) {
                auto& button = object.Add<Button>();
                button.anchor = {Anchor::BothSides, Anchor::BothSides};
                button.SetMouseControl(true);
                object.SetLocalPosition({0, 0, -0.1f});
                stopButton = &button;
            },
            "StopSpinnerButton");
    }
    stopButton->SetMoveSensitivity(kStopSensitivity);
    SetMoveSensitivity(kStopSensitivity);
    const Engine::Ref<Spinner> self = this;
    stopButton->OnButtonDown.Assign([self](Button&) {
        if (self) self->Stop();
    });
    stopButton->OnButtonClick.Assign([self](Button&) {
        if (!self) return;
        // The press has stopped it already; this catches movement since then, and IgnoreSlide
        // keeps the next slide from shifting it.
        self->Stop();
        self->IgnoreSlide();
    });
}

void Spinner::SetSliderPos(double pos) {
    sliderPos_ = pos;
    // A planned way started from the old position and would pull the slider back to it.
    slowdown_.reset();
    SetUV();
}

double Spinner::Clamped(double pos) const {
    // Unlike std::clamp this is defined even if the bounds are the wrong way round; the maximum
    // then wins.
    return std::min(std::max(pos, minimalPos), maximalPos);
}

// --- Stopping

double Spinner::InertionTarget() const {
    double target = sliderPos_;
    if (physicsType == PhysicsType::Slowdown && std::abs(sliderSpeed_) > kZeroSpeed) {
        // The braking distance, with the sign of the speed: 600 positions per second need 600 *
        // 600 / 1200 = 300 positions.
        target = Clamped(target + sliderSpeed_ * std::abs(sliderSpeed_) / (2 * kBraking));
    }
    if (discretization == 0) return target;
    const double steps = target / discretization;
    const double below = std::floor(steps);
    // Within a tenth of a step the nearer one wins, otherwise the direction decides, and at rest
    // it goes down. With steps of 10, 42 goes to 50 when moving up and to 40 otherwise, 49.5 to 50
    // and 40.5 to 40 in any case.
    const bool goesUp = steps - below >= kNearStep && (below + 1 - steps < kNearStep || sliderSpeed_ > 0);
    target = (goesUp ? below + 1 : below) * discretization;
    // The last step within the bounds, where they lie between two.
    if (target > maximalPos) return target - discretization;
    return target < minimalPos ? target + discretization : target;
}

void Spinner::Stop() {
    // What stands already was as fast as it was: taps stop it more than once.
    if (sliderSpeed_ != 0) speedBeforeStop_ = std::exchange(sliderSpeed_, 0);
    posBeforeStop_ = sliderPos_;
    // The speed is 0 by now, so no braking distance is added and the position only goes to a step.
    SetSliderPos(InertionTarget());
    OnStopped(*this, sliderPos_, 0);
}

void Spinner::Continue() {
    // Set before the position, because SetSliderPos redraws and the blur depends on the speed.
    // After a rest that it reached by itself this is 0, and nothing starts.
    sliderSpeed_ = speedBeforeStop_;
    SetSliderPos(posBeforeStop_);
    OnContinued(*this, sliderPos_, 0);
}

void Spinner::IgnoreSlide() {
    ignoresMove_ = true;
    // Zero makes the next OnSlide set the speed to 0, whatever the earlier moves add up to.
    lastSlideTime_ = 0;
}

// --- Under a finger

void Spinner::OnMove(Vector2 pos, Vector2 deltaPos) {
    OnSlide(pos, deltaPos, Global<Engine::Clock>().FrameTime());
}

void Spinner::OnSlide(Vector2, Vector2 deltaPos, float deltaTime) {
    const double now = Global<Engine::Clock>().RunningTime();
    const float travel = IsVertical() ? deltaPos.y : deltaPos.x;
    double step = 0;
    if (!std::exchange(ignoresMove_, false)) {
        const double previous = sliderPos_;
        // A finger going up raises the position, one going right lowers it. Pixels become points
        // here.
        sliderPos_ = DraggedBy((IsVertical() ? travel : -travel) / PixelScale());
        // What is left after the bounds, so pushing against one gives no step.
        step = sliderPos_ - previous;
        moves_.push_back({now, travel});
    }
    if (std::abs(RecentTravel(now)) < ClickLimit() || lastSlideTime_ == 0) {
        // Travel is summed with its sign, so a trembling finger or a tap does not throw the
        // spinner.
        sliderSpeed_ = 0;
    } else if (deltaTime != 0 && step != 0) {
        sliderSpeed_ = std::clamp(step / deltaTime, -kMaxSpeed, kMaxSpeed);
    } else if (now - lastSlideTime_ > kStepHesitation) {
        sliderSpeed_ = 0;
    }
    lastSlideTime_ = now;
    // The finger has moved the start of any planned way; SwingIn makes a new one after the
    // release.
    slowdown_.reset();
    SetUV();
    OnSlided(*this, sliderPos_, step);
}

double Spinner::DraggedBy(double step) const {
    if (physicsType != PhysicsType::BorderSlowdown) return Clamped(sliderPos_ + step);
    // Beyond a bound it gives way less and less, and not at all from half its length on.
    const double length = IsVertical() ? Size(true).y : Size(true).x;
    const double beyond = std::abs(sliderPos_ - Clamped(sliderPos_));
    // With a length of 200 and 50 beyond, the factor is 0.5 - 0.25, so a step of 8 moves it by 2.
    // The step that first crosses the bound still counts in full.
    if (beyond > 0) step *= std::max(0.0, 0.5 - (length == 0 ? 0 : beyond / length));
    return sliderPos_ + step;
}

float Spinner::RecentTravel(double now) {
    while (!moves_.empty() && now - moves_.front().time > kHistory) moves_.pop_front();
    float sum = 0;
    for (const Move& move : moves_) sum += move.delta;
    return sum;
}

// --- By itself

void Spinner::OnUpdate() {
    if (!Global<MouseManager>().IsHeld(*this)) {
        const double previousPos = sliderPos_;
        const double previousSpeed = sliderSpeed_;
        const double time = Global<Engine::Clock>().FrameTime();
        switch (physicsType) {
            case PhysicsType::NoInertia:
                sliderSpeed_ = 0;
                break;
            case PhysicsType::InfiniteInertia: {
                const double next = sliderPos_ + sliderSpeed_ * time;
                sliderPos_ = Clamped(next);
                // A difference means that a bound cut the way short, and the motion ends there.
                if (sliderPos_ != next) sliderSpeed_ = 0;
                break;
            }
            case PhysicsType::Slowdown:
                if (std::abs(sliderSpeed_) > kMinSpeed) {
                    Brake(time);
                } else if (discretization != 0) {
                    WalkToStep(time);
                } else {
                    sliderSpeed_ = 0;
                }
                break;
            case PhysicsType::BorderSlowdown:
                SwingIn(time);
                break;
        }
        if (sliderSpeed_ == 0 && previousSpeed != 0) speedBeforeStop_ = 0;  // it has come to rest by itself
        // A change of speed alone redraws too, since it can change the blur.
        if (sliderPos_ != previousPos || sliderSpeed_ != previousSpeed) SetUV();
        if (sliderPos_ != previousPos) OnUpdated(*this, sliderPos_, sliderPos_ - previousPos);
    }
    // Kept up to date while held as well; Stop sets it again before going to a step.
    posBeforeStop_ = sliderPos_;
}

void Spinner::Brake(double time) {
    // Stops at 0 rather than turning round. From 400, a tenth of a second leaves 340 and moves it
    // by the mean speed, 37 positions.
    const double speed = std::copysign(std::max(0.0, std::abs(sliderSpeed_) - kBraking * time), sliderSpeed_);
    sliderPos_ = Clamped(sliderPos_ + (sliderSpeed_ + speed) / 2 * time);
    sliderSpeed_ = speed;
}

void Spinner::WalkToStep(double time) {
    // Asked anew each frame. The first time, the remaining speed still adds its braking distance,
    // up to 8.3 positions at 100; later only the direction counts.
    const double target = InertionTarget();
    const double way = target - sliderPos_;
    // A tenth of the way, at most 100 positions per second but at least half a position, so it
    // arrives. In a frame of 0.02 seconds, 30 left gives 2, 10 left gives 1 and 4 left gives 0.5.
    const double step = std::max(0.5, std::min(time * 100, std::abs(way) / 10));
    if (std::abs(way) <= step) {
        sliderPos_ = target;
        sliderSpeed_ = 0;
    } else {
        sliderPos_ = Clamped(sliderPos_ + std::copysign(step, way));
        sliderSpeed_ = std::copysign(kZeroSpeed, way);  // it remembers the direction
    }
}

void Spinner::SwingIn(double time) {
    const double now = Global<Engine::Clock>().RunningTime();
    if (!slowdown_) {
        const double below = minimalPos - sliderPos_;  // positive beyond the bound
        const double above = sliderPos_ - maximalPos;
        const bool isInside = below <= 0 && above <= 0;
        // Beyond a bound it goes on even without speed, as it has to come back.
        if (std::abs(sliderSpeed_) < kZeroSpeed && isInside) {
            sliderSpeed_ = 0;
            return;
        }
        const bool isCaughtBelow = below > 0 || (below > -borderCatchRange && sliderSpeed_ < 0);
        const bool isCaughtAbove = above > 0 || (above > -borderCatchRange && sliderSpeed_ > 0);
        if (!isCaughtBelow && !isCaughtAbove) {
            // Between the bounds nothing brakes it; it keeps its speed until one catches it.
            sliderPos_ += sliderSpeed_ * time;
            return;
        }
        const bool goesBelow = isCaughtBelow && (!isCaughtAbove || std::abs(below) < std::abs(above));
        const double target = goesBelow ? minimalPos : maximalPos;
        // Twice the time the present speed would need: 10 positions at 50 per second take 0.4
        // seconds. Inside, only a moving slider is caught, so the speed is not 0 here.
        const double duration = isInside ? std::abs((target - sliderPos_) / sliderSpeed_ * 2) : borderReturnTime;
        // Begun one frame back, so this frame already moves along it.
        slowdown_.emplace(now - time, duration, sliderSpeed_, sliderPos_, target);
    }
    const Slowdown& way = *slowdown_;
    const double part = way.wholeTime > 0 ? (now - way.fromTime) / way.wholeTime : 1;
    // A frame without time changes nothing and spares the division below.
    if (part < 1 && time > 0) {
        const double next = way.target + MathEx::RemapCubic01(static_cast<float>(part), way.a, way.b, 0, 0);
        // Taken from the real movement, for the blur; the planned way keeps its own starting
        // speed.
        sliderSpeed_ = (next - sliderPos_) / time;
        sliderPos_ = next;
    } else if (part >= 1) {
        sliderPos_ = way.target;
        sliderSpeed_ = 0;
        slowdown_.reset();
    }
}

// --- The picture

void Spinner::UpdateMesh() {
    const auto material = ActualMaterial();
    if (!material) return;
    const Vector2 texture = ScaledUVSize();
    if (!material->MainTexture()) {
        Engine::Log::Error("spinner:" + Name() + " no _MainTex_ texture");
        return;
    }
    if (texture.x == 0 || texture.y == 0) {
        Engine::Log::Error("spinner:" + Name() + " zero size texture");
        return;
    }
    const Vector2 low = insetMin * PixelScale() - size_ / 2;
    const Vector2 high = size_ / 2 - insetMax * PixelScale();
    // Lower left, lower right, upper left, upper right: SetUV must list its corners in the same
    // order.
    const std::array<Engine::Vector3, 4> corners{
        {{low.x, low.y, 0}, {high.x, low.y, 0}, {low.x, high.y, 0}, {high.x, high.y, 0}}};
    constexpr std::array<std::uint32_t, 6> kTriangles{0, 2, 1, 3, 1, 2};
    Engine::Mesh& mesh = Renderer().GetMesh();
    mesh.SetPositions(corners);
    mesh.SetTriangles(kTriangles);
    SetUV();
}

void Spinner::SetUV() {
    Engine::Mesh& mesh = Renderer().GetMesh();
    // Nothing to show before UpdateMesh has built the quad; it calls this again at its end.
    if (mesh.IsEmpty()) return;

    // The faster, the more blurred.
    constexpr std::array<double, 4> kSpeeds{-400, -100, 100, 400};
    // Indexed by how many of the speeds are not above the present one: 0 gives 2 and level 0, 150
    // gives 3 and level 1, -500 gives 0 and level 4.
    constexpr std::array<int, 5> kLevels{4, 3, 0, 1, 2};
    const auto range = std::ranges::upper_bound(kSpeeds, sliderSpeed_) - kSpeeds.begin();
    const auto blur =
        static_cast<float>(std::min(kLevels[static_cast<std::size_t>(range)], std::max(0, uv_blur_levels)));
    // The remainder is taken in double and narrowed afterwards, so a far position does not lose
    // precision.
    const auto turn = static_cast<float>(MathEx::Remainder(sliderPos_, repeat_pos));

    const Vector2 texture = ScaledUVSize() / UvScale();
    const auto corners = [&](const Engine::Rect& part) {
        const float left = part.x / texture.x;
        const float right = part.Right() / texture.x;
        // The rectangles count from the top of the texture, coordinates from its bottom.
        const float top = 1 - part.y / texture.y;
        const float bottom = 1 - part.Top() / texture.y;
        return std::array<Vector2, 4>{{{left, bottom}, {right, bottom}, {left, top}, {right, top}}};
    };
    // Blurred strips lie side by side before the sharp one, to its left for a vertical spinner and
    // above it for a horizontal one.
    mesh.SetUv(corners(IsVertical() ? Engine::Rect{uv_left - blur * uv_width, uv_top + turn, uv_width, uv_height}
                                    : Engine::Rect{uv_left + turn, uv_top - blur * uv_height, uv_width, uv_height}));
    // The background does not turn with the position.
    mesh.SetUv2(corners(back_uv));
}

}  // namespace Tovu::Interface
