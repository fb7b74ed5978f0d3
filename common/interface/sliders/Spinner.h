#pragma once

#include <deque>
#include <limits>
#include <optional>

#include "common/interface/Interface.h"
#include "common/interface/display/SpriteBase.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// A reel: a window onto a strip that repeats, like the drum of a picker wheel. One drags and flings it; a touch stops
// it. Positions count in points of drag, each of which moves the strip by one texel of scale 1.
//
// The sprite's part of the texture is the window at position 0. A reel can be dragged when SetMouseControl(true) was
// called.
class Spinner : public SpriteBase {
public:
    enum class PhysicsType {
        InfiniteInertia,  // runs on until it meets a bound
        Slowdown,         // is braked evenly, then walks to the next step
        NoInertia,
        BorderSlowdown  // runs on and swings in at the bounds, which a finger can overstretch
    };
    enum class SliderType { Vertical, Horizontal };

    // All tell the position and by how much it changed.
    using SpinnerEvent = Engine::Event<Spinner&, double, double>;
    SpinnerEvent OnSlided;     // by a finger
    SpinnerEvent OnUpdated;    // by itself
    SpinnerEvent OnStopped;    // by Stop
    SpinnerEvent OnContinued;  // by Continue

    Engine::Ref<Button> stopButton;  // covers the reel; made when nobody set it
    PhysicsType physicsType = PhysicsType::Slowdown;
    SliderType sliderType = SliderType::Vertical;
    double minimalPos = -std::numeric_limits<double>::infinity();
    double maximalPos = std::numeric_limits<double>::infinity();
    double discretization = 0;  // the step on which it comes to rest; 0 for none
    double borderCatchRange = 80;
    float borderReturnTime = 0.2f;
    float repeat_pos = 80;  // after which the strip repeats
    // Copies of the strip that are blurred by motion, for two speeds in each direction. They lie to the left of the
    // sharp one, for a horizontal reel above it.
    int uv_blur_levels = 0;
    // What the second texture coordinates show; it does not move.
    Engine::Rect back_uv{0, 0, 48, 640};
    // From the control's edges to the picture.
    Vector2 insetMin;
    Vector2 insetMax;

    double SliderPos() const { return sliderPos_; }
    void SetSliderPos(double pos);
    double SliderSpeed() const { return sliderSpeed_; }
    // Where it would come to rest.
    double InertionTarget() const;

    void Stop();
    // Goes on as fast as it was before it was stopped.
    void Continue();
    // The next step of a drag counts for nothing.
    void IgnoreSlide();

    void OnCreate() override;
    void OnUpdate() override;
    void OnMove(Vector2 pos, Vector2 deltaPos) override;
    void OnSlide(Vector2 pos, Vector2 deltaPos, float deltaTime) override;
    bool IsScrollable() const override { return true; }
    bool HasVerticalRespond() const override { return IsVertical(); }
    bool HasHorizontalRespond() const override { return !IsVertical(); }
    void UpdateMesh() override;

private:
    // A way that begins at a speed and ends at rest: a cubic curve, by its control points before the target.
    struct Slowdown {
        double fromTime;
        double wholeTime;
        double target;
        float a;
        float b;
        Slowdown(double fromTime, double wholeTime, double fromSpeed, double source, double target)
            : fromTime(fromTime),
              wholeTime(wholeTime),
              target(target),
              a(static_cast<float>(source - target)),
              b(static_cast<float>(source - target + wholeTime * fromSpeed / 3)) {}
    };
    struct Move {
        double time;
        float delta;
    };

    bool IsVertical() const { return sliderType == SliderType::Vertical; }
    double Clamped(double pos) const;
    double DraggedBy(double step) const;
    float RecentTravel(double now);
    void Brake(double time);
    void WalkToStep(double time);
    void SwingIn(double time);
    void SetUV();

    double sliderPos_ = 0;
    double sliderSpeed_ = 0;
    double speedBeforeStop_ = 0;
    double posBeforeStop_ = 0;
    std::optional<Slowdown> slowdown_;

    std::deque<Move> moves_;
    double lastSlideTime_ = 0;  // 0 for a slide to ignore
    bool ignoresMove_ = false;
};

}  // namespace Tovu::Interface
