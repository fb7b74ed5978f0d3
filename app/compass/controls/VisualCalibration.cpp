/*
 * Shows how far the view has been turned by hand, with a button that takes the turn back. The
 * controller follows the calibration status while it is enabled, and its layout shows the bar when
 * a calibration is in use and the AR tab is selected. The bar's own layout then writes the angle
 * and chooses between the long and the short form.
 */
#include "app/compass/controls/VisualCalibration.h"

#include "common/foundation/texts/Localization.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/NumberText.h"

namespace Tovu::Quenvar::UI::Controls {

using Engine::SceneObject;
using Interface::Anchor;

namespace {

constexpr float kHeight = 56;
constexpr float kButton = 104;
constexpr float kAngle = 48;
constexpr float kTitle = 60;  // at least

}  // namespace

void VisualCalibration::OnCreate() {
    // Both buttons do the same, as OnLayout shows just one of them at a time.
    for (const auto& button : {resetButton, shortResetButton}) {
        button->OnButtonClick.Add([this](Interface::Button&) {
            if (compassController) compassController->ResetCalibration();
        });
    }
}

void VisualCalibration::OnLayout() {
    // The angle is written here alone, so a new value appears with the next layout of the bar.
    if (compassController) angle->SetText(Engine::FormatNumber(compassController->CalibrationDelta(), "0") + "°");
    // The long form needs 60 + 48 + 104 = 212. A bar of 200 loses its title and gets the short
    // button.
    const bool isNarrow = Size(true).x < kTitle + kAngle + kButton;
    title->Object().SetActive(!isNarrow);
    resetButton->Object().SetActive(!isNarrow);
    shortResetButton->Object().SetActive(isNarrow);
    // Keeps the angle to the left of whichever button is shown.
    angle->borderMax.x = (isNarrow ? *shortResetButton : *resetButton).designSize.x;
}

void VisualCalibrationController::OnEnabled() {
    // The callback holds a bare this, so OnDisabled has to cancel the subscription before the
    // controller can go.
    calibrated_ =
        compassController->CalibrationStatusEvent.Subscribe([this](bool isUsed) { useCalibration_ = isUsed; });
}

void VisualCalibrationController::OnDisabled() {
    calibrated_.Cancel();
}

void VisualCalibrationController::OnLayout() {
    // The name must match the tab made in MakeCompassSwitches.
    const bool isShown = useCalibration_ && compassTabController->compassMode->Selected == "AR";
    // Switches the bar only when its state differs, so most layouts leave it alone.
    if (IsShown() != isShown) visualCalibration->SetActive(isShown);
}

Engine::Template MakeVisualCalibration(CompassController& sphere, CompassTabController& tabs) {
    return [&sphere, &tabs](SceneObject& object) {
        auto& controller = object.Add<VisualCalibrationController>();
        controller.anchor = {Anchor::BothSides, Anchor::MaxSide};
        controller.designSize.y = kHeight;
        controller.compassController = &sphere;
        controller.compassTabController = &tabs;

        SceneObject& bar = object.AddChild("Bar");
        // Hidden at first, in step with useCalibration_. The controller sits on the parent, which
        // stays active and can show the bar later.
        bar.SetActive(false);
        auto& calibration = bar.Add<VisualCalibration>();
        calibration.anchor = {Anchor::BothSides, Anchor::BothSides};
        calibration.compassController = &sphere;
        controller.visualCalibration = &calibration;
        bar.Instantiate(Interface::MakeBox({.colorTag = "GlassBackground"}), "Glass");
        // The right border of 104 + 48 + 8 = 160 keeps the title clear of the button and the
        // angle.
        calibration.title =
            bar.Instantiate(Interface::MakeText({.text = Localization::Localize("MANUAL_CALIBRATION_DESCRIPTION"),
                                                 .colorTag = "TextQuiet",
                                                 .left = 16,
                                                 .right = kButton + kAngle + 8}),
                            "Title")
                .Get<Interface::SpriteText>();
        calibration.angle =
            bar.Instantiate(Interface::MakeText({.alignment = Interface::SpriteText::HorizontalAlignment::Right}),
                            "Angle")
                .Get<Interface::SpriteText>();
        calibration.angle->anchor[0] = Anchor::MaxSide;
        calibration.angle->designSize.x = kAngle;
        SceneObject& reset =
            bar.Instantiate(Interface::MakeButton({.text = Localization::Localize("MANUAL_CALIBRATION_BUTTON_RESET"),
                                                   .look = Interface::ButtonLook::Plain,
                                                   .width = kButton}),
                            "Reset");
        // OnCreate of the bar goes through both buttons, so both must be set before it runs.
        calibration.resetButton = reset.Get<Interface::Button>();
        calibration.shortResetButton =
            bar.Instantiate(Interface::MakeIconButton({.picture = "now"}), "Short reset").Get<Interface::Button>();
        // They share the right edge, since they are not shown together.
        calibration.resetButton->anchor[0] = calibration.shortResetButton->anchor[0] = Anchor::MaxSide;
    };
}

}  // namespace Tovu::Quenvar::UI::Controls
