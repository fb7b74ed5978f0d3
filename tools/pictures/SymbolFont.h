#pragma once

#include <string>
#include <vector>

#include "tools/pictures/Icons.h"

namespace Pictures {

// Writes the icons that have characters as a TrueType font. They are a little larger than capital letters and stand
// level with their middle.
void WriteSymbolFont(const std::string& file, const std::vector<Icon>& icons);

}  // namespace Pictures
