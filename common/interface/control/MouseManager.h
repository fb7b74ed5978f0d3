#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "common/interface/control/Control.h"
#include "common/interface/control/Fling.h"
#include "common/interface/control/LastTap.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/input/Input.h"

namespace Tovu::Interface {

// Turns fingers, mouse and stick into calls on controls: Global<MouseManager>().
//
// A sequence runs from the first touch to the last release. Begin finds the control under the touch, which gets
// OnBegin. Move gives it each step, by OnMove, until a scrolling or axis-bound parent takes the sequence over because
// the finger has travelled far enough. Release calls OnClick if the finger has stayed near its beginning, OnSlide with
// the speed at which it leaves, and OnEnd. Where a tap may be meant for something else, as a quick second one is, the
// control hears of nothing until the finger drags. Two fingers only move, by OnMove2 and OnSlide2.
//
// The base interface calls Update once a frame, before the layout.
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
    bool MoveByStick();
    void FollowOne(const Engine::Input& input);
    void FollowTwo(const Engine::Touch& a, const Engine::Touch& b);
    void TurnWheel(Vector2 pos, float notches);

    void Begin(Vector2 pos);
    void TakeUp();
    // The last step, and the whole way since the beginning.
    void Move(Vector2 pos, Vector2 step, Vector2 way);
    // This one takes the step, and the sequence as well when the finger has travelled far enough.
    void Drag(const Engine::Ref<Control>& target, Vector2 pos, Vector2 step, float distance);
    void HandOver(const Engine::Ref<Control>& target, Vector2 pos);
    void Release();
    void TapOrFling(Vector2 pos);
    void Slide(Vector2 pos, Vector2 step, float time);
    void EndSequence();
    // Whether the control that has the sequence is a part of this one, which scrolls.
    bool IsInList(const Engine::Ref<Control>& list) const;

    void HitTest(Vector2 pos);
    Control* Pick(Vector2 pos) const;

    std::vector<Control*> controls_;
    Engine::Ref<Control> focus_;

    // The present sequence: who has it, and who may take it over along any way or along an axis.
    Engine::Ref<Control> current_;
    Engine::Ref<Control> scrolled_;
    Engine::Ref<Control> vertical_;
    Engine::Ref<Control> horizontal_;
    bool isTouched_ = false;        // since the last release
    bool isDoubtful_ = false;       // nobody knows of the sequence yet, which may be a second tap
    bool isOfOtherButton_ = false;  // it neither clicks nor slides
    bool clickEnabled_ = true;
    Vector2 beginPos_;
    float maxMoveDistance_ = 0;
    std::optional<Vector2> finger_;  // where the only one is, or the mouse while a button is held
    Fling fling_;

    LastTap lastTap_;
    bool stickIsTilted_ = false;
    double lastActivityTime_ = 0;
    bool active_ = true;
    std::int64_t offFrame_ = -1;  // the last one in which it was off
};

}  // namespace Tovu::Interface
