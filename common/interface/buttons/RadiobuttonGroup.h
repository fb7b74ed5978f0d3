#pragma once

#include <vector>

#include "common/interface/buttons/CheckBox.h"

namespace Tovu::Interface {

// Check boxes of which exactly one is on: a tap on that one leaves it on.
class RadiobuttonGroup : public Engine::Component {
public:
    std::vector<Engine::Ref<CheckBox>> checkboxes;
    // The box that a tap turned on.
    Engine::Event<CheckBox&> SelectionChanged;

    void OnStart() override;

private:
    void Select(CheckBox& tapped);
};

}  // namespace Tovu::Interface
