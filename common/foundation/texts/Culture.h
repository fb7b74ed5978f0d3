#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "common/foundation/texts/CalendarTime.h"

namespace Tovu {

// How the people of a language write dates, times and numbers.
//
// Patterns are made of runs of letters: d dd (day), ddd dddd (day of the week), M MM, MMM MMMM (name of the month),
// yy yyyy, h hh (1 to 12), H HH (0 to 23), m mm, s ss and tt (before or after noon). Text stands between apostrophes,
// and a "%" in front of a letter that is alone.
struct Culture {
    using MonthNames = std::array<std::string, 12>;
    using DayNames = std::array<std::string, 7>;  // from Sunday

    std::string language;  // "pt", "zh_TW"
    std::string name;      // "pt-BR", "zh-TW"

    std::string shortDate;
    std::string longDate;
    std::string yearMonth;
    std::string monthDay;
    std::string shortTime;
    std::string longTime;

    MonthNames months;
    MonthNames shortMonths;
    // The forms beside a day: "2 мая", but "май 2026".
    MonthNames monthsOfDay;
    MonthNames shortMonthsOfDay;
    DayNames days;
    DayNames shortDays;
    std::string am;
    std::string pm;

    std::string decimalPoint = ".";
    std::string thousands;  // between them, in numbers of five digits and more
    std::string percent = "%";
    std::string colon = ": ";
    std::string semicolon = "; ";

    std::string Format(const CalendarTime& time, std::string_view pattern) const;
    // From digits with a decimal point: "384400.5" is "384.400,5" in German.
    std::string Format(std::string_view number) const;
    // With its unit, which may have forms for one and other numbers, "Jahr|Jahre", or for one, few, many and other
    // ones, "год|года|лет|года". Words of Chinese, Japanese and Korean stand close: "12 km", but "12時間".
    std::string Format(std::string_view number, std::string_view unit) const;
};

// The cultures of the application's languages, from "cultures.json": Global<Cultures>().
class Cultures {
public:
    Cultures();

    const std::vector<Culture>& All() const { return all_; }
    // By "pt-BR", "pt_BR" or "pt"; null for none of ours.
    const Culture* Find(std::string_view name) const;

private:
    std::vector<Culture> all_;
};

}  // namespace Tovu
