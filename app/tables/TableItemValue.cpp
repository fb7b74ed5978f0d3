/*
 * Gives a cell its answer to a tap. MakeTappable lays a button with an unlit box over the cell,
 * and BlinkBackground makes the animator light the box up and fade it again. A cell that was not
 * made tappable has no animator and ignores the blink.
 */
#include "app/tables/TableItemValue.h"

#include <algorithm>
#include <utility>

#include "common/interface/templates/Pictures.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar::UI::Tables {

using Interface::Anchor;
using MathLib::Curve;

void BlinkAnimator::StartBlink() {
    const float current = target->alpha;
    if (current == 1) return;
    // The time shrinks with the way that is left, which keeps the speed the same: from 0.4 up to 1
    // takes 0.6 of 0.1 seconds, so 0.06.
    animation_.StartAnimation(1, current, Curve::Linear, (1 - current) * timing);
}

void BlinkAnimator::Interrupt() {
    const float current = target->alpha;
    animation_.StartAnimation(0, current, Curve::Linear, current * timing);
}

void BlinkAnimator::OnUpdate() {
    if (!animation_.Processing()) return;
    target->alpha = animation_.Update(Engine::Global<Engine::Clock>().FrameTime());
    // Full light turns straight into fading; at 0 nothing new is started.
    if (target->alpha == 1) Interrupt();
}

void TableItemValue::MakeTappable(float margin, std::function<void()> action) {
    Object().Instantiate(
        [&](Engine::SceneObject& object) {
            auto& button = object.Add<Interface::Button>();
            button.anchor = {Anchor::BothSides, Anchor::BothSides};
            // Negative borders let the button reach beyond the cell at the left and right.
            button.borderMin.x = button.borderMax.x = -margin;
            button.SetMouseControl(true);
            button.OnButtonClick.Add([action = std::move(action)](Interface::Button&) { action(); });
            auto& light = *object.Instantiate(Interface::MakeBox({.radius = 8, .colorTag = "MainButton"}), "Light")
                               .Get<Interface::Colored>();
            light.borderMin.y = light.borderMax.y = 4;
            light.alpha = 0;
            auto& animator = object.Add<BlinkAnimator>();
            animator.target = &light;
            animator_ = &animator;
        },
        "Button");
}

void TableItemValue::BlinkBackground() {
    if (animator_) animator_->StartBlink();
}

}  // namespace Tovu::Quenvar::UI::Tables
