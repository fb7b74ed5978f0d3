#pragma once

#include <string>
#include <string_view>

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "astronomy/satellites/passes/PassData.h"
#include "astronomy/satellites/passes/Schedule.h"

namespace Tovu::Astronomy::Satellites {

// A pass in one line, by the clocks of a zone:
//
//   2024-07-01 21:04:10 CEST AOS [AZ 265] 21:07:31 CEST MAX [AZ 180 EL 52.4] 21:10:50 CEST LOS [AZ 094]
//
// The zone goes by its second name while it saves daylight.
std::string ToString(const PassData& pass, const AstronomyTimeZoneInfo& zone, std::string_view zoneName,
                     std::string_view zoneNameDst);
inline std::string ToStringUtc(const PassData& pass) {
    return ToString(pass, AstronomyTimeZoneInfo::Utc(), "UTC", "UTC");
}

// The short forms for developers. Times are minutes from a date, such as the epoch of the satellite's elements.
//
//   "[AZ  57.3 EL 28.6]", or "[AZ 1.00]" in radians without the elevation
std::string LookText(double azimuth, double elevation, bool showElevation = true, bool inDegrees = true);
std::string ToString(const PassSegment& segment, double fromJd, bool showElevation = true, bool inDegrees = true);
std::string ToString(const PassData& pass, double fromJd);

// "2024-07-01 21:04:10 2024-07-01 21:10:50 : 2", a line for each piece of a schedule.
std::string PeriodText(std::chrono::sys_seconds start, std::chrono::sys_seconds stop, int overlapCount);
template <class T>
std::string ToString(const Schedule<T>& schedule) {
    std::string text;
    for (const PeriodInfo<T>& piece : schedule.Periods()) {
        text += PeriodText(piece.start, piece.stop, piece.overlapCount) + "\n";
    }
    return text;
}

}  // namespace Tovu::Astronomy::Satellites
