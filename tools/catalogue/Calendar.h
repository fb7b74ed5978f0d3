#pragma once

#include <vector>

#include "sky/catalog/records/CalendarEvent.h"

namespace Catalogue {

// What the Sun, the Moon and the planets do in some years, by our own theories of their motion: phases, seasons,
// eclipses, oppositions, greatest elongations and conjunctions.
std::vector<Tovu::Sky::SkyCalculator::CalendarEvent> ComputeCalendar(int firstYear, int lastYear);

}  // namespace Catalogue
