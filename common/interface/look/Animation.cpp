/*
 * Runs a value over time and passes it to the animator in each update.
 */
#include "common/interface/look/Animation.h"

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {

void Animation::StartAnimation(float startVal, float endVal, CompletionHandler completion) {
    if (Process()) return;
    if (animator) animator->Init();
    animated_.OnFinish.Assign(std::move(completion));
    // The target goes first and the start second, the reverse of this method's own parameters.
    animated_.StartAnimation(endVal, startVal, animationCurve, animationTime);
}

void Animation::StopAnimation(bool onFinishExecute) {
    // Has to come before the stop, which then finds no completion to call.
    if (!onFinishExecute) animated_.OnFinish.Clear();
    animated_.StopAnimation();
}

// Does not end a run: the next update would overwrite this look.
void Animation::SetAnimationState(float state) {
    if (!animator) return;
    animator->Init();
    animator->UpdateAppearance(state);
}

void Animation::OnUpdate() {
    if (!Process()) return;
    const float value = animated_.Update(Engine::Global<Engine::Clock>().FrameTime());
    if (animator) animator->UpdateAppearance(value);
}

}  // namespace Tovu::Interface
