#pragma once

#include "common/interface/buttons/Button.h"

namespace Tovu::Interface {

// A button that is on or off and shows its child "on" or "off". A tap turns it; a handler of OnButtonClick reads the
// new state.
class CheckBox : public Button {
public:
    bool GetOn() const { return on_; }
    // Raises no event.
    virtual void SetOn(bool on);

    void OnCreate() override;
    void OnClick(Vector2 pos) override;

protected:
    void ShowState(bool showsOn, bool showsOff);

private:
    bool on_ = false;
    Engine::Ref<Control> onLook_;
    Engine::Ref<Control> offLook_;
};

// A check box with a third look, the child "disabled". While that one shows, taps still turn the state, unseen.
class CheckBoxDisabled : public CheckBox {
public:
    bool Enabled() const { return isEnabled_; }
    void SetEnabled(bool enabled);

    void SetOn(bool on) override;
    void OnCreate() override;

private:
    Engine::Ref<Control> disabled_;
    bool isEnabled_ = true;
};

}  // namespace Tovu::Interface
