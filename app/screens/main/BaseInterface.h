#pragma once

#include "common/interface/control/BaseInterface.h"
#include "common/interface/panels/PanelManager.h"

namespace Tovu::Quenvar::UI {

// The root of a screen with panels.
class BaseInterface : public Interface::BaseInterface {
public:
    // What its scene sets.
    Engine::Ref<Interface::PanelManager> panelManager;

    // Gives the whole screen the colours and font sizes of its styles.
    void RefreshColors();

    void OnCreate() override;

protected:
    virtual void RegisterPanels() {}
};

}  // namespace Tovu::Quenvar::UI
