#pragma once

#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/panels/Panel.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {

// Opens a panel behind which nothing stands: whoever closes it is back at its beginning.
inline void OpenOnlyPanel(Panel& panel) {
    panel.OnDidClose.Add([](Panel& closed) { closed.Open(); });
    panel.Open();
}

// The same, and the key "back" is its own as long as the subscription lasts.
[[nodiscard]] inline Engine::Subscription OpenOnlyPanelWithBackKey(Panel& panel) {
    OpenOnlyPanel(panel);
    return Engine::Global<HardwareInputManager>().BackPressed.Subscribe([&panel] { panel.OnBackButtonPressed(); });
}

}  // namespace Tovu::Interface
