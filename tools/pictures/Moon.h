#pragma once

#include <string>

namespace Pictures {

// The full Moon as one sees it from the north: for a shader that lights it, and as the application's icon.
void WriteMoon(const std::string& folder);

}  // namespace Pictures
