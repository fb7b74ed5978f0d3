#pragma once

#include <string>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/services/place/Location.h"

namespace Tovu::Quenvar::UI {

// What a place is called: by its name, or else by the way in which it was chosen.
std::string LocationTitle(const LocationService::Location& location);
// How far its clocks are ahead of UTC: "(GMT+5:30)".
std::string GreenwichOffset(const Astronomy::AstroDate& date);

}  // namespace Tovu::Quenvar::UI
