#pragma once

#include "gallery/stars/NightSky.h"

namespace Tovu::Sky {

// Names the figure that one looks at, its stars, and whatever else is bright, where neither stars nor lines are in the
// way.
void AddStarNames(NightSky& sky);

}  // namespace Tovu::Sky
