#pragma once

#include <vector>

#include "common/interface/control/Control.h"
#include "common/screens/alerts/IPanelAnimation.h"

namespace Tovu::Interface::Alerts {

// Unfolds the box of an alert out of its smallest frame, first to its width, then to its height; then its content
// appears.
class AlertAnimation : public Engine::Component, public IPanelAnimation {
public:
    enum class AnimationState { Hide, BlurFade, BoxWidth, BoxHeight, ContentFade, Complete };

    std::vector<Engine::Ref<Control>> background;  // shows before the box
    Engine::Ref<Control> box;
    Engine::Ref<Control> boxBackground;
    std::vector<Engine::Ref<Control>> boxAlertContent;

    void Init(Vector2 alertBoxSize) override;
    void UpdateAnimationState(float newState) override;
    bool IsInitComplete() const override { return isInitComplete_; }

    static AnimationState StateAt(float progress);

private:
    Vector2 startSize_{10, 10};
    Vector2 finishSize_;
    bool isInitComplete_ = false;
};

}  // namespace Tovu::Interface::Alerts
