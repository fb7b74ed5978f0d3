#pragma once

#include <algorithm>
#include <ranges>

#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/panels/PanelManager.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Interface {

// Gives the key "back" to the panels of the manager beside it, one after the other, as they lie. While none is open, the
// key leaves the application.
class BackKey : public Engine::Component {
public:
    void OnStart() override {
        auto& panels = *Object().Get<PanelManager>();
        panels.OnPanelWillOpen.Add([&](Panel&) {
            pressed_ = Engine::Global<HardwareInputManager>().BackPressed.Subscribe([&panels] {
                const auto all = panels.Panels();
                const auto isOpen = [](const auto& panel) { return !panel->IsClosed(); };
                const auto front = std::ranges::find_if(all | std::views::reverse, isOpen);
                if (front != all.rend()) (*front)->OnBackButtonPressed();
            });
        });
        panels.OnPanelDidClose.Add([&](Panel&) {
            if (std::ranges::all_of(panels.Panels(), [](const auto& panel) { return panel->IsClosed(); }))
                pressed_.Cancel();
        });
    }

private:
    Engine::Subscription pressed_;
};

}  // namespace Tovu::Interface
