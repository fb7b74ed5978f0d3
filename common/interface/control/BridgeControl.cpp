/*
 * Passes touch, wheel and focus calls on to another control as they come, with positions and
 * movements unchanged. Each call checks the destination anew, so the bridge does nothing once the
 * reference is empty. A virtual method of Control that is not overridden here is still answered by
 * the bridge itself.
 */
#include "common/interface/control/BridgeControl.h"

namespace Tovu::Interface {

// Calls the hook and not OnEnable, which could also register the destination with MouseManager.
void BridgeControl::OnEnabled() {
    if (destination) destination->OnEnabled();
}

void BridgeControl::OnDisabled() {
    if (destination) destination->OnDisabled();
}

void BridgeControl::OnBegin(Vector2 pos) {
    if (destination) destination->OnBegin(pos);
}

void BridgeControl::OnEnd() {
    if (destination) destination->OnEnd();
}

void BridgeControl::OnClick(Vector2 pos) {
    if (destination) destination->OnClick(pos);
}

void BridgeControl::OnMove(Vector2 pos, Vector2 deltaPos) {
    if (destination) destination->OnMove(pos, deltaPos);
}

void BridgeControl::OnMoveRight(Vector2 pos, Vector2 deltaPos) {
    if (destination) destination->OnMoveRight(pos, deltaPos);
}

void BridgeControl::OnMove2(const std::array<Vector2, 2>& pos, const std::array<Vector2, 2>& deltaPos) {
    if (destination) destination->OnMove2(pos, deltaPos);
}

void BridgeControl::OnSlide(Vector2 pos, Vector2 deltaPos, float deltaTime) {
    if (destination) destination->OnSlide(pos, deltaPos, deltaTime);
}

void BridgeControl::OnSlide2(const std::array<Vector2, 2>& pos, const std::array<Vector2, 2>& speed) {
    if (destination) destination->OnSlide2(pos, speed);
}

bool BridgeControl::OnWheel(float wheel) {
    // Without a destination the wheel counts as unused.
    return destination && destination->OnWheel(wheel);
}

void BridgeControl::OnLoseFocus() {
    if (destination) destination->OnLoseFocus();
}

bool BridgeControl::ScrollMousePriority() const {
    return destination && destination->ScrollMousePriority();
}

float BridgeControl::ClickLimit() const {
    // The destination decides how far a finger may move within a click; without one the usual
    // limit holds.
    return destination ? destination->ClickLimit() : Control::ClickLimit();
}

}  // namespace Tovu::Interface
