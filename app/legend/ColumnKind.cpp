#include "app/legend/ColumnKind.h"

#include <array>

namespace Tovu::Quenvar {

std::string_view Name(ColumnKind kind) {
    static constexpr auto names = std::to_array<std::string_view>({
        "Time",
        "Date",
        "SunAltitude",
        "SunAzimuth",
        "ShadowRatio",
        "SunRise",
        "SunSet",
        "SunDayLength",
        "SunDayDifference",
        "GoldenHourBegin",
        "GoldenHourEnd",
        "GoldenHourLength",
        "BlueHourBegin",
        "BlueHourEnd",
        "BlueHourLength",
        "ATwDawn",
        "ATwDusk",
        "NTwDawn",
        "NTwDusk",
        "CTwDawn",
        "CTwDusk",
        "MoonAltitude",
        "MoonAzimuth",
        "MoonIllumination",
        "MoonPhaseImage",
        "MoonRise",
        "MoonSet",
        "MWAltitude",
        "MWAzimuth",
        "MWVisibility",
        "MWRise",
        "MWSet",
        "MWVisibilityBegin",
        "MWVisibilityEnd",
        "MWVisibilityDuration",
        "Count",
        "Noon",
        "SunSize",
        "MoonSize",
        "MoonAge",
        "MoonPhase",
        "MoonPhaseAndAge",
        "BlueHourMorning",
        "BlueHourMorningDuration",
        "BlueHourEvening",
        "BlueHourEveningDuration",
        "GoldenHourMorning",
        "GoldenHourMorningDuration",
        "GoldenHourEvening",
        "GoldenHourEveningDuration",
        "MWVisibilityInterval",
        "Error",
    });
    static_assert(names.size() == static_cast<std::size_t>(ColumnKind::Error) + 1);
    return names[static_cast<std::size_t>(kind)];
}

}  // namespace Tovu::Quenvar
