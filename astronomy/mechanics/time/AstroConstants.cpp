/*
 * Finds where a year begins by letting AstroDate count the days of its calendar.
 */
#include "astronomy/mechanics/time/AstroConstants.h"

#include "astronomy/mechanics/time/AstroDate.h"

namespace Tovu::Astronomy::AstroConstants {

double YearToJD(int year) {
    return AstroDate(year, 1, 1, AstronomyTimeZoneInfo::Utc()).JulianDate();
}

}  // namespace Tovu::Astronomy::AstroConstants
