#pragma once

#include "app/compass/controls/VisualCalibration.h"
#include "app/compass/orientation/ARTarget.h"
#include "app/screens/main/TopBar.h"
#include "common/interface/buttons/HintControl.h"
#include "common/interface/control/SafeZoneControl.h"

namespace Tovu::Quenvar::UI {

// Arranges what lies over the sky, and the globe between it. On a phone's side the bars are lower.
class MainBars : public Interface::SafeZoneControl {
public:
    Engine::Ref<Controls::TopBar> topBar;
    Engine::Ref<Control> legendShade;
    Engine::Ref<Control> switches;
    Engine::Ref<Controls::VisualCalibrationController> calibration;
    Engine::Ref<Control> timeMachine;
    Engine::Ref<Interface::HintControl> hints;
    Engine::Ref<Interface::Hint> topHint;
    Engine::Ref<Controls::ARTarget> target;
    Engine::Ref<CompassController> sphere;

    void OnLayout() override;

private:
    // In points, from the middle of the screen, where the sky has its own.
    struct Room {
        float up;
        float down;
        float left;
        float right;
    };
    Room BetweenBars() const;
    bool IsTargetBarBelow(const Room& room) const;
    void PlaceTargetBar(const Room& room) const;
    void PlaceCalibration(const Room& room) const;
    void PlaceHints(const Room& room) const;
    void FitSphere(const Room& room) const;

    bool isLow_ = false;
    Engine::Vector2 arrangedSize_;
};

}  // namespace Tovu::Quenvar::UI
