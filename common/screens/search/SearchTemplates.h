#pragma once

#include <string>
#include <vector>

#include "common/interface/control/Control.h"

namespace Tovu::Interface::Search {

constexpr float kSearchTabBarHeight = 56;  // without what the system covers

// A search screen (SearchView) with a picture for each tab. It needs a provider before its first frame.
Engine::Template MakeSearchView(std::vector<std::string> tabPictures);

// What SearchProvider names by their paths, beside the rows of menus.
void RegisterSearchTemplates();

}  // namespace Tovu::Interface::Search
