#pragma once

#include <memory>
#include <vector>

#include "sky/model/bodies/IMissionsProvider.h"
#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

// All bodies of the catalogue that move in the solar system: the Sun, planets and moons, dwarf planets, asteroids and
// comets, the satellites of the Earth, and the spacecraft at other bodies.
std::vector<std::shared_ptr<SolarObject>> MakeSpaceBodies(const IMissionsProvider& missions);

}  // namespace Tovu::Sky
