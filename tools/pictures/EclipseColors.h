#pragma once

#include <string>

namespace Pictures {

// The colours of the Earth's shadow on the Moon, from its middle at the left to where the Sun shines fully: the first
// three fifths are the umbra.
void WriteEclipseColors(const std::string& folder);

}  // namespace Pictures
