/*
 * Builds a page with buttons that bring up advertisements of two kinds. Those of the server go
 * through a center that shows them with the alert manager; those of a network go through a
 * controller that opens a panel first. The network is played by a poster drawn on the spot, which
 * loads at once and reports its loading, opening and closing. One component owns the center and
 * the controller, and the buttons reach them through it when pressed.
 */
#include "gallery/content/PromotionScene.h"

#include "common/content/promotion/AdCoreCenter.h"
#include "common/content/promotion/AdsPanel.h"
#include "common/content/promotion/TovuInterfaceProvider.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "common/screens/menus/SocialNetworkControl.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "gallery/content/ContentServices.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Landscape.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using namespace Interface::Alerts;
using Engine::SceneObject;

// The same place is asked about and then shown, so both calls must use this name.
constexpr const char* kPlace = "gallery";

// A network that always has something: a poster before everything else, until it is closed.
struct Poster : Service::Ads::IInterstitialAd {
    // A weak kind of hold: the control belongs to the scene and may go before the poster does,
    // which is why IsPerforming tests it first.
    Engine::Ref<Control> screen;
    std::string unit;
    bool isLoaded = false;

    Poster(SceneObject& parent, std::string unit) : unit(std::move(unit)) {
        screen = &AddFilling(parent, "Poster", -1000);
        auto& picture = AddFilling<Sprite>(screen->Object(), "Picture");
        picture.color = {1, 1, 1, 1};
        picture.SetMaterial(std::make_shared<Engine::Material>("Sprite"));
        picture.SetTexture(MakeLandscape(540, 1170));
        picture.SetMouseControl(true);
        AddButton(screen->Object(), {.text = "Close", .width = 96}, {16, 40}, [this] { Close(); });
        // The poster styles itself, because it is created after the scene as a whole has been
        // styled.
        UIUtils::ChangeStyleRecursively(screen->Object());
        // Stays hidden until Show.
        screen->SetActive(false);
    }

    void Refresh() override { isLoaded = false; }
    // Loading ends within the call. The flag is set before the event, so a listener that asks
    // IsLoaded gets true.
    void LoadAd() override {
        isLoaded = true;
        OnAdLoaded();
    }
    bool IsLoaded() const override { return isLoaded; }
    // There is no time between request and arrival, so one flag answers both questions.
    bool IsRequested() const override { return isLoaded; }
    bool IsPerforming() const override { return screen && screen->Object().IsActive(); }
    std::string AdUnit() const override { return unit; }
    // Showing uses up what was loaded: LoadAd has to run again before IsLoaded is true once more.
    void Show() override {
        isLoaded = false;
        screen->SetActive(true);
        OnAdOpening();
    }
    void Close() {
        // Hidden before the event goes out, so that listeners already find it no longer
        // performing.
        screen->SetActive(false);
        OnAdClosed();
    }
};

struct Advertisements : Engine::Component {
    Engine::Ref<ContentServices> services;
    std::unique_ptr<Service::AdCore::TovuInterfaceProvider> interfaceProvider;
    // Built from the interface provider above, and declared after it so that it is destroyed
    // first.
    std::unique_ptr<Service::AdCore::AdCoreCenter> center;
    Engine::Ref<AdsPanel> panel;  // asks before a network shows something
    std::optional<Service::Ads::InterstitialsController> network;
    Engine::Subscription back;

    // The services must have been assigned and the alert manager must be on the same object by
    // now. The unit names are set before the center is made from these states, and are those the
    // page's buttons ask for.
    void OnCreate() override {
        services->states.GetAdUnitIds = [] { return std::vector<std::string>{"words", "picture"}; };
        interfaceProvider = std::make_unique<Service::AdCore::TovuInterfaceProvider>(*Object().Get<AlertManager>());
        center = std::make_unique<Service::AdCore::AdCoreCenter>(services->states, *interfaceProvider);
    }
    void OnStart() override {
        using namespace Service;
        // The parent is the scene's root, so this one walk covers the page, the alerts and the
        // panel.
        UIUtils::ChangeStyleRecursively(*Object().Parent());
        // Made only now and not with the component, since its callbacks need the scene around it.
        // Posters are hung under the root, beside the page. The controller does not show an
        // advertisement directly but calls OpenAdPanel.
        network.emplace(Ads::InterstitialsController::Settings{
            .CreateAd = [this](auto,
                               const std::string& unit) { return std::make_shared<Poster>(*Object().Parent(), unit); },
            .OpenAdPanel =
                [this](Ads::InterstitialsController& controller, const std::string& place, const std::string& unit) {
                    // The panel learns which controller, place and unit it speaks for before it
                    // opens; the place goes into adId and the unit into adUnit.
                    panel->interstitialsController = &controller;
                    panel->adId = place;
                    panel->adUnit = unit;
                    panel->Open();
                }});
        network->CreateAdCenter();
    }
    void ShowNetwork() {
        // Does nothing while the controller has nothing to show for the place.
        if (network->CanShowAd(kPlace)) network->TryToShowInterstitial(kPlace);
    }
    void OnPause(bool paused) override { center->ApplicationPaused(paused); }
};

// Our own pages, as far as the settings know them.
void BuildNetworks(SceneObject& object) {
    auto& networks = object.Add<Menu::SocialNetworkControl>();
    // Three buttons of 104 with gaps of 8 start at 0, 112 and 224, and the last ends at 328, which
    // is the design width.
    networks.designSize = {328, 48};
    float x = 0;
    for (const char* name : {"YouTube", "Twitter", "Medium"}) {
        SceneObject& button =
            object.Instantiate(MakeButton({.text = name, .width = 104}), std::string(name) + "Button");
        networks.socialNetworks.emplace_back(button.Get<Button>());
        // Anchored to the left side, so that the border below is the distance from that edge.
        button.Get<Button>()->anchor[0] = Anchor::MinSide;
        button.Get<Button>()->borderMin.x = x;
        x += 112;
    }
}

// The manager gets one template for each kind of alert and puts the alerts under this object,
// which fills its parent.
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
    // Goes on the object that already has the alert manager, because the component looks for it
    // there.
    auto& advertisements = alerts.Add<Advertisements>();
    advertisements.services = &services;
    advertisements.back =
        Engine::Global<HardwareInputManager>().BackPressed.Subscribe([&manager] { manager.OnBackButtonPressed(); });
    auto* panel = root.Instantiate(MakeAdsPanel(), "Panel").Get<AdsPanel>();
    advertisements.panel = panel;
    // Closed at first; the controller's callback opens it.
    panel->SetActive(false);

    // The center does not exist while the page is being built. The handler therefore keeps the
    // component and takes the center from it at the moment of the press.
    const auto show = [&advertisements](const char* unit) {
        return [&advertisements, unit] { advertisements.center->TryToShowAd(unit); };
    };
    AddButton(page, {.text = "Words"}, {16, 16}, show("words"));
    AddButton(page, {.text = "Picture"}, {16, 80}, show("picture"));
    AddSample(page, BuildNetworks, {16, 208});
    AddButton(page, {.text = "Network"}, {16, 144}, [&advertisements] { advertisements.ShowNetwork(); });
}

}  // namespace Tovu::Quenvar
