#pragma once

#include <string>

namespace Pictures {

// The full Moon as one sees it from the north, for a shader that lights it.
void WriteMoon(const std::string& folder);

}  // namespace Pictures
