/*
 * Writes dates and times by first choosing a pattern and then passing it to the region's
 * Culture::Format. The pattern functions start from the culture's own patterns and cut, shorten or
 * convert them for the style and for the device's 12 or 24 hour clock. The functions for single
 * years, months and days take another path: they fill placeholders in localized texts, so their
 * wording comes from the translations and not from the culture.
 */
#include "common/foundation/texts/DateTimeFormatter.h"

#include <fmt/format.h>

#include <array>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/DateTimePatterns.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Global.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"

namespace Tovu::Formatters::DateTimeFormatter {
namespace {

constexpr std::array kMonthNames{"JAN", "FEB", "MAR", "APR", "MAY", "JUN", "JUL", "AUG", "SEP", "OCT", "NOV", "DEC"};
constexpr std::string_view kYear = "%{RT_YEAR}";

const Culture& Region() {
    return Localization::RegionCultureInfo();
}

bool Is12HourFormat() {
    return !Engine::Global<Engine::DeviceServices>().facts.uses24HourClock;
}

// Eras count from 1.
int YearOfEra(int year) {
    // There is a year 0, so the years before the era shift by one: 0 is 1 BC and -44 is 45 BC.
    return year > 0 ? year : 1 - year;
}

}  // namespace

std::string DatePattern(Style style) {
    // None leaves the switch and gives an empty pattern, by which Pattern() knows that the part is
    // missing.
    switch (style) {
        case Style::None:
            break;
        case Style::Short:
            return Region().shortDate;
        case Style::Medium:
            return RemoveDayOfWeek(MediumMonth(Region().longDate));
        case Style::Long:
            return RemoveDayOfWeek(Region().longDate);
    }
    return {};
}

std::string TimePattern(Style style) {
    if (style == Style::None) return {};
    // The culture's pattern may be for the other clock: "H:mm" becomes "h:mm tt" on a device that
    // shows 12 hours.
    return ForClock(style == Style::Short ? Region().shortTime : Region().longTime, Is12HourFormat());
}

std::string Pattern(Style dateStyle, Style timeStyle) {
    const std::string date = DatePattern(dateStyle);
    const std::string time = TimePattern(timeStyle);
    // The space goes in only between two parts, so a lone date or time has none at its edge.
    return date + (date.empty() || time.empty() ? "" : " ") + time;
}

std::string MonthDayPattern(Style style) {
    switch (style) {
        case Style::None:
            break;
        case Style::Short:
            // "M/d/yyyy" loses its year and becomes "M/d/"; ClearPattern then takes off the slash
            // left at the end.
            return ClearPattern(Replace(Region().shortDate, "yyyy", ""));
        case Style::Medium:
            return MediumMonth(Region().monthDay);
        case Style::Long:
            return Region().monthDay;
    }
    return {};
}

std::string YearMonthPattern(Style style) {
    switch (style) {
        case Style::None:
            break;
        case Style::Short:
            // Here the gap is where the day was: "d/M/yyyy" becomes "/M/yyyy" and then "M/yyyy".
            return ClearPattern(Replace(Region().shortDate, "d", ""));
        case Style::Medium:
            return MediumMonth(Region().yearMonth);
        case Style::Long:
            return Region().yearMonth;
    }
    return {};
}

std::string HourPattern() {
    if (!Is12HourFormat()) return "%H";
    // Keeps the half of the day on the side where the culture's short time has it.
    return Region().shortTime.starts_with("tt") ? "tt %h" : "%h tt";
}

std::string FormatDate(const CalendarTime& time, Style style) {
    return Region().Format(time, DatePattern(style));
}

std::string FormatTime(const CalendarTime& time, Style style) {
    return Region().Format(time, TimePattern(style));
}

std::string Format(const CalendarTime& time, Style dateStyle, Style timeStyle) {
    return Region().Format(time, Pattern(dateStyle, timeStyle));
}

std::string FormatMonthDay(const CalendarTime& time, Style style) {
    return Region().Format(time, MonthDayPattern(style));
}

std::string FormatYearMonth(const CalendarTime& time, Style style) {
    return Region().Format(time, YearMonthPattern(style));
}

std::string FormatHour(const CalendarTime& time) {
    return Region().Format(time, HourPattern());
}

std::string FormatYear(int year) {
    const std::string digits = std::to_string(YearOfEra(year));
    // From the year 100 on the number stands alone; 99 and less, with 0 and negative years, get an
    // era.
    if (year > 99) return digits;
    const std::string era = Localization::Common(year > 0 ? "COMMON_YEAR_AD" : "COMMON_YEAR_BC");
    // Some languages name the era first, others write it behind the number.
    return era.find(kYear) == era.npos ? digits + era : Replace(era, kYear, digits);
}

std::string FormatMonthName(int month, bool inDate) {
    if (inDate && Localization::ActiveLanguage() == "ja") return std::to_string(month);
    // In C++ the remainder keeps the sign, so 12 is added before the second one. Month 13 gives
    // index 0, JAN; month 0 gives -1, then 11, DEC.
    const int index = ((month - 1) % 12 + 12) % 12;
    return Localization::Common(std::string("COMMON_CALENDAR_") + kMonthNames[static_cast<std::size_t>(index)]);
}

std::string FormatYearInDate(int year) {
    // The same limits as in FormatYear, so a year has its era in both or in neither.
    const char* tag = year > 99  ? "COMMON_YEAR_IN_DATE"
                      : year > 0 ? "COMMON_YEAR_AD_IN_DATE"
                                 : "COMMON_YEAR_BC_IN_DATE";
    return Replace(Localization::Common(tag), kYear, std::to_string(YearOfEra(year)));
}

std::string FormatMonthInDate(int month) {
    // Passes false so that Japanese too gets the month's text here, not the bare number that
    // FormatMonthName returns inside dates.
    return Replace(Localization::Common("COMMON_MONTH_IN_DATE"), "%{RT_MONTH}", FormatMonthName(month, false));
}

std::string FormatDayInDate(int day) {
    return Replace(Localization::Common("COMMON_DAY_IN_DATE"), "%{RT_DAY}", fmt::format("{:02}", day));
}

}  // namespace Tovu::Formatters::DateTimeFormatter
