#pragma once

#include <array>

#include "engine/base/Event.h"
#include "engine/input/Input.h"

namespace Tovu::Quenvar {

// Turns fingers and the stick into gestures, for screens without an interface of their own:
//
//   gestures.OnMoveEvent.Add([](Vector2 pos, Vector2 delta, float distance) { ... });
//   gestures.Update();  // each frame
//
// A gesture ends with its click, if it never had two fingers, then its slide and its end. Whether the finger travelled
// too far for a click is for the listener to say.
class MouseController {
public:
    using Vector2 = Engine::Vector2;
    using Pair = std::array<Vector2, 2>;

    Engine::Event<Vector2> OnBeginEvent;
    Engine::Event<> OnEndEvent;
    Engine::Event<Vector2, float> OnClickEvent;  // where it began, and how far it went
    Engine::Event<Vector2, Vector2, float> OnMoveEvent;
    Engine::Event<Vector2, Vector2> OnMoveRightEvent;
    Engine::Event<const Pair&, const Pair&> OnMove2Event;
    Engine::Event<Vector2, Vector2, float> OnSlideEvent;
    Engine::Event<const Pair&, const Pair&> OnSlide2Event;  // with the speeds, pixels a second
    Engine::Event<float> OnWheelEvent;                      // for a source that has a wheel

    void Update();
    double LastActivityTime() const { return lastActivityTime_; }

private:
    template <class T>
    struct LastTwo {
        std::array<T, 2> samples{};  // the older one first
        int count = 0;

        void Add(const T& sample) {
            if (count == 2) samples[0] = samples[1];
            count = count < 2 ? count + 1 : 2;
            samples[static_cast<std::size_t>(count - 1)] = sample;
        }
        const T& Newest() const { return samples[count == 2 ? 1 : 0]; }
    };

    bool FollowStick(Vector2 stick);
    void FollowOne(const Engine::Input& input);
    void FollowTwo(const Engine::Touch& first, const Engine::Touch& second);
    void Begin(Vector2 pos);
    void Move(Vector2 pos, Vector2 delta, float distance);
    void Finish();

    LastTwo<Vector2> single_;
    LastTwo<Pair> pairs_;
    Vector2 beginPos_;
    float maxMoveDistance_ = 0;
    bool clickEnabled_ = true;
    int previousTouchCount_ = 0;
    bool stickIsHeld_ = false;
    double lastActivityTime_ = 0;
};

}  // namespace Tovu::Quenvar
