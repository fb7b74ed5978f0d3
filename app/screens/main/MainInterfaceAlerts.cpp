#include "app/core/providers/ServiceProvider.h"
#include "app/screens/main/MainInterface.h"
#include "app/screens/places/AlertLocationSetCoordinates.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/HintControl.h"

// What the main screen asks and tells, and what follows from the answers.
namespace Tovu::Quenvar::UI {

using Interface::HintType;
using Interface::Alerts::Alert;
using Interface::Alerts::AlertManager;
using Localization::Localize;

namespace {

// Leads to the system's page of this application. Its texts begin with the prefix.
void AskForPermission(AlertManager& alerts, const char* type, const std::string& prefix,
                      const PanelCompletionHandler& completion) {
    alerts.ShowSettingsAlert({.type = type,
                              .text = Localize(prefix + "_ALERT_MESSAGE"),
                              .okTitle = Localize(prefix + "_ALERT_OK"),
                              .cancelTitle = Localize(prefix + "_ALERT_CANCEL")},
                             [completion](const std::string&) {
                                 if (completion) completion();
                             });
}

}  // namespace

// --- The place

void MainInterface::ShowPermissionAlert(const PanelCompletionHandler& completion) {
    AskForPermission(*alertManager, "LocationPermission", "LOCATION_PERMISSION", completion);
}

void MainInterface::ShowLocationErrorAlert(const PanelCompletionHandler& completion) {
    alertManager->ShowAlertOk("LocationError", Localize("INTRO_LOCATION_ERROR_ALERT_TITLE", "intro"),
                              Localize("INTRO_LOCATION_ERROR_ALERT_MESSAGE", "intro"),
                              [completion](const std::string&) {
                                  if (completion) completion();
                              });
}

void MainInterface::ShowManualLocationAlert(const PanelCompletionHandler& completion) {
    using Question = AlertLocationSetCoordinates;
    const auto alert = std::make_shared<Engine::Ref<Question>>();
    *alert = dynamic_cast<Question*>(
        alertManager->ShowCustomAlert("DateTime", Question::Path, [alert, completion](const std::string& answer) {
            if (answer == Alert::kOk && *alert) {
                ServiceProvider::AnalyticsHelper()->ManualLocationMode((*alert)->IsCurrentModeDMS());
                ServiceProvider::LocationProvider()->SetCurrentLocation((*alert)->Location());
            }
            if (completion) completion();
        }));
}

// --- The sky

void MainInterface::CompassManagerOnCameraUnavailable(const PanelCompletionHandler& completion) {
    AskForPermission(*alertManager, "CameraUnavailable", "CAMERA_PERMISSION", completion);
}

void MainInterface::TimeMachineOnTimeScaleClicked(TimeLineType newType) {
    constexpr const char* names[] = {"DAY", "HOUR", "YEAR"};
    if (auto* hints = Interface::HintControl::Instance()) {
        const bool isSkyHidden = tableController->ShowProgress() > 0 || legendController->IsShown();
        hints->Show(isSkyHidden ? HintType::BottomTableScreen : HintType::BottomMainScreen,
                    Localize(std::string("HINT_TIMESCALE_") + names[static_cast<int>(newType)]));
    }
}

}  // namespace Tovu::Quenvar::UI
