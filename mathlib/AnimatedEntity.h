#pragma once

#include <algorithm>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/math/Quaternion.h"
#include "engine/math/Vector.h"
#include "mathlib/QuaternionD.h"
#include "mathlib/Vector3D.h"
#include "mathlib/Vector4D.h"

namespace Tovu::MathLib {

// How a movement speeds up and slows down.
enum class Curve { NonLinear, Linear, InOutQuad, InOutCubic, InQuad, OutQuad, InCubic, OutCubic };

// How far a movement has come, from 0 to 1, after the part t of its time.
float ProgressCurveValue(float t, Curve curve);

// Blends for AnimatedEntity: what its value is between x1 and x2, `progress` of the way.
template <class T>
T Interpolate(const T& x1, const T& x2, float progress) {
    return x1 * (1 - progress) + x2 * progress;
}
inline Engine::Vector4 Interpolate(const Engine::Vector4& x1, const Engine::Vector4& x2, float progress) {
    const float rest = 1 - progress;
    return {x1.x * rest + x2.x * progress, x1.y * rest + x2.y * progress, x1.z * rest + x2.z * progress,
            x1.w * rest + x2.w * progress};
}
inline Engine::Quaternion Interpolate(const Engine::Quaternion& x1, const Engine::Quaternion& x2, float progress) {
    return Engine::Slerp(x1, x2, progress);
}
inline QuaternionD Interpolate(const QuaternionD& x1, const QuaternionD& x2, float progress) {
    return QuaternionD::Slerp(x1, x2, progress);
}

// A value on its way. Its owner advances it by the time of each frame:
//
//   AnimatedFloat alpha;
//   alpha.OnFinish.Assign([this] { Hide(); });
//   alpha.StartAnimation(0, 1, Curve::NonLinear, 0.3f);
//   ...
//   if (alpha.Processing()) SetAlpha(alpha.Update(frameTime));
//
// The frame that reaches the target returns it; the next one calls OnFinish, which may start the next animation or
// destroy this one.
template <class T>
class AnimatedEntity : public Engine::Referable {
public:
    Engine::Event<> OnFinish;

    // Replaces a running animation, whose end is not reported. Without a time it ends at once.
    void StartAnimation(T target, T source, Curve curve, float time) {
        target_ = target;
        source_ = source;
        curve_ = curve;
        wholeTime_ = time;
        current_ = source;
        left_ = 1;
        progress_ = 0;
        processing_ = true;
        if (time == 0) {
            Arrive();
            StopAnimation();
        }
    }

    // Other ends or another curve for a running animation: from the next Update on, as far on the new way as it was on
    // the old one.
    void SetTarget(T target) { target_ = target; }
    void SetSource(T source) { source_ = source; }
    void SetCurve(Curve curve) { curve_ = curve; }

    // Leaves the value where it is.
    void StopAnimation() {
        if (!processing_) return;
        processing_ = false;
        OnFinish();
    }

    T Update(float deltaTime) {
        if (left_ == 0) {
            const T target = target_;
            const Engine::Ref<AnimatedEntity> self = this;
            StopAnimation();
            if (!self) return target;
        }
        if (left_ == 0) return current_ = target_;
        if (wholeTime_ > 0) left_ = std::max(0.0f, left_ - deltaTime / wholeTime_);
        if (wholeTime_ > 0 && left_ > 0) {
            progress_ = ProgressCurveValue(1 - left_, curve_);
            current_ = Interpolate(source_, target_, progress_);
        } else {
            Arrive();
        }
        return current_;
    }

    bool Processing() const { return processing_; }
    const T& Current() const { return current_; }
    const T& Target() const { return target_; }
    const T& Source() const { return source_; }
    // From 0 to 1: the way, and the parts of the time.
    float Progress() const { return progress_; }
    float PartElapsed() const { return 1 - left_; }
    float PartLeft() const { return left_; }

private:
    void Arrive() {
        current_ = target_;
        left_ = 0;
        progress_ = 1;
    }

    T target_{};
    T source_{};
    T current_{};
    float left_ = 0;
    float progress_ = 0;
    float wholeTime_ = 1;
    bool processing_ = false;
    Curve curve_ = Curve::NonLinear;
};

using AnimatedFloat = AnimatedEntity<float>;
using AnimatedDouble = AnimatedEntity<double>;
using AnimatedVector2 = AnimatedEntity<Engine::Vector2>;
using AnimatedVector3 = AnimatedEntity<Engine::Vector3>;
using AnimatedVector4 = AnimatedEntity<Engine::Vector4>;
using AnimatedVector3D = AnimatedEntity<Vector3D>;
using AnimatedVector4D = AnimatedEntity<Vector4D>;
using AnimatedQuaternion = AnimatedEntity<Engine::Quaternion>;
using AnimatedQuaternionD = AnimatedEntity<QuaternionD>;

}  // namespace Tovu::MathLib
