/*
 * Compares the screen's size with that of the last frame and raises the event when either side
 * differs; the first frame only records it.
 */
#include "common/foundation/device/Orientation.h"

#include <utility>

#include "engine/base/Screen.h"

namespace Tovu {

void Orientation::OnUpdate() {
    const auto& screen = Engine::Global<Engine::Screen>();
    const int oldWidth = std::exchange(width_, screen.Width());
    const int oldHeight = std::exchange(height_, screen.Height());
    if (oldWidth != -1 && (oldWidth != width_ || oldHeight != height_)) OrientationChanged();
}

}  // namespace Tovu
