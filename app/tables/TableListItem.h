#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/core/calculators/EventData.h"
#include "app/tables/TableItemValue.h"
#include "app/tables/TableLayout.h"

namespace Tovu::Quenvar::UI::Tables {

// A row of a table: its values as figures, a mark in the colour of what happens there, and lit while the clock stands
// inside it. A tapped time sets the clock.
class TableListItem : public Interface::Control {
public:
    std::vector<Engine::Ref<TableItemValue>> columns;
    std::vector<double> values;  // see ISkyDataProvider; none in a header
    TableKind ownerKind = TableKind::Sun_CurrentInfo;
    Engine::Ref<Interface::Control> currentMark;

    void OnUpdate() override;

    // Makes the clock show the moment of a cell.
    void SetTime(std::size_t column);
};

struct TableRow {
    int index;
    std::vector<double> values;
    std::optional<SkyEventType> event;
};
Engine::Template MakeTableRow(const TableLayout& layout, const TableRow& row);
Engine::Template MakeTableHeader(const TableLayout& layout);

}  // namespace Tovu::Quenvar::UI::Tables
