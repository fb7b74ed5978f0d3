#include "common/interface/control/MouseManager.h"

#include <algorithm>
#include <array>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"
#include "engine/render/ClipArea.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::Input;
using Engine::Length;
using Engine::SceneObject;
using Engine::TouchPhase;

constexpr float kNoMove = 1e-10f;  // squared
constexpr float kStickStep = 50;   // pixels a frame at full tilt
constexpr float kTouchableAlpha = 0.5f;

bool Moved(Vector2 delta) {
    return Dot(delta, delta) >= kNoMove;
}

// Whether one of two objects lies over the other; neither is below the other in the tree. What a control puts in front
// of its own parts stays behind whatever covers the control.
bool Covers(const SceneObject& upper, const SceneObject& lower) {
    const SceneObject* a = &upper;
    while (!lower.IsBelow(*a->Parent())) a = a->Parent();
    const SceneObject* b = &lower;
    while (b->Parent() != a->Parent()) b = b->Parent();
    const float distance = a->LocalPosition().z - b->LocalPosition().z;
    return distance != 0 ? distance < 0 : a->IndexInParent() > b->IndexInParent();
}

}  // namespace

void MouseManager::Register(Control& control) {
    if (std::ranges::count(controls_, &control) == 0) controls_.push_back(&control);
}

void MouseManager::Unregister(Control& control) {
    std::erase(controls_, &control);
    for (auto* role : {&current_, &scrolled_, &vertical_, &horizontal_}) {
        if (*role == &control) *role = nullptr;
    }
    lastTap_.Drop(control);
    if (focus_ == &control) SetFocus(nullptr);
}

void MouseManager::UnregisterAll() {
    controls_.clear();
    current_ = nullptr;
}

void MouseManager::SetActive(bool active) {
    if (active_ && !active) EndSequence();
    active_ = active;
}

Vector2 MouseManager::Track() const {
    return finger_ && Global<Input>().Touches().size() == 1 ? *finger_ - beginPos_ : Vector2{};
}

// --- The frame

void MouseManager::Update() {
    const Input& input = Global<Input>();
    const bool isHeld = input.IsButtonHeld(0) || input.IsButtonHeld(1);
    if (!active_) {
        if (!isHeld) Release();  // the next finger is another one
        offFrame_ = Global<Engine::Clock>().FrameNumber();
        return;
    }
    // What the phone itself puts over the controls, as fields for text, takes its taps before them.
    for (const Engine::Touch& touch : input.TakenTouches()) {
        if (touch.phase == TouchPhase::Ended) lastTap_.Remember(nullptr, touch.position);
    }
    if (lastTap_.IsRecent()) lastTap_.Watch(Pick(lastTap_.Position()));
    if (!input.Touches().empty() || isHeld || input.IsAnyKey()) {
        lastActivityTime_ = Global<Engine::Clock>().RealTime();
    } else if (MoveByStick()) {
        return;
    }
    if (!isHeld) {
        Release();
        if (input.Wheel() != 0) TurnWheel(input.Pointer(), input.Wheel());
    } else if (input.Touches().size() <= 1) {
        FollowOne(input);
    } else {
        finger_.reset();  // the one that stays may be another
        if (input.Touches().size() == 2) FollowTwo(input.Touches()[0], input.Touches()[1]);
    }
}

bool MouseManager::MoveByStick() {
    const Vector2 stick = Global<Input>().Stick();
    const bool wasTilted = std::exchange(stickIsTilted_, Moved(stick));
    if (!stickIsTilted_) {
        if (wasTilted) Release();
        return wasTilted;
    }
    if (!wasTilted) Begin({});
    const Vector2 step = stick * kStickStep;
    Move({}, step, step);
    return true;
}

void MouseManager::FollowOne(const Input& input) {
    const Vector2 pos = input.Pointer();
    const auto previous = std::exchange(finger_, pos);
    if (!previous) {
        beginPos_ = pos;
        fling_.Begin(pos);
        // A finger left over from a gesture of two does not begin anything.
        if (std::exchange(isTouched_, true)) return;
        clickEnabled_ = true;
        isOfOtherButton_ = !input.IsButtonHeld(0);
        Begin(pos);
        return;
    }
    const Vector2 step = pos - *previous;
    fling_.Follow(pos, step, current_.Get());
    if (!Moved(step)) return;
    if (input.IsButtonHeld(0)) {
        Move(pos, step, pos - beginPos_);
    } else if (scrolled_) {
        scrolled_->OnMoveRight(pos, step);
    }
}

void MouseManager::FollowTwo(const Engine::Touch& a, const Engine::Touch& b) {
    clickEnabled_ = false;
    if (!std::exchange(isTouched_, true)) Begin((a.position + b.position) / 2);
    if (isDoubtful_) TakeUp();

    if (a.delta == Vector2{} && b.delta == Vector2{}) return;
    const std::array positions{a.position, b.position};
    const auto any = [&](TouchPhase phase) { return a.phase == phase || b.phase == phase; };
    if (current_ && any(TouchPhase::Moved)) current_->OnMove2(positions, {a.delta, b.delta});
    const float time = a.deltaTime;
    if (current_ && time > 0 && any(TouchPhase::Ended)) current_->OnSlide2(positions, {a.delta / time, b.delta / time});
}

// Without a button held there is no sequence, so the wheel looks for its control itself.
void MouseManager::TurnWheel(Vector2 pos, float notches) {
    HitTest(pos);
    for (Control* above = scrolled_.Get(); above && !above->OnWheel(notches);) above = above->Parent();
    current_ = scrolled_ = vertical_ = horizontal_ = nullptr;
}

// --- A sequence

void MouseManager::Begin(Vector2 pos) {
    beginPos_ = pos;
    maxMoveDistance_ = 0;
    HitTest(pos);
    MouseBegin(pos, current_.Get());
    // Who comes before things are in their places, or taps twice, may mean something else: only a drag is sure.
    const bool isTooEarly = Global<Engine::Clock>().FrameNumber() == offFrame_ + 1;
    isDoubtful_ = isTooEarly || !lastTap_.Allows(current_.Get(), pos);
    if (!isDoubtful_) TakeUp();
}

void MouseManager::TakeUp() {
    isDoubtful_ = false;
    if (current_) lastTap_.Forget();
    if (current_) SetFocus(current_.Get());
    if (current_) current_->OnBegin(beginPos_);
}

void MouseManager::Move(Vector2 pos, Vector2 step, Vector2 way) {
    const float distance = std::max(Length(way), Length(step));
    maxMoveDistance_ = std::max(maxMoveDistance_, distance);
    if (isDoubtful_) {
        if (!current_ || distance < current_->ClickLimit()) return;
        clickEnabled_ = false;
        TakeUp();
    }
    const Engine::Ref<Control>& list = vertical_ ? vertical_ : horizontal_ ? horizontal_ : scrolled_;
    if (IsInList(list) && distance < list->ClickLimit()) return;  // the finger trembles
    // The way so far locks the sequence to an axis. From then on each step counts along it, however slanting.
    const bool isLocked = !scrolled_ && !(vertical_ && horizontal_);
    const float dx = std::abs(way.x);
    const float dy = std::abs(way.y);
    if (vertical_ && (isLocked ? step.y != 0 : dy > dx)) {
        Drag(vertical_, pos, {0, step.y}, distance);
        horizontal_ = scrolled_ = nullptr;
    } else if (horizontal_ && (isLocked ? step.x != 0 : dy < dx)) {
        Drag(horizontal_, pos, {step.x, 0}, distance);
        vertical_ = scrolled_ = nullptr;
    } else if (scrolled_) {
        Drag(scrolled_, pos, step, distance);
    }
}

void MouseManager::Drag(const Engine::Ref<Control>& target, Vector2 pos, Vector2 step, float distance) {
    // A row gives its touch up as soon as the list moves, so that no drag is a tap as well.
    if (IsInList(target)) {
        clickEnabled_ = false;
        HandOver(target, pos);
        if (!target || current_ != target) return;
    }
    target->OnMove(pos, step);
    // The row that was touched may have left its list.
    if (!current_ || distance >= current_->ClickLimit()) HandOver(target, pos);
}

// The old control may take the new one with it, or end the sequence.
void MouseManager::HandOver(const Engine::Ref<Control>& target, Vector2 pos) {
    if (!target || current_ == target) return;
    if (const auto previous = std::exchange(current_, nullptr)) previous->OnEnd();
    current_ = target;
    if (current_) current_->OnBegin(pos);
    if (current_) SetFocus(current_.Get());
}

bool MouseManager::IsInList(const Engine::Ref<Control>& list) const {
    return list && current_ && current_ != list && list->IsScrollable();
}

void MouseManager::Release() {
    if (finger_ && !isOfOtherButton_ && !isDoubtful_) TapOrFling(*finger_);
    EndSequence();
    isOfOtherButton_ = isTouched_ = false;
    finger_.reset();
}

void MouseManager::TapOrFling(Vector2 pos) {
    const float distance = std::max(maxMoveDistance_, Length(pos - beginPos_));  // the other button moves it as well
    const bool isTap = current_ && clickEnabled_ && distance < current_->ClickLimit();
    if (isTap) {
        lastTap_.Remember(current_.Get(), beginPos_);
        current_->OnClick(beginPos_);
    }
    // A finger that trembles as it taps flings nothing.
    if (fling_.IsKnown()) Slide(pos, isTap ? Vector2{} : fling_.Step(), fling_.Time());
}

void MouseManager::Slide(Vector2 pos, Vector2 step, float time) {
    if (clickEnabled_ && IsInList(scrolled_)) return;  // a tap on a row that trembles
    const float dx = std::abs(step.x);
    const float dy = std::abs(step.y);
    if (vertical_ && (current_ == vertical_ || dy > dx)) {
        vertical_->OnSlide(pos, step, time);
        if (current_) HandOver(vertical_, pos);
    } else if (horizontal_ && (current_ == horizontal_ || dy < dx)) {
        horizontal_->OnSlide(pos, step, time);
        if (current_) HandOver(horizontal_, pos);
    } else if (scrolled_) {
        scrolled_->OnSlide(pos, step, time);
        HandOver(scrolled_, pos);
    }
}

void MouseManager::EndSequence() {
    const auto ended = std::exchange(current_, nullptr);
    scrolled_ = vertical_ = horizontal_ = nullptr;
    if (!std::exchange(isDoubtful_, false) && ended) ended->OnEnd();
}

void MouseManager::ResetHorizontalResponder() {
    if (current_ && current_ == horizontal_) EndSequence();
}

void MouseManager::ResetVerticalResponder() {
    if (current_ && current_ == vertical_) EndSequence();
}

void MouseManager::SetFocus(Control* control) {
    if (focus_ == control) return;
    // A touch inside the focused control moves the focus without taking it away.
    const bool staysInside = control && focus_ && control->Object().IsBelow(focus_->Object());
    const Engine::Ref<Control> next = control;
    const Engine::Ref<Control> previous = std::exchange(focus_, next);
    if (previous && !staysInside) previous->OnLoseFocus();
    if (next && focus_ == next) next->OnGetFocus();
}

bool MouseManager::IsHeld(const Control& control) const {
    return current_ && (current_ == &control || current_->Object().IsBelow(control.Object()));
}

// --- What lies under a touch

Control* MouseManager::Pick(Vector2 pos) const {
    std::vector<Control*> hit;
    for (Control* control : controls_) {
        if (control->MouseControl() && control->Object().IsActiveInHierarchy() &&
            control->FinalAlpha() >= kTouchableAlpha && control->HitTest(pos) &&
            Engine::ClipArea::Shows(control->Object(), pos)) {
            hit.push_back(control);
        }
    }
    // Only the innermost ones compete, and the one that is seen wins.
    Control* best = nullptr;
    for (Control* control : hit) {
        const bool hasInner =
            std::ranges::any_of(hit, [&](const Control* other) { return other->Object().IsBelow(control->Object()); });
        if (hasInner) continue;
        if (!best || Covers(control->Object(), best->Object())) best = control;
    }
    return best;
}

void MouseManager::HitTest(Vector2 pos) {
    current_ = scrolled_ = vertical_ = horizontal_ = nullptr;
    Control* hit = Pick(pos);
    if (!hit) return;
    current_ = scrolled_ = hit;

    for (Control* above = hit; above; above = above->Parent()) {
        if (above->IsScrollable() && (above == hit || above->MouseControl())) {
            scrolled_ = above;
            break;
        }
    }
    for (const SceneObject* object = &hit->Object(); object; object = object->Parent()) {
        Control* above = Control::GetComponent(*object);
        if (!above || !above->MouseControl()) continue;
        if (!vertical_ && above->HasVerticalRespond()) vertical_ = above;
        if (!horizontal_ && above->HasHorizontalRespond()) horizontal_ = above;
        // What glides is stopped, whatever the finger meets on it.
        if (above->ScrollMousePriority()) current_ = scrolled_ = above;
    }
}

}  // namespace Tovu::Interface
