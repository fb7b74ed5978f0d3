#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// The root of an interface: polls touch and keys and lays the tree out, once a frame and after everything else has
// moved.
class BaseInterface : public Control {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kInterface;

    BaseInterface() { anchor = {Anchor::BothSides, Anchor::BothSides}; }

    void OnCreate() override;
    void OnUpdate() override;
};

}  // namespace Tovu::Interface
