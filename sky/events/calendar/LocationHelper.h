#pragma once

#include <optional>

#include "common/foundation/basics/Json.h"
#include "common/services/place/Location.h"

// How the events' caches keep the place that they were computed for.
namespace Tovu::Sky::SkyCalculator::LocationHelper {

Json ToDictionary(const LocationService::Location& location);
// Nothing without coordinates. A place of the database comes back by its number, without its names.
std::optional<LocationService::Location> FromDictionary(const Json& dictionary);

// Whether what was computed for one serves the other, too: at most 5 km away, in the same time zone.
bool AreNear(const LocationService::Location& a, const LocationService::Location& b);

}  // namespace Tovu::Sky::SkyCalculator::LocationHelper
