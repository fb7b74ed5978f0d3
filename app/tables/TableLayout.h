#pragma once

#include <span>
#include <vector>

#include "app/core/providers/TableKind.h"
#include "app/legend/ColumnKind.h"

// Where the figures of a table stand. All lengths are in design points.
namespace Tovu::Quenvar::UI::Tables {

// The first column says when, the others are what the legend shows of the layer too.
std::span<const ColumnKind> ColumnsOf(TableKind kind);

inline constexpr float kBetween = 7;  // at least, from one column to the next
inline constexpr float kMoonSize = 30;

struct TableLayout {
    static constexpr float kHeader = 32;
    static constexpr float kLine = 44;
    static constexpr float kSmallest = 11;  // text

    struct Cell {
        ColumnKind kind;
        float left = 0;
        float width = 0;
        int line = 0;  // the evening stands below the morning
    };

    TableKind kind = TableKind::Sun_CurrentInfo;
    std::vector<Cell> cells;  // of a row; the header has the first ones, one for each column
    float gap = 0;            // between two columns
    float fontSize = 0;
    float eventSize = 0;  // of the names below the times
    int lines = 1;

    float RowHeight() const { return kLine * static_cast<float>(lines); }
};

// Spreads the columns over a width, beginning at `left`. Where they don't fit, the figures shrink.
TableLayout LayoutTable(TableKind kind, float left, float width, float pixelScale);

}  // namespace Tovu::Quenvar::UI::Tables
