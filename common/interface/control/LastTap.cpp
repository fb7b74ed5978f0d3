/*
 * Decides whether a tap that soon follows another still means what it hits. Remember stores the
 * last tap, Watch notes when the control under that place changes, and Allows weighs both times
 * against the clock.
 */
#include "common/interface/control/LastTap.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SystemActions.h"
#include "engine/input/Input.h"

namespace Tovu::Interface {
namespace {

// Seconds.
constexpr double kTimeToSee = 0.3;    // what has come under the finger
constexpr double kImpatience = 1.0;   // how long somebody may go on tapping at one place
constexpr double kTimeToLeave = 0.5;  // until another application covers this one

}  // namespace

LastTap::LastTap()
    : leaving_(Engine::Global<Engine::DeviceServices>().system.Leaving.Subscribe(
          [this] { leavingTime_ = Engine::Global<Engine::Clock>().RealTime(); })) {}

void LastTap::Remember(Control* control, Vector2 pos) {
    control_ = control;
    position_ = pos;
    time_ = Engine::Global<Engine::Clock>().RunningTime();
    under_ = control;
    // What was hit lay there already, so no time to see it is needed until Watch reports another
    // control.
    underTime_ = kLongAgo;
}

void LastTap::Drop(const Control& control) {
    if (control_ == &control && !control.Object().IsActiveInHierarchy()) control_ = nullptr;
}

bool LastTap::IsRecent() const {
    return Engine::Global<Engine::Clock>().RunningTime() < time_ + kImpatience;
}

void LastTap::Watch(Control* under) {
    if (under_ == under) return;
    under_ = under;
    underTime_ = Engine::Global<Engine::Clock>().RunningTime();
}

bool LastTap::Allows(const Control* control, Vector2 pos) const {
    const auto& clock = Engine::Global<Engine::Clock>();
    if (clock.RealTime() < leavingTime_ + kTimeToLeave) return false;
    if (!control || control_ == control) return true;
    // The later limit counts: a control that came at 10.5 is too early until 10.8, or longer if
    // the double-tap time ends later.
    const bool isTooEarly = clock.RunningTime() < std::max(time_ + Engine::Input::kDoubleTap, underTime_ + kTimeToSee);
    const bool isSecond = IsRecent() && isTooEarly && Length(pos - position_) < control->Control::ClickLimit();
    if (!isSecond) return true;
    if (!control_ || !control_->Object().IsActiveInHierarchy() || !control_->HitTest(position_)) return false;
    const Engine::SceneObject& hit = control->Object();
    const Engine::SceneObject& before = control_->Object();
    // The first target is still in place: a tap beside it counts, and so does one on a control
    // above or below it in the tree, but not one on a stranger that covers it.
    return !control_->HitTest(pos) || hit.IsBelow(before) || before.IsBelow(hit);
}

}  // namespace Tovu::Interface
