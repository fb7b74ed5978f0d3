#pragma once

#include <string>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/texts/DateTimeFormatter.h"

// Dates of the sky as texts: like Formatters::DateTimeFormatter, and also before the year 1.
namespace Tovu::Sky::AstroDateFormatter {

using Astronomy::AstroDate;
using Style = Formatters::DateTimeFormatterStyle;

std::string FormatDate(const AstroDate& date, Style style);
std::string FormatTime(const AstroDate& date, Style style);
std::string Format(const AstroDate& date, Style dateStyle, Style timeStyle);
std::string FormatMonthDay(const AstroDate& date, Style style);
std::string FormatYearMonth(const AstroDate& date, Style style);
// With its minutes when it is no full one, as behind the 30 minutes of Lord Howe Island's summer time.
std::string FormatHour(const AstroDate& date);
std::string FormatYear(const AstroDate& date);
// The date so many days after 1 January. As in the catalogue, February has 28 days: showers of meteors keep their dates
// in a leap year.
std::string FormatDayMonthFromStartOfYear(const AstroDate& date, int days);

// With the year as a text of its own in place of the pattern's field.
std::string ReplaceYear(const std::string& pattern, int year);

}  // namespace Tovu::Sky::AstroDateFormatter
