/*
 * Makes dates and places for the tests: lengths of time as fractions of a day, Julian dates from
 * UTC, and the parameters of a local day.
 */
#pragma once

#include "astronomy/mechanics/time/TimeUtils.h"
#include "sky/model/search/SkyParams.h"

namespace Tovu::Quenvar {

inline constexpr double Minute = 1.0 / 1440, Hour = 1.0 / 24, Second = 1.0 / 86400;

inline double Utc(int year, int month, int day, int hour = 0, int minute = 0) {
    return Astronomy::AstroDate(year, month, day, hour, minute, 0, {}).JulianDate();
}

// The beginning of a day on the clocks of a place.
inline Sky::SkyParams Day(const char* zone, double latitude, double longitude, int year, int month, int day) {
    // The zone must be known to the system, as value() needs a result.
    const auto found = AstronomyTimeZoneInfo::FindSystemTimeZoneById(zone).value();
    return {TimeUtils::StartOfDay(year, month, day, found), {latitude, longitude, 0}, found};
}

}  // namespace Tovu::Quenvar
