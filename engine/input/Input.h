#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/math/Vector.h"

namespace Engine {

enum class TouchPhase { Began, Moved, Stationary, Ended };

struct Touch {
    int id = 0;
    Vector2 position;  // screen pixels from the bottom left, like all positions here
    Vector2 delta;
    float deltaTime = 0;
    TouchPhase phase = TouchPhase::Began;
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
    // --- The present frame

    const std::vector<Touch>& Touches() const { return touches_; }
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
    // Shift, which extends a selection.
    bool IsShiftHeld() const { return shiftIsHeld_; }
    // The characters typed since the last frame.
    std::string Typed() const;
    // The keys pressed and the characters typed since the last frame, in their order.
    struct Stroke {
        std::optional<Key> key;
        std::string text;      // without a key
        bool isDraft = false;  // an input method still works on the text, which takes the place of the last draft
    };
    const std::vector<Stroke>& Strokes() const { return strokes_; }

    // The stick of a game controller, from -1 to 1; right and up are positive.
    Vector2 Stick() const { return stick_; }

    // From now on the application sees nothing of this touch: it belongs to something above it.
    void TakeAway(int id);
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
    void MovePointer(Vector2 position) { nextPointer_ = position; }
    void SetRightButton(bool held) { nextRightIsHeld_ = held; }
    void TurnWheel(float notches) { nextWheel_ += notches; }
    void SetStick(Vector2 stick) { stick_ = stick; }
    void PressKey(Key key) { nextStrokes_.push_back({key, {}}); }
    void ReleaseKey(Key key) { nextReleased_.push_back(key); }
    void SetShift(bool held) { shiftIsHeld_ = held; }
    void Type(const std::string& text) { nextStrokes_.push_back({{}, text}); }
    void TypeDraft(const std::string& text) { nextStrokes_.push_back({{}, text, true}); }

    // Makes what came since the last call the present frame.
    void NextFrame(float frameTime);

private:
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
    bool rightIsHeld_ = false;
    float wheel_ = 0;
    Vector2 stick_;
    std::vector<Key> held_;
    std::vector<Stroke> strokes_;
    std::vector<Key> released_;
    bool shiftIsHeld_ = false;

    Vector2 nextPointer_;
    bool nextRightIsHeld_ = false;
    float nextWheel_ = 0;
    std::vector<Stroke> nextStrokes_;
    std::vector<Key> nextReleased_;
};

}  // namespace Engine
