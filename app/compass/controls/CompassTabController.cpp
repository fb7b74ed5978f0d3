/*
 * Turns the choice of a tab into a change of the sky and, for grid and horizon, into a stored
 * state. OnStart first brings tabs and sphere into agreement and only then listens, so restoring
 * does not pass through the Choose methods and shows none of their hints. Later a choice runs
 * through Listen to its Choose method, and after that OnCompassModeChange tells the others.
 */
#include "app/compass/controls/CompassTabController.h"

#include "app/core/providers/ServiceProvider.h"
#include "common/interface/buttons/HintControl.h"

namespace Tovu::Quenvar::UI {
namespace {

using Interface::AnimatedTabControl;
using Interface::CheckBox;
using Interface::HintType;
using Interface::TabControl;

constexpr float kSwitchTime = 0.5f;  // seconds

// Ties the name of a tab to the two values that SetMode takes for it.
struct View {
    const char* name;
    bool isInside;
    bool isTurnedByDevice;
};
// The first entry is the one selected at each start, so the order matters.
constexpr View kViews[] = {{"CompassHand", false, false}, {"Compass", false, true}, {"AR", true, true}};

}  // namespace

void CompassTabController::OnStart() {
    compassMode->SelectElement(kViews[0].name, true);
    controller->SetInsideMode(false);
    controller->SetGyroCompassOn(false);

    // Falls back to the given name when no tab has the stored one. The name in use is returned so
    // that the sphere and the stored state follow the tab.
    const auto restore = [](AnimatedTabControl& tabs, const std::string& stored, const char* otherwise) {
        const std::string name = tabs.IsElementExists(stored) ? stored : otherwise;
        tabs.SelectElement(name, true);
        return name;
    };
    SetGridMode(restore(*gridMode, States->GridMode, "GridAzimuthal"));
    SetUnderHorizonMode(restore(*underHorizonMode, States->UnderHorizonMode, "All"));

    // The tab is selected only after the answer. For AR it comes from the reality plane, which may
    // have to open first; the other views are accepted at once.
    compassMode->ShouldSelect = [sphere = controller](const std::string& name, AnimatedTabControl::Completion answer) {
        if (name == "AR" && sphere) {
            sphere->realityPlane->TryToOpen(std::move(answer));
        } else {
            answer(true);
        }
    };
    Listen(*compassMode, &CompassTabController::ChooseCompassMode);
    Listen(*gridMode, &CompassTabController::ChooseGridMode);
    Listen(*underHorizonMode, &CompassTabController::ChooseUnderHorizonMode);
}

void CompassTabController::Listen(AnimatedTabControl& tabs, Choice choose) {
    // Holds a reference that can be tested instead of a bare this, so an event that comes after
    // the controller has gone does nothing.
    tabs.OnElementSelected.Assign([self = Engine::Ref(this), choose](TabControl& who, CheckBox& sender) {
        if (!self) return;
        (self.Get()->*choose)(sender.Name());
        self->OnCompassModeChange(who, sender);
    });
}

void CompassTabController::ChooseCompassMode(const std::string& name) {
    const auto view = std::ranges::find(kViews, name, &View::name);
    if (view == std::end(kViews)) return;
    const auto finish = [self = Engine::Ref(this)] {
        if (self) self->SetCompassModeTouches(true);
    };
    // When the sphere refuses the change, the touches stay on and no hint appears. They go off
    // only for an accepted change, because finish is what turns them on again.
    if (!controller->SetMode(view->isInside, view->isTurnedByDevice, kSwitchTime, finish)) return;
    SetCompassModeTouches(false);
    Interface::HintControl::ShowText(HintType::Top, "HINT_CONTROL_" + name);
}

void CompassTabController::SetCompassModeTouches(bool on) {
    for (const View& view : kViews) {
        if (auto* tab = Interface::GetChildRecursively<CheckBox>(*compassMode, view.name)) tab->SetMouseControl(on);
    }
    if (compassMode->slider) compassMode->slider->SetMouseControl(on);  // a drag would choose, too
}

void CompassTabController::ChooseGridMode(const std::string& name) {
    SetGridMode(name);
    Interface::HintControl::ShowText(HintType::BottomMainScreen, "HINT_GRID_" + name);
}

void CompassTabController::ChooseUnderHorizonMode(const std::string& name) {
    SetUnderHorizonMode(name);
    Interface::HintControl::ShowText(HintType::BottomMainScreen, "HINT_VIEW_" + name);
}

void CompassTabController::SetGridMode(const std::string& name) {
    const bool isEquatorial = name == "GridEquatorial";
    if (isEquatorial || name == "GridAzimuthal") {
        // The grid gets its kind and the current time and place before it is shown.
        controller->SetGrid(isEquatorial, ServiceProvider::SkyDataProvider()->CurrentParam());
        controller->SetGridOn(true);
    } else if (name == "GridNone") {
        controller->SetGridOn(false);
    }
    Keep(States->GridMode, name);
}

void CompassTabController::SetUnderHorizonMode(const std::string& name) {
    if (name == "Above" || name == "All") controller->SetUpperHalfOnly(name == "Above");
    Keep(States->UnderHorizonMode, name);
}

void CompassTabController::Keep(std::string& mode, const std::string& name) {
    // Saves only on a real change, so a start that restores valid names writes nothing.
    if (mode == name) return;
    mode = name;
    States->Save();
}

}  // namespace Tovu::Quenvar::UI
