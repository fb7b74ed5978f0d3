#pragma once

#include <array>
#include <optional>
#include <string_view>

namespace Tovu::Quenvar {

// What the compass can show, with a row in the legend and a table for each.
enum class TableKind {
    Sun_CurrentInfo,
    Sun_DayInfo,
    Sun_GoldenHour,
    Sun_BlueHour,
    Sun_CivilTwilight,
    Sun_NauticalTwilight,
    Sun_AstronomicalTwilight,
    Moon_CurrentInfo,
    Moon_DayInfo,
    MilkyWay_CurrentInfo,
    MilkyWay_DayInfo,
    MilkyWay_Visibility,
    Count,  // how many there are
};

// As written above: preferences, colours and texts find them by it.
constexpr std::string_view Name(TableKind kind) {
    constexpr std::string_view names[] = {
        "Sun_CurrentInfo",
        "Sun_DayInfo",
        "Sun_GoldenHour",
        "Sun_BlueHour",
        "Sun_CivilTwilight",
        "Sun_NauticalTwilight",
        "Sun_AstronomicalTwilight",
        "Moon_CurrentInfo",
        "Moon_DayInfo",
        "MilkyWay_CurrentInfo",
        "MilkyWay_DayInfo",
        "MilkyWay_Visibility",
        "Count",
    };
    return names[static_cast<int>(kind)];
}

// All of them in order, without the count.
inline constexpr auto TableKinds = [] {
    std::array<TableKind, static_cast<int>(TableKind::Count)> kinds{};
    for (int i = 0; i < static_cast<int>(TableKind::Count); ++i) kinds[i] = static_cast<TableKind>(i);
    return kinds;
}();

constexpr std::optional<TableKind> TableKindOf(std::string_view name) {
    for (const TableKind kind : TableKinds) {
        if (Name(kind) == name) return kind;
    }
    return std::nullopt;
}

}  // namespace Tovu::Quenvar
