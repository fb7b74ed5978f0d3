#pragma once

#include <string>
#include <vector>

#include "common/interface/buttons/AnimatedTabControl.h"

namespace Tovu::Interface::Search {

// Lets people choose how a list is ordered.
class SortView : public Control {
public:
    Engine::Ref<AnimatedTabControl> buttons;  // set by a template

    Engine::Event<int> OnItemSelected;

    // Shows a button for each key of a text, one of which is on. Without keys it is hidden.
    void Apply(const std::vector<std::string>& keys, int activeItem);

    void OnCreate() override;
};

}  // namespace Tovu::Interface::Search
