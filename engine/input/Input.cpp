/*
 * Gathers touches, keys, wheel and pointer as they are reported and hands them out frame by frame.
 * Events change only fingers_ and the members that begin with next; NextFrame turns these into the
 * state that the queries read, so the answers hold still within a frame. TakeAway and TakeAll then
 * withhold parts of that state from whoever asks later in the frame.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <utility>

namespace Engine {

int Input::PressCount(Key key) const {
    return static_cast<int>(std::ranges::count(strokes_, key, &Stroke::key));
}

std::string Input::Typed() const {
    std::string typed;
    for (const Stroke& stroke : strokes_) typed += stroke.isDraft ? "" : stroke.text;
    return typed;
}

bool Input::WasReleased(Key key) const {
    return std::ranges::count(released_, key) > 0;
}

// Skips released fingers, so the same id can be pressed again while its earlier touch still waits
// to be reported to its end.
Input::Finger* Input::Find(int id) {
    for (Finger& finger : fingers_) {
        if (finger.touch.id == id && !finger.isReleased) return &finger;
    }
    return nullptr;
}

void Input::PressTouch(int id, Vector2 position) {
    if (!Find(id)) fingers_.push_back({{.id = id, .position = position}, position});
}

void Input::MoveTouch(int id, Vector2 position) {
    if (Finger* finger = Find(id)) finger->next = position;
}

void Input::ReleaseTouch(int id) {
    if (Finger* finger = Find(id)) finger->isReleased = true;
}

void Input::LoseTouches() {
    // Released fingers stay, so a finished tap is still reported. The flag is kept for the next
    // frame and is set only if a finger was really dropped.
    nextHasLostTouches_ |= std::erase_if(fingers_, [](const Finger& finger) { return !finger.isReleased; }) > 0;
}

bool Input::IsSecondTap(Vector2 position, float nearby) const {
    return sinceTap_ < kDoubleTap && Length(position - tap_) < nearby;
}

void Input::TakeAway(int id) {
    // Only fingers that have been reported are marked; a new press with the same id that still
    // waits is left to the application.
    for (Finger& finger : fingers_) finger.isTakenAway |= finger.touch.id == id && finger.isReported;
    // partition moves the touches with this id to the end and returns just that part, which is
    // copied before it is erased.
    const auto taken = std::ranges::partition(touches_, [id](const Touch& touch) { return touch.id != id; });
    takenTouches_.insert(takenTouches_.end(), taken.begin(), taken.end());
    touches_.erase(taken.begin(), taken.end());
    touchIsDown_ = std::ranges::any_of(touches_, [](const Touch& t) { return t.phase != TouchPhase::Ended; });
}

void Input::TakeAll() {
    while (!touches_.empty()) TakeAway(touches_.front().id);
    rightIsHeld_ = false;
    wheel_ = 0;
    strokes_.clear();
    released_.clear();
}

void Input::NextFrame(float frameTime) {
    // An ended finger is removed one frame later, so its Ended phase can be seen for a whole
    // frame.
    std::erase_if(fingers_, [](const Finger& f) { return f.isReported && f.touch.phase == TouchPhase::Ended; });
    hasLostTouches_ = std::exchange(nextHasLostTouches_, false);
    touches_.clear();
    takenTouches_.clear();
    touchIsDown_ = false;
    sinceTap_ += frameTime;
    for (Finger& finger : fingers_) {
        Touch& touch = finger.touch;
        // A second tap of the same finger waits until the first one has ended.
        if (std::ranges::count(touches_, touch.id, &Touch::id) +
                std::ranges::count(takenTouches_, touch.id, &Touch::id) >
            0) {
            continue;
        }
        // However long the frame was, a finger begins where it came down, and has gone all its way before it ends. Only
        // those that pinch end as they move.
        const bool isAlone =
            std::ranges::all_of(fingers_, [&](const Finger& other) { return other.touch.id == touch.id; });
        const bool endsAtRest = touch.phase == TouchPhase::Began || isAlone;
        // A finger that comes down at 10, moves to 15 and leaves within one long frame is reported
        // as Began at 10, then as Moved by 5, then as Ended with no delta.
        touch.delta = finger.isReported ? finger.next - touch.position : Vector2{};
        if (finger.isReported) touch.position = finger.next;
        touch.deltaTime = frameTime;
        touch.hasLeft = finger.isReleased;
        if (!finger.isReported) {
            touch.phase = TouchPhase::Began;
        } else if (finger.isReleased && (!endsAtRest || touch.delta == Vector2{})) {
            touch.phase = TouchPhase::Ended;
        } else {
            touch.phase = touch.delta == Vector2{} ? TouchPhase::Stationary : TouchPhase::Moved;
        }
        finger.isReported = true;
        if (touch.phase == TouchPhase::Ended) {
            // Touches that were taken away are noted here too, so the first half of a double tap
            // may be one that the application never saw.
            tap_ = touch.position;
            sinceTap_ = 0;
        }
        (finger.isTakenAway ? takenTouches_ : touches_).push_back(touch);
        touchIsDown_ |= !finger.isTakenAway && touch.phase != TouchPhase::Ended;
    }
    if (!touches_.empty()) nextPointer_ = touches_.front().position;
    pointer_ = nextPointer_;
    rightIsHeld_ = nextRightIsHeld_;
    wheel_ = std::exchange(nextWheel_, 0.0f);

    strokes_.swap(nextStrokes_);
    nextStrokes_.clear();
    released_.swap(nextReleased_);
    nextReleased_.clear();
    for (const Stroke& stroke : strokes_) {
        if (stroke.key && std::ranges::count(held_, *stroke.key) == 0) held_.push_back(*stroke.key);
    }
    // Releases come after presses, so a key that went down and up within one frame is counted by
    // PressCount but does not stay held.
    for (const Key key : released_) std::erase(held_, key);
}

}  // namespace Engine
