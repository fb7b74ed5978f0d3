#pragma once

#include <span>
#include <string>

#include "common/services/Location.h"

namespace Tovu::Quenvar {

// The places that one can look at: far north, inland and in the south.
struct Place {
    const char* name;  // a key of the table "main"
    LocationService::Location location;
};
std::span<const Place> Places();
// The one that is there or nearby; null for none.
const Place* PlaceNear(const LocationService::Location& location);

}  // namespace Tovu::Quenvar
