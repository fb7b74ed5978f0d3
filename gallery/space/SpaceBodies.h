#pragma once

#include <memory>
#include <vector>

#include "sky/model/bodies/PlanetSolarObject.h"

namespace Tovu::Sky {

// The Sun, the planets and their moons, each before what circles it.
std::vector<std::shared_ptr<PlanetSolarObject>> MakeSpaceBodies();

}  // namespace Tovu::Sky
