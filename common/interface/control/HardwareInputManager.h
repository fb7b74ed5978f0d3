#pragma once

#include "engine/base/Event.h"

namespace Tovu::Interface {

// The device's hardware buttons as events: Global<HardwareInputManager>(). The base interface calls Update once a
// frame, behind the touch dispatcher.
class HardwareInputManager {
public:
    enum class HardwareButton { Back, Menu, Play, Click };
    enum class DPad { Up, Down, Left, Right };

    Engine::Event<> BackPressed;
    Engine::Event<> MenuPressed;
    Engine::Event<> ClickPressed;
    Engine::Event<> PlayPressed;
    Engine::Event<DPad> DPadPressed;

    // The back key asks the application to quit when nobody listens.
    void Update();

    // Presses that come from elsewhere than the keys.
    void ExternalClick(HardwareButton button);
    void ExternalDPadPress(DPad direction) { DPadPressed(direction); }
};

}  // namespace Tovu::Interface
