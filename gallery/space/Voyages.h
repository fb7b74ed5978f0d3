#pragma once

#include <memory>
#include <vector>

#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

// Gives spacecraft the whole way that they went, from the launch pad on: those that stand on the Moon and on Mars, and
// some that are still under way. With them comes a ship that sets off for the Moon again and again.
//
// Launches, arrivals and landings are at their published times; between them the ways have about the right shape.
void AddVoyages(std::vector<std::shared_ptr<SolarObject>>& bodies);

// The longest way of a spacecraft: when it left its launch pad and when it arrived, and the world around which it went.
// Dates in UTC.
struct Voyage {
    double launch;
    double arrival;
    const SolarObject* center;
};
// None for whoever was always there.
std::optional<Voyage> VoyageOf(const SolarObject& craft);

}  // namespace Tovu::Sky
