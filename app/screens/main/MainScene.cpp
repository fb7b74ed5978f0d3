#include "app/screens/main/MainScene.h"

#include <algorithm>

#include "app/compass/controls/CompassSwitches.h"
#include "app/compass/controls/VisualCalibration.h"
#include "app/core/providers/ServiceProvider.h"
#include "app/legend/LegendTemplate.h"
#include "app/screens/main/MainInterface.h"
#include "app/screens/share/ShareControl.h"
#include "app/timeline/TimeMachineTemplate.h"
#include "common/interface/buttons/HintControl.h"
#include "common/interface/control/LowScreen.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Hints.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "common/screens/alerts/RatingPrompts.h"

namespace Tovu::Quenvar {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Control;
using Interface::HintControl;
using Interface::HintType;
using UI::MainInterface;

constexpr float kMargin = 12;  // from the edges of the screen, and around hints
constexpr float kGap = 8;
constexpr float kTopBar = 56;
constexpr float kLowTopBar = 44;
constexpr float kBesideTabs = UI::kLegendTabs + UI::kBesideLegendTabs;
constexpr float kSphereMargin = 1.25f;

// How far in front of the sky things stand.
constexpr float kBars = -1000;
constexpr float kCover = -3000;
constexpr float kPanels = -4000;
constexpr float kTitleBars = -500;  // before their panels
constexpr float kAlerts = -7000;

// Arranges what lies over the sky. On a phone's side the bars are lower, and hints keep clear of the switches.
struct Bars : Interface::SafeZoneControl {
    Engine::Ref<Control> topBar;
    Engine::Ref<Control> switches;
    Engine::Ref<UI::Controls::VisualCalibrationController> calibration;
    Engine::Ref<Control> timeMachine;
    Engine::Ref<HintControl> hints;
    Engine::Ref<UI::Controls::ARTarget> target;
    Engine::Ref<CompassController> sphere;

    void OnLayout() override {
        const bool isLow = Interface::IsLowScreen(PixelScale());
        const float top = isLow ? kLowTopBar : kTopBar;
        topBar->designSize.y = top;
        switches->borderMax.y = top + kGap;
        const float belowSwitches = top + 2 * kGap + switches->designSize.y;
        calibration->borderMin.x = isLow ? kMargin + switches->designSize.x + kGap : kMargin;
        calibration->borderMax.x = kBesideTabs;
        calibration->borderMax.y = isLow ? top + kGap : belowSwitches;
        const float belowCalibration = belowSwitches + (calibration->IsShown() ? calibration->designSize.y + kGap : 0);
        const auto hint = [this](HintType place) -> Control& { return *hints->hints[static_cast<std::size_t>(place)]; };
        hint(HintType::Top).borderMax.y = isLow ? kGap / 2 : belowCalibration;
        hint(HintType::BottomMainScreen).borderMin.y = timeMachine->designSize.y + kMargin;
        PlaceTargetBar();
        FitSphere();
    }

private:
    // In the middle of the screen, if it fits there between the bars: below the switches, or beside them. Small screens
    // move it up and make it smaller.
    void FitSphere() const {
        const Engine::Vector2 half = Parent()->Size(true) / 2;
        const float shorter = std::min(half.x, half.y);
        // How far there is room from the middle of the screen.
        const float down = half.y - borderMin.y - timeMachine->designSize.y - kGap;
        const float toBar = half.y - borderMax.y - topBar->designSize.y - kGap;
        const float toSwitches = half.y - borderMax.y - switches->borderMax.y - switches->designSize.y - kGap;
        const float beside = half.x - borderMin.x - switches->borderMin.x - switches->designSize.x - kGap;
        const float small = std::min((toBar + down) / 2, beside);
        const float large = (toSwitches + down) / 2;
        const float up = large >= small ? toSwitches : toBar;
        const float radius = std::clamp(std::max(small, large), 2 * kGap, shorter / kSphereMargin);
        const float lift = std::max(radius - down, std::min(0.0f, up - radius));
        sphere->SetPlace(shorter / radius, lift / (2 * half.y));
    }

    // Below the ring, or above it where the time machine stands there; and beside the tabs of the legend.
    void PlaceTargetBar() const {
        const Engine::Vector2 half = Parent()->Size(true) / 2;
        const Engine::Vector2 bar = target->bar->designSize;
        const float ring = target->designSize.y / 2;
        const float right = half.x - borderMax.x - kBesideTabs;
        const bool fitsBelow = half.y - borderMin.y - timeMachine->designSize.y > ring + 1.5f * bar.y;
        target->PlaceBar({std::min(0.0f, right - bar.x / 2), fitsBelow ? -(ring + bar.y) : ring + kGap + bar.y / 2});
    }
};

template <class T = Control>
T& AddFilling(SceneObject& parent, const char* name, float z) {
    SceneObject& object = parent.AddChild(name);
    object.SetLocalPosition({0, 0, z});
    auto& control = object.Add<T>();
    control.anchor = {Anchor::BothSides, Anchor::BothSides};
    return control;
}

CompassManager& AddLayers(SceneObject& screen, CompassController& sphere) {
    auto& layers = AddFilling<CompassManager>(screen, "Layers", 0);
    layers.controller = &sphere;
    layers.defaultEnabledKinds = {TableKind::Sun_CurrentInfo, TableKind::Moon_CurrentInfo,
                                  TableKind::MilkyWay_CurrentInfo, TableKind::Sun_DayInfo, TableKind::Moon_DayInfo};
    layers.sunCurrentPointSize = 16;
    layers.sunPointSize = layers.moonPointSize = 6;
    layers.SetMouseControl(true);
    SceneObject& target = layers.Object().Instantiate(UI::Controls::BuildARTarget, "Target");
    target.SetActive(false);
    layers.arTarget = target.Get<UI::Controls::ARTarget>();
    return layers;
}

void AddBars(MainInterface& screen, CompassController& sphere) {
    auto& bars = AddFilling<Bars>(screen.Object(), "Bars", kBars);
    SceneObject& area = bars.Object();
    bars.target = screen.compassManager->arTarget;
    bars.sphere = &sphere;

    SceneObject& switches = area.Instantiate(MakeCompassSwitches(sphere, screen.UserStates()), "Switches");
    bars.switches = switches.Get<Control>();
    bars.switches->anchor = {Anchor::MinSide, Anchor::MaxSide};
    bars.switches->borderMin.x = kMargin;
    screen.compassTabController = switches.Get<UI::CompassTabController>();
    SceneObject& calibration =
        area.Instantiate(UI::Controls::MakeVisualCalibration(sphere, *screen.compassTabController), "Calibration");
    bars.calibration = calibration.Get<UI::Controls::VisualCalibrationController>();

    SceneObject& legend = area.Instantiate(UI::BuildLegend, "Legend");
    screen.legendController = legend.Get<UI::LegendController>();
    SceneObject& tables = area.Instantiate(UI::Tables::BuildTables, "Tables");
    screen.tableController = tables.Get<UI::Tables::TableController>();

    screen.topBar = area.Instantiate(UI::Controls::BuildTopBar, "Top bar").Get<UI::Controls::TopBar>();
    bars.topBar = screen.topBar.Get();
    screen.timeMachine = area.Instantiate(UI::BuildTimeMachine, "TimeMachine").Get<UI::TimeMachine>();
    bars.timeMachine = screen.timeMachine.Get();
    screen.legendController->topBar = screen.tableController->topBar = bars.topBar;
    screen.legendController->bottomBar = screen.tableController->bottomBar = bars.timeMachine;
    bars.hints = area.Instantiate(Interface::MakeHintControl(), "Hints").Get<HintControl>();
}

void AddPanels(MainInterface& screen) {
    SceneObject& panels = AddFilling(screen.Object(), "Panels", kPanels).Object();
    panels.Instantiate(Interface::MakeNavigationContainer(), "Title bars").SetLocalPosition({0, 0, kTitleBars});
    auto& manager = panels.Add<Interface::PanelManager>();
    manager.panelsParent = &panels;
    screen.panelManager = &manager;
}

void AddAlerts(MainInterface& screen) {
    using namespace Interface::Alerts;
    SceneObject& alerts = AddFilling(screen.Object(), "Alerts", kAlerts).Object();
    auto& manager = alerts.Add<AlertManager>();
    manager.okTemplate = MakeOkAlert();
    manager.okCancelTemplate = MakeOkCancelAlert();
    manager.rateTemplate = MakeRateAlert();
    manager.imageTemplate = MakeImageAlert();
    manager.parentTransform = &alerts;
    screen.alertManager = &manager;
    alerts.Add<RatingPrompts>().panelManager = screen.panelManager;
}

}  // namespace

void BuildMainScene(SceneObject& root) {
    root.Add<ServiceProvider>();
    auto& sphere = *root.Instantiate(BuildCompass, "Sky").Get<CompassController>();
    // To the evening. From the north, the paths of middle latitudes would lie on the rim of the globe.
    sphere.mainCamera->Object().SetLocalRotation(Engine::Quaternion::Euler(30, 250, 0));
    SceneObject& object = root.AddChild("Interface");
    auto& screen = object.Add<MainInterface>();
    screen.compassManager = &AddLayers(object, sphere);
    AddBars(screen, sphere);

    auto& cover = AddFilling(object, "Cover", kCover);
    cover.Object().Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "ScreenBackground"}), "Box");
    screen.fadeBackground = &cover;

    AddPanels(screen);
    AddAlerts(screen);
    root.Instantiate(UI::BuildShareCard, "Share card");
}

}  // namespace Tovu::Quenvar
