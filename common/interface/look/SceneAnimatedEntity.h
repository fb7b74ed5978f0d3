#pragma once

#include <functional>
#include <stdexcept>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Component.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Interface {

// An eased value that moves by itself, in routines of a component that owns it:
//
//   SceneAnimatedFloat zoom{1, [this](float value) { SetZoom(value); }, this};
//   zoom.ChangeValue(4, 0.3f, [](bool arrived) { ... });
//
// The callback gets each value; a change on the way goes on from where the value is. The owner's object must be active
// for a change to begin, and a change ends without a word when the object is deactivated.
template <class T>
class SceneAnimatedEntity : public Engine::Referable {
public:
    using UpdateHandler = std::function<void(const T&)>;
    // False when a newer change took over.
    using Completion = std::function<void(bool arrived)>;

    SceneAnimatedEntity(const T& initialValue, UpdateHandler animationUpdate, Engine::Component* owner)
        : animationUpdate_(std::move(animationUpdate)), owner_(owner) {
        if (!owner_) throw std::invalid_argument("owner");
        ChangeValue(initialValue, 0);
    }

    const T& Value() const { return animation_.Current(); }
    void SetValue(const T& value) { ChangeValue(value, 0); }
    const T& Target() const { return target_; }

    void ChangeValue(const T& targetValue, float animationDuration, Completion completion = {}) {
        target_ = targetValue;
        if (owner_) {
            (void)owner_->StartRoutine(
                AnimationRoutine(this, animation_.Current(), target_, animationDuration, std::move(completion)));
        }
    }

private:
    using Self = Engine::Ref<SceneAnimatedEntity>;

    static Engine::Routine AnimationRoutine(Self self, T source, T target, float duration, Completion completion) {
        const int id = ++self->animationId_;
        self->animation_.StartAnimation(target, source, MathLib::Curve::NonLinear, duration);
        T value = source;
        while (self->animation_.Processing()) {
            self->Tell(value);
            co_await Engine::NextFrame{};
            if (!self) co_return;
            if (id != self->animationId_) {
                if (completion) completion(false);
                co_return;
            }
            value = self->animation_.Update(Engine::Global<Engine::Clock>().FrameTime());
        }
        self->Tell(target);
        if (completion) completion(true);
    }

    void Tell(const T& value) const {
        if (animationUpdate_) animationUpdate_(value);
    }

    MathLib::AnimatedEntity<T> animation_;
    int animationId_ = 0;  // of the newest change
    UpdateHandler animationUpdate_;
    Engine::Ref<Engine::Component> owner_;
    T target_{};
};

using SceneAnimatedFloat = SceneAnimatedEntity<float>;
using SceneAnimatedDouble = SceneAnimatedEntity<double>;
using SceneAnimatedVector2 = SceneAnimatedEntity<Engine::Vector2>;
using SceneAnimatedVector3 = SceneAnimatedEntity<Engine::Vector3>;
using SceneAnimatedVector4 = SceneAnimatedEntity<Engine::Vector4>;
using SceneAnimatedVector3D = SceneAnimatedEntity<MathLib::Vector3D>;
using SceneAnimatedVector4D = SceneAnimatedEntity<MathLib::Vector4D>;
using SceneAnimatedQuaternion = SceneAnimatedEntity<Engine::Quaternion>;
using SceneAnimatedQuaternionD = SceneAnimatedEntity<MathLib::QuaternionD>;

}  // namespace Tovu::Interface
