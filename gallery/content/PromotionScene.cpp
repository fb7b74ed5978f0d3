#include "gallery/content/PromotionScene.h"

#include "common/content/promotion/AdCoreCenter.h"
#include "common/content/promotion/AdsPanel.h"
#include "common/content/promotion/TovuInterfaceProvider.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "gallery/content/ContentServices.h"
#include "gallery/interface/Gallery.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using namespace Interface::Alerts;
using Engine::SceneObject;

struct Advertisements : Engine::Component {
    Engine::Ref<ContentServices> services;
    std::unique_ptr<Service::AdCore::TovuInterfaceProvider> interfaceProvider;
    std::unique_ptr<Service::AdCore::AdCoreCenter> center;
    Service::Ads::InterstitialsController network;  // which has nothing to show
    Engine::Subscription back;

    void OnCreate() override {
        services->states.GetAdUnitIds = [] { return std::vector<std::string>{"words", "picture"}; };
        interfaceProvider = std::make_unique<Service::AdCore::TovuInterfaceProvider>(*Object().Get<AlertManager>());
        center = std::make_unique<Service::AdCore::AdCoreCenter>(services->states, *interfaceProvider);
    }
    void OnStart() override { UIUtils::ChangeStyleRecursively(*Object().Parent()); }
    void OnPause(bool paused) override { center->ApplicationPaused(paused); }
};

AlertManager& AddAlerts(SceneObject& object) {
    object.Add<Control>().anchor = {Anchor::BothSides, Anchor::BothSides};
    auto& manager = object.Add<AlertManager>();
    manager.okTemplate = MakeOkAlert();
    manager.okCancelTemplate = MakeOkCancelAlert();
    manager.imageTemplate = MakeImageAlert();
    manager.parentTransform = &object;
    return manager;
}

}  // namespace

void BuildPromotionScene(SceneObject& root) {
    auto& services = root.Add<ContentServices>();
    root.Add<Engine::Camera>().SetBackground(Engine::Global<Styles>().ColorByKey("ScreenBackground"));
    root.Add<BaseInterface>();
    SceneObject& page = root.AddChild("Page");
    page.Add<SafeZoneControl>().anchor = {Anchor::BothSides, Anchor::BothSides};
    SceneObject& alerts = root.AddChild("Alerts");
    AlertManager& manager = AddAlerts(alerts);
    auto& advertisements = alerts.Add<Advertisements>();
    advertisements.services = &services;
    advertisements.back =
        Engine::Global<HardwareInputManager>().BackPressed.Subscribe([&manager] { manager.OnBackButtonPressed(); });
    auto* panel = root.Instantiate(MakeAdsPanel(), "Panel").Get<AdsPanel>();
    panel->interstitialsController = &advertisements.network;
    panel->SetActive(false);

    const auto show = [&advertisements](const char* unit) {
        return [&advertisements, unit] { advertisements.center->TryToShowAd(unit); };
    };
    AddButton(page, {.text = "Words"}, {16, 16}, show("words"));
    AddButton(page, {.text = "Picture"}, {16, 80}, show("picture"));
    AddButton(page, {.text = "Network"}, {16, 144}, [panel] { panel->Open(); });
}

}  // namespace Tovu::Quenvar
