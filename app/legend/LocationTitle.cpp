/*
 * Puts a place and its clock into words: a title by the type of the location, and the offset from
 * UTC in brackets.
 */
#include "app/legend/LocationTitle.h"

#include <fmt/format.h>

#include <cstdlib>

#include "common/foundation/texts/Localization.h"

namespace Tovu::Quenvar::UI {

std::string LocationTitle(const LocationService::Location& location) {
    using enum LocationService::Location::Type;
    switch (location.type) {
        case User:
            return location.Name.empty() ? Localization::Localize("LOCATION_TITLE_MANUAL") : location.Name;
        case GPS:
            return Localization::Localize("LOCATION_TITLE_CURRENT");
        default:
            return Localization::Localize("LOCATION_TITLE_NOT_SET");
    }
}

std::string GreenwichOffset(double jd, const AstronomyTimeZoneInfo& zone) {
    const auto minutes = zone.GetUtcOffset(floor<std::chrono::seconds>(Astronomy::TimeOfJulianDate(jd))).count();
    if (minutes == 0) return "(GMT)";
    // Hours and minutes are split without the sign, which is written once in front: -150 gives
    // "-", 2 and ":30", so "(GMT-2:30)".
    const auto size = std::abs(minutes);
    const std::string rest = size % 60 == 0 ? "" : fmt::format(":{:02}", size % 60);
    return fmt::format("(GMT{}{}{})", minutes < 0 ? "-" : "+", size / 60, rest);
}

}  // namespace Tovu::Quenvar::UI
