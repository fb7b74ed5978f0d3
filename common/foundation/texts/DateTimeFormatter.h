#pragma once

#include <string>

#include "common/foundation/texts/CalendarTime.h"

namespace Tovu::Formatters {

enum class DateTimeFormatterStyle { None, Short, Medium, Long };

// Dates and times in the language of the texts, with the hours that the device's clock shows.
//
//   DateTimeFormatter::FormatDate(CalendarTime::Local(now), DateTimeFormatterStyle::Medium)  // "Jun 21, 2026"
namespace DateTimeFormatter {

using Style = DateTimeFormatterStyle;

// With the style None, that part of the text is left out.
std::string FormatDate(const CalendarTime& time, Style style);
std::string FormatTime(const CalendarTime& time, Style style);
std::string Format(const CalendarTime& time, Style dateStyle, Style timeStyle);
std::string FormatMonthDay(const CalendarTime& time, Style style);
std::string FormatYearMonth(const CalendarTime& time, Style style);
std::string FormatHour(const CalendarTime& time);

// What they write by, for Culture::Format.
std::string DatePattern(Style style);
std::string TimePattern(Style style);
std::string Pattern(Style dateStyle, Style timeStyle);
std::string MonthDayPattern(Style style);
std::string YearMonthPattern(Style style);
std::string HourPattern();

// "2026", "44 AD", "45 BC" for the year -44.
std::string FormatYear(int year);
// The short name. Months beyond 1 to 12 count on.
std::string FormatMonthName(int month, bool inDate);
// Parts of dates that are put together from texts.
std::string FormatYearInDate(int year);
std::string FormatMonthInDate(int month);
std::string FormatDayInDate(int day);

}  // namespace DateTimeFormatter
}  // namespace Tovu::Formatters
