#pragma once

#include <string>
#include <vector>

#include "tools/shared/Shape.h"

namespace Pictures {

// 24 x 24 points. Those with a character also stand in the symbol font, for use in the middle of a text.
struct Icon {
    std::string name;
    Shape shape;
    std::vector<char32_t> characters;
};

std::vector<Icon> Icons();
// Those of our other applications, which are shown half as large again.
std::vector<Icon> Applications();

Shape Target();

}  // namespace Pictures
