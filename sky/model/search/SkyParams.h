#pragma once

#include <cstddef>
#include <functional>
#include <string>
#include <utility>

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "common/services/place/Location.h"

namespace Tovu::Sky {

// What a calculation is about: a moment (a Julian date in UTC), the observer's place and the zone in which days begin.
struct SkyParams {
    LocationService::Location Location;
    AstronomyTimeZoneInfo TimeZone;
    double Jd = 0;

    static constexpr double Minute = 1.0 / 1440;
    static constexpr double Second = 1.0 / 86400;

    SkyParams() = default;
    SkyParams(double jd, LocationService::Location location, const AstronomyTimeZoneInfo& timeZone)
        : Location(std::move(location)), TimeZone(timeZone), Jd(jd) {}
    SkyParams(double jd, const SkyParams& other) : SkyParams(jd, other.Location, other.TimeZone) {}

    // The same place within a second, in any zone. The hash takes the exact date: a table finds that one only.
    friend bool operator==(const SkyParams& a, const SkyParams& b);
    // Less than a minute apart; on the same local day.
    bool EqualsJdMinute(double jd) const;
    bool EqualsJdDay(double jd) const;

    std::string ToString() const;
};

}  // namespace Tovu::Sky

template <>
struct std::hash<Tovu::Sky::SkyParams> {
    std::size_t operator()(const Tovu::Sky::SkyParams& params) const noexcept {
        return hash<Tovu::LocationService::Location>()(params.Location) * 397 ^ hash<double>()(params.Jd);
    }
};
