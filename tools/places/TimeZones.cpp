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

// A cell on a border belongs to one side, though a city of the other one may lie in it. Where the two countries have no
// zone in common, the city wins, the largest one when there are several.
void KeepCitiesInTheirCountries(Grid& grid, const std::vector<std::string_view>& zones,
                                const std::vector<City>& cities) {
    std::set<std::pair<std::string_view, std::string_view>> zonesOfCountries;
    for (const City& city : cities) zonesOfCountries.emplace(city.place.Country, city.place.TimeZone);
    std::set<std::pair<int, int>> cells;
    for (const City& city : cities) {
        const auto [row, column] = TimeZoneMap::CellAt(city.place.Latitude, city.place.Longitude);
        std::size_t& zone = grid[row][column];
        if (!cells.emplace(row, column).second) continue;
        const auto own = std::ranges::find(zones, city.place.TimeZone);
        if (own != zones.end() && !zonesOfCountries.contains({city.place.Country, zones.at(zone)})) {
            zone = static_cast<std::size_t>(own - zones.begin());
        }
    }
}

}  // namespace

void WriteTimeZones(const std::string& path, const std::string& publishedFolder, const std::vector<City>& cities) {
    const std::string names = ReadFile(Engine::Files::Join(publishedFolder, "time-zones.txt"));
    const std::vector<std::string_view> zones = Split(names, '\n');
    Grid grid = ReadGrid(Engine::Files::Join(publishedFolder, "time-zone-grid.txt.gz"));
    KeepCitiesInTheirCountries(grid, zones, cities);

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
