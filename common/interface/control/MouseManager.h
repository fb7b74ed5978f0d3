#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "common/interface/control/Control.h"
#include "common/interface/control/LastTap.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/input/Input.h"

namespace Tovu::Interface {

// Turns fingers, mouse and stick into calls on controls: Global<MouseManager>().
//
// A sequence runs from the first touch to the last release. The control under its beginning gets it; a scrolling or
// axis-bound parent takes it over when the finger travels far enough. The base interface calls Update once a frame,
// before the layout.
class MouseManager {
public:
    // The place where a sequence began, and the control that was hit or null.
    Engine::Event<Vector2, Control*> MouseBegin;

    void Update();

    bool Active() const { return active_; }
    // Turning it off ends the present sequence without a click. A finger that comes meanwhile can only drag, later.
    void SetActive(bool active);

    Control* CurrentControl() const { return current_.Get(); }
    Control* ScrolledControl() const { return scrolled_.Get(); }
    Control* FocusControl() const { return focus_.Get(); }
    void SetFocus(Control* control);
    // Whether the present sequence belongs to this control or to one below it.
    bool IsHeld(const Control& control) const;

    // How far the only finger is from where it began; (0, 0) without a sequence of one finger.
    Vector2 Track() const;
    // Real time of the last frame with any touch, button or key.
    double LastActivityTime() const { return lastActivityTime_; }

    void Register(Control& control);
    void Unregister(Control& control);
    void UnregisterAll();

    // End the present sequence; the other two only when its control takes drags along that axis.
    void ResetState() { EndSequence(); }
    void ResetHorizontalResponder();
    void ResetVerticalResponder();

private:
    using Pair = std::array<Vector2, 2>;

    // The last two samples, the newer one last.
    template <class T>
    struct History {
        std::array<T, 2> samples{};
        int count = 0;

        void Add(const T& sample) {
            if (count == 2) samples[0] = samples[1];
            count = count < 2 ? count + 1 : 2;
            samples[static_cast<std::size_t>(count - 1)] = sample;
        }
        const T& Latest() const { return samples[count == 2 ? 1 : 0]; }
        const T& Older() const { return samples[0]; }
    };

    bool MoveByStick();
    void FollowOne(const Engine::Input& input);
    void MeasureSwing(const Engine::Input& input, Vector2 delta);
    void FollowTwo(const Engine::Input& input);
    void TurnWheel(Vector2 pos, float notches);

    void Begin(Vector2 pos);
    void TakeUp();
    // The last step, and the whole way since the beginning.
    void Move(Vector2 pos, Vector2 delta, Vector2 way);
    void Slide(Vector2 pos, Vector2 delta, float deltaTime);
    void Release();
    void EndSequence();
    void HandOver(const Engine::Ref<Control>& target, Vector2 pos);
    void HitTest(Vector2 pos);
    Control* Pick(Vector2 pos) const;

    std::vector<Control*> controls_;
    Engine::Ref<Control> current_;
    Engine::Ref<Control> scrolled_;
    Engine::Ref<Control> vertical_;
    Engine::Ref<Control> horizontal_;
    Engine::Ref<Control> focus_;

    History<Vector2> one_;
    Vector2 step_;         // the last one of a whole frame
    float stepTime_ = 0;   // which it took
    Vector2 restPos_;      // near which the finger stays
    double restTime_ = 0;  // since when
    History<Pair> two_;
    Vector2 beginPos_;
    float maxMoveDistance_ = 0;
    bool clickEnabled_ = true;
    bool isDoubtful_ = false;       // nobody knows of the sequence yet, which may be a second tap
    bool isOfOtherButton_ = false;  // the sequence, which then neither clicks nor slides
    int previousTouchCount_ = 0;    // fingers of the sequence that runs, 0 for none
    Vector2 previousDirection_;
    double lastActivityTime_ = 0;
    bool active_ = true;
    std::int64_t offFrame_ = -1;  // the last one in which it was off
    LastTap lastTap_;
};

}  // namespace Tovu::Interface
