#pragma once

#include <string>

namespace Pictures {

// The Milky Way as it goes around the sky: 360 degrees by 70, with the centre of the galaxy at both ends and the north
// of its plane above. Light on black.
void WriteGalaxy(const std::string& folder);

}  // namespace Pictures
