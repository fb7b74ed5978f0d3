#include "common/interface/control/Fling.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"

namespace Tovu::Interface {
namespace {

constexpr double kTimeToRest = 0.1;  // seconds near one place, until a finger flings nothing any more
constexpr float kRoll = 1 / 8.0f;    // of the way of a click; a finger that leaves rolls no farther

}  // namespace

void Fling::Begin(Vector2 pos) {
    const auto& clock = Engine::Global<Engine::Clock>();
    step_ = {};
    stepTime_ = 0;
    beginTime_ = clock.FrameTime();
    restPos_ = pos;
    restTime_ = clock.RunningTime();
}

void Fling::Follow(Vector2 pos, Vector2 step, const Control* held) {
    const auto& clock = Engine::Global<Engine::Clock>();
    if (held && Length(pos - restPos_) > held->Control::ClickLimit() * kRoll) {
        restPos_ = pos;
        restTime_ = clock.RunningTime();
    }
    const auto& touches = Engine::Global<Engine::Input>().Touches();
    const bool isCutShort = !touches.empty() && touches.front().hasLeft;
    if (isCutShort && step_ != Vector2{}) return;
    // The first step is reported a frame later, and may have taken all of the frame in which the finger came.
    stepTime_ = IsKnown() ? clock.FrameTime() : std::max(clock.FrameTime(), beginTime_);
    step_ = step;
}

bool Fling::HasRested() const {
    const auto& clock = Engine::Global<Engine::Clock>();
    return clock.RunningTime() - clock.FrameTime() > restTime_ + kTimeToRest;
}

}  // namespace Tovu::Interface
