#pragma once

#include "app/compass/controls/CompassTabController.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"

namespace Tovu::Quenvar::UI::Controls {

// Says how far the person has turned the camera view beside the compass, and takes it back on a tap. Where it is narrow
// it does without words.
class VisualCalibration : public Interface::Control {
public:
    Engine::Ref<Interface::SpriteText> title;
    Engine::Ref<Interface::SpriteText> angle;
    Engine::Ref<Interface::Button> resetButton;
    Engine::Ref<Interface::Button> shortResetButton;
    Engine::Ref<CompassController> compassController;

    void OnCreate() override;
    void OnLayout() override;
};

// Shows it while such a turn is in use in the camera view.
class VisualCalibrationController : public Interface::Control {
public:
    Engine::Ref<VisualCalibration> visualCalibration;
    Engine::Ref<CompassController> compassController;
    Engine::Ref<CompassTabController> compassTabController;

    bool IsShown() const { return visualCalibration->Object().IsActive(); }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnLayout() override;

private:
    bool useCalibration_ = false;
    Engine::Subscription calibrated_;
};

// Both, as wide as their parent and at its top.
Engine::Template MakeVisualCalibration(CompassController& sphere, CompassTabController& tabs);

}  // namespace Tovu::Quenvar::UI::Controls
