#pragma once

#include <memory>

#include "sky/model/bodies/PlanetSolarObject.h"

namespace Tovu::Quenvar::SkyObjectConstructor {

// The bodies that the planner works with, without the catalogue. Every call makes new ones, which share nothing.
std::shared_ptr<Sky::SunSolarObject> CreateSun();
std::shared_ptr<Sky::PlanetSolarObject> CreateEarth();
std::shared_ptr<Sky::PlanetSolarObject> CreateMoon();

}  // namespace Tovu::Quenvar::SkyObjectConstructor
