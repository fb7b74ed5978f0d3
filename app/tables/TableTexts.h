#pragma once

#include <string>
#include <vector>

#include "app/core/calculators/EventData.h"
#include "app/core/providers/TableKind.h"
#include "app/legend/ColumnKind.h"

namespace Tovu::Quenvar::UI::Tables {

std::string TableTitle(TableKind kind);
// Of a column without an icon.
std::string ColumnTitle(ColumnKind column);

// What stands below the time of an event: "Sunset", and "Moonset" in the Moon's table.
std::string EventName(TableKind kind, SkyEventType event);
std::vector<std::string> EventNames(TableKind kind);

}  // namespace Tovu::Quenvar::UI::Tables
