#pragma once

#include <string>
#include <vector>

#include "tools/places/Cities.h"

namespace Places {

// Writes the database of places. The same cities always give the same file.
void WriteDatabase(const std::string& path, std::vector<City> cities);

}  // namespace Places
