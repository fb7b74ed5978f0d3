#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/math/Vector.h"

namespace Engine {

enum class TouchPhase { Began, Moved, Stationary, Ended };

struct Touch {
    int id = 0;
    Vector2 position;  // screen pixels from the bottom left, like all positions here
    Vector2 delta;
    float deltaTime = 0;
    TouchPhase phase = TouchPhase::Began;
    bool hasLeft = false;  // within the frame, which cuts this step short
};

enum class Key {
    Escape,
    Menu,
    Return,
    Backspace,
    Delete,
    Tab,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    SelectAll,
    Copy,
    Cut,
    Paste,
    Other
};

// What fingers, mouse and keys do in the present frame: Global<Input>().
//
// A finger counts also as the pointer: while one is down, button 0 is held and the pointer is where the first finger
// is. A touch stays in the list for the frame in which it ends, and even the shortest tap lasts two frames.
class Input {
public:
    static constexpr double kDoubleTap = 0.4;  // seconds from one tap to the next

    // --- The present frame

    const std::vector<Touch>& Touches() const { return touches_; }
    // Whether a finger comes down there just after one was lifted nearby: then it means what that one has hit.
    bool IsSecondTap(Vector2 position, float nearby) const;
    // The last finger has hit somebody who wants to know of a second tap as well.
    void ForgetTap() { sinceTap_ = kLongAgo; }
    Vector2 Pointer() const { return pointer_; }
    // 0 is the left one, 1 the right one.
    bool IsButtonHeld(int button) const { return button == 0 ? touchIsDown_ : rightIsHeld_; }
    // Notches, positive away from the person.
    float Wheel() const { return wheel_; }

    // Any key held, or pressed since the last frame.
    bool IsAnyKey() const { return !held_.empty() || !strokes_.empty(); }
    // A key that repeats counts as pressed again.
    int PressCount(Key key) const;
    bool WasReleased(Key key) const;
    // Shift, which extends a selection. Whether it was held with a key, only the stroke knows.
    bool IsShiftHeld() const { return shiftIsHeld_; }
    // The characters typed since the last frame.
    std::string Typed() const;
    // The keys pressed and the characters typed since the last frame, in their order.
    struct Stroke {
        std::optional<Key> key;
        std::string text;      // without a key
        bool isDraft = false;  // an input method still works on the text, which takes the place of the last draft
        bool hasShift = false;
    };
    const std::vector<Stroke>& Strokes() const { return strokes_; }
    // Where the text goes: an input method shows there what it offers.
    const Rect& Caret() const { return caret_; }
    void SetCaret(const Rect& place) { caret_ = place; }

    // The stick of a game controller, from -1 to 1; right and up are positive.
    Vector2 Stick() const { return stick_; }

    // From now on the application sees nothing of this touch: it belongs to something above it.
    void TakeAway(int id);
    // Whether some have just gone to another window. Nobody has let go here: they have not tapped.
    bool HasLostTouches() const { return hasLostTouches_; }
    // All that were taken away, for whoever took them.
    const std::vector<Touch>& TakenTouches() const { return takenTouches_; }
    // The application does not see that this key was released in the present frame.
    void TakeAway(Key key) { std::erase(released_, key); }
    // The whole frame belongs to something above the application.
    void TakeAll();

    // --- For whoever feeds it: the host, a script, a test

    void PressTouch(int id, Vector2 position);
    void MoveTouch(int id, Vector2 position);
    void ReleaseTouch(int id);
    // Another window has those that are down.
    void LoseTouches();
    void MovePointer(Vector2 position) { nextPointer_ = position; }
    void SetRightButton(bool held) { nextRightIsHeld_ = held; }
    void TurnWheel(float notches) { nextWheel_ += notches; }
    void SetStick(Vector2 stick) { stick_ = stick; }
    void PressKey(Key key) { nextStrokes_.push_back({key, {}, false, shiftIsHeld_}); }
    void ReleaseKey(Key key) { nextReleased_.push_back(key); }
    void SetShift(bool held) { shiftIsHeld_ = held; }
    void Type(const std::string& text) { nextStrokes_.push_back({{}, text}); }
    void TypeDraft(const std::string& text) { nextStrokes_.push_back({{}, text, true}); }

    // Makes what came since the last call the present frame.
    void NextFrame(float frameTime);

private:
    static constexpr float kLongAgo = 1e9f;

    struct Finger {
        Touch touch;
        Vector2 next;  // where it is by now
        bool isReported = false;
        bool isReleased = false;
        bool isTakenAway = false;
    };

    Finger* Find(int id);

    std::vector<Finger> fingers_;
    std::vector<Touch> touches_;
    std::vector<Touch> takenTouches_;
    Vector2 pointer_;
    bool touchIsDown_ = false;
    bool hasLostTouches_ = false;
    Vector2 tap_;  // where a finger was lifted last
    float sinceTap_ = kLongAgo;
    bool rightIsHeld_ = false;
    float wheel_ = 0;
    Vector2 stick_;
    std::vector<Key> held_;
    std::vector<Stroke> strokes_;
    std::vector<Key> released_;
    bool shiftIsHeld_ = false;
    Rect caret_;

    bool nextHasLostTouches_ = false;
    Vector2 nextPointer_;
    bool nextRightIsHeld_ = false;
    float nextWheel_ = 0;
    std::vector<Stroke> nextStrokes_;
    std::vector<Key> nextReleased_;
};

}  // namespace Engine
