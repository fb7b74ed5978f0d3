#pragma once

#include <optional>
#include <string_view>

#include "sky/model/search/PositionData.h"

namespace Tovu::Quenvar {

// What a day of the Sun or the Moon is made of, and what happens in their year. The seasons are those of the north.
enum class SkyEventType {
    Rise,
    Transit,
    Set,
    AstronomicalTwilightMorningBegin,
    NauticalTwilightMorningBegin,
    CivilTwilightMorningBegin,
    BlueHourMorningEnd,
    GoldenHourMorningEnd,
    GoldenHourEveningBegin,
    BlueHourEveningBegin,
    CivilTwilightEveningEnd,
    NauticalTwilightEveningEnd,
    AstronomicalTwilightEveningEnd,
    SpringEquinox,
    SummerSolstice,
    AutumnalEquinox,
    WinterSolstice,
    NewMoon,
    FullMoon,
};

// As written above: the texts of the languages are found by it.
std::string_view Name(SkyEventType type);
// None for other texts.
std::optional<SkyEventType> SkyEventTypeOf(std::string_view name);

struct EventMoment {
    SkyEventType Type;
    double Jd;
};

struct EventData {
    SkyEventType Type;
    Sky::PositionData Position;  // of the body at that moment

    // Lists sort by it.
    double Jd() const { return Position.Jd; }
};

}  // namespace Tovu::Quenvar
