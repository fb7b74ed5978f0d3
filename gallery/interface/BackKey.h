#pragma once

#include <algorithm>
#include <functional>
#include <ranges>

#include "common/foundation/startup/ApplicationQuit.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/panels/PanelManager.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Interface {

// Gives the key "back" to the panels of the manager beside it, one after the other, as they lie. While none is open,
// the key leaves the application.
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

// Gives the key "back" to `close`, for scenes without such a manager. What that doesn't take leaves the application.
[[nodiscard]] inline Engine::Subscription SubscribeToBackKey(std::function<bool()> close) {
    return Engine::Global<HardwareInputManager>().BackPressed.Subscribe([close = std::move(close)] {
        if (!close()) Engine::Global<ApplicationQuit>().Quit();
    });
}

}  // namespace Tovu::Interface
