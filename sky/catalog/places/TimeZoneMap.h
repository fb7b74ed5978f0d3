#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "common/services/place/Location.h"

namespace Tovu::Sky {

// Which time zone holds at any place on Earth: Engine::Global<TimeZoneMap>().
//
//   Engine::Global<TimeZoneMap>().Find(27.7, 85.3)  // "Asia/Kathmandu"
//   Engine::Global<TimeZoneMap>().Find(0, -30)      // "Etc/GMT+2": two hours behind UTC
//
// The Earth is cut into cells of 0.05 degrees, some 5 km; the open sea has its nautical zones.
//
// The file holds the names of the zones, each ended by a line feed, a zero byte, and the runs of cells of one zone, row
// by row from the north pole. A run is a number of 3 bytes, the lowest first: the column where it begins, counted from
// 180 degrees west, in 13 bits, and above them 0 for the sea or else the number of the zone's name, counted from 1.
class TimeZoneMap {
public:
    static constexpr int CellsPerDegree = 20;
    static constexpr int Rows = 180 * CellsPerDegree;
    static constexpr int Columns = 360 * CellsPerDegree;
    static constexpr int ColumnBits = 13;
    static constexpr int RunBytes = 3;

    struct Cell {
        int row;
        int column;
    };
    // Longitudes count around the Earth; latitudes beyond a pole are the pole.
    static Cell CellAt(double latitude, double longitude);

    // The map that ships with the application.
    TimeZoneMap();
    explicit TimeZoneMap(std::string_view file);

    // An identifier of the zone database; empty for what is no place, and everywhere when the file is broken.
    std::string Find(double latitude, double longitude) const;

private:
    std::vector<std::string> names_;
    std::vector<std::uint32_t> runs_;
    std::vector<std::size_t> rows_;  // where each one begins in the runs, and the end of the last
};

// By which clocks people live at a place; UTC where nobody knows. A listed city knows its own zone: across a border,
// the next one may lie in the same cell of the map.
AstronomyTimeZoneInfo TimeZoneOf(const LocationService::Location& location);

}  // namespace Tovu::Sky
