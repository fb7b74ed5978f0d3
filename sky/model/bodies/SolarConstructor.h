#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "sky/model/bodies/PlanetSolarObject.h"

namespace Tovu::Sky {

// Makes the Sun, planets and moons from the records of the catalogue, each with its theories.
//
//   const auto moon = SolarConstructor::CreatePlanetObject(31, recordById);  // with the Earth and the Sun behind it
//
// No two results share anything, so each may go to a thread of its own.
namespace SolarConstructor {

using PlanetLookup = std::function<std::optional<Data::Planet>(int id)>;

// None, with a line in the log, when there is no record or no theory for the body.
std::shared_ptr<PlanetSolarObject> CreatePlanetObject(int id, const PlanetLookup& getPlanet);
// All that can be made, in the order of the records.
std::vector<std::shared_ptr<PlanetSolarObject>> CreatePlanetObjects(const std::vector<Data::Planet>& planets);

// The records of the Sun, the Earth and the Moon, which a planner needs before there is a catalogue; none for others.
std::optional<Data::Planet> PlannerRecord(int id);

// Whether it circles a planet.
bool IsMoon(const Data::Planet& planet);

}  // namespace SolarConstructor
}  // namespace Tovu::Sky
