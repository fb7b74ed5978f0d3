/*
 * Reads the places that people pick from and writes single rows of their three tables. A language
 * is first reduced to a code that the database knows; that code then picks the column for the
 * names and the one for the order. Reads and writes run inside a guard, with results that start
 * out empty or false and are set only on success.
 */
#include "sky/catalog/places/LocationsDB.h"

#include <utility>

#include "engine/base/Log.h"

namespace Tovu::SQLite {

using LocationService::Location;

// The type of a place has no column here, so both reads set it themselves.
template <>
Table Describe(const Location& row) {
    return {"Location",
            {Key("id", row.id),
             {"Name", row.Name},
             {"Search", row.Search},
             {"TimeZone", row.TimeZone},
             {"Country", row.Country},
             {"Latitude", row.Latitude},
             {"Longitude", row.Longitude},
             {"Altitude", row.Altitude},
             {"Population", row.Population}}};
}

namespace {

// The codes serve as column names, and the position in TranslatedLanguages ties each to its value:
// values[0] goes to "de". The same list serves both tables, so a language added to it needs a
// column in each.
template <class T>
std::vector<Column> LanguageColumns(const Sky::ForEachLanguage<T>& row) {
    std::vector<Column> columns{Key("id", row.id)};
    for (std::size_t i = 0; i < row.values.size(); ++i) {
        columns.emplace_back(Sky::TranslatedLanguages[i], row.values[i]);
    }
    return columns;
}

}  // namespace

template <>
Table Describe(const Sky::LocationTranslations& row) {
    return {"LocationTranslations", LanguageColumns(row)};
}

template <>
Table Describe(const Sky::LocationTranslationsSortIds& row) {
    return {"LocationTranslationsSortIds", LanguageColumns(row)};
}

}  // namespace Tovu::SQLite

namespace Tovu::Sky {
namespace {

using LocationService::Location;

// The code under which the database knows a language; nothing for one that it does not know.
std::optional<std::string_view> KnownLanguage(std::string_view language) {
    // Only the two Chinese codes keep their region: "pt_BR" becomes "pt", while "zh_HK" is cut to
    // "zh" and then read as "zh_TW". The result may point into the caller's text, so it must not
    // outlive it.
    if (language != "zh_CN" && language != "zh_TW") language = language.substr(0, 2);
    if (language == "zh") language = "zh_TW";
    const bool isKnown = language == "en" || std::ranges::count(TranslatedLanguages, language) > 0;
    return isKnown ? std::optional(language) : std::nullopt;
}

// Up to the condition or the order that the caller adds. The language is one of the known codes.
std::string SelectPlaces(std::string_view language) {
    // English names are in the main table and need no join. For other languages a place must have
    // a row in both joined tables, or it is left out altogether; where only its name is null or
    // empty, the English one stands in.
    if (language == "en") return "SELECT * FROM Location AS place";
    return "SELECT place.id, Search, TimeZone, Country, Latitude, Longitude, Altitude, Population, "
           "ifnull(nullif(name." +
           std::string(language) +
           ", ''), place.Name) AS Name FROM Location AS place JOIN LocationTranslations AS name USING (id) "
           "JOIN LocationTranslationsSortIds AS position USING (id)";
}

// By the English names, which the search words begin with; the largest place of a name first.
bool IsBefore(const Location& a, const Location& b) {
    const auto name = [](const Location& place) {
        return std::string_view(place.Search).substr(0, place.Search.find('\t'));
    };
    // Compares bytes, so capitals come before small letters. Of two places with the same name, one
    // of 2000000 people comes before one of 25000. Places equal in both are neither before the
    // other, as the sort requires.
    const int order = name(a).compare(name(b));
    return order != 0 ? order < 0 : a.Population > b.Population;
}

}  // namespace

std::vector<Location> LocationsDB::GetLocations(std::string_view language) {
    std::vector<Location> places;
    const auto known = KnownLanguage(language);
    if (!known) {
        Engine::Log::Error("LocationsDB.GetLocations: no names in the language \"" + std::string(language) + "\"");
        return places;
    }
    const auto read = [&] {
        const auto* connection = database_.Find();
        if (!connection) return;
        const bool isEnglish = known == "en";
        // Other languages follow their stored positions, because comparing bytes would put "Ä"
        // behind "Z".
        const std::string order = isEnglish ? "" : " ORDER BY position." + std::string(*known);
        places = connection->Query<Location>(SelectPlaces(*known) + order);
        // SQLite takes twice as long to sort by a text.
        if (isEnglish) std::ranges::sort(places, IsBefore);
    };
    Engine::Log::Guard("LocationsDB.GetLocations", [&] { database_.Read(read); });
    for (Location& place : places) place.type = Location::Type::User;
    return places;
}

std::optional<Location> LocationsDB::GetLocation(int id, std::string_view language) {
    std::optional<Location> place;
    const auto known = KnownLanguage(language);
    // Unlike in GetLocations, an unknown language is not logged here.
    if (!known) return place;
    const auto read = [&] {
        const auto* connection = database_.FindToRead();
        if (!connection) return;
        place = connection->DeferredQuery<Location>(SelectPlaces(*known) + " WHERE place.id = ?", {id}).Next();
    };
    Engine::Log::Guard("LocationsDB.GetLocation", [&] { database_.Read(read); });
    if (place) place->type = Location::Type::User;
    return place;
}

// Serves the three updates below. Without a connection, or when the insert throws, isWritten keeps
// its false. Another kind of row needs its own Describe.
template <class Row>
bool LocationsDB::Write(const Row& row) {
    bool isWritten = false;
    Engine::Log::Guard("LocationsDB.Write", [&] {
        if (auto* connection = database_.Find()) isWritten = connection->InsertOrReplace(row) == 1;
    });
    return isWritten;
}

// This alone makes a new place appear in English only: the joins in SelectPlaces also want its
// translations and its sort ids.
bool LocationsDB::UpdateLocation(const Location& location) {
    return Write(location);
}

bool LocationsDB::UpdateLocationTranslations(const LocationTranslations& info) {
    return Write(info);
}

bool LocationsDB::UpdateLocationTranslationsSortIds(const LocationTranslationsSortIds& info) {
    return Write(info);
}

}  // namespace Tovu::Sky
