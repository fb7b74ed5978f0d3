#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// Keeps clear of notches, round corners and system bars: its borders are the device's insets, or 0, on each side.
class SafeZoneControl : public Control {
public:
    enum class ForcedState { NotForced, ForcedEnabled, ForcedDisabled };

    // Insets the sides on which the control is anchored while its parent reaches the edge of the screen there.
    bool automatic = true;
    ForcedState forcedLeftSafeZone = ForcedState::NotForced;
    ForcedState forcedRightSafeZone = ForcedState::NotForced;
    ForcedState forcedTopSafeZone = ForcedState::NotForced;
    ForcedState forcedBottomSafeZone = ForcedState::NotForced;

    void Layout(const Control* parent) override;

private:
    struct Sides {
        bool left = false;
        bool right = false;
        bool top = false;
        bool bottom = false;
    };
    Sides TouchedSides(const Control* parent) const;

    Sides automaticSides_;
};

}  // namespace Tovu::Interface
