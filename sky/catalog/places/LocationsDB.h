#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/services/place/Location.h"
#include "sky/catalog/sqlite/ShippedDatabase.h"

namespace Tovu::Sky {

// The languages in which places have names of their own, beside English.
inline constexpr std::array<std::string_view, 11> TranslatedLanguages = {"de", "es", "fr",    "it",    "ja", "ko",
                                                                         "nl", "ru", "zh_CN", "zh_TW", "pt"};

// What one place has in each of these languages. Other codes read as nothing and are not written.
template <class T>
struct ForEachLanguage {
    int id = 0;
    std::array<T, TranslatedLanguages.size()> values{};

    T Get(std::string_view language) const {
        const std::size_t i = IndexOf(language);
        return i < values.size() ? values[i] : T();
    }
    void Set(std::string_view language, T value) {
        const std::size_t i = IndexOf(language);
        if (i < values.size()) values[i] = std::move(value);
    }

private:
    static std::size_t IndexOf(std::string_view language) {
        return std::ranges::find(TranslatedLanguages, language) - TranslatedLanguages.begin();
    }
};
using LocationTranslations = ForEachLanguage<std::string>;  // empty where the English name is used
using LocationTranslationsSortIds = ForEachLanguage<int>;   // positions in the list sorted for that language

// The places that people pick from: Engine::Global<LocationsDB>().
//
//   for (const Location& city : Engine::Global<LocationsDB>().GetLocations("de")) ...
//
// Languages are codes like "de", "pt_BR" or "zh_TW". What fails is logged and answers nothing.
class LocationsDB {
public:
    using Location = LocationService::Location;

    // The database that ships with the application.
    LocationsDB() : LocationsDB(std::string()) {}
    explicit LocationsDB(std::string dbPath)
        : LocationsDB(ShippedDatabase("SQLiteLocationsDB", "locations", std::move(dbPath))) {}
    // Another one with the same tables.
    explicit LocationsDB(ShippedDatabase database) : database_(std::move(database)) {}

    // All places with their names in the language, in its alphabetical order.
    std::vector<Location> GetLocations(std::string_view language = "en");
    // Quick enough for the main thread, also on the first start of a version.
    std::optional<Location> GetLocation(int id, std::string_view language = "en");

    // These add the row or replace the one with its id; false when that failed.
    bool UpdateLocation(const Location& location);
    bool UpdateLocationTranslations(const LocationTranslations& info);
    bool UpdateLocationTranslationsSortIds(const LocationTranslationsSortIds& info);

private:
    template <class Row>
    bool Write(const Row& row);

    ShippedDatabase database_;
};

}  // namespace Tovu::Sky

namespace Tovu::SQLite {

template <>
Table Describe(const LocationService::Location& row);
template <>
Table Describe(const Sky::LocationTranslations& row);
template <>
Table Describe(const Sky::LocationTranslationsSortIds& row);

}  // namespace Tovu::SQLite
