#pragma once

#include <string>
#include <vector>

#include "tools/places/Cities.h"

namespace Places {

// Turns the published grid, "time-zones.txt" and "time-zone-grid.txt.gz", into the file that TimeZoneMap reads, and
// makes it agree with the zones of the cities, whichever of them is right.
void WriteTimeZones(const std::string& path, const std::string& publishedFolder, std::vector<City>& cities);

}  // namespace Places
