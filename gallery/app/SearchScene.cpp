/*
 * Sets up services, the interface and the navigation bars, then leaves the rest to a small
 * component: when that starts, it builds the search panel under the interface object and opens it
 * with the back key tied to it.
 */
#include "gallery/app/SearchScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/search/CalculatorPanel.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/templates/Bars.h"
#include "gallery/guide/DevicePlace.h"
#include "gallery/interface/OnlyPanel.h"

namespace Tovu::Quenvar {
namespace {

struct Launcher : Engine::Component {
    // Keeps what opening the panel returns, so that the subscription to the back key lasts as long
    // as this component.
    Engine::Subscription back;

    void OnStart() override {
        Dispatcher::Instance();
        Engine::SceneObject& panel = Object().Instantiate(UI::Calculator::BuildCalculatorPanel, "Search");
        back = Interface::OpenOnlyPanelWithBackKey(*panel.Get<UI::Calculator::CalculatorPanel>());
    }
};

}  // namespace

void BuildSearchScene(Engine::SceneObject& root) {
    root.Add<ServiceProvider>();
    root.Add<DevicePlace>();
    Engine::SceneObject& interface = root.AddChild("Interface");
    interface.Add<Interface::BaseInterface>();
    interface.Instantiate(Interface::MakeNavigationContainer(), "Bars").SetLocalPosition({0, 0, -2000});
    interface.Add<Launcher>();
}

}  // namespace Tovu::Quenvar
