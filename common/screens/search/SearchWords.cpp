/*
 * Brings texts into the form in which searches compare them and finds a date among their words.
 * PrepareString lowers letters and turns separators into blanks, SplitWords cuts at those blanks,
 * and GlueDate joins the parts of a date in the resulting list, so the three fit together in this
 * order. No function keeps state between calls.
 */
#include "common/screens/search/SearchWords.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <chrono>

#include "engine/base/Utf8.h"

namespace Tovu::Interface::Search {
namespace {

constexpr std::u32string_view kSeparators = U"\\().,-\t\r\n\u02BB\u3001\u3000 ";

// Gives 0 for a text of another length, for one with a sign or a letter, and for zeros alone, so
// callers can take 0 as no number. With two digits "04" gives 4 and "4" gives 0.
int Number(std::string_view text, std::size_t digits) {
    if (text.size() != digits) return 0;
    int number = 0;
    for (const char c : text) {
        if (c < '0' || c > '9') return 0;
        number = number * 10 + (c - '0');
    }
    return number;
}

// Appends the words behind start to it before it erases them; start + count must not exceed the
// size of the list.
void Glue(std::vector<std::string>& words, std::size_t start, std::size_t count) {
    for (std::size_t i = 1; i < count; ++i) words[start] += " " + words[start + i];
    const auto first = words.begin() + static_cast<std::ptrdiff_t>(start);
    words.erase(first + 1, first + static_cast<std::ptrdiff_t>(count));
}

}  // namespace

char32_t ToSmall(char32_t letter) {
    constexpr char32_t printedApostrophe = 0x2019;
    return letter == printedApostrophe ? U'\'' : static_cast<char32_t>(u_tolower(static_cast<UChar32>(letter)));
}

std::string ToSmall(std::string_view text) {
    std::string small;
    for (std::size_t at = 0; at < text.size();) Engine::AppendUtf8(small, ToSmall(Engine::NextCodePoint(text, at)));
    return small;
}

std::string Trim(std::string_view text) {
    const std::u32string letters = Engine::ToCodePoints(text);
    const auto isBlank = [](char32_t c) { return u_isUWhiteSpace(static_cast<UChar32>(c)); };
    const auto begin = std::ranges::find_if_not(letters, isBlank);
    // The search from the back stops at begin, so a text of blanks alone gives an empty range and
    // not one that ends before it starts.
    const auto end = std::find_if_not(letters.rbegin(), std::make_reverse_iterator(begin), isBlank).base();
    return Engine::ToUtf8(std::u32string(begin, end));
}

// A run of separators leaves one blank, at the ends too: "(M 31)" becomes " m 31 ".
std::string PrepareString(std::string_view text, bool soft) {
    std::string result;
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = Engine::NextCodePoint(text, at);
        if (kSeparators.find(c) == kSeparators.npos && !(soft && c == U'/')) {
            Engine::AppendUtf8(result, ToSmall(c));
        } else if (!result.ends_with(' ')) {
            result += ' ';
        }
    }
    return result;
}

// Blanks at an end or side by side give empty words, and an empty text gives one: " m" becomes ""
// and "m".
std::vector<std::string> SplitWords(std::string_view text) {
    std::vector<std::string> words;
    while (true) {
        const std::size_t end = text.find(' ');
        words.emplace_back(text.substr(0, end));
        if (end == text.npos) return words;
        text.remove_prefix(end + 1);
    }
}

int IsYear(std::string_view text) {
    return Number(text, 4);
}

int IsMonth(std::string_view text) {
    const int month = Number(text, 2);
    return month <= 12 ? month : 0;
}

int IsDay(std::string_view text, int year, int month) {
    const int day = Number(text, 2);
    // The calendar decides: 29 passes for February 2024 but not for February 2023, and a day or
    // month of 0 is not ok.
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                           std::chrono::day(static_cast<unsigned>(day))};
    return date.ok() ? day : 0;
}

void GlueDate(std::vector<std::string>& words) {
    const auto month = [&](std::size_t i) { return i < words.size() ? IsMonth(words[i]) : 0; };
    for (std::size_t i = 0; i < words.size(); ++i) {
        const int year = IsYear(words[i]);
        if (!year) continue;
        const int before = i > 0 ? month(i - 1) : 0;
        const int after = month(i + 1);
        // Three parts are tried before two, or "2024 04 08" would lose its day. If a month stands
        // on both sides and no day fits, the one behind the year wins.
        if (after && i + 2 < words.size() && IsDay(words[i + 2], year, after)) return Glue(words, i, 3);
        if (before && i > 1 && IsDay(words[i - 2], year, before)) return Glue(words, i - 2, 3);
        if (after) return Glue(words, i, 2);
        if (before) return Glue(words, i - 1, 2);
    }
}

}  // namespace Tovu::Interface::Search
