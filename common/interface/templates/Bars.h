#pragma once

#include <string>

#include "common/interface/control/Control.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Interface {

// A title between two buttons with icons (NavigationBar).
constexpr float kTitleBarHeight = 56;
struct TitleBarOptions {
    std::string title;
    std::string left = "back";  // pictures; empty for no button
    std::string right;
    bool isTopmost = false;       // reaches up to the edge of the screen, behind notches and system bars
    bool hasSearchField = false;  // below the title; the only EditText in the bar
};
Engine::Template MakeTitleBar(const TitleBarOptions& options);

// What a bar has at an end, for pages that change it.
Engine::Template MakeBarButton(const std::string& picture);
Engine::Template MakeBarTextButton(const std::string& text);

// Falls from the lower edge of a bar on what passes below it.
Engine::Template MakeBarShadow(const ShadowOptions& options);

// Holds the bars of all open pages (NavigationContainer); for a parent that is as large as the screen.
Engine::Template MakeNavigationContainer();

}  // namespace Tovu::Interface
