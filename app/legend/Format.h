#pragma once

#include <optional>
#include <string>

#include "app/core/calculators/EventData.h"
#include "app/core/providers/TableKind.h"
#include "app/legend/ColumnKind.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "engine/math/Color.h"

// The values of the legend and of the tables as texts, on the clocks of the current place and in the language of the
// interface. What does not come is "-".
//
//   Format::FormatTableValue(day.Rise, ColumnKind::SunRise)  // "7:12"
namespace Tovu::Quenvar::Format {

std::string FormatTableValue(double value, ColumnKind kind);
// What belongs to a day may come after its midnight, or before it began: counts the dates, as in timetables.
const char* DateSign(double moment, double startOfDay, double startOfNextDay);  // "⁻¹", "" or "⁺¹"
// As wide as the texts of a column usually are: columns are measured by it.
std::string FormatDefaultTableValue(ColumnKind kind);

std::string FormatDateSimple(const Astronomy::AstroDate& date);
std::string ShortDegreeToString(double degrees, bool withPlus);  // "+12.3°"
std::string DegreeToString(double degrees, bool withPlus);       // "0° 31' 29.15\""
std::string FormatRatio(double ratio);                           // "2.2 : 1"
std::string FormatPercent(double percent);                       // "15.19%"
// Durations in days, without parts of their last unit.
std::string FormatTimeInterval(double days);                     // "14h 03m 30s"
std::string FormatTimeIntervalShort(double days, bool useSign);  // "52m 55s", "1h 05m"

// The colour of what happens in a row: that of the layer that shows it. Rows without an event are transparent.
Engine::Color FormatEventColor(TableKind table, std::optional<SkyEventType> event);

}  // namespace Tovu::Quenvar::Format
