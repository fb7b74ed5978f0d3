/*
 * Keeps the screen's size, density, insets and orientation in step. Turn goes through Set, which
 * raises Changed once the new values are stored, and not at all when they equal the old ones.
 */
#include "engine/base/Screen.h"

namespace Engine {

Rect Screen::SafeArea() const {
    return {insets_.left, insets_.bottom, static_cast<float>(width_) - insets_.left - insets_.right,
            static_cast<float>(height_) - insets_.bottom - insets_.top};
}

void Screen::Set(int width, int height, float density, const Insets& insets) {
    if (width == width_ && height == height_ && density == density_ && insets == insets_) return;
    width_ = width;
    height_ = height;
    density_ = density;
    insets_ = insets;
    const bool wasLandscape =
        orientation_ == ScreenOrientation::LandscapeLeft || orientation_ == ScreenOrientation::LandscapeRight;
    if (IsLandscape() != wasLandscape) {
        orientation_ = IsLandscape() ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
    }
    Changed();
}

void Screen::Turn() {
    orientation_ = static_cast<ScreenOrientation>((static_cast<int>(orientation_) + 1) % 4);
    // The orientation was advanced first, so Set finds it fitting the swapped sides and keeps
    // LandscapeRight instead of choosing LandscapeLeft. The old right edge is now the top.
    Set(height_, width_, density_, {insets_.right, insets_.bottom, insets_.left, insets_.top});
}

}  // namespace Engine
