#pragma once

#include <functional>
#include <utility>

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Interface {

// Gives some controls the look of a value between 0, "out", and 1, "in".
class Animator : public Engine::Component {
public:
    // Before each run.
    virtual void Init() {}
    virtual void UpdateAppearance(float value) = 0;
};

// Leads an animator from one of two states to the other.
class Animation : public Engine::Component {
public:
    using CompletionHandler = std::function<void()>;

    Engine::Ref<Animator> animator;
    MathLib::Curve animationCurve = MathLib::Curve::NonLinear;
    float animationTime = 1;  // seconds

    bool Process() const { return animated_.Processing(); }
    bool InProcess() const { return Process() && animated_.Target() == 1; }
    bool OutProcess() const { return Process() && animated_.Target() == 0; }

    // Nothing happens while a run goes on, and its completion is never called.
    void StartInAnimation(CompletionHandler completion = {}) { StartAnimation(0, 1, std::move(completion)); }
    void StartOutAnimation(CompletionHandler completion = {}) { StartAnimation(1, 0, std::move(completion)); }
    void StartAnimation(float startVal, float endVal, CompletionHandler completion);
    void StopAnimation(bool onFinishExecute);
    // Shows a state at once.
    void SetAnimationState(float state);

    void OnUpdate() override;

private:
    MathLib::AnimatedFloat animated_;
};

}  // namespace Tovu::Interface
