/*
 * Opens each table from its own button and slides it in and out over a time machine. A press goes
 * to the opener, which has the table controller show that kind and then runs a progress from 0 to
 * 1; a request to close runs it back. The opener hands the progress to the controller in each
 * frame of the movement and keeps the mouse off meanwhile.
 */
#include "gallery/app/TablesScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "app/tables/TableController.h"
#include "app/tables/TableTexts.h"
#include "app/timeline/TimeMachineTemplate.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "gallery/interface/BackKey.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using UI::Tables::TableController;

// 28 frames at 30 a second, about 0.93 seconds.
constexpr float kTime = 28 / 30.0f;
constexpr float kTopBar = 56;

// Moves a table in and out, as the legend does.
struct Opener : Engine::Component {
    Engine::Ref<TableController> tables;

    void Open(TableKind kind) {
        tables->ShowTable(kind);
        Move(0, 1);
    }
    // Both subscriptions go through the tables, so that reference has to be set before this runs.
    // Closing comes back as a request from the controller and not from the key itself.
    void OnCreate() override {
        closing_ = tables->CloseRequested.Subscribe([this] { Move(1, 0); });
        back_ = SubscribeToBackKey([this] { return tables->OnBackButtonPressed(); });
    }
    void OnUpdate() override {
        if (!progress_.Processing()) return;
        tables->SetShowProgress(progress_.Update(Engine::Global<Engine::Clock>().FrameTime()));
        // Asked again after the update: in the last frame of the movement the progress has just
        // ended, so the mouse is turned on here before the early return takes over.
        Engine::Global<MouseManager>().SetActive(!progress_.Processing());
    }

private:
    // StartAnimation takes the end before the start, hence the changed order.
    void Move(float from, float to) { progress_.StartAnimation(to, from, MathLib::Curve::Linear, kTime); }

    MathLib::AnimatedFloat progress_;
    Engine::Subscription closing_, back_;
};

// Lays the buttons out in rows of three below the top bar. A button of 96 and a gap of 8 make the
// step of 104. Index 4 falls in column 1 and row 1: x is 8 + 104 = 112 and y is 56 + 52 = 108. The
// division is of whole numbers and must come before the multiplication.
void AddButtons(Engine::SceneObject& parent, Opener& opener) {
    constexpr int columns = 3;
    for (const TableKind kind : TableKinds) {
        const int index = static_cast<int>(kind);
        auto& button =
            *parent
                 .Instantiate(MakeButton({.text = UI::Tables::TableTitle(kind), .width = 96}), std::string(Name(kind)))
                 .Get<Button>();
        button.anchor = {Anchor::MinSide, Anchor::MaxSide};
        button.borderMin.x = static_cast<float>(8 + index % columns * 104);
        button.borderMax.y = kTopBar + static_cast<float>(index / columns * 52);
        button.OnButtonClick.Add([&opener, kind](Button&) { opener.Open(kind); });
    }
}

}  // namespace

void BuildTablesScene(Engine::SceneObject& root) {
    Dispatcher::Instance();
    root.Add<ServiceProvider>();
    root.Add<Engine::Camera>().SetBackground(Engine::Global<Styles>().ColorByKey("ScreenBackground"));
    root.Add<BaseInterface>();
    Engine::SceneObject& safe = root.AddChild("Safe area");
    auto& zone = safe.Add<SafeZoneControl>();
    zone.anchor = {Anchor::BothSides, Anchor::BothSides};
    zone.forcedLeftSafeZone = zone.forcedRightSafeZone = SafeZoneControl::ForcedState::ForcedDisabled;

    auto& opener = root.Add<Opener>();
    AddButtons(safe, opener);
    opener.tables = safe.Instantiate(UI::Tables::BuildTables, "Tables").Get<TableController>();
    auto& bar = *safe.Instantiate(MakeText({.text = "Quenvar", .left = 16}), "Top bar").Get<Control>();
    bar.anchor[1] = Anchor::MaxSide;
    bar.designSize.y = kTopBar;
    opener.tables->topBar = &bar;
    opener.tables->bottomBar = safe.Instantiate(UI::BuildTimeMachine, "TimeMachine").Get<Control>();
    // Comes last, since the styles reach just what is already under the safe area.
    UIUtils::ChangeStyleRecursively(safe);
}

}  // namespace Tovu::Quenvar
