/*
 * Puts the legend, the time machine and the tables into one safe area over the sky scene and ties
 * them together. The legend's events open and move the tables, and a table that wants to close
 * asks the legend to do it, so the legend leads in both directions. Traveller sets a fixed place
 * and holds the subscription to the back key.
 */
#include "gallery/app/LegendScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "app/legend/LegendController.h"
#include "app/legend/LegendTemplate.h"
#include "app/tables/TableController.h"
#include "app/timeline/TimeMachineTemplate.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/UIUtils.h"
#include "gallery/app/SkyScene.h"
#include "gallery/interface/BackKey.h"

namespace Tovu::Quenvar {
namespace {

struct Traveller : Engine::Component {
    Engine::Subscription back;

    void OnStart() override {
        ServiceProvider::LocationProvider()->SetCurrentLocation(
            {32.65, -16.92, 0, "Atlantic/Madeira", LocationService::Location::Type::User});
    }
};

}  // namespace

void BuildLegendScene(Engine::SceneObject& root) {
    using namespace Interface;
    // Has to come first: the interface that the safe area is added to is looked up below the root.
    BuildSkyScene(root);
    auto& traveller = root.Add<Traveller>();
    Engine::SceneObject& safe = root.GetBelow<BaseInterface>()->Object().AddChild("Safe area");
    auto& zone = safe.Add<SafeZoneControl>();
    zone.anchor = {Anchor::BothSides, Anchor::BothSides};
    zone.forcedLeftSafeZone = zone.forcedRightSafeZone = SafeZoneControl::ForcedState::ForcedDisabled;
    auto& bar = safe.AddChild("Top bar").Add<Control>();
    bar.designSize.y = 56;
    auto& legend = *safe.Instantiate(UI::BuildLegend, "Legend").Get<UI::LegendController>();
    Engine::SceneObject& machine = safe.Instantiate(UI::BuildTimeMachine, "TimeMachine");
    UIUtils::ChangeStyleRecursively(machine);
    legend.topBar = &bar;
    legend.bottomBar = machine.Get<Control>();

    auto& tables = *safe.Instantiate(UI::Tables::BuildTables, "Tables").Get<UI::Tables::TableController>();
    tables.topBar = legend.topBar;
    tables.bottomBar = legend.bottomBar;
    legend.TableOpened.Add([&tables](TableKind kind) { tables.ShowTable(kind); });
    legend.TableMoved.Add([&tables](float progress) { tables.SetShowProgress(progress); });
    tables.CloseRequested.Add([&legend] { legend.CloseTable(); });
    // The order matters: an open table gets the key before the legend beneath it. While the legend
    // is moving the answer is true as well, even if neither has used the key.
    traveller.back = SubscribeToBackKey([&legend, &tables] {
        return tables.OnBackButtonPressed() || legend.OnBackButtonPressed() || legend.IsAnimating();
    });
}

}  // namespace Tovu::Quenvar
