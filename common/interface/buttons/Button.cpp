/*
 * Switches the looks of a button with the touch and raises the events for down and up afterwards,
 * so a handler finds the look already changed. Losing focus restores the normal look without an
 * event. ButtonDisabled adds a third look and takes the touches away while it is out of use.
 */
#include "common/interface/buttons/Button.h"

#include "common/interface/display/SpriteBase.h"

namespace Tovu::Interface {
namespace {

using Engine::Ref;
using Engine::SceneObject;

void Show(const Ref<SceneObject>& look, bool isShown) {
    if (!look) return;
    if (auto* control = look->Get<Control>()) {
        control->SetActive(isShown);
    } else {
        look->SetActive(isShown);
    }
}

Control* ControlOf(const Ref<SceneObject>& look) {
    return look ? look->Get<Control>() : nullptr;
}

}  // namespace

void Button::OnCreate() {
    // Looks given through SetButtonStates before creation are kept.
    if (!normal_) normal_ = Object().Find("normal");
    if (!pressed_) pressed_ = Object().Find("pressed");
    SetPressed(isPressed_);
}

Control* Button::NormalControl() const {
    return ControlOf(normal_);
}

Control* Button::PressedControl() const {
    return ControlOf(pressed_);
}

void Button::SetPressed(bool pressed) {
    isPressed_ = pressed;
    // Without a pressed look the normal one stays, or nothing would show.
    Show(normal_, !pressed || !pressed_);
    Show(pressed_, pressed);
}

void Button::SetButtonStates(SceneObject* normal, SceneObject* pressed) {
    normal_ = normal;
    pressed_ = pressed;
    SetPressed(false);
}

void Button::OnBegin(Vector2) {
    SetPressed(true);
    OnButtonDown(*this);
}

void Button::OnEnd() {
    SetPressed(false);
    OnButtonUp(*this);
}

void Button::OnClick(Vector2) {
    OnButtonClick(*this);
}

void Button::OnLoseFocus() {
    SetPressed(false);
}

void ButtonDisabled::OnCreate() {
    Button::OnCreate();
    disabled_ = GetChild<Control>(*this, "disabled");
    if (!disabled_) {
        // Undoes a SetEnabled(false) that came before creation, when the missing child was not
        // known yet.
        isEnabled_ = true;
    } else if (isEnabled_) {
        disabled_->SetActive(false);
    } else {
        ShowEnabled();
    }
}

void ButtonDisabled::SetEnabled(bool enabled) {
    // Before creation the value is only stored; OnCreate shows it.
    if (isEnabled_ == enabled || (IsCreated() && !disabled_)) return;
    isEnabled_ = enabled;
    if (disabled_) ShowEnabled();
}

void ButtonDisabled::ShowEnabled() {
    disabled_->SetActive(!isEnabled_);
    // Ends a touch in progress, which shows the normal look once more.
    SetMouseControl(isEnabled_);
    // After SetMouseControl, whose return to the normal look would otherwise undo the hiding.
    if (Control* normal = NormalControl()) normal->SetActive(isEnabled_);
}

void ButtonDisabled::SetTexture(const SpriteBase& icon) {
    for (Control* look : {NormalControl(), PressedControl(), disabled_.Get()}) {
        if (auto* sprite = dynamic_cast<SpriteBase*>(look)) sprite->CopyUV(icon);
    }
}

}  // namespace Tovu::Interface
