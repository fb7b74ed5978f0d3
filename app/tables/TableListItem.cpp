/*
 * Builds the rows and the header of a table from its layout, and keeps a row alive afterwards.
 * MakeTableRow copies the values into the row, then adds the background and one cell after the
 * other, so that the index of a cell is also that of its value. From then on OnUpdate shows the
 * mark of the current row by comparing the clock with the row's ends, and a tapped time goes
 * through SetTime to the clock of the whole app. The header uses the same class without values.
 */
#include "app/tables/TableListItem.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "app/legend/Format.h"
#include "app/legend/LegendUtils.h"
#include "app/tables/ISkyDataProvider.h"
#include "app/tables/TableTexts.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Quenvar::UI::Tables {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::SpriteText;

void TableListItem::OnUpdate() {
    // The header has no values and no currentMark, so it must leave here.
    if (values.empty()) return;
    const double now = ClockAmongRows();
    // The end is left out, as it is also the beginning of the next row; otherwise two rows would
    // be marked at that moment.
    const bool isCurrent = values.front() <= now && now < values.back();
    if (currentMark->Object().IsActive() != isCurrent) currentMark->SetActive(isCurrent);
}

void TableListItem::SetTime(std::size_t column) {
    // Hands over the unrounded value of the cell. DayInfoDataProvider::Recalculate looks for the
    // clock among such values to keep the tapped row in view.
    ServiceProvider::TimeProvider()->SetJd(values[column]);
    ServiceProvider::AnalyticsHelper()->TableTimeSet(std::string(Quenvar::Name(ownerKind)));
    columns[column]->BlinkBackground();
}

// --- The templates

namespace {

constexpr float kMark = 4;   // wide, at the left
constexpr float kTight = 3;  // brings the two lines of an event together
constexpr float kHeaderIcon = 18;

SpriteText& AddText(SceneObject& cell, const Interface::TextOptions& look) {
    auto& text = *cell.Instantiate(Interface::MakeText(look), "Text").Get<SpriteText>();
    text.minCharacterSize = TableLayout::kSmallest;
    return text;
}

// The first column begins at the left, the others end at the right, below their icons.
SpriteText::HorizontalAlignment AlignmentOf(std::size_t column, ColumnKind kind) {
    if (column == 0) return SpriteText::HorizontalAlignment::Left;
    return kind == ColumnKind::MoonPhaseImage ? SpriteText::HorizontalAlignment::Center
                                              : SpriteText::HorizontalAlignment::Right;
}

TableItemValue& AddCell(TableListItem& row, const TableLayout::Cell& place, float height) {
    auto& cell = row.Object().AddChild(std::string(Name(place.kind))).Add<TableItemValue>();
    cell.anchor = {Anchor::MinSide, Anchor::MaxSide};
    cell.borderMin.x = place.left;
    cell.designSize = {place.width, height};
    // Moves the evening down by the height of a line: 0 for the morning, 44 for the evening.
    cell.borderMax.y = height * static_cast<float>(place.line);
    // Must happen in the order of the layout, since SetTime uses one index for both values and
    // columns.
    row.columns.push_back(&cell);
    return cell;
}

void AddBackground(TableListItem& row, const TableRow& data) {
    SceneObject& object = row.Object();
    // Rows count from 0, so the first one, with index 0, is "Odd".
    const std::string shade = data.index % 2 == 0 ? "Odd" : "Even";
    object.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "Table_Item_Background_Color_" + shade}), "Ground");

    auto& current = object.AddChild("Current").Add<Interface::Control>();
    current.anchor = {Anchor::BothSides, Anchor::BothSides};
    current.Object().Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "Table_Item_Background_Color_Current"}),
                                 "Ground");
    for (const Anchor side : {Anchor::MinSide, Anchor::MaxSide}) {
        auto& line = *current.Object()
                          .Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "Accent"}), "Line")
                          .Get<Interface::Control>();
        line.anchor[1] = side;
        line.designSize.y = 1;
    }
    // Hidden until OnUpdate finds the clock within the row.
    current.Object().SetActive(false);
    row.currentMark = &current;

    const Engine::Color color = Format::FormatEventColor(row.ownerKind, data.event);
    // A fully transparent colour means that there is nothing to mark.
    if (color.a == 0) return;
    auto& mark =
        *object.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = ""}), "Event").Get<Interface::Colored>();
    mark.anchor[0] = Anchor::MinSide;
    mark.designSize.x = kMark;
    mark.borderMin.y = mark.borderMax.y = 2;
    mark.color = color;
}

void AddMoon(TableItemValue& cell, const std::vector<double>& values, std::size_t column) {
    // The values end with the phase angle and the row's end, so the angle is the last but one: of
    // seven values, number 5. The value of the column itself says how the picture leans.
    cell.Object()
        .Instantiate(Interface::MakeMoonPhase(kMoonSize), "Moon")
        .Get<Interface::MoonPhaseControl>()
        ->UpdateState(static_cast<float>(values[values.size() - 2]), static_cast<float>(values[column]));
}

// Stands behind the time; where the next column is too close, both move aside.
void AddDateSign(const TableListItem& row, TableItemValue& cell, double moment, const TableLayout& layout) {
    const std::string text = Format::DateSign(moment, row.values.front(), row.values.back());
    if (text.empty()) return;
    SceneObject& object = cell.Object().Instantiate(
        Interface::MakeLabel({.text = text, .colorTag = "TextQuiet", .sizeTag = "SizeTable"}), "Date");
    auto& sign = *object.Get<SpriteText>();
    sign.SetBaseCharacterSize(layout.fontSize);
    sign.anchor[0] = Anchor::MinSide;
    // The sign wants a point of space on both sides. If it is 12 wide and the gap is 10, 4 points
    // are missing: the time moves 4 to the left, the sign begins 3 before the edge of the cell and
    // ends 1 before the next column.
    const float missing = std::max(0.0f, sign.GetTextWidth(text) + 2 - layout.gap);
    sign.borderMin.x = cell.designSize.x + 1 - missing;
    // Both borders change by the same amount, so the text moves without losing width.
    cell.text->borderMin.x -= missing;
    cell.text->borderMax.x += missing;
}

void AddValue(TableListItem& row, const TableLayout& layout, std::size_t column, std::optional<SkyEventType> event) {
    const ColumnKind kind = layout.cells[column].kind;
    TableItemValue& cell = AddCell(row, layout.cells[column], TableLayout::kLine);
    // The picture takes the place of the text, so cell.text stays unset in this column.
    if (kind == ColumnKind::MoonPhaseImage) return AddMoon(cell, row.values, column);
    const double value = row.values[column];
    // 0 stands for a moment that does not happen. There is no time to set then, and no date to
    // point out.
    const bool isTime = LegendUtils::IsTimeKind(kind) && value != 0;
    // Half a gap on either side lets the buttons of neighbouring columns meet without overlapping.
    // The row is captured by reference, which holds because the button is part of the row.
    if (isTime) cell.MakeTappable(layout.gap / 2, [&row, column] { row.SetTime(column); });
    cell.text = &AddText(cell.Object(), {.text = Format::FormatTableValue(value, kind),
                                         .sizeTag = "SizeTable",
                                         .alignment = AlignmentOf(column, kind)});
    cell.text->SetBaseCharacterSize(layout.fontSize);
    // Figures may break into two lines where LayoutTable had to narrow their column. A time in the
    // first column stays on one line, as the name of an event may stand below it.
    cell.text->multiline = kind != ColumnKind::Time;
    // Needs cell.text to be set already, because it may shift it.
    if (isTime) AddDateSign(row, cell, value, layout);
    if (!event) return;
    SpriteText& name = AddText(cell.Object(), {.text = EventName(layout.kind, *event), .sizeTag = "SizeTable"});
    name.SetBaseCharacterSize(layout.eventSize);
    // The negative border lets the name reach into the gap, by 9 points if that is 16, just as
    // LayoutTable reckoned. From the top 22 - 3 = 19 points stay free, which puts the name into
    // the lower half.
    name.borderMax = {kBetween - layout.gap, cell.designSize.y / 2 - kTight};
    name.borderMin.y = kTight;
    // The time gets the upper half in the same way. Both strips are 22 high in a cell of 44 and
    // overlap by 6, which brings the two lines closer.
    cell.text->borderMin.y = cell.designSize.y / 2 - kTight;
    cell.text->borderMax.y = kTight;
}

}  // namespace

Engine::Template MakeTableRow(const TableLayout& layout, const TableRow& data) {
    // The layout is held by reference and has to outlive the template, while the data is copied.
    return [&layout, data](SceneObject& object) {
        auto& row = object.Add<TableListItem>();
        row.anchor[0] = Anchor::BothSides;
        row.designSize.y = layout.RowHeight();
        // The kind and the values must be set before the background and the cells are made, as
        // these read them from the row.
        row.ownerKind = layout.kind;
        row.values = data.values;
        AddBackground(row, data);
        for (std::size_t column = 0; column < layout.cells.size(); ++column) {
            // The event belongs to the row's beginning, so its name goes below the first column.
            // The values run on beyond the cells, at least by the row's end.
            AddValue(row, layout, column, column == 0 ? data.event : std::nullopt);
        }
    };
}

Engine::Template MakeTableHeader(const TableLayout& layout) {
    return [&layout](SceneObject& object) {
        auto& row = object.Add<TableListItem>();
        row.anchor = {Anchor::BothSides, Anchor::BothSides};
        row.designSize.y = TableLayout::kHeader;
        // Counts columns and not cells: Sun_GoldenHour has seven cells in a row but needs four
        // headings.
        for (std::size_t column = 0; column < ColumnsOf(layout.kind).size(); ++column) {
            const ColumnKind kind = layout.cells[column].kind;
            TableItemValue& cell = AddCell(row, layout.cells[column], TableLayout::kHeader);
            const char* icon = LegendUtils::IconForColumn(kind);
            cell.text =
                &AddText(cell.Object(), {.text = icon ? icon : ColumnTitle(kind),
                                         .colorTag = icon ? std::string(Name(layout.kind)) + "_Color" : "TextQuiet",
                                         .sizeTag = "Table_Header0_FontSize",
                                         .alignment = AlignmentOf(column, kind)});
            // Icons keep their size even where the figures of the table had to shrink.
            if (icon) cell.text->SetBaseCharacterSize(kHeaderIcon);
        }
    };
}

}  // namespace Tovu::Quenvar::UI::Tables
