/*
 * Rewrites date and time patterns as plain text, by replacing letters and removing fields with the
 * separators beside them. ReplaceAll alone keeps track of apostrophes; the others also change what
 * stands inside quotations. ClearPattern runs ReplaceAll first and then tidies the separators, so
 * its result has the letters that Culture::Format reads.
 */
#include "common/foundation/texts/DateTimePatterns.h"

#include <initializer_list>
#include <string_view>

#include "common/foundation/basics/Extensions.h"

namespace Tovu::Formatters {
namespace {

constexpr std::string_view kDelimiters = ".-/ ";

std::string Remove(std::string pattern, std::initializer_list<std::string_view> parts) {
    for (const std::string_view part : parts) pattern = Replace(std::move(pattern), part, "");
    return pattern;
}

}  // namespace

std::string ReplaceAll(const std::string& pattern) {
    std::string result;
    bool isQuoted = false;
    char previous = 0;
    for (const char c : pattern) {
        // The flag turns before the character is handled: the opening apostrophe is copied as
        // quoted text, the closing one by the default case.
        if (c == '\'') isQuoted = !isQuoted;
        const bool isYear = !isQuoted && (c == 'y' || c == 'Y');
        if (isQuoted) {
            result += c;
        } else if (isYear) {
            // Only the first letter of a run of years writes something, so "y", "yy" and "yyyy"
            // all end as "yyyy".
            if (previous != 'y') result += "yyyy";
        } else {
            switch (c) {
                case 'L':
                    result += 'M';
                    break;
                case 'K':
                    result += 'h';
                    break;
                case 'k':
                    result += 'H';
                    break;
                case 'a':
                    result += "tt";
                    break;
                default:
                    result += c;
            }
        }
        previous = isYear ? 'y' : c;
    }
    return result;
}

std::string RemoveDayOfWeek(std::string pattern) {
    // The order matters: forms with a comma or space go first so that these vanish with the day,
    // and "dddd" goes before "ddd", which would leave a single "d" behind.
    return Remove(std::move(pattern),
                  {"dddd, ", ", dddd", " dddd", "dddd ", "dddd", "ddd, ", ", ddd", " ddd", "ddd ", "ddd"});
}

std::string MediumMonth(std::string pattern) {
    return Remove(Replace(std::move(pattern), "MMMM", "MMM"), {"'de' "});
}

std::string ClearPattern(std::string pattern) {
    pattern = ReplaceAll(pattern);
    // Each separator has one turn, the space last. So "d. M. " loses its final space but keeps the
    // point: "d. M.".
    for (const char delimiter : kDelimiters) {
        pattern = Replace(std::move(pattern), std::string(2, delimiter), std::string(1, delimiter));
        if (pattern.ends_with(delimiter)) pattern.pop_back();
        if (pattern.starts_with(delimiter)) pattern.erase(0, 1);
    }
    return pattern;
}

std::string WithoutHalves(std::string pattern) {
    return Remove(std::move(pattern), {" tt", "tt ", "tt"});
}

std::string ForClock(std::string pattern, bool is12Hours) {
    const bool hasHalves = pattern.find("tt") != pattern.npos;
    // The pattern already fits the clock. Otherwise "h:mm tt" becomes "H:mm", or "H:mm" becomes
    // "h:mm tt".
    if (is12Hours == hasHalves) return pattern;
    if (is12Hours) return Replace(std::move(pattern), "H", "h") + " tt";
    return WithoutHalves(Replace(std::move(pattern), "h", "H"));
}

}  // namespace Tovu::Formatters
