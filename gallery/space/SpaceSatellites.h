#pragma once

#include "gallery/space/Space.h"

namespace Tovu::Sky {

// Draws the satellites among the bodies: points over the Earth, with tails while the clock runs, and a model for one
// that is near. Where the Earth takes the Sun from them they grow dark.
void AddSatellites(Space& space);

}  // namespace Tovu::Sky
