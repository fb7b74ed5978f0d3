/*
 * Turns the device's safe zone insets into the control's own borders on each layout pass. Layout
 * first finds the sides that touch the edge of the screen, lets a forced state override each of
 * them, and then hands over to Control::Layout, which thus runs with the new borders.
 */
#include "common/interface/control/SafeZoneControl.h"

#include "common/foundation/device/SafeZones.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"

namespace Tovu::Interface {
namespace {

// Less than this from the edge counts as at the edge.
constexpr float kHalfPixel = 0.5f;

bool IsOn(SafeZoneControl::ForcedState forced, bool automatic) {
    return forced == SafeZoneControl::ForcedState::NotForced ? automatic
                                                             : forced == SafeZoneControl::ForcedState::ForcedEnabled;
}

}  // namespace

SafeZoneControl::Sides SafeZoneControl::TouchedSides(const Control* parent) const {
    const Engine::Screen& device = Engine::Global<Engine::Screen>();
    const Vector2 screen{static_cast<float>(device.Width()), static_cast<float>(device.Height())};
    const Vector2 half = (parent ? parent->Size() : screen) / 2;
    // Positions count from the middle of the screen: a parent at x 0 that is as wide as a screen
    // of 1000 pixels has its center at 500 and its left edge at 0.
    const Vector2 center = screen / 2 + (parent ? parent->Position() : Vector2{});
    const auto holds = [&](int axis, Anchor side) {
        const Anchor own = anchor[static_cast<std::size_t>(axis)];
        return own == side || own == Anchor::BothSides;
    };
    return {.left = holds(0, Anchor::MinSide) && center.x - half.x < kHalfPixel,
            .right = holds(0, Anchor::MaxSide) && center.x + half.x > screen.x - kHalfPixel,
            .top = holds(1, Anchor::MaxSide) && center.y + half.y > screen.y - kHalfPixel,
            .bottom = holds(1, Anchor::MinSide) && center.y - half.y < kHalfPixel};
}

void SafeZoneControl::Layout(const Control* parent) {
    // With automatic off, the sides found last stay in force where no state is forced; before a
    // first search they are all false.
    if (automatic) automaticSides_ = TouchedSides(parent);
    const Engine::Insets insets = GetInterfaceSafeZoneInsets();
    const float scale = PixelScale();
    const auto border = [&](ForcedState forced, bool isTouched, float inset) {
        // Insets come in pixels and borders are in points: 88 at a scale of 2 makes 44.
        return IsOn(forced, isTouched) ? inset / scale : 0;
    };
    borderMin = {border(forcedLeftSafeZone, automaticSides_.left, insets.left),
                 border(forcedBottomSafeZone, automaticSides_.bottom, insets.bottom)};
    borderMax = {border(forcedRightSafeZone, automaticSides_.right, insets.right),
                 border(forcedTopSafeZone, automaticSides_.top, insets.top)};
    Control::Layout(parent);
}

}  // namespace Tovu::Interface
