/*
 * Builds the Sun, the Earth and the Moon by handing a fixed body number to one local helper, which
 * uses the planner's record for each.
 */
#include "app/core/calculators/SkyObjectConstructor.h"

#include "sky/model/bodies/SolarConstructor.h"

namespace Tovu::Quenvar::SkyObjectConstructor {

namespace {

std::shared_ptr<Sky::PlanetSolarObject> Create(int id) {
    return Sky::SolarConstructor::CreatePlanetObject(id, &Sky::SolarConstructor::PlannerRecord);
}

}  // namespace

std::shared_ptr<Sky::SunSolarObject> CreateSun() {
    // The cast is unchecked, so body 0 must stay a SunSolarObject.
    return std::static_pointer_cast<Sky::SunSolarObject>(Create(0));
}

std::shared_ptr<Sky::PlanetSolarObject> CreateEarth() {
    return Create(3);
}

std::shared_ptr<Sky::PlanetSolarObject> CreateMoon() {
    return Create(31);
}

}  // namespace Tovu::Quenvar::SkyObjectConstructor
