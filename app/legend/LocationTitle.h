#pragma once

#include <string>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/services/place/Location.h"

namespace Tovu::Quenvar::UI {

// What a place is called: by its name, or else by the way in which it was chosen.
std::string LocationTitle(const LocationService::Location& location);
// How far the clocks of a zone are ahead of UTC at a moment: "(GMT+5:30)".
std::string GreenwichOffset(double jd, const AstronomyTimeZoneInfo& zone);

}  // namespace Tovu::Quenvar::UI
