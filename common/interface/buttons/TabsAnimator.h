#pragma once

#include "common/interface/control/Control.h"
#include "common/interface/look/Animation.h"

namespace Tovu::Interface {

// One page leaves to the left while the next one comes in from the right.
class TabsAnimator : public Animator {
public:
    Engine::Ref<Control> tab0;
    Engine::Ref<Control> tab1;

    void Init() override;
    void UpdateAppearance(float value) override;

private:
    float panelWidth_ = 0;
};

}  // namespace Tovu::Interface
