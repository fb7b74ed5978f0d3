/*
 * Holds a fixed table of places and finds the first one less than 50 km from a location.
 */
#include "app/today/Places.h"

#include <algorithm>

namespace Tovu::Quenvar {
namespace {

constexpr double kNearby = 50000;  // metres

}  // namespace

std::span<const Place> Places() {
    // Static, so that the span and the pointers from PlaceNear stay valid and can be turned into
    // an index.
    static const Place places[] = {
        {"TODAY_NOVOSIBIRSK", {55.04111111111, 82.9344444444, 164}},
        {"TODAY_TROMSO", {69.6488888889, 18.955, 6}},
        {"TODAY_RIO", {-22.9027777778, -43.2075, 5}},
    };
    return places;
}

const Place* PlaceNear(const LocationService::Location& location) {
    const auto found =
        std::ranges::find_if(Places(), [&](const Place& place) { return location.Distance(place.location) < kNearby; });
    return found == Places().end() ? nullptr : &*found;
}

}  // namespace Tovu::Quenvar
