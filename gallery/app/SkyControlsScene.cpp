/*
 * Lays the controls of the compass over a live sphere of the sky. The sphere is built first,
 * because the layers, the switches and the calibration by hand all take a reference to its
 * controller. The layers and a safe area then go under one interface object, and the safe area
 * carries the switches, the hints and the button of the calibration page. That page lives in a
 * panel manager of its own, beside the safe area.
 */
#include "gallery/app/SkyControlsScene.h"

#include "app/compass/controls/CalibrationView.h"
#include "app/compass/controls/CompassSwitches.h"
#include "app/compass/controls/VisualCalibration.h"
#include "app/compass/layers/CompassManager.h"
#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/panels/PanelManager.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Hints.h"
#include "engine/base/Global.h"
#include "engine/device/SimulatedDevice.h"
#include "gallery/interface/BackKey.h"

namespace Tovu::Quenvar {
namespace {

using Engine::SceneObject;
using Interface::AddFilling;
using Interface::Anchor;
using Interface::Control;

// The switches are built with a reference to these states, so they are kept in a component of the
// same area and not in a local of the function that builds them.
struct StoredStates : Engine::Component {
    States states;
};

// The drawing can be compared with the picture of the camera.
struct HereAndNow : Engine::Component {
    // Takes the place from the simulated device and sets the time provider to now. Both providers
    // are reached through ServiceProvider, which the builder therefore adds before this component.
    void OnCreate() override {
        const Engine::LocationFix& place = Engine::Global<Engine::SimulatedDevice>().answers.place;
        ServiceProvider::LocationProvider()->SetCurrentLocation({place.latitude, place.longitude, place.altitude});
        ServiceProvider::TimeProvider()->SetNow(true);
    }
};

// Puts the switches at the left and top with a margin of 12, and the calibration below them. Its
// top border is the height of the switches plus two margins: a height of 40 would give 64, which
// leaves 12 above the switches and 12 under them. The calibration also takes the tabs, so the
// switches have to be built first.
void AddSwitches(SceneObject& area, CompassController& sphere) {
    constexpr float kMargin = 12;
    auto& states = area.Add<StoredStates>().states;
    SceneObject& switches = area.Instantiate(MakeCompassSwitches(sphere, states), "Switches");
    auto& place = *switches.Get<Control>();
    place.anchor = {Anchor::MinSide, Anchor::MaxSide};
    place.borderMin.x = place.borderMax.y = kMargin;
    auto& tabs = *switches.Get<UI::CompassTabController>();
    SceneObject& calibration = area.Instantiate(UI::Controls::MakeVisualCalibration(sphere, tabs), "Calibration");
    auto& below = *calibration.Get<Control>();
    below.borderMin.x = below.borderMax.x = kMargin;
    below.borderMax.y = place.designSize.y + 2 * kMargin;
}

// A button that opens the page.
void AddCalibrationTest(SceneObject& root, SceneObject& area) {
    Dispatcher::Instance();
    SceneObject& screen = AddFilling(root, "Panels").Object();
    screen.SetLocalPosition({0, 0, -3000});
    screen.Instantiate(Interface::MakeNavigationContainer(), "Bars").SetLocalPosition({0, 0, -50});
    auto& panels = screen.Add<Interface::PanelManager>();
    panels.panelsParent = &screen;
    screen.Add<Interface::BackKey>();
    panels.RegisterPanel<CalibrationView>(CalibrationView::Path);
    // Ties the builder to the key under which the manager's templates are kept, the common prefix
    // and then the path of the panel. This comes before the panel is first asked for just below,
    // so that the request finds the builder.
    Engine::Global<Engine::Templates>().Replace(
        std::string(Interface::PanelManager::kTemplates) + CalibrationView::Path, BuildCalibrationView);
    panels.GetPanel<CalibrationView>(true);

    SceneObject& button = area.Instantiate(Interface::MakeButton({.text = "Calibration"}), "OpenCalibration");
    auto& open = *button.Get<Interface::Button>();
    open.anchor = {Anchor::Center, Anchor::MinSide};
    open.borderMin.y = 24;
    // Holds the manager by reference. It sits on the screen object, under the same interface
    // object as the button, and not in this function's frame.
    open.OnButtonClick.Add([&panels](Interface::Button&) { panels.Open<CalibrationView>(); });
}

}  // namespace

void BuildSkyControlsScene(SceneObject& root) {
    root.Add<ServiceProvider>();
    root.Add<HereAndNow>();
    auto& sphere = *root.Instantiate(BuildCompass, "Sky").Get<CompassController>();
    root.Instantiate(
        [&](SceneObject& object) {
            object.Add<Interface::BaseInterface>();
            object.Instantiate(
                [&](SceneObject& child) {
                    auto& layers = child.Add<CompassManager>();
                    layers.anchor = {Anchor::BothSides, Anchor::BothSides};
                    layers.controller = &sphere;
                    layers.defaultEnabledKinds = {TableKind::Sun_CurrentInfo, TableKind::Moon_CurrentInfo,
                                                  TableKind::Sun_DayInfo};
                    layers.SetMouseControl(true);
                },
                "Layers");
            // The layers fill the whole interface, while what is pressed or read goes into the
            // safe area at another depth.
            SceneObject& area = AddFilling<Interface::SafeZoneControl>(object, "Safe area").Object();
            area.SetLocalPosition({0, 0, -1000});
            AddSwitches(area, sphere);
            area.Instantiate(Interface::MakeHintControl(), "Hints");
            AddCalibrationTest(object, area);
        },
        "Interface");
}

}  // namespace Tovu::Quenvar
