/*
 * Reads the cultures from JSON and writes dates and numbers by their rules. A date pattern is cut
 * into fields by TakeField, and Format turns each field into text; ShowsDay goes over the pattern
 * beforehand, because the form of a month's name depends on whether a day stands anywhere in it. A
 * number arrives as plain digits with a point, and the form of its unit is chosen from those
 * digits, not from the text with separators. Cultures loads its list once, and Find returns
 * pointers into it, which are good for as long as the Cultures object lives.
 */
#include "common/foundation/texts/Culture.h"

#include <fmt/format.h>
#include <unicode/numberformatter.h>
#include <unicode/plurrule.h>

#include <algorithm>
#include <charconv>
#include <memory>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu {
namespace {

constexpr std::string_view kLetters = "dMyhHmst";

// Keys read through at() are required, and a missing one throws. The last four are optional.
Culture ReadCulture(const Json& json) {
    Culture culture;
    const auto read = [&](const char* key, auto& value) { json.at(key).get_to(value); };
    read("language", culture.language);
    read("culture", culture.name);
    read("shortDate", culture.shortDate);
    read("longDate", culture.longDate);
    read("yearMonth", culture.yearMonth);
    read("monthDay", culture.monthDay);
    read("shortTime", culture.shortTime);
    read("longTime", culture.longTime);
    read("months", culture.months);
    read("shortMonths", culture.shortMonths);
    read("days", culture.days);
    read("shortDays", culture.shortDays);
    read("am", culture.am);
    read("pm", culture.pm);
    read("decimalPoint", culture.decimalPoint);
    read("thousands", culture.thousands);
    read("percent", culture.percent);
    culture.colon = json.value("colon", culture.colon);
    culture.semicolon = json.value("semicolon", culture.semicolon);
    // Falls back on the names read above, so it must come after them.
    culture.monthsOfDay = json.value("monthsOfDay", culture.months);
    culture.shortMonthsOfDay = json.value("shortMonthsOfDay", culture.shortMonths);
    return culture;
}

// Takes the next field of a pattern: a run of one letter, a quoted text or a single sign.
std::string_view TakeField(std::string_view& pattern) {
    // The pattern must not be empty, as its first character is read unchecked; both callers loop
    // only while something is left.
    std::size_t length = 1;
    if (pattern[0] == '\'') {
        // Takes both apostrophes: "'de' MMMM" gives "'de'". Without a closing one, find() returns
        // npos and the field is the whole rest.
        length = std::min(pattern.find('\'', 1), pattern.size() - 1) + 1;
    } else if (kLetters.find(pattern[0]) != kLetters.npos) {
        length = std::min(pattern.find_first_not_of(pattern[0]), pattern.size());
    }
    const std::string_view field = pattern.substr(0, length);
    pattern.remove_prefix(length);
    return field;
}

// What is shown decides about the form: 0.996 years are "1 year", and a day with its fraction is "1.00 days".
std::string_view Plural(std::string_view forms, std::string_view number, const std::string& language) {
    if (forms.find('|') == forms.npos) return forms;
    double value = 0;
    std::from_chars(number.data(), number.data() + number.size(), value);
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<icu::PluralRules> rules(icu::PluralRules::forLocale(icu::Locale(language.c_str()), status));
    // The digits behind the point count for the plural: "1.00" has two, so the rules see 1.00 and
    // not 1, which in English is no longer "one".
    const std::size_t point = number.find('.');
    const std::size_t fraction = point == number.npos ? 0 : number.size() - point - 1;
    const auto shown = icu::number::NumberFormatter::withLocale(icu::Locale::getRoot())
                           .precision(icu::number::Precision::fixedFraction(static_cast<int>(fraction)))
                           .formatDouble(value, status);
    // On an ICU error the kind stays empty, matches none of the names below, and the last form is
    // used.
    const icu::UnicodeString kind = U_SUCCESS(status) ? rules->select(shown, status) : icu::UnicodeString();
    // The forms stand in this order, with "other" last. For "год|года|лет|года" and 5, the kind is
    // "many": two forms are dropped and "лет" is returned. With "Jahr|Jahre", whatever is not
    // "one" gets "Jahre", as no further bar is found.
    for (const char16_t* earlier : {u"one", u"few", u"many"}) {
        const std::size_t end = forms.find('|');
        if (end == forms.npos || kind == earlier) return forms.substr(0, end);
        forms.remove_prefix(end + 1);
    }
    return forms;
}

// Only the number of the day counts, not its name ("dddd"). A "d" in quoted text is no match
// either, because TakeField takes the quotation whole.
bool ShowsDay(std::string_view pattern) {
    while (!pattern.empty()) {
        const std::string_view field = TakeField(pattern);
        if (field == "d" || field == "dd") return true;
    }
    return false;
}

}  // namespace

std::string Culture::Format(const CalendarTime& time, std::string_view pattern) const {
    // Must be asked before the loop, which uses the pattern up.
    const bool besideDay = ShowsDay(pattern);
    std::string text;
    while (!pattern.empty()) {
        const std::string_view field = TakeField(pattern);
        const std::size_t length = field.size();
        // The length of the run is the least width, filled with zeros: 5 is "5" for "d" and "05"
        // for "dd".
        const auto number = [&](int value) { text += fmt::format("{:0{}}", value, length); };
        // A month outside 1 to 12 becomes an index that at() refuses with an exception, but only
        // where the pattern asks for the name.
        const auto month = static_cast<std::size_t>(time.month - 1);
        const auto day = static_cast<std::size_t>(time.dayOfWeek);
        switch (field[0]) {
            case 'd':
                if (length < 3) {
                    number(time.day);
                } else {
                    text += length == 3 ? shortDays.at(day) : days.at(day);
                }
                break;
            case 'M':
                if (length < 3) {
                    number(time.month);
                } else if (length == 3) {
                    text += (besideDay ? shortMonthsOfDay : shortMonths).at(month);
                } else {
                    text += (besideDay ? monthsOfDay : months).at(month);
                }
                break;
            case 'y':
                number(length < 3 ? time.year % 100 : time.year);
                break;
            case 'h':
                // Hour 0 gives 11 % 12 + 1 = 12, hour 12 gives 23 % 12 + 1 = 12, and hour 13 gives
                // 24 % 12 + 1 = 1.
                number((time.hour + 11) % 12 + 1);
                break;
            case 'H':
                number(time.hour);
                break;
            case 'm':
                number(time.minute);
                break;
            case 's':
                number(time.second);
                break;
            case 't':
                text += time.hour < 12 ? am : pm;
                break;
            case '\'':
                // Drops the opening apostrophe, and the closing one if there is one; a lone
                // apostrophe yields nothing.
                text += field.substr(1, length - (length > 1 && field.back() == '\'' ? 2 : 1));
                break;
            case '%':
                break;
            default:
                text += field;
        }
    }
    return text;
}

std::string Culture::Format(std::string_view number) const {
    constexpr std::size_t group = 3, together = 4;
    const std::size_t begin = number.starts_with('-') ? 1 : 0;
    // The end of the whole digits. The decimal point lies at or behind it, so replacing the point
    // does not move it.
    std::size_t at = std::min(number.find_first_not_of("0123456789", begin), number.size());
    std::string text = Replace(std::string(number), ".", decimalPoint);
    if (at - begin <= together) return text;
    while (at > begin + group) text.insert(at -= group, thousands);
    return text;
}

std::string Culture::Format(std::string_view number, std::string_view unit) const {
    constexpr unsigned char firstKana = 0xE3;
    const std::string_view form = Plural(unit, number, language);
    // Compares the first UTF-8 byte: "時" begins with 0xE6 and stands close, while Cyrillic "л"
    // begins with 0xD0 and gets a space.
    const bool isClose = !form.empty() && static_cast<unsigned char>(form[0]) >= firstKana;
    return Format(number) + (isClose ? "" : " ") + std::string(form);
}

Cultures::Cultures() {
    const std::string path = Engine::Files::Join(Engine::Global<Engine::Folders>().ReadOnlyData(), "cultures.json");
    Engine::Log::Guard("Cultures", [&] {
        const std::string text = Engine::Files::ReadText(path).value_or("");
        // Cultures are added one by one, so those before a broken entry are already in the list
        // when it throws.
        for (const Json& json : RequireJson(text)) all_.push_back(ReadCulture(json));
    });
}

const Culture* Cultures::Find(std::string_view name) const {
    const std::string wanted = Localization::FormatLanguage(std::string(name));
    const auto found = std::find_if(all_.begin(), all_.end(), [&](const Culture& culture) {
        // A code of two letters takes the first culture in the list that begins with it, so the
        // order in the JSON decides between several of one language.
        return culture.name == wanted || culture.name.substr(0, 2) == wanted;
    });
    return found == all_.end() ? nullptr : &*found;
}

}  // namespace Tovu
