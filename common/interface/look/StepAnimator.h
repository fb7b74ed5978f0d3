#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Tovu::Interface {

// A small script of movements that its owner advances once a frame:
//
//   auto change = StepAnimator::Queue(StepAnimator::Lerp(1, 0, 4, setAlpha),
//                                     StepAnimator::Single([&] { button.SetText("Done"); }),
//                                     StepAnimator::Lerp(0, 1, 4, setAlpha));
//   ...
//   change->Update(frameTime);
//   if (change->HasEnded()) change.reset();
class StepAnimator {
public:
    using Pointer = std::unique_ptr<StepAnimator>;

    // One call.
    static Pointer Single(std::function<void()> action);
    // Tells each value on the way from one number to another, at so many units per second.
    static Pointer Lerp(float x0, float x1, float speed, std::function<void(float)> action);
    // One after another; each takes at least one update.
    template <class... Animators>
    static Pointer Queue(Animators... animators) {
        return MakeQueue(List(std::move(animators)...));
    }
    // All at the same time.
    template <class... Animators>
    static Pointer Parallel(Animators... animators) {
        return MakeParallel(List(std::move(animators)...));
    }

    virtual ~StepAnimator() = default;
    virtual bool HasEnded() const = 0;
    void Update(float deltaTime) {
        if (!HasEnded()) UpdateImpl(deltaTime);
    }

protected:
    virtual void UpdateImpl(float deltaTime) = 0;

private:
    template <class... Animators>
    static std::vector<Pointer> List(Animators... animators) {
        std::vector<Pointer> list;
        (list.push_back(std::move(animators)), ...);
        return list;
    }
    static Pointer MakeQueue(std::vector<Pointer> animators);
    static Pointer MakeParallel(std::vector<Pointer> animators);
};

}  // namespace Tovu::Interface
