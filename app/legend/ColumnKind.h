#pragma once

#include <string_view>

namespace Tovu::Quenvar {

// What a value of the legend or of a table means. Moments are Julian dates in UTC, 0 for none; durations are days, the
// others degrees unless they say so.
enum class ColumnKind {
    Time,
    Date,
    SunAltitude,
    SunAzimuth,
    ShadowRatio,  // for a height of 1, 0 for none
    SunRise,
    SunSet,
    SunDayLength,
    SunDayDifference,  // to the day before
    GoldenHourBegin,
    GoldenHourEnd,
    GoldenHourLength,
    BlueHourBegin,
    BlueHourEnd,
    BlueHourLength,
    ATwDawn,  // astronomical twilight
    ATwDusk,
    NTwDawn,  // nautical twilight
    NTwDusk,
    CTwDawn,  // civil twilight
    CTwDusk,
    MoonAltitude,
    MoonAzimuth,
    MoonIllumination,  // percent
    MoonPhaseImage,    // the moment that a picture shows
    MoonRise,
    MoonSet,
    MWAltitude,  // the Milky Way's core
    MWAzimuth,
    MWVisibility,  // above 0 for yes
    MWRise,
    MWSet,
    MWVisibilityBegin,
    MWVisibilityEnd,
    MWVisibilityDuration,
    Count,  // of those above, which tables have; the legend alone has the others
    Noon,
    SunSize,
    MoonSize,
    MoonAge,
    MoonPhase,
    MoonPhaseAndAge,
    BlueHourMorning,
    BlueHourMorningDuration,
    BlueHourEvening,
    BlueHourEveningDuration,
    GoldenHourMorning,
    GoldenHourMorningDuration,
    GoldenHourEvening,
    GoldenHourEveningDuration,
    MWVisibilityInterval,
    Error,  // no kind
};

// As written above: texts are found by it, "LegendTitle_SunRise".
std::string_view Name(ColumnKind kind);

}  // namespace Tovu::Quenvar
