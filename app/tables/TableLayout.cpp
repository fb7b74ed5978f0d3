/*
 * Finds the columns, widths and text sizes of a table by measuring sample texts. LayoutTable
 * begins with the normal size and shrinks the figures until the columns fit or the smallest size
 * is reached; if they are still too wide, columns are narrowed point by point. Room left over goes
 * into the gaps. The cells come out in the order of a row's values, and the rows rely on this when
 * they look up a value by the index of its cell.
 */
#include "app/tables/TableLayout.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <string>

#include "app/core/providers/ServiceProvider.h"
#include "app/legend/Format.h"
#include "app/legend/LegendUtils.h"
#include "app/tables/TableTexts.h"
#include "common/interface/look/Styles.h"
#include "common/interface/look/Typefaces.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"
#include "engine/text/TextLayout.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar::UI::Tables {
namespace {

constexpr const char* kFont = "SizeTable";
constexpr const char* kHeaderFont = "Table_Header0_FontSize";
constexpr float kEventName = 112;                // room for the names of events below the times
constexpr double kLongDate = 2461397;            // 22 December 2026
constexpr double kMorning = kLongDate - 0.0678;  // at 10:22, where clocks write "AM" wider than "PM"
constexpr double kHours = 0.9322;                // 22 hours and 22 minutes

float Size(const char* tag) {
    return static_cast<float>(Engine::Global<Interface::Styles>().FontSizeByKey(tag));
}

// Measures with a whole number of pixels and turns the result back into points: size 13 at scale
// 2.5 is set at 32 pixels, and a text 80 pixels wide then counts as 32 points.
float TextWidth(const std::string& text, const char* tag, float size, float scale) {
    const Engine::TextStyle style{.font = &Interface::FontOfSize(tag),
                                  .pixelSize = Engine::Truncate<int>(size * scale)};
    return Engine::TextLayout(text, style).NaturalWidth() / scale;
}

bool HasEvents(TableKind kind) {
    return kind == TableKind::Sun_CurrentInfo || kind == TableKind::Moon_CurrentInfo;
}

// Early years are longer: "22.12.280 v. Chr."
double LongDateOfShownYear() {
    const auto& zone = ServiceProvider::LocationProvider()->TimeZone();
    return Astronomy::AstroDate(Astronomy::AstroDate(ServiceProvider::TimeProvider()->Jd(), zone).year, 12, 22, zone)
        .JulianDate();
}

// Texts as wide as a column of this kind must hold.
std::vector<std::string> Samples(ColumnKind kind) {
    switch (kind) {
        case ColumnKind::MoonPhaseImage:
            return {};
        case ColumnKind::Date:
            return {Format::FormatTableValue(kLongDate, kind), Format::FormatTableValue(LongDateOfShownYear(), kind)};
        case ColumnKind::MWVisibility:
            return {Format::FormatTableValue(1, kind), Format::FormatTableValue(-1, kind)};
        case ColumnKind::GoldenHourLength:
        case ColumnKind::BlueHourLength:
        case ColumnKind::MWVisibilityDuration:
            return {Format::FormatDefaultTableValue(kind), Format::FormatTableValue(kHours, kind)};
        default:
            if (!LegendUtils::IsTimeKind(kind)) return {Format::FormatDefaultTableValue(kind)};
            // In UTC, so that kMorning reads as 10:22 wherever the shown place is.
            return {Format::FormatDefaultTableValue(kind),
                    Sky::AstroDateFormatter::FormatTime({kMorning, AstronomyTimeZoneInfo::Utc()},
                                                        Sky::AstroDateFormatter::Style::Short)};
    }
}

// The Sun may set after midnight, and a sign behind the time says so. The core of the Milky Way mostly shows then.
float LeastGap(TableKind table, float size, float scale) {
    // At the smallest size no room is kept for the sign; AddDateSign moves the time aside instead.
    if (size <= TableLayout::kSmallest) return kBetween;
    const float sign = TextWidth("⁺¹", kFont, size, scale) + 1;
    if (table == TableKind::MilkyWay_Visibility) return sign + kBetween / 2;
    return table == TableKind::Sun_DayInfo ? std::max(kBetween, sign) : kBetween;
}

float Width(TableKind table, ColumnKind kind, float size, float scale) {
    // Not measured: LayoutTable later fits the names of events to this room by their size.
    if (kind == ColumnKind::Time && HasEvents(table)) return kEventName;
    float width = kind == ColumnKind::MoonPhaseImage ? kMoonSize : 0;
    for (const std::string& figure : Samples(kind)) width = std::max(width, TextWidth(figure, kFont, size, scale));
    // An icon replaces the title in the header, so the title needs room just where there is none.
    // Its size does not shrink with the figures, and it can therefore decide the width.
    if (!LegendUtils::IconForColumn(kind)) {
        width = std::max(width, TextWidth(ColumnTitle(kind), kHeaderFont, Size(kHeaderFont), scale));
    }
    // Rounded up so that the widest sample still fits: 40.2 becomes 41.
    return std::ceil(width);
}

}  // namespace

using Cell = TableLayout::Cell;

std::span<const ColumnKind> ColumnsOf(TableKind kind) {
    using enum ColumnKind;
    // The kind is the index, so the lists must stand in the order of TableKind. Within a list a
    // column has the same position as its value in the row. Being static, the array keeps the
    // returned spans valid.
    static const std::array<std::vector<ColumnKind>, TableKinds.size()> columns = {{
        {Time, SunAltitude, SunAzimuth, ShadowRatio},
        {Date, SunRise, SunSet, SunDayLength, SunDayDifference},
        {Date, GoldenHourBegin, GoldenHourEnd, GoldenHourLength},
        {Date, BlueHourBegin, BlueHourEnd, BlueHourLength},
        {Date, CTwDawn, CTwDusk},
        {Date, NTwDawn, NTwDusk},
        {Date, ATwDawn, ATwDusk},
        {Time, MoonAltitude, MoonAzimuth, MoonIllumination},
        {Date, MoonPhaseImage, MoonRise, MoonSet, MoonIllumination},
        {Time, MWAltitude, MWAzimuth, MWVisibility},
        {Date, MWRise, MWSet},
        {Date, MWVisibilityBegin, MWVisibilityEnd, MWVisibilityDuration},
    }};
    return columns.at(static_cast<std::size_t>(kind));
}

TableLayout LayoutTable(TableKind kind, float left, float width, float pixelScale) {
    const auto columns = ColumnsOf(kind);
    TableLayout layout{.kind = kind, .fontSize = Size(kFont)};
    const auto gaps = static_cast<float>(columns.size() - 1);
    float spare = 0;
    // Both the widths and the gap depend on the size, so everything is measured anew after a step
    // down.
    for (;; --layout.fontSize) {
        layout.cells.clear();
        layout.gap = LeastGap(kind, layout.fontSize, pixelScale);
        spare = width - gaps * layout.gap;
        for (const ColumnKind column : columns) {
            layout.cells.push_back({column, 0, Width(kind, column, layout.fontSize, pixelScale)});
            spare -= layout.cells.back().width;
        }
        if (spare >= 0 || layout.fontSize <= TableLayout::kSmallest) break;
    }
    // Where even small figures are too wide, the longest ones break into two lines; before them an early year.
    const float plainDate =
        TextWidth(Format::FormatTableValue(kLongDate, ColumnKind::Date), kFont, layout.fontSize, pixelScale);
    // Takes one point at a time until nothing is missing: a spare of -2.5 needs three rounds and
    // ends at 0.5, which goes to the gaps.
    for (; spare < 0; ++spare) {
        Cell& first = layout.cells.front();
        // A date column gives way first while it is wider than a date of an ordinary year needs.
        // After that it keeps its width, and the widest of the other columns shrinks.
        const bool isEarly = first.kind == ColumnKind::Date && first.width > std::ceil(plainDate);
        --(isEarly ? first : *std::ranges::max_element(layout.cells.begin() + 1, layout.cells.end(), {}, &Cell::width))
              .width;
    }
    // With a width of 340, three gaps of 7 and columns of 290 together, 29 points are spare, and
    // the gaps grow to about 16.7.
    layout.gap += spare / gaps;
    for (Cell& cell : layout.cells) {
        cell.left = left;
        left += cell.width + layout.gap;
    }
    if (kind == TableKind::Sun_GoldenHour || kind == TableKind::Sun_BlueHour) {
        layout.lines = 2;
        // Repeats the columns after the date for the evening: four columns become seven cells. The
        // limit is the number of columns, because the list of cells grows during the loop.
        for (std::size_t i = 1; i < columns.size(); ++i) {
            layout.cells.push_back(layout.cells[i]);
            layout.cells.back().line = 1;
        }
    }
    if (HasEvents(kind)) {
        // A name may run on into the gap but stays kBetween away from the next column: with a gap
        // of 16 there are 112 + 16 - 7 = 121 points.
        const float room = layout.cells[0].width + layout.gap - kBetween;
        const auto fits = [&](const std::string& name) {
            return TextWidth(name, kFont, layout.eventSize, pixelScale) <= room;
        };
        layout.eventSize = layout.fontSize;
        // One size serves all names of the table. It stops at the smallest even when a name is
        // still too wide.
        while (layout.eventSize > TableLayout::kSmallest && !std::ranges::all_of(EventNames(kind), fits))
            --layout.eventSize;
    }
    return layout;
}

}  // namespace Tovu::Quenvar::UI::Tables
