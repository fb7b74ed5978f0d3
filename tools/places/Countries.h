#pragma once

#include <string>

namespace Places {

// Writes the names of the countries, "iso3166_DE" and so on, as the table "iso" of each language into the folder.
void WriteCountries(const std::string& folder, const std::string& publishedTable);

}  // namespace Places
