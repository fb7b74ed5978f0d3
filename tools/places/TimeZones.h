#pragma once

#include <string>
#include <vector>

#include "tools/places/Cities.h"

namespace Places {

// Turns the published grid, "time-zones.txt" and "time-zone-grid.txt.gz", into the file that TimeZoneMap reads.
void WriteTimeZones(const std::string& path, const std::string& publishedFolder, const std::vector<City>& cities);

}  // namespace Places
