#pragma once

#include <string>
#include <string_view>

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "astronomy/satellites/passes/PassData.h"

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

}  // namespace Tovu::Astronomy::Satellites
