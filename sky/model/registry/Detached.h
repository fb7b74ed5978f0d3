#pragma once

#include <memory>
#include <vector>

#include "sky/Sky.h"

namespace Tovu::Sky {

class AsteroidSolarObject;
class CometSolarObject;
class DwarfSolarObject;
class SkyObjectsDataProvider;

// Bodies from the catalogue for whoever works on another thread: each has parents and theories of its own. None, with a
// line in the log, for what the catalogue does not have.
namespace SolarConstructor::Detached {

std::vector<std::shared_ptr<PlanetSolarObject>> CreatePlanetObjects(SkyObjectsDataProvider& records);
std::shared_ptr<PlanetSolarObject> CreatePlanetObject(SkyObjectsDataProvider& records, int id);
std::shared_ptr<AsteroidSolarObject> CreateAsteroid(SkyObjectsDataProvider& records, int id);
std::shared_ptr<DwarfSolarObject> CreateDwarf(SkyObjectsDataProvider& records, int id);
// The Earth is only asked now; without one the comet makes its own.
std::shared_ptr<CometSolarObject> CreateComet(SkyObjectsDataProvider& records, int id,
                                              const SolarObject* earth = nullptr);

}  // namespace SolarConstructor::Detached
}  // namespace Tovu::Sky
