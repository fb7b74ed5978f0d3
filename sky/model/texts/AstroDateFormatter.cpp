/*
 * Turns an AstroDate into text, for years below 1 as well. The functions for dates and times take
 * a pattern for the wanted style from DateTimeFormatter and pass it to Write, which copies the
 * fields into a CalendarTime and lets the culture of the region format them. FormatYear needs no
 * pattern and goes to DateTimeFormatter directly.
 */
#include "sky/model/texts/AstroDateFormatter.h"

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/Localization.h"

namespace Tovu::Sky::AstroDateFormatter {

namespace DateTimeFormatter = Formatters::DateTimeFormatter;

namespace {

// From the fields, since the Julian calendar has days that others lack: 29 February 1500.
std::string Write(const AstroDate& date, const std::string& pattern) {
    CalendarTime time;
    time.year = date.year;
    time.month = date.month;
    time.day = date.day;
    time.hour = date.hour;
    time.minute = date.minute;
    time.second = date.seconds;
    time.dayOfWeek = date.DayOfWeek();
    // A year below 1 goes into the pattern as finished text before the culture sees it; for later
    // years the culture fills the year's field itself.
    return Localization::RegionCultureInfo().Format(time, date.year < 1 ? ReplaceYear(pattern, date.year) : pattern);
}

}  // namespace

std::string FormatDate(const AstroDate& date, Style style) {
    return Write(date, DateTimeFormatter::DatePattern(style));
}

std::string FormatTime(const AstroDate& date, Style style) {
    return Write(date, DateTimeFormatter::TimePattern(style));
}

std::string Format(const AstroDate& date, Style dateStyle, Style timeStyle) {
    return Write(date, DateTimeFormatter::Pattern(dateStyle, timeStyle));
}

std::string FormatMonthDay(const AstroDate& date, Style style) {
    return Write(date, DateTimeFormatter::MonthDayPattern(style));
}

std::string FormatYearMonth(const AstroDate& date, Style style) {
    return Write(date, DateTimeFormatter::YearMonthPattern(style));
}

std::string FormatHour(const AstroDate& date) {
    // Seconds don't count here: 14:00:40 still takes the hour pattern.
    return date.minute == 0 ? Write(date, DateTimeFormatter::HourPattern()) : FormatTime(date, Style::Short);
}

std::string FormatYear(const AstroDate& date) {
    return DateTimeFormatter::FormatYear(date.year);
}

std::string FormatDayMonthFromStartOfYear(const AstroDate& date, int days) {
    return FormatMonthDay(AstroDate::EachYear(date.year, days, date.timeZone), Style::Medium);
}

std::string ReplaceYear(const std::string& pattern, int year) {
    // The quotes mark the year's text as literal, so that letters in it aren't taken for fields of
    // the pattern.
    return Replace(pattern, "yyyy", "'" + DateTimeFormatter::FormatYear(year) + "'");
}

}  // namespace Tovu::Sky::AstroDateFormatter
