#pragma once

#include <string>

#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Interface {

// Chooses one of two sides, each with its label; a knob half as wide as the switch lies under the chosen one.
class TwoLabelSwitcher : public Control {
public:
    // The person chose the other side; true for the right one.
    Engine::Event<TwoLabelSwitcher&, bool> OnStateChanged;

    Engine::Ref<SpriteText> leftLabel;
    Engine::Ref<SpriteText> rightLabel;
    Engine::Ref<Button> button;  // covers the switch
    Engine::Ref<Control> knob;

    void SetTexts(const std::string& labelLeft, const std::string& labelRight);

    bool RightOn() const { return rightOn_; }
    // Shows a side, without an event.
    void SetOn(bool right);
    // The same as if the person did it.
    void UserSetOn(bool right);

    void OnCreate() override;
    void OnUpdate() override;
    void OnLayout() override;

private:
    void ColorLabels();

    bool rightOn_ = false;
    MathLib::AnimatedFloat way_;  // of the knob, 0 to 1
};

}  // namespace Tovu::Interface
