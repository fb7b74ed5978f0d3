/*
 * Tells the time zone of a point from a packed map, in which each row of cells is a series of runs
 * with one zone. The constructor unpacks names and runs and notes where rows begin; Find searches
 * the row of the point's cell. TimeZoneOf turns the answer into a zone of the system, with UTC as
 * the last resort.
 */
#include "sky/catalog/places/TimeZoneMap.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Resources.h"

namespace Tovu::Sky {
namespace {

constexpr std::uint32_t kColumnMask = (1u << TimeZoneMap::ColumnBits) - 1;

// The names of these zones tell what to add to their time to get UTC: east of Greenwich that is less than nothing.
std::string NauticalZone(double longitude) {
    // Longitude 139.7 gives 9.31, rounded to 9, so "Etc/GMT-9", with the minus from to_string; -75
    // gives "Etc/GMT+5".
    const int behind = -static_cast<int>(std::floor(std::remainder(longitude, 360) / 15 + 0.5));
    if (behind == 0) return "Etc/GMT";
    return (behind > 0 ? "Etc/GMT+" : "Etc/GMT") + std::to_string(behind);
}

}  // namespace

TimeZoneMap::Cell TimeZoneMap::CellAt(double latitude, double longitude) {
    const double south = 90 - std::clamp(latitude, -90.0, 90.0);
    // Longitude 180 gives 360 here, which the modulo below takes round to the first column.
    const double east = std::remainder(longitude, 360) + 180;
    return {std::min(static_cast<int>(south * CellsPerDegree), Rows - 1),
            static_cast<int>(east * CellsPerDegree) % Columns};
}

TimeZoneMap::TimeZoneMap()
    : TimeZoneMap(Engine::Global<Engine::Resources>().Read("catalogs/time-zones", "bin").value_or("")) {}

TimeZoneMap::TimeZoneMap(std::string_view file) {
    const std::size_t endOfNames = std::min(file.find('\0'), file.size());
    for (std::string_view names = file.substr(0, endOfNames); !names.empty();) {
        const std::size_t length = std::min(names.find('\n'), names.size() - 1);
        names_.emplace_back(names.substr(0, length));
        names.remove_prefix(length + 1);
    }
    for (std::size_t at = endOfNames + 1; at + RunBytes <= file.size(); at += RunBytes) {
        std::uint32_t run = 0;
        // The lowest byte comes first: a run that starts with the bytes 05 01 has 0x0105 in its
        // low sixteen bits.
        for (int i = RunBytes; i-- > 0;) run = run << 8 | static_cast<unsigned char>(file[at + i]);
        // The low bits hold the column where a run starts, the others its zone. Column 0 opens a
        // new row.
        if ((run & kColumnMask) == 0) rows_.push_back(runs_.size());
        runs_.push_back(run);
    }
    if (rows_.size() != Rows) Engine::Log::Error("TimeZoneMap: the map of the time zones is missing or broken");
    // An end mark, so that the last row also has a next one to stop at.
    rows_.push_back(runs_.size());
}

std::string TimeZoneMap::Find(double latitude, double longitude) const {
    if (rows_.size() != Rows + 1 || !std::isfinite(latitude) || !std::isfinite(longitude)) return {};
    const Cell cell = CellAt(latitude, longitude);
    const auto begin = runs_.begin();
    // With runs from columns 0, 40 and 90, column 57 finds 90, and the one before it covers the
    // cell. There is one before, since every row starts at column 0.
    const auto next =
        std::upper_bound(begin + rows_[cell.row], begin + rows_[cell.row + 1], cell.column,
                         [](std::uint32_t column, std::uint32_t run) { return column < (run & kColumnMask); });
    const std::uint32_t zone = *std::prev(next) >> ColumnBits;
    if (zone == 0) return NauticalZone(longitude);
    return zone <= names_.size() ? names_[zone - 1] : std::string();
}

AstronomyTimeZoneInfo TimeZoneOf(const LocationService::Location& location) {
    const auto find = &AstronomyTimeZoneInfo::FindSystemTimeZoneById;
    // Places with a negative id go by their coordinates alone.
    if (location.id >= 0) {
        if (const auto zone = find(location.TimeZone)) return *zone;
    }
    const auto zone = find(Engine::Global<TimeZoneMap>().Find(location.Latitude, location.Longitude));
    return zone.value_or(AstronomyTimeZoneInfo::Utc());
}

}  // namespace Tovu::Sky
