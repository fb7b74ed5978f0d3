/*
 * Keeps the on or off state and shows the matching look; the virtual SetOn is the one place where
 * state and looks meet, so CheckBoxDisabled overrides it to put its third look in their place.
 */
#include "common/interface/buttons/CheckBox.h"

namespace Tovu::Interface {

void CheckBox::OnCreate() {
    Button::OnCreate();
    onLook_ = GetChild<Control>(*this, "on");
    offLook_ = GetChild<Control>(*this, "off");
    SetOn(on_);
    SetMouseControl(true);
}

void CheckBox::SetOn(bool on) {
    on_ = on;
    ShowState(on, !on);
}

void CheckBox::ShowState(bool showsOn, bool showsOff) {
    if (offLook_) offLook_->SetActive(showsOff);
    if (onLook_) onLook_->SetActive(showsOn);
}

void CheckBox::OnClick(Vector2 pos) {
    SetOn(!on_);
    Button::OnClick(pos);
}

void CheckBoxDisabled::OnCreate() {
    // Found first, since CheckBox::OnCreate calls the overridden SetOn, which needs it.
    disabled_ = GetChild<Control>(*this, "disabled");
    if (!disabled_) isEnabled_ = true;
    CheckBox::OnCreate();
}

void CheckBoxDisabled::SetEnabled(bool enabled) {
    if (isEnabled_ == enabled || (IsCreated() && !disabled_)) return;
    isEnabled_ = enabled;
    // Same state, other looks.
    SetOn(GetOn());
}

void CheckBoxDisabled::SetOn(bool on) {
    CheckBox::SetOn(on);
    if (!isEnabled_) ShowState(false, false);
    if (disabled_) disabled_->SetActive(!isEnabled_);
}

}  // namespace Tovu::Interface
