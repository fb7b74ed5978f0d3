#pragma once

#include <string>
#include <vector>

#include "common/interface/control/Control.h"

namespace Tovu::Interface {

// On and off (Switcher).
Engine::Template MakeSwitcher(const std::string& colorTag = "SwitcherOn");

// One of two (TwoLabelSwitcher).
struct TwoLabelSwitcherOptions {
    std::string left;
    std::string right;
    float width = 240;
};
Engine::Template MakeTwoLabelSwitcher(const TwoLabelSwitcherOptions& options);

// One of several (AnimatedTabControl), as wide as its parent.
struct TabsOptions {
    std::vector<std::string> texts;
    std::string selected = "0";
    bool switcherMode = false;
};
Engine::Template MakeTabs(const TabsOptions& options);

}  // namespace Tovu::Interface
