#include "common/interface/control/LowScreen.h"

#include "engine/base/Global.h"
#include "engine/base/Screen.h"

namespace Tovu::Interface {

bool IsLowScreen(float pixelScale) {
    constexpr float kLowestUpright = 500;
    const Engine::Vector2 screen = Engine::Global<Engine::Screen>().Size() / pixelScale;
    return screen.x > screen.y && screen.y < kLowestUpright;
}

}  // namespace Tovu::Interface
