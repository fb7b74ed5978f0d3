#pragma once

#include <nlohmann/json_fwd.hpp>
#include <optional>

#include "common/services/place/Location.h"

// How the events' caches keep the place that they were computed for.
namespace Tovu::Sky::SkyCalculator::LocationHelper {

nlohmann::ordered_json ToDictionary(const LocationService::Location& location);
// Nothing without coordinates. A place of the database comes back by its number, without its names.
std::optional<LocationService::Location> FromDictionary(const nlohmann::ordered_json& dictionary);

// Whether what was computed for one serves the other, too: at most 5 km away, in the same time zone.
bool AreNear(const LocationService::Location& a, const LocationService::Location& b);

}  // namespace Tovu::Sky::SkyCalculator::LocationHelper
