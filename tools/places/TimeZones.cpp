#include "tools/places/TimeZones.h"

#include <algorithm>
#include <memory>
#include <set>
#include <stdexcept>
#include <utility>

#include "engine/files/Files.h"
#include "sky/catalog/places/TimeZoneMap.h"
#include "tools/shared/Text.h"

namespace Places {

using namespace Tools;

namespace {

using Tovu::Sky::TimeZoneMap;

// The number of the zone for each cell: rows from the north pole, columns from 180 degrees west.
using Grid = std::vector<std::vector<std::size_t>>;

Grid ReadGrid(const std::string& path) {
    Grid grid;
    const std::string text = ReadFile(path);
    for (const std::string_view line : Split(text, '\n')) {
        auto& row = grid.emplace_back();
        for (const std::string_view run : Split(line, ' ')) {
            const std::vector<std::string_view> parts = Split(run, ':');
            row.insert(row.end(), static_cast<std::size_t>(ToNumber(parts.at(0))),
                       static_cast<std::size_t>(ToNumber(parts.at(1))));
        }
        if (row.size() != TimeZoneMap::Columns) throw std::runtime_error("a row of the grid has another length");
    }
    if (grid.size() != TimeZoneMap::Rows) throw std::runtime_error("the grid has another number of rows");
    return grid;
}

// Phones, trains and offices in Xinjiang go by Beijing's time. The other time in use there is two hours behind.
void UseBeijingTimeInXinjiang(Grid& grid, const std::vector<std::string_view>& zones, std::vector<City>& cities) {
    constexpr std::string_view xinjiang = "Asia/Urumqi";
    constexpr std::string_view beijing = "Asia/Shanghai";
    const auto number = [&](std::string_view zone) -> std::size_t {
        return std::ranges::find(zones, zone) - zones.begin();
    };
    for (auto& row : grid) std::ranges::replace(row, number(xinjiang), number(beijing));
    for (City& city : cities) {
        if (city.place.TimeZone == xinjiang) city.place.TimeZone = beijing;
    }
}

using ZonesOfCountries = std::set<std::pair<std::string, std::string>>;

// From the zone database, which has new zones years before the list of cities does.
ZonesOfCountries ReadZonesOfCountries() {
    ZonesOfCountries zones;
    const std::string table = ReadFile("/usr/share/zoneinfo/zone.tab");
    for (const std::string_view line : Split(table, '\n')) {
        if (line.starts_with('#')) continue;
        const std::vector<std::string_view> columns = Split(line, '\t');
        zones.emplace(columns.at(0), columns.at(2));
    }
    return zones;
}

// The map knows the borders between the zones of a country better than the list of cities does, but for the cells on
// them: there a city keeps its zone if that is one of those that meet.
void CorrectCities(std::vector<City>& cities, const Grid& grid, const std::vector<std::string_view>& zones,
                   const ZonesOfCountries& zonesOfCountries) {
    for (City& city : cities) {
        const auto isOwn = [&](std::size_t zone) {
            return zonesOfCountries.contains({city.place.Country, std::string(zones.at(zone))});
        };
        const auto [row, column] = TimeZoneMap::CellAt(city.place.Latitude, city.place.Longitude);
        const std::size_t zone = grid[row][column];
        bool isOnBorder = false, isNear = false;
        for (int y = std::max(row - 1, 0); y <= std::min(row + 1, TimeZoneMap::Rows - 1); ++y) {
            for (const int x : {column - 1, column, column + 1}) {
                const std::size_t near = grid[y][(x + TimeZoneMap::Columns) % TimeZoneMap::Columns];
                isOnBorder |= near != zone && isOwn(near);
                isNear |= zones.at(near) == city.place.TimeZone;
            }
        }
        if (!(isOnBorder && isNear) && isOwn(zone)) city.place.TimeZone = zones.at(zone);
    }
}

// A cell on a border belongs to one side, though a city of the other one may lie in it. Where the two countries have no
// zone in common, the city wins, the largest one when there are several.
void KeepCitiesInTheirCountries(Grid& grid, const std::vector<std::string_view>& zones, const std::vector<City>& cities,
                                const ZonesOfCountries& zonesOfCountries) {
    std::set<std::pair<int, int>> cells;
    for (const City& city : cities) {
        const auto [row, column] = TimeZoneMap::CellAt(city.place.Latitude, city.place.Longitude);
        std::size_t& zone = grid[row][column];
        if (!cells.emplace(row, column).second) continue;
        const auto own = std::ranges::find(zones, city.place.TimeZone);
        if (own != zones.end() && !zonesOfCountries.contains({city.place.Country, std::string(zones.at(zone))})) {
            zone = static_cast<std::size_t>(own - zones.begin());
        }
    }
}

}  // namespace

void WriteTimeZones(const std::string& path, const std::string& publishedFolder, std::vector<City>& cities) {
    const std::string names = ReadFile(Engine::Files::Join(publishedFolder, "time-zones.txt"));
    const std::vector<std::string_view> zones = Split(names, '\n');
    Grid grid = ReadGrid(Engine::Files::Join(publishedFolder, "time-zone-grid.txt.gz"));
    UseBeijingTimeInXinjiang(grid, zones, cities);
    const ZonesOfCountries zonesOfCountries = ReadZonesOfCountries();
    CorrectCities(cities, grid, zones, zonesOfCountries);
    std::ranges::sort(cities, {}, [](const City& city) { return std::pair(-city.place.Population, city.place.id); });
    KeepCitiesInTheirCountries(grid, zones, cities, zonesOfCountries);

    std::string file;
    std::vector<std::size_t> numbers;  // in the file, 0 for the zones of the open sea
    std::size_t last = 0;
    for (const std::string_view zone : zones) {
        const bool isNautical = zone.starts_with("Etc/GMT");
        numbers.push_back(isNautical ? 0 : ++last);
        if (!isNautical) file.append(zone) += '\n';
    }
    file += '\0';
    for (const auto& row : grid) {
        for (std::size_t column = 0; column < row.size(); ++column) {
            const std::size_t number = numbers.at(row[column]);
            if (column > 0 && number == numbers.at(row[column - 1])) continue;
            const std::size_t run = number << TimeZoneMap::ColumnBits | column;
            for (int i = 0; i < TimeZoneMap::RunBytes; ++i) file += static_cast<char>(run >> 8 * i);
        }
    }
    WriteFile(path, file);
}

}  // namespace Places
