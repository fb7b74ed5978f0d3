/*
 * Turns event types into their names and back through one table, in which the position of a name
 * is the value of its SkyEventType.
 */
#include "app/core/calculators/EventData.h"

#include <algorithm>
#include <cstddef>
#include <iterator>

namespace Tovu::Quenvar {
namespace {

// The order must be that of SkyEventType: a type added in the middle needs its name at the same
// position, or the names after it shift.
constexpr std::string_view kNames[] = {
    "Rise",
    "Transit",
    "Set",
    "AstronomicalTwilightMorningBegin",
    "NauticalTwilightMorningBegin",
    "CivilTwilightMorningBegin",
    "BlueHourMorningEnd",
    "GoldenHourMorningEnd",
    "GoldenHourEveningBegin",
    "BlueHourEveningBegin",
    "CivilTwilightEveningEnd",
    "NauticalTwilightEveningEnd",
    "AstronomicalTwilightEveningEnd",
    "SpringEquinox",
    "SummerSolstice",
    "AutumnalEquinox",
    "WinterSolstice",
    "NewMoon",
    "FullMoon",
};
}  // namespace

std::string_view Name(SkyEventType type) {
    return kNames[static_cast<std::size_t>(type)];
}

std::optional<SkyEventType> SkyEventTypeOf(std::string_view name) {
    // The match is exact, case included: "Set" is found at position 2 and becomes
    // SkyEventType::Set, while "set" gives none.
    const auto found = std::ranges::find(kNames, name);
    if (found == std::end(kNames)) return std::nullopt;
    return static_cast<SkyEventType>(found - std::begin(kNames));
}

}  // namespace Tovu::Quenvar
