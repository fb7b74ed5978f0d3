/*
 * Compares and prints the parameters of a calculation, with tolerances in fractions of a day.
 */
#include "sky/model/search/SkyParams.h"

#include <fmt/format.h>

#include <cmath>

#include "astronomy/mechanics/time/TimeUtils.h"

namespace Tovu::Sky {

bool operator==(const SkyParams& a, const SkyParams& b) {
    return std::abs(a.Jd - b.Jd) < SkyParams::Second && a.Location == b.Location;
}

bool SkyParams::EqualsJdMinute(double jd) const {
    // The limit is 59 seconds.
    return std::abs(Jd - jd) < Minute - Second;
}

bool SkyParams::EqualsJdDay(double jd) const {
    // Half open: the midnight that ends the day already belongs to the next one.
    return TimeUtils::StartOfDay(Jd, TimeZone) <= jd && jd < TimeUtils::StartOfNextDay(Jd, TimeZone);
}

std::string SkyParams::ToString() const {
    return fmt::format("({}, {} {})", Jd, Location.Latitude, Location.Longitude);
}

}  // namespace Tovu::Sky
