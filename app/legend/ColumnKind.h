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

// How values are written.
enum class ColumnForm {
    Time,
    Date,
    SignedAngle,
    Angle,
    ExactAngle,
    Ratio,
    Percent,
    DayLength,
    Change,
    Duration,
    Answer,
    Age
};

// What all values of a kind have in common.
struct ColumnTraits {
    std::string_view name;  // as written above: texts are found by it, "LegendTitle_SunRise"
    ColumnForm form;
    const char* icon = nullptr;  // over a column of a table; some have a title instead
};
const ColumnTraits& TraitsOf(ColumnKind kind);
inline std::string_view Name(ColumnKind kind) {
    return TraitsOf(kind).name;
}

}  // namespace Tovu::Quenvar
