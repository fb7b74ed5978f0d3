/*
 * Builds asteroids and dwarfs from records that may have gaps, and serves as the base for comets.
 * The shared constructor writes 0 for a missing radius or albedo, and a derived class may put its
 * own default in place of that.
 */
#pragma once

#include "sky/catalog/records/Records.h"
#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

// A body too small to be a planet.
class SmallSolarObject : public SolarObject {
public:
    std::optional<SourceType> TextureType;

protected:
    SmallSolarObject(const Data::EllipticalObject& record, SkyObjectType type, SolarOrbit orbit)
        : SolarObject(record.Id, type, record.Name, std::move(orbit), record.Radius.value_or(0), false),
          TextureType(record.TextureType) {
        ObjectModelType = record.ModelType == SourceType::Local ? ModelType::Custom : ModelType::Default;
        Albedo = record.Albedo.value_or(0);
    }
};

class AsteroidSolarObject : public SmallSolarObject {
public:
    AsteroidSolarObject(const Data::Asteroid& asteroid, SolarOrbit orbit)
        : SmallSolarObject(asteroid, asteroid.Type, std::move(orbit)) {
        // The base has run by now, so 0 stands for a missing albedo as well as for a recorded 0.
        if (Albedo == 0) Albedo = 0.25;
    }
    std::string_view TypeIdentifier() const override { return "Asteroids"; }
};

class DwarfSolarObject : public SmallSolarObject {
public:
    // Unlike an asteroid, a dwarf keeps an albedo of 0.
    DwarfSolarObject(const Data::Dwarf& dwarf, SolarOrbit orbit)
        : SmallSolarObject(dwarf, dwarf.Type, std::move(orbit)) {}
    std::string_view TypeIdentifier() const override { return "Dwarfs"; }
};

}  // namespace Tovu::Sky
