/*
 * Finds the content to clip and the screen rectangle that bounds it; a disabled panel gives no
 * root.
 */
#include "common/interface/control/ClippingPanel.h"

#include <cmath>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface {

const Engine::SceneObject* ClippingPanel::ContentRoot() const {
    return IsActiveAndEnabled() ? Object().Parent() : nullptr;
}

void ClippingPanel::OnCreate() {
    layer_ = Engine::LayerByName(layerName);
}

Engine::Rect ClippingPanel::ScreenClipping(Vector2 pos, Vector2 size) {
    const Engine::Screen& screen = Engine::Global<Engine::Screen>();
    const Vector2 extent{std::abs(size.x), std::abs(size.y)};
    // Moves the origin from the middle of the screen to its corner: on a width of 1000, a centre
    // of 100 and a size of 200 start at 500.
    return {pos.x + (static_cast<float>(screen.Width()) - extent.x) / 2,
            pos.y + (static_cast<float>(screen.Height()) - extent.y) / 2, extent.x, extent.y};
}

}  // namespace Tovu::Interface
