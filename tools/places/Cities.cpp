/*
 * Reads cities from a published table with named columns, shortens their names, applies
 * corrections from a second table, and converts the list to and from a compact table. Corrections
 * find their city by id and go in as written, without the shortening in ReadPublished. WriteTable
 * leaves out what ReadTable can restore: the country and time zone shared with the line before,
 * and empty fields at the end. A name equal to the main one is stored as empty and also comes back
 * empty.
 */
#include "tools/places/Cities.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <map>
#include <stdexcept>
#include <tuple>

#include "tools/shared/Text.h"

namespace Places {

using namespace Tools;

using Tovu::LocationService::Location;
using Tovu::Sky::TranslatedLanguages;

namespace {

// Some cities are listed under the name of an area; their other name tells where it ends.
std::string CityName(std::string name, const std::string& asciiName) {
    // An ending goes only where asciiName lacks it: "Foo District" becomes "Foo" beside "Foo", but
    // stays beside "Foo District". The loop goes on after a match, so a name can lose several
    // endings in the order of this list.
    for (const std::string_view area :
         {" District", " Province", " Metropolitan Area", " town", " city", " Island and Internal Islands City"}) {
        if (name.ends_with(area) && !asciiName.ends_with(area)) name.erase(name.size() - area.size());
    }
    return name;
}

// "T'ung-ling-hsien" is no name in Chinese.
bool IsForeign(std::string_view name, std::string_view language) {
    constexpr std::array otherScripts{"ja", "ko", "ru", "zh_CN", "zh_TW"};
    const auto isLatin = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
    // One ASCII letter is enough to reject a name in these languages. ReadPublished then leaves
    // that translation unset.
    return std::ranges::count(otherScripts, language) > 0 && std::ranges::any_of(name, isLatin);
}

}  // namespace

// Some names in East Asia say that they are cities and some do not: "成都市" beside "上海". Here none does, unless only
// one character would be left.
std::string WithoutCity(const std::string& name, std::string_view country) {
    constexpr std::array countries{"CN", "JP", "KP", "KR", "TW"};
    // In bytes of UTF-8, where the Chinese characters and Korean syllables of these names take
    // three each.
    constexpr std::size_t oneCharacter = 3;
    if (std::ranges::count(countries, country) == 0) return name;
    // The first match decides, so longer endings stand before those they contain: with "市" in
    // front, "特別市" would leave "特別" behind.
    for (const std::string_view city :
         {"特別市", "特别市", "広域市", "廣域市", "广域市", "市", "특별시", "광역시", "직할시", " 시", "시"}) {
        if (!name.ends_with(city)) continue;
        const std::size_t length = name.size() - city.size();
        // "成都市" has 9 bytes and keeps 6. "津市" would keep only 3, so it stays whole.
        return length > oneCharacter ? name.substr(0, length) : name;
    }
    return name;
}

std::vector<City> ReadPublished(const std::string& path) {
    const std::string text = ReadFile(path);
    const std::vector<std::string_view> lines = Split(text, '\n');
    std::map<std::string_view, std::size_t> columns;
    // The size is taken before the insertion, so the first column gets 0. The names must differ,
    // or the numbers after a repeated one would fall behind.
    for (const std::string_view name : Split(lines.at(0), '\t')) columns.emplace(name, columns.size());

    std::vector<City> cities;
    for (std::size_t i = 1; i < lines.size(); ++i) {
        const std::vector<std::string_view> fields = Split(lines[i], '\t');
        const auto field = [&](std::string_view name) {
            const std::size_t column = columns.at(name);
            // A line may end early, and the fields it lacks read as empty. A column that the
            // heading lacks throws instead.
            return std::string(column < fields.size() ? fields[column] : std::string_view());
        };
        City city;
        city.place = Location(static_cast<int>(ToNumber(field("geonameid"))),
                              CityName(field("name"), field("asciiName")), "", field("timeZone"), field("country"),
                              ToNumber(field("latitude")), ToNumber(field("longitude")), ToNumber(field("altitude")));
        city.place.Population = static_cast<int>(ToNumber(field("population")));
        city.asciiName = field("asciiName");
        city.names.id = city.place.id;
        for (const std::string_view language : TranslatedLanguages) {
            const std::string name = field(language);
            if (!IsForeign(name, language)) city.names.Set(language, WithoutCity(name, city.place.Country));
        }
        cities.push_back(std::move(city));
    }
    return cities;
}

void CorrectNames(std::vector<City>& cities, const std::string& path) {
    const std::string text = ReadFile(path);
    for (const std::string_view line : Split(text, '\n')) {
        const std::vector<std::string_view> fields = Split(line, '\t');
        const auto id = static_cast<int>(ToNumber(fields.at(0)));
        const auto city = std::ranges::find(cities, id, [](const City& c) { return c.place.id; });
        if (city == cities.end()) throw std::runtime_error(path + " names no city of the table: " + std::string(line));
        // Languages stand at odd indexes with their names behind them. A last language without a
        // name is passed over.
        for (std::size_t i = 1; i + 1 < fields.size(); i += 2) {
            const std::string name(fields[i + 1]);
            if (fields[i] == "en") {
                city->place.Name = name;
            } else if (fields[i] == "other") {
                city->asciiName = name;
            } else {
                city->names.Set(fields[i], name);
            }
        }
    }
}

void WriteTable(const std::string& path, std::vector<City> cities) {
    const auto group = [](const City& city) { return std::tie(city.place.Country, city.place.TimeZone); };
    // Brings the cities of a country and time zone together, so that their heading is written
    // once. The id then fixes the order within the group, whatever the order of the input.
    std::ranges::sort(cities, [&](const City& a, const City& b) {
        return std::tuple(group(a), a.place.id) < std::tuple(group(b), b.place.id);
    });
    std::string text;
    const City* previous = nullptr;
    for (const City& city : cities) {
        const Location& place = city.place;
        if (!previous || group(*previous) != group(city)) text += place.Country + '\t' + place.TimeZone + '\n';
        previous = &city;

        text += fmt::format("\t{}\t{}\t{}\t{}\t{}\t{}", place.id, place.Latitude, place.Longitude, place.Altitude,
                            place.Population, place.Name);
        const auto add = [&](const std::string& name) { text += '\t' + (name == place.Name ? std::string() : name); };
        add(city.asciiName);
        std::ranges::for_each(city.names.values, add);
        // Drops the empty names at the end of the line, which ReadTable fills in again.
        text.erase(text.find_last_not_of('\t') + 1);
        text += '\n';
    }
    WriteFile(path, text);
}

std::vector<City> ReadTable(const std::string& path) {
    const std::string text = ReadFile(path);
    std::vector<City> cities;
    std::string country;
    std::string timeZone;
    for (const std::string_view line : Split(text, '\n')) {
        std::vector<std::string_view> fields = Split(line, '\t');
        if (!fields.at(0).empty()) {
            country = fields[0];
            timeZone = fields.at(1);
            continue;
        }
        constexpr std::size_t firstName = 8;
        // The tab at the start makes field 0 empty, so the id is field 1, the main name field 6
        // and the translations begin at 8. The resize gives shortened lines their empty fields
        // back; without it the reads below could run past the end.
        fields.resize(firstName + TranslatedLanguages.size());
        City city;
        city.place = Location(static_cast<int>(ToNumber(fields[1])), std::string(fields[6]), "", timeZone, country,
                              ToNumber(fields[2]), ToNumber(fields[3]), ToNumber(fields[4]),
                              static_cast<int>(ToNumber(fields[5])));
        city.asciiName = fields[7];
        city.names.id = city.place.id;
        // Goes by position alone: the fields must have the order of names.values, in which
        // WriteTable wrote them.
        std::copy(fields.begin() + firstName, fields.end(), city.names.values.begin());
        cities.push_back(std::move(city));
    }
    return cities;
}

}  // namespace Places
