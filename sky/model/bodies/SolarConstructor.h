#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "sky/model/bodies/CometSolarObject.h"
#include "sky/model/bodies/IMissionsProvider.h"
#include "sky/model/bodies/MissionSolarObject.h"
#include "sky/model/bodies/PlanetSolarObject.h"

namespace Tovu::Sky {

// Makes the bodies of the solar system from the records of the catalogue, each with its theories.
//
//   const auto moon = SolarConstructor::CreatePlanetObject(31, recordById);  // with the Earth and the Sun behind it
//   const auto ceres = SolarConstructor::CreateDwarf(record, sun);
//
// What cannot be made is none, with a line in the log.
namespace SolarConstructor {

using PlanetLookup = std::function<std::optional<Data::Planet>(int id)>;

// These share nothing with other results, so that each may go to a thread of its own.
std::shared_ptr<PlanetSolarObject> CreatePlanetObject(int id, const PlanetLookup& getPlanet);
// All that can be made, in the order of the records.
std::vector<std::shared_ptr<PlanetSolarObject>> CreatePlanetObjects(const std::vector<Data::Planet>& planets);

// The same bodies as one system: the Moon's parent is the Earth that is in the list. The Sun, the Earth and the Moon
// are always among them.
std::vector<std::shared_ptr<PlanetSolarObject>> CreateSolar(std::vector<Data::Planet> planets = {});

// The records of the Sun, the Earth and the Moon, which a planner needs before there is a catalogue; none for others.
std::optional<Data::Planet> PlannerRecord(int id);
// The Sun from that record.
std::shared_ptr<PlanetSolarObject> CreateBaseSun();

// Around a Sun, on the ellipse of their elements. None for a record without elements.
std::shared_ptr<AsteroidSolarObject> CreateAsteroid(const Data::Asteroid& asteroid,
                                                    const std::shared_ptr<const SolarObject>& sun);
std::shared_ptr<DwarfSolarObject> CreateDwarf(const Data::Dwarf& dwarf, const std::shared_ptr<const SolarObject>& sun);
std::shared_ptr<CometSolarObject> CreateComet(const Data::Comet& comet, const std::shared_ptr<const SolarObject>& sun,
                                              const SolarObject& earth);

// The spacecraft that are at a body.
std::vector<std::shared_ptr<MissionSolarObject>> CreateMissions(const std::shared_ptr<const SolarObject>& parent,
                                                                const IMissionsProvider& provider);

// Whether it circles a planet.
bool IsMoon(const Data::Planet& planet);

}  // namespace SolarConstructor
}  // namespace Tovu::Sky
