#pragma once

#include <vector>

#include "sky/catalog/records/CalendarEvent.h"
#include "sky/catalog/records/Records.h"

namespace Catalogue {

// What the Sun, the Moon and the planets do in some years, by our own theories of their motion: phases, seasons,
// eclipses, oppositions, greatest elongations and conjunctions; whom the Moon meets and hides; and when the meteors of
// the large showers come.
std::vector<Tovu::Sky::SkyCalculator::CalendarEvent> ComputeCalendar(
    int firstYear, int lastYear, const std::vector<Tovu::Sky::Data::Star>& stars,
    const std::vector<Tovu::Sky::Data::MeteorShower>& showers);

}  // namespace Catalogue
