#include "gallery/app/RemindersScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/reminders/AlertSetDateTime.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/alerts/AlertManager.h"
#include "common/screens/alerts/AlertTemplates.h"

namespace Tovu::Quenvar {
namespace {

using Engine::SceneObject;
using Interface::Alerts::AlertManager;

constexpr float kAlertsDepth = -300;  // before everything else

AlertManager& AddAlerts(SceneObject& interface) {
    SceneObject& screen = interface.AddChild("Alerts");
    screen.SetLocalPosition({0, 0, kAlertsDepth});
    screen.Add<Interface::Control>().anchor = {Interface::Anchor::BothSides, Interface::Anchor::BothSides};
    const auto build = [&](SceneObject& object) {
        auto& alerts = object.Add<AlertManager>();
        alerts.okTemplate = Interface::Alerts::MakeOkAlert();
        alerts.okCancelTemplate = Interface::Alerts::MakeOkCancelAlert();
        alerts.parentTransform = &screen;
    };
    return *screen.Instantiate(build, "Manager").Get<AlertManager>();
}

struct DateLauncher : Engine::Component {
    void OnStart() override {
        Dispatcher::Instance();
        auto* alert = dynamic_cast<UI::AlertSetDateTime*>(AddAlerts(Object()).ShowCustomAlert(
            "DateTime", UI::AlertSetDateTime::Path,
            [this](const std::string&) { ServiceProvider::TimeProvider()->SetJd(alert_->JDTimePick().Jd); }));
        alert->SetDrumModeChanger(true);
        alert->SetMode(UI::AlertSetDateTime::DrumMode::DateAndTime);
        alert->SetJDTimePick(ServiceProvider::SkyDataProvider()->CurrentParam());
        alert_ = alert;
    }

    Engine::Ref<UI::AlertSetDateTime> alert_;
};

}  // namespace

void BuildSetDateTimeScene(SceneObject& root) {
    root.Add<ServiceProvider>();
    SceneObject& interface = root.AddChild("Interface");
    interface.Add<Interface::BaseInterface>();
    interface.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Ground");
    interface.Add<DateLauncher>();
}

}  // namespace Tovu::Quenvar
