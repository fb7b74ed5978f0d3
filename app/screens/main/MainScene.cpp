/*
 * Builds the object tree of the main screen and ties its parts together. BuildMainScene adds the
 * services and the sky, then a layer each for markers, bars, a cover, panels and alerts, set apart
 * by depth. The helpers pass their results on through MainInterface: one stores a reference there,
 * a later one reads it. The order of the calls is therefore part of the design and can't be
 * changed freely.
 */
#include "app/screens/main/MainScene.h"

#include "app/compass/controls/CompassSwitches.h"
#include "app/core/providers/ServiceProvider.h"
#include "app/legend/LegendTemplate.h"
#include "app/screens/main/MainBars.h"
#include "app/screens/main/MainInterface.h"
#include "app/screens/share/ShareControl.h"
#include "app/timeline/TimeMachineTemplate.h"
#include "common/interface/buttons/HintControl.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Hints.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/alerts/AlertTemplates.h"
#include "common/screens/alerts/RatingPrompts.h"

namespace Tovu::Quenvar {
namespace {

using Engine::SceneObject;
using Interface::AddFilling;
using Interface::Anchor;
using Interface::Control;
using Interface::HintControl;
using UI::MainInterface;

constexpr float kMargin = 12;  // from the edges of the screen

// How far in front of the sky things stand.
constexpr float kBars = -1000;
// The more negative, the nearer to the viewer: the cover at -3000 hides the bars at -1000, but not
// the panels at -4000.
constexpr float kCover = -3000;
constexpr float kPanels = -4000;
// Relative to the panels, so the title bars end up at -4500, still behind the alerts at -7000.
constexpr float kTitleBars = -500;  // before their panels
constexpr float kAlerts = -7000;

// Returns the manager instead of storing it; the caller has to put it into the screen before
// AddBars, which reads its arTarget.
CompassManager& AddLayers(SceneObject& screen, CompassController& sphere) {
    auto& layers = AddFilling<CompassManager>(screen, "Layers");
    layers.controller = &sphere;
    layers.defaultEnabledKinds = {TableKind::Sun_CurrentInfo, TableKind::Moon_CurrentInfo,
                                  TableKind::MilkyWay_CurrentInfo, TableKind::Sun_DayInfo, TableKind::Moon_DayInfo};
    layers.sunCurrentPointSize = 16;
    layers.sunPointSize = layers.moonPointSize = 6;
    layers.SetMouseControl(true);
    SceneObject& target = layers.Object().Instantiate(UI::Controls::BuildARTarget, "Target");
    // Starts hidden. The manager keeps a reference to it, and AddBars hands the same one to the
    // bars.
    target.SetActive(false);
    layers.arTarget = target.Get<UI::Controls::ARTarget>();
    return layers;
}

// Needs screen.compassManager. Within it the order counts too: a part is made before the lines
// that take a reference from it.
void AddBars(MainInterface& screen, CompassController& sphere) {
    auto& bars = AddFilling<UI::MainBars>(screen.Object(), "Bars", kBars);
    SceneObject& area = bars.Object();
    bars.target = screen.compassManager->arTarget;
    bars.sphere = &sphere;

    SceneObject& switches = area.Instantiate(MakeCompassSwitches(sphere, screen.UserStates()), "Switches");
    bars.switches = switches.Get<Control>();
    bars.switches->anchor = {Anchor::MinSide, Anchor::MaxSide};
    bars.switches->borderMin.x = kMargin;
    // Has to be set before the calibration is made, which dereferences it.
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
    bars.legendShade = screen.legendController->background.Get();
    screen.timeMachine = area.Instantiate(UI::BuildTimeMachine, "TimeMachine").Get<UI::TimeMachine>();
    bars.timeMachine = screen.timeMachine.Get();
    // The legend and the tables are made before the two bars between which they lie, so they learn
    // of them here, once both exist.
    screen.legendController->topBar = screen.tableController->topBar = bars.topBar;
    screen.legendController->bottomBar = screen.tableController->bottomBar = bars.timeMachine;
    bars.hints = area.Instantiate(Interface::MakeHintControl(), "Hints").Get<HintControl>();
    bars.hints->timeLive = 2;  // they alone name the signs of the legend
    bars.topHint = bars.hints->hints[static_cast<std::size_t>(Interface::HintType::Top)];
}

// Sets screen.panelManager, which AddAlerts copies.
void AddPanels(MainInterface& screen) {
    SceneObject& panels = AddFilling(screen.Object(), "Panels", kPanels).Object();
    panels.Instantiate(Interface::MakeNavigationContainer(), "Title bars").SetLocalPosition({0, 0, kTitleBars});
    auto& manager = panels.Add<Interface::PanelManager>();
    // The manager sits on the object that it gives its panels as parent, so they share the depth
    // of kPanels.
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
    // Copied at this moment: if AddPanels had not run yet, the prompts would be left without a
    // manager.
    alerts.Add<RatingPrompts>().panelManager = screen.panelManager;
}

}  // namespace

void BuildMainScene(SceneObject& root) {
    // The top bar asks it for place and time when it is enabled, so it is there before the
    // interface.
    root.Add<ServiceProvider>();
    auto& sphere = *root.Instantiate(BuildCompass, "Sky").Get<CompassController>();
    // To the evening. From the north, the paths of middle latitudes would lie on the rim of the globe.
    sphere.mainCamera->Object().SetLocalRotation(Engine::Quaternion::Euler(30, 250, 0));
    SceneObject& object = root.AddChild("Interface");
    auto& screen = object.Add<MainInterface>();
    screen.compassManager = &AddLayers(object, sphere);
    AddBars(screen, sphere);

    auto& cover = AddFilling(object, "Cover", kCover);
    cover.SetMouseControl(true);  // what it hides is out of reach, also while the intro makes room for its places
    cover.Object().Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "ScreenBackground"}), "Box");
    screen.fadeBackground = &cover;

    AddPanels(screen);
    AddAlerts(screen);
    // A child of the root and not of the interface, so it stands outside the order of depths
    // above.
    root.Instantiate(UI::BuildShareCard, "Share card");
}

}  // namespace Tovu::Quenvar
