#pragma once

#include <string>

#include "app/compass/sphere/CompassController.h"
#include "app/core/providers/States.h"
#include "common/interface/buttons/AnimatedTabControl.h"

namespace Tovu::Quenvar::UI {

// The three switches over the sky: who turns it and from where it is seen, its grid, and whether it ends at the
// horizon. Grid and horizon are remembered; each start begins with a sky that the finger turns.
class CompassTabController : public Engine::Component {
public:
    // What a scene sets. Tabs are known by their names: "CompassHand", "Compass" and "AR", "GridAzimuthal",
    // "GridEquatorial" and "GridNone", "Above" and "All".
    Engine::Ref<Interface::AnimatedTabControl> compassMode;
    Engine::Ref<Interface::AnimatedTabControl> gridMode;
    Engine::Ref<Interface::AnimatedTabControl> underHorizonMode;
    Engine::Ref<CompassController> controller;
    Quenvar::States* States = nullptr;

    // The person chose a tab.
    Engine::Event<Interface::TabControl&, Interface::CheckBox&> OnCompassModeChange;

    // An unknown name shows nothing new.
    std::string GridMode() const { return gridMode->Selected; }
    void SetGridMode(const std::string& name);
    std::string UnderHorizonMode() const { return underHorizonMode->Selected; }
    void SetUnderHorizonMode(const std::string& name);

    void OnStart() override;

private:
    // Stores a mode that somebody has chosen.
    void Keep(std::string& mode, const std::string& name);
    using Choice = void (CompassTabController::*)(const std::string& name);
    void Listen(Interface::AnimatedTabControl& tabs, Choice choose);
    void ChooseCompassMode(const std::string& name);
    void ChooseGridMode(const std::string& name);
    void ChooseUnderHorizonMode(const std::string& name);
    void SetCompassModeTouches(bool on);
};

}  // namespace Tovu::Quenvar::UI
