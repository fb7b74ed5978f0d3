#pragma once

#include <string>

namespace Pictures {

// The ground of the card that people send: dusk over the rim of the globe.
void WriteShareGround(const std::string& folder);

}  // namespace Pictures
