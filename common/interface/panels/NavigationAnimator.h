#pragma once

#include "common/interface/panels/NavigationBar.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Interface {

// Fades the parts of a title bar in while the bar comes down.
class NavigationAnimator : public Engine::Component {
public:
    Engine::Ref<NavigationBar> navigation;
    MathLib::Curve alphaCurve = MathLib::Curve::Linear;
    float alphaDelayTime = 0.375f;  // of the title, as a part of the bar's way

    // How far the bar has come, and the content of its page.
    void UpdateAppearance(float value, float contentValue, bool show) const;
};

}  // namespace Tovu::Interface
