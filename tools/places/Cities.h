#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "common/services/place/Location.h"
#include "sky/catalog/places/LocationsDB.h"

namespace Places {

struct City {
    Tovu::LocationService::Location place;
    std::string asciiName;                  // or another one that people search for
    Tovu::Sky::LocationTranslations names;  // empty where none is known, or the English one is used
};

// The name of a city without the word for it, in the countries where some names have it and some do not.
std::string WithoutCity(const std::string& name, std::string_view country);

// The published table, "cities.tsv": a line for each city below the names of the columns.
std::vector<City> ReadPublished(const std::string& path);
// Adds the towns of a gazetteer in the form of the GeoNames extracts ("cities500.txt"): those with a thousand people, a
// district to govern or a famous name that are not in the list yet.
void AddTowns(std::vector<City>& cities, const std::string& path);
// Takes the names that this table lacks or has wrong from a table of our own: an id, then languages and names in turn.
// A name in none of our languages, like "Praha", stands behind "other".
void CorrectNames(std::vector<City>& cities, const std::string& path);

// The same in a compact form. Lines that begin with a tab are the cities of the country and time zone above them.
void WriteTable(const std::string& path, std::vector<City> cities);
std::vector<City> ReadTable(const std::string& path);

}  // namespace Places
