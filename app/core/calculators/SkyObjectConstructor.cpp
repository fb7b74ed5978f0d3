#include "app/core/calculators/SkyObjectConstructor.h"

#include <optional>

#include "sky/model/objects/SolarConstructor.h"

namespace Tovu::Quenvar::SkyObjectConstructor {

namespace {

constexpr int Sun = 0, Earth = 3, Moon = 31;

Sky::Data::Planet Record(int id, const char* name, int parent, double radius) {
    Sky::Data::Planet planet;
    planet.Id = id;
    planet.Name = name;
    planet.ParentId = parent;
    planet.Radius = radius;
    planet.Selectable = id != Earth;
    return planet;
}

std::shared_ptr<Sky::PlanetSolarObject> Create(int id) {
    return Sky::SolarConstructor::CreatePlanetObject(id, [](int wanted) -> std::optional<Sky::Data::Planet> {
        switch (wanted) {
            case Sun:
                return Record(Sun, "Sun", Sun, 696300);
            case Earth:
                return Record(Earth, "Earth", Sun, 6378.14);
            case Moon:
                return Record(Moon, "Moon", Earth, 1737);
            default:
                return std::nullopt;
        }
    });
}

}  // namespace

std::shared_ptr<Sky::SunSolarObject> CreateSun() {
    return std::static_pointer_cast<Sky::SunSolarObject>(Create(Sun));
}

std::shared_ptr<Sky::PlanetSolarObject> CreateEarth() {
    return Create(Earth);
}

std::shared_ptr<Sky::PlanetSolarObject> CreateMoon() {
    return Create(Moon);
}

}  // namespace Tovu::Quenvar::SkyObjectConstructor
