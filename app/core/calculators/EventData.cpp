#include "app/core/calculators/EventData.h"

#include <cstddef>

namespace Tovu::Quenvar {

std::string_view Name(SkyEventType type) {
    static constexpr std::string_view names[] = {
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
    return names[static_cast<std::size_t>(type)];
}

}  // namespace Tovu::Quenvar
