/*
 * Compares width and height to tell what shape a screen or page has.
 */
#include "common/interface/control/LowScreen.h"

#include "engine/base/Global.h"
#include "engine/base/Screen.h"

namespace Tovu::Interface {

bool IsWideScreen() {
    constexpr float kWidestUpright = 0.85f;  // of the height
    const Engine::Vector2 screen = Engine::Global<Engine::Screen>().Size();
    return screen.x > kWidestUpright * screen.y;
}

// At scale 2 a screen of 1600 by 900 pixels is 450 points high and so low; at scale 1 it is not.
bool IsLowScreen(float pixelScale) {
    constexpr float kLowestUpright = 500;
    return IsWideScreen() && Engine::Global<Engine::Screen>().Size().y / pixelScale < kLowestUpright;
}

bool HasTwoColumns(Engine::Vector2 page) {
    constexpr float kNarrowest = 500;
    return page.x > page.y && page.x >= kNarrowest;
}

}  // namespace Tovu::Interface
