#pragma once

#include "common/interface/buttons/Button.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Interface {

// A toggle: a track, which is its normal look, and a knob that slides from the left end (off) to the right one (on).
// The knob is two buttons, the children "off" and "on", of which the one that fits the state shows. A child "lit"
// covers the track as far as the knob is on its way to the right.
//
// A tap turns it, a sideways flick turns it to that side. The events tell the state at the moment.
class Switcher : public Button {
public:
    // A touch began; it ended, whether or not it changed anything.
    Engine::Event<Switcher&, bool> OnSwitcherDown;
    Engine::Event<Switcher&, bool> OnSwitcherClick;
    // The person changed the state.
    Engine::Event<Switcher&, bool> OnStateChanged;

    bool GetOn() const { return on_; }
    // Shows a state, without an event.
    virtual void SetOn(bool on, bool animated);
    // The same as if the person did it.
    void UserSetOn(bool on, bool animated);

    void OnCreate() override;
    void OnDisabled() override { PressKnobs(false); }
    void OnUpdate() override;
    void OnLayout() override;
    void OnBegin(Vector2 pos) override;
    void OnEnd() override;
    void OnSlide(Vector2 pos, Vector2 deltaPos, float deltaTime) override;
    bool IsScrollable() const override { return true; }
    bool HasHorizontalRespond() const override { return true; }

private:
    void PressKnobs(bool pressed);

    bool on_ = false;
    Engine::Ref<Button> offButton_;
    Engine::Ref<Button> onButton_;
    Engine::Ref<Control> track_;
    Engine::Ref<Control> lit_;
    MathLib::AnimatedFloat place_;  // of the knob, 0 to 1
};

}  // namespace Tovu::Interface
