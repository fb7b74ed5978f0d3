/*
 * Turns the release of the escape and menu keys into events, and lets other code raise the button
 * events without a key.
 */
#include "common/interface/control/HardwareInputManager.h"

#include "common/foundation/startup/ApplicationQuit.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"

namespace Tovu::Interface {

void HardwareInputManager::Update() {
    const auto& input = Engine::Global<Engine::Input>();
    if (input.WasReleased(Engine::Key::Escape)) {
        if (BackPressed.Empty()) {
            Engine::Global<ApplicationQuit>().Quit();
        } else {
            BackPressed();
        }
    }
    if (input.WasReleased(Engine::Key::Menu)) MenuPressed();
}

// Back raised here skips the listener check in Update, so with no subscriber it does not ask the
// application to quit as the key does.
void HardwareInputManager::ExternalClick(HardwareButton button) {
    switch (button) {
        case HardwareButton::Back:
            return BackPressed();
        case HardwareButton::Menu:
            return MenuPressed();
        case HardwareButton::Play:
            return PlayPressed();
        case HardwareButton::Click:
            return ClickPressed();
    }
}

}  // namespace Tovu::Interface
