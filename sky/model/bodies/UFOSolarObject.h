#pragma once

#include <string>
#include <utility>

#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

// What flies with a model of its own and belongs to no other kind.
class UFOSolarObject : public SolarObject {
public:
    UFOSolarObject(int id, std::string name, SolarOrbit orbit, double radiusKm)
        : SolarObject(id, SkyObjectType::UFO, std::move(name), std::move(orbit), radiusKm, false) {
        ObjectModelType = ModelType::Custom;
    }

    std::string_view TypeIdentifier() const override { return "UFOs"; }
};

}  // namespace Tovu::Sky
