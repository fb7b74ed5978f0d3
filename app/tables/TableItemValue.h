#pragma once

#include <functional>
#include <string>

#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Quenvar::UI::Tables {

// Lights a control up and lets it fade again, as the answer to a tap.
class BlinkAnimator : public Engine::Component {
public:
    Engine::Ref<Interface::Colored> target;
    float timing = 0.1f;  // seconds from dark to light

    // Goes on from where it is; while the control is fully lit nothing happens.
    void StartBlink();
    // Lets it fade from where it is.
    void Interrupt();

    void OnUpdate() override;

private:
    MathLib::AnimatedFloat animation_;
};

// One figure of a table, or the title of a column.
class TableItemValue : public Interface::Control {
public:
    Engine::Ref<Interface::SpriteText> text;

    // From now on it takes taps, also on some points around it.
    void MakeTappable(float margin, std::function<void()> action);
    void BlinkBackground();

private:
    Engine::Ref<BlinkAnimator> animator_;
};

}  // namespace Tovu::Quenvar::UI::Tables
