/*
 * Builds the top bar, the panels and the alerts of one scene and lets Desk connect them. The bar
 * opens the place picker; on a first start the intro opens by itself and can send the user to the
 * picker and back. Panels follow one another through a single pending step, next, which is run
 * after a panel has closed. Build sets Desk's pointers, and OnStart relies on them without checks.
 */
#include "gallery/app/PlacesScene.h"

#include <functional>
#include <string>
#include <utility>

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/intro/IntroMultipage.h"
#include "app/screens/main/TopBar.h"
#include "app/screens/places/AlertLocationSetCoordinates.h"
#include "app/screens/places/LocationPickPanel.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/look/Styles.h"
#include "common/interface/panels/PanelManager.h"
#include "common/interface/templates/Bars.h"
#include "common/screens/alerts/AlertManager.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"

namespace Tovu::Quenvar {
namespace {

using Engine::SceneObject;
using Interface::AddFilling;
using Interface::Anchor;
using Interface::Control;
using Interface::PanelManager;
using Interface::Alerts::Alert;
using Interface::Alerts::AlertManager;
using UI::AlertLocationSetCoordinates;
using UI::Intro;
using UI::LocationPickPanel;
using UI::PanelCompletionHandler;

// Does for these screens what the main screen does.
struct Desk : Engine::Component {
    PanelManager* panels = nullptr;
    AlertManager* alerts = nullptr;
    UI::Controls::TopBar* bar = nullptr;
    bool isFirstStart = false;

    void OnStart() override {
        Dispatcher::Instance();
        panels->RegisterPanel<LocationPickPanel>(LocationPickPanel::Path);
        panels->RegisterPanel<Intro>(UI::IntroMultipage::Path);
        // Takes the pending step out and leaves an empty one, so each step runs once and may
        // itself set the next. It goes to the Dispatcher instead of being called inside the
        // panel's closing event.
        panels->OnPanelDidClose.Add([this](Interface::Panel&) { Dispatcher::Add(std::exchange(next, [] {})); });
        bar->ManualLocationClicked.Add([this](const PanelCompletionHandler&) { OpenPicker(false); });
        auto& picker = *panels->GetPanel<LocationPickPanel>(true);
        picker.ShowManualLocationAlert.Add([this](const PanelCompletionHandler&) { AskForCoordinates(); });
        picker.ShowPermissionAlert.Add([this](const PanelCompletionHandler&) {
            alerts->ShowSettingsAlert({.type = "LocationPermission", .text = "The device may not tell its position."});
        });
        // An open alert takes the foreground from the picker. Afterwards the picker gets it back
        // only if it is still open, as alerts also appear over the intro or the bare top bar.
        alerts->OnAlertWillOpen.Add([&picker](Interface::Panel&) { picker.SetIsForeground(false); });
        alerts->OnAlertDidClose.Add([&picker](Interface::Panel&) { picker.SetIsForeground(picker.IsOpened()); });
        backPressed = Engine::Global<Interface::HardwareInputManager>().BackPressed.Subscribe([this] {
            // An alert gets the back key first; the panels are asked only when no alert has used
            // it.
            if (!alerts->OnBackButtonPressed()) panels->OnBackButtonPressed();
        });
        if (isFirstStart) OpenIntro();
    }

    void OpenPicker(bool fromIntro) {
        panels->GetPanel<LocationPickPanel>(true)->SetState(fromIntro);
        panels->Open<LocationPickPanel>();
        // Only a picker reached from the intro leads back to it. Opened from the top bar, it
        // leaves next as it is, and closing it returns to the bar.
        if (fromIntro) next = [this] { OpenIntro(); };
    }

    void OpenIntro() {
        auto& intro = *panels->GetPanel<Intro>(true);
        intro.SetStates(&states);
        intro.ShowLocationPanel = [this] {
            // The step is set before the panels close, since the closing event is what picks it
            // up. The round is then intro, picker, intro: OpenPicker(true) in turn sets the way
            // back.
            next = [this] { OpenPicker(true); };
            panels->CloseAll();
        };
        intro.ShowErrorAlert = [this] {
            alerts->ShowAlertOk("LocationError", Localization::Localize("INTRO_LOCATION_ERROR_ALERT_TITLE", "intro"),
                                Localization::Localize("INTRO_LOCATION_ERROR_ALERT_MESSAGE", "intro"));
        };
        panels->Open<Intro>();
    }

    void AskForCoordinates() {
        alerts->ShowCustomAlert("SetCoordinates", AlertLocationSetCoordinates::Path, [this](const std::string& answer) {
            // The alert is looked up when the answer comes, so it must still lie below the
            // manager's object at that time. Its location is read only after OK; another answer
            // leaves the current place unchanged.
            const auto* alert = alerts->Object().GetBelow<AlertLocationSetCoordinates>();
            if (answer == Alert::kOk) ServiceProvider::LocationProvider()->SetCurrentLocation(alert->Location());
        });
    }

    States states;
    // Holds an empty function instead of none, so that it can be run without a test.
    std::function<void()> next = [] {};  // when a panel has closed
    Engine::Subscription backPressed;
};

void Build(SceneObject& root, bool isFirstStart) {
    root.Add<ServiceProvider>();
    root.Add<Engine::Camera>().SetBackground(Engine::Global<Interface::Styles>().ColorByKey("ScreenBackground"));
    root.Instantiate(
        [&](SceneObject& object) {
            object.Add<Interface::BaseInterface>();
            auto& desk = object.Add<Desk>();
            desk.isFirstStart = isFirstStart;
            SceneObject& area = object.AddChild("Safe area");
            area.Add<Interface::SafeZoneControl>().anchor = {Anchor::BothSides, Anchor::BothSides};
            desk.bar = area.Instantiate(UI::Controls::BuildTopBar, "Top bar").Get<UI::Controls::TopBar>();

            SceneObject& pages = AddFilling(object, "Panels", -1000).Object();
            // The bars lie 500 before their parent, at -1500 in all: in front of the panels at
            // -1000 and behind the alerts at -2000.
            pages.Instantiate(Interface::MakeNavigationContainer(), "Bars").SetLocalPosition({0, 0, -500});
            desk.panels = &pages.Add<PanelManager>();
            desk.panels->panelsParent = &pages;

            SceneObject& questions = AddFilling(object, "Alerts", -2000).Object();
            desk.alerts = &questions.Add<AlertManager>();
            desk.alerts->okTemplate = Interface::Alerts::MakeOkAlert();
            desk.alerts->okCancelTemplate = Interface::Alerts::MakeOkCancelAlert();
            desk.alerts->rateTemplate = Interface::Alerts::MakeRateAlert();
            // Alerts are placed under the manager's own object, which is where AskForCoordinates
            // searches for its alert.
            desk.alerts->parentTransform = &questions;
        },
        "Interface");
}

}  // namespace

// Without the first start nothing opens by itself, and the top bar is all that shows.
void BuildPlacesScene(SceneObject& root) {
    Build(root, false);
}

void BuildIntroScene(SceneObject& root) {
    Build(root, true);
}

}  // namespace Tovu::Quenvar
