#pragma once

#include <string>

namespace Pictures {

// The light of a star's disc, from its edge at the left, where it is dim and red, to its middle.
void WriteStarLight(const std::string& folder);

// The soft light that a lens spreads around a star, as its square root.
void WriteFlare(const std::string& folder);

}  // namespace Pictures
