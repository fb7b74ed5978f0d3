#include "app/compass/controls/VisualCalibration.h"

#include "common/foundation/texts/Localization.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/NumberText.h"

namespace Tovu::Quenvar::UI::Controls {

using Engine::SceneObject;
using Interface::Anchor;

void VisualCalibration::OnCreate() {
    resetButton->OnButtonClick.Add([this](Interface::Button&) {
        if (compassController) compassController->ResetCalibration();
    });
}

void VisualCalibration::OnLayout() {
    if (compassController) angle->SetText(Engine::FormatNumber(compassController->CalibrationDelta(), "0") + "°");
}

void VisualCalibrationController::OnEnabled() {
    calibrated_ =
        compassController->CalibrationStatusEvent.Subscribe([this](bool isUsed) { useCalibration_ = isUsed; });
}

void VisualCalibrationController::OnDisabled() {
    calibrated_.Cancel();
}

void VisualCalibrationController::OnLayout() {
    const bool isShown = useCalibration_ && compassTabController->compassMode->Selected == "AR";
    if (IsShown() != isShown) visualCalibration->SetActive(isShown);
}

Engine::Template MakeVisualCalibration(CompassController& sphere, CompassTabController& tabs) {
    return [&sphere, &tabs](SceneObject& object) {
        constexpr float kHeight = 56;
        constexpr float kButton = 104;
        constexpr float kAngle = 48;
        auto& controller = object.Add<VisualCalibrationController>();
        controller.anchor = {Anchor::BothSides, Anchor::MaxSide};
        controller.designSize.y = kHeight;
        controller.compassController = &sphere;
        controller.compassTabController = &tabs;

        SceneObject& bar = object.AddChild("Bar");
        bar.SetActive(false);
        auto& calibration = bar.Add<VisualCalibration>();
        calibration.anchor = {Anchor::BothSides, Anchor::BothSides};
        calibration.compassController = &sphere;
        controller.visualCalibration = &calibration;
        bar.Instantiate(Interface::MakeBox({.colorTag = "GlassBackground"}), "Glass");
        bar.Instantiate(Interface::MakeText({.text = Localization::Localize("MANUAL_CALIBRATION_DESCRIPTION"),
                                             .colorTag = "TextQuiet",
                                             .left = 16,
                                             .right = kButton + kAngle + 8}),
                        "Title");
        calibration.angle =
            bar.Instantiate(Interface::MakeText({.alignment = Interface::SpriteText::HorizontalAlignment::Right}),
                            "Angle")
                .Get<Interface::SpriteText>();
        calibration.angle->anchor[0] = Anchor::MaxSide;
        calibration.angle->designSize.x = kAngle;
        calibration.angle->borderMax.x = kButton + 8;
        SceneObject& reset =
            bar.Instantiate(Interface::MakeButton({.text = Localization::Localize("MANUAL_CALIBRATION_BUTTON_RESET"),
                                                   .look = Interface::ButtonLook::Plain,
                                                   .width = kButton}),
                            "Reset");
        calibration.resetButton = reset.Get<Interface::Button>();
        calibration.resetButton->anchor[0] = Anchor::MaxSide;
        calibration.resetButton->borderMax.x = 4;
    };
}

}  // namespace Tovu::Quenvar::UI::Controls
