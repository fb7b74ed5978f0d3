/*
 * Finds or makes the one alert manager that all pages below the same BaseInterface share. The
 * first call adds a screen "Alerts" with a child "Manager", which carries the manager, its
 * templates and AlertBackKey; later calls find that child and return the same manager. While an
 * alert is open, handlers of its two events hide the text fields and hold the back key.
 */
#include "gallery/screens/PageAlerts.h"

#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/fields/EditText.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Interface {
namespace {

using Alerts::AlertManager;
using Engine::SceneObject;

constexpr float kAlertsDepth = -300;

// Gives the back key to the open alert.
struct AlertBackKey : Engine::Component {
    Engine::Subscription pressed;

    void OnStart() override {
        // Needs the manager on the same object, which PageAlerts adds before this component.
        auto& alerts = *Object().Get<AlertManager>();
        alerts.OnAlertWillOpen.Add([&](Panel&) {
            pressed =
                Engine::Global<HardwareInputManager>().BackPressed.Subscribe([&] { alerts.OnBackButtonPressed(); });
        });
        alerts.OnAlertDidClose.Add([this](Panel&) { pressed.Cancel(); });
    }
};

// Fields for text lie above everything else, also above alerts.
void ShowFields(const SceneObject& root, bool areVisible) {
    // The fields are looked up at each call, so those added after the manager was made are found
    // too.
    for (EditText* field : root.GetAllBelow<EditText>()) field->SetVisibility(areVisible);
}

}  // namespace

// The page must already stand below a BaseInterface, for the result of the search upward is used
// without a test.
AlertManager& PageAlerts(const SceneObject& page) {
    SceneObject& root = page.GetUpward<BaseInterface>()->Object();
    // The path must agree with the names "Alerts" and "Manager" given below; otherwise each call
    // would build another manager.
    if (const SceneObject* manager = root.Find("Alerts/Manager")) return *manager->Get<AlertManager>();
    SceneObject& screen = root.AddChild("Alerts");
    screen.SetLocalPosition({0, 0, kAlertsDepth});
    screen.Add<Control>().anchor = {Anchor::BothSides, Anchor::BothSides};
    SceneObject& manager = screen.Instantiate(
        [&](SceneObject& object) {
            auto& alerts = object.Add<AlertManager>();
            alerts.okTemplate = Alerts::MakeOkAlert();
            alerts.okCancelTemplate = Alerts::MakeOkCancelAlert();
            alerts.rateTemplate = Alerts::MakeRateAlert();
            alerts.imageTemplate = Alerts::MakeImageAlert();
            alerts.parentTransform = &screen;
            alerts.OnAlertWillOpen.Add([&root](Panel&) { ShowFields(root, false); });
            alerts.OnAlertDidClose.Add([&root](Panel&) { ShowFields(root, true); });
            object.Add<AlertBackKey>();
        },
        "Manager");
    return *manager.Get<AlertManager>();
}

}  // namespace Tovu::Interface
