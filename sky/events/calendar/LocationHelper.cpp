/*
 * Writes a place as JSON, reads it back, and decides whether two places can share results. Both
 * directions must use the same keys. The way back depends on the id: a place with a number gets
 * its stored time zone, one without gets its stored type.
 */
#include "sky/events/calendar/LocationHelper.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Sky::SkyCalculator::LocationHelper {

using JsonHelper::Member;
using LocationService::Location;

Json ToDictionary(const Location& location) {
    return {{"latitude", location.Latitude},
            {"longitude", location.Longitude},
            {"altitude", location.Altitude},
            {"type", static_cast<int>(location.type)},
            {"timeZoneName",
             JsonHelper::StringNode(location.TimeZone.empty() ? std::nullopt : std::optional(location.TimeZone))},
            {"id", location.id}};
}

std::optional<Location> FromDictionary(const Json& dictionary) {
    const auto latitude = JsonHelper::GetDouble(dictionary, "latitude");
    const auto longitude = JsonHelper::GetDouble(dictionary, "longitude");
    // Both coordinates are required, while a missing altitude counts as 0.
    if (!latitude || !longitude) return std::nullopt;
    const double altitude = JsonHelper::GetDouble(dictionary, "altitude").value_or(0);
    const Json& id = Member(dictionary, "id");
    // A negative id, or one that is no integer, leads to a place made from coordinates.
    if (id.is_number_integer() && id.get<std::int64_t>() >= 0) {
        const Json& zone = Member(dictionary, "timeZoneName");
        return Location(id.get<int>(), "", "", zone.is_string() ? zone.get<std::string>() : "", "", *latitude,
                        *longitude, altitude);
    }
    const Json& type = Member(dictionary, "type");
    // Other numbers become Default instead of being cast to the enum unchecked.
    const bool isKnown = type.is_number_integer() && type.get<std::int64_t>() >= 0 && type.get<std::int64_t>() <= 2;
    return Location(*latitude, *longitude, altitude,
                    isKnown ? static_cast<Location::Type>(type.get<int>()) : Location::Type::Default);
}

bool AreNear(const Location& a, const Location& b) {
    constexpr double kNear = 5000;  // metres
    // Distance alone isn't enough: places 3 km apart with different time zones are not near.
    return a == b || (a.TimeZone == b.TimeZone && a.Distance(b) <= kNear);
}

}  // namespace Tovu::Sky::SkyCalculator::LocationHelper
