/*
 * Builds two scenes for questions to the user. The first draws a row of overlay buttons, each of
 * which opens one kind of alert through the shared AlertManager, and writes the answer to the log.
 * The second builds the real main scene and adds a component that asks for agreement to the terms
 * on every update.
 */
#include "gallery/app/AlertsScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/main/MainInterface.h"
#include "app/screens/main/MainScene.h"
#include "app/screens/places/AlertLocationSetCoordinates.h"
#include "app/screens/reminders/AlertSetDateTime.h"
#include "app/screens/reminders/ReminderAlerts.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/look/Styles.h"
#include "common/screens/alerts/AlertManager.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/host/Overlay.h"
#include "engine/render/Camera.h"
#include "gallery/interface/BackKey.h"

namespace Tovu::Quenvar {
namespace {

using Interface::Alerts::AlertManager;

// Its buttons lie over the screen; what was answered goes to the log.
class MainInterfaceAlerts : public UI::BaseInterface {
public:
    // Set by BuildAlertsScene; the back key and all buttons use it without a test.
    Engine::Ref<AlertManager> alertManager;

    void OnStart() override {
        Dispatcher::Instance();
        RefreshColors();
        // The alert gets the key first. While any alert is still moving, the key counts as used
        // even if none took it.
        back_ = Interface::SubscribeToBackKey(
            [this] { return alertManager->OnBackButtonPressed() || alertManager->IsAnyAnimating(); });
    }

    void OnUpdate() override {
        BaseInterface::OnUpdate();
        const auto log = [](const std::string& answer) { Engine::Log::Info("Answer: " + answer); };
        // Pressed draws the button as well as asking for it, so it has to be called on every
        // update.
        if (Pressed(0, "OK")) alertManager->ShowAlertOk("okType", "A title", "A text of a few words.", log);
        if (Pressed(1, "OKCancel")) {
            alertManager->ShowAlertOkCancel("okCancelType", "A question?", "It has two answers.", log);
        }
        if (Pressed(2, "SetDate")) {
            // Null when no alert of this type came of it, and then there is nothing to set up.
            if (auto* alert = Show<UI::AlertSetDateTime>("setDateTime", log)) {
                alert->SetDrumModeChanger(true);
                alert->SetMode(UI::AlertSetDateTime::DrumMode::DateAndTime);
                alert->SetJDTimePick(ServiceProvider::SkyDataProvider()->CurrentParam());
            }
        }
        if (Pressed(3, "SetCoords")) Show<UI::AlertLocationSetCoordinates>("setCoordinates", log);
        if (Pressed(4, "EditField")) {
            if (auto* alert = Show<UI::AlertEditField>("editField", log)) alert->SetEditText("Moonrise");
        }
    }

private:
    static bool Pressed(int index, const char* caption) {
        // Buttons are 200 wide and start every 215, which leaves 15 between them: index 0 starts
        // at 15, index 4 at 875.
        return Engine::Global<Engine::Overlay>().Button({15 + 215 * static_cast<float>(index), 15, 200, 100}, caption,
                                                        36);
    }
    // The type T chooses the template through T::Path and is also what the alert is cast to. The
    // result is null if the alert is of another type.
    template <class T>
    T* Show(const char* type, const AlertManager::OnAlert& onAlert) {
        return dynamic_cast<T*>(alertManager->ShowCustomAlert(type, T::Path, onAlert));
    }

    // Keeps the handler of the back key subscribed as long as this screen exists.
    Engine::Subscription back_;
};

// Asks as soon as no other question is open.
struct TermsOfUse : Engine::Component {
    void OnUpdate() override { Object().GetBelow<UI::MainInterface>()->AgreePolicy(); }
};

}  // namespace

void BuildTermsScene(Engine::SceneObject& root) {
    // Must come first: TermsOfUse looks for the MainInterface below the root and uses it without a
    // test.
    BuildMainScene(root);
    root.Add<TermsOfUse>();
}

void BuildAlertsScene(Engine::SceneObject& root) {
    using namespace Interface::Alerts;
    // The date alert takes its moment from the SkyDataProvider that is reached through this.
    root.Add<ServiceProvider>();
    root.Add<Engine::Camera>().SetBackground(Engine::Global<Interface::Styles>().ColorByKey("ScreenBackground"));
    auto& screen = root.Add<MainInterfaceAlerts>();
    Engine::SceneObject& alerts = root.AddChild("Alerts");
    // Stretched over the whole parent, as the alerts are placed inside it.
    alerts.Add<Interface::Control>().anchor = {Interface::Anchor::BothSides, Interface::Anchor::BothSides};
    auto& manager = alerts.Add<AlertManager>();
    manager.okTemplate = MakeOkAlert();
    manager.okCancelTemplate = MakeOkCancelAlert();
    manager.parentTransform = &alerts;
    screen.alertManager = &manager;
}

}  // namespace Tovu::Quenvar
