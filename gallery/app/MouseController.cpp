/*
 * Turns each frame's input into gesture events, sorted by the number of fingers. Update hands one
 * finger, two fingers or the stick to a follower of its own. The finger followers keep their last
 * two samples and report the step between them, and all share the gesture's start and its farthest
 * distance. Finish raises the closing events and clears the counts once the fingers or the stick
 * are let go. Three or more fingers raise no event.
 */
#include "gallery/app/MouseController.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar {

using Engine::Global;
using Engine::Touch;
using Engine::TouchPhase;
using Engine::Vector2;

namespace {

constexpr float kStickStep = 50;  // pixels a frame
constexpr float kSamePlace = 1e-5f;

bool IsZero(Vector2 way) {
    return Length(way) < kSamePlace;
}

}  // namespace

void MouseController::Update() {
    const auto& input = Global<Engine::Input>();
    const std::vector<Touch>& touches = input.Touches();
    // The stick is asked only when no finger, button or key is in use, and moving it does not
    // renew the activity time.
    if (!touches.empty() || input.IsButtonHeld(0) || input.IsButtonHeld(1) || input.IsAnyKey()) {
        lastActivityTime_ = Global<Engine::Clock>().RealTime();
    } else if (FollowStick(input.Stick())) {
        return;
    }
    if (touches.empty()) return Finish();
    if (touches.size() == 1) return FollowOne(input);
    if (touches.size() == 2) FollowTwo(touches[0], touches[1]);
}

bool MouseController::FollowStick(Vector2 stick) {
    if (IsZero(stick)) {
        if (!std::exchange(stickIsHeld_, false)) return false;
        Finish();
        return true;
    }
    // Only the first frame of a push begins a gesture. The position stays zero throughout; a push
    // of (0.6, 0.8) moves by (30, 40), a distance of 50, in each frame.
    if (!std::exchange(stickIsHeld_, true)) Begin({});
    const Vector2 delta = stick * kStickStep;
    Move({}, delta, Length(delta));
    return true;
}

void MouseController::FollowTwo(const Touch& first, const Touch& second) {
    single_.count = 0;
    clickEnabled_ = false;
    const Pair pos{first.position, second.position};
    pairs_.Add(pos);
    // Two fingers landing in the same frame begin a gesture midway between them; a second finger
    // joining a first continues the gesture already begun.
    if (pairs_.count == 1 && previousTouchCount_ == 0) Begin((pos[0] + pos[1]) / 2.0f);
    previousTouchCount_ = 2;

    Pair delta{first.delta, second.delta};
    if (pairs_.count == 2) delta = {pos[0] - pairs_.samples[0][0], pos[1] - pairs_.samples[0][1]};
    if (IsZero(delta[0]) && IsZero(delta[1])) return;
    const auto any = [&](TouchPhase phase) { return first.phase == phase || second.phase == phase; };
    const float time = std::max(first.deltaTime, second.deltaTime);
    if (any(TouchPhase::Moved)) OnMove2Event(pos, delta);
    // The test for time keeps the division valid. A step of 10 pixels in 0.02 seconds gives a
    // speed of 500.
    if (any(TouchPhase::Ended) && time > 0) OnSlide2Event(pos, Pair{delta[0] / time, delta[1] / time});
}

void MouseController::FollowOne(const Engine::Input& input) {
    pairs_.count = 0;
    const Vector2 pos = input.Pointer();
    single_.Add(pos);
    if (single_.count == 1) {
        if (previousTouchCount_ != 0) return;  // one of two fingers stays: no new gesture, and no click
        Begin(pos);
        previousTouchCount_ = 1;
        clickEnabled_ = true;
        return;
    }
    const Vector2 delta = pos - single_.samples[0];
    if (IsZero(delta)) return;
    if (input.IsButtonHeld(0)) {
        Move(pos, delta, std::max(Length(pos - beginPos_), Length(delta)));
    } else {
        OnMoveRightEvent(pos, delta);
    }
    previousTouchCount_ = 1;
}

void MouseController::Begin(Vector2 pos) {
    beginPos_ = pos;
    maxMoveDistance_ = 0;
    OnBeginEvent(pos);
}

void MouseController::Move(Vector2 pos, Vector2 delta, float distance) {
    // Keeps the farthest distance, so a finger that went 50 pixels away and came back still
    // reports 50.
    maxMoveDistance_ = std::max(maxMoveDistance_, distance);
    OnMoveEvent(pos, delta, maxMoveDistance_);
}

void MouseController::Finish() {
    if (single_.count > 0) {
        const Vector2 newest = single_.Newest();
        const Vector2 delta = single_.count == 2 ? newest - single_.samples[0] : Vector2{};
        if (clickEnabled_ && previousTouchCount_ == 1) {
            const float distance = std::max(Length(newest - beginPos_), Length(delta));
            OnClickEvent(beginPos_, std::max(distance, maxMoveDistance_));
        }
        if (single_.count == 2) OnSlideEvent(newest, delta, Global<Engine::Clock>().FrameTime());
    }
    OnEndEvent();
    previousTouchCount_ = 0;
    // Resetting the counts is enough to forget the samples, as Add then writes from the first
    // place again.
    single_.count = pairs_.count = 0;
}

}  // namespace Tovu::Quenvar
