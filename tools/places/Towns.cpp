#include <unicode/translit.h>
#include <unicode/unistr.h>
#include <unicode/uscript.h>

#include <algorithm>
#include <array>
#include <iterator>
#include <map>
#include <memory>
#include <set>
#include <stdexcept>
#include <utility>

#include "tools/places/Cities.h"
#include "tools/shared/Text.h"

namespace Places {

using namespace Tools;

namespace {

using Tovu::LocationService::Location;

constexpr double kSmallest = 1000;  // people
// A village with so many names in the world's languages is one that people travel to.
constexpr std::ptrdiff_t kFamous = 10;
constexpr double kNowhere = -9999;  // the altitude where none is known

// The columns of the gazetteer.
enum Column {
    Id,
    Name,
    AsciiName,
    Alternates,
    Latitude,
    Longitude,
    Kind = 7,
    Country,
    People = 14,
    Altitude = 16,
    Zone
};

// Sections of cities, and what is no longer there.
constexpr std::array<std::string_view, 5> kNoTowns{"PPLX", "PPLCH", "PPLH", "PPLQ", "PPLW"};

// The towns that districts are governed from; in China, these are of the third order.
bool IsSeat(std::string_view kind, std::string_view country) {
    return kind == "PPLA" || kind == "PPLA2" || (kind == "PPLA3" && country == "CN");
}

std::string Convert(const char* rules, const std::string& text) {
    static std::map<std::string, std::unique_ptr<icu::Transliterator>> converters;
    auto& converter = converters[rules];
    UErrorCode error = U_ZERO_ERROR;
    if (!converter) {
        converter.reset(icu::Transliterator::createInstance(rules, UTRANS_FORWARD, error));
        if (U_FAILURE(error)) throw std::runtime_error(std::string(rules) + ": " + u_errorName(error));
    }
    icu::UnicodeString converted = icu::UnicodeString::fromUTF8(text);
    converter->transliterate(converted);
    std::string utf8;
    return converted.toUTF8String(utf8);
}

// The scripts of a name's letters.
std::set<UScriptCode> ScriptsOf(const icu::UnicodeString& name) {
    std::set<UScriptCode> scripts;
    for (int32_t i = 0; i < name.length(); i = name.moveIndex32(i, 1)) {
        UErrorCode error = U_ZERO_ERROR;
        const UScriptCode script = uscript_getScript(name.char32At(i), &error);
        if (script != USCRIPT_COMMON && script != USCRIPT_INHERITED) scripts.insert(script);
    }
    return scripts;
}

// "El Rincón (Tercera Manzana) [Barrio]"
std::string WithoutNote(const std::string& name) {
    return name.substr(0, std::min(name.find(" ["), name.find(" (")));
}

// The gazetteer does not say of which language a name is. Its script tells for most.
struct NamesByScript {
    std::vector<std::string> kana, hangul, han, japanese, cyrillic;

    explicit NamesByScript(std::string_view alternates) {
        for (const std::string_view field : Split(alternates, ',')) {
            const std::string name(field);
            const std::set<UScriptCode> scripts = ScriptsOf(icu::UnicodeString::fromUTF8(name));
            const auto isOnly = [&](UScriptCode script) { return scripts == std::set{script}; };
            if (isOnly(USCRIPT_KATAKANA)) kana.push_back(name);
            if (isOnly(USCRIPT_HANGUL)) hangul.push_back(name);
            if (isOnly(USCRIPT_HAN)) han.push_back(name);
            if (isOnly(USCRIPT_CYRILLIC)) cyrillic.push_back(name);
            if (scripts.contains(USCRIPT_HIRAGANA) || (scripts.size() > 1 && scripts.contains(USCRIPT_KATAKANA))) {
                japanese.push_back(name);
            }
        }
    }
};

std::string Shortest(const std::vector<std::string>& names) {
    const auto shortest = std::ranges::min_element(names, {}, &std::string::size);
    return shortest == names.end() ? std::string() : *shortest;
}

std::size_t Changes(const char* rules, const std::string& name) {
    const auto before = icu::UnicodeString::fromUTF8(name);
    const auto after = icu::UnicodeString::fromUTF8(Convert(rules, name));
    std::size_t changes = 0;
    for (int32_t i = 0; i < std::min(before.length(), after.length()); ++i) changes += before[i] != after[i];
    return changes;
}

// A Japanese town is also listed in both Chinese scripts. Its own name has no simplified character, and of the
// traditional ones only those that Japan kept.
std::string JapaneseName(const NamesByScript& names) {
    std::vector<std::string> own;
    std::ranges::copy_if(names.han, std::back_inserter(own),
                         [](const std::string& name) { return Changes("Hans-Hant", name) == 0; });
    const auto best = std::ranges::min_element(
        own, {}, [](const std::string& name) { return std::pair(Changes("Hant-Hans", name), name.size()); });
    if (best != own.end()) return *best;
    // Some characters were simplified alike in both countries: "会津若松".
    const auto& others = names.japanese.empty() ? names.kana : names.japanese;
    return Shortest(others.empty() ? names.han : others);
}

// Other languages share the script with Russian: the right name has none of their letters and sounds like the English
// one, or there is only one.
std::string RussianName(const City& city, const NamesByScript& names) {
    const auto plain = [](const std::string& name) {
        std::string letters = Convert("Latin-ASCII; Lower", name);
        std::erase_if(letters, [](char c) { return c < 'a' || c > 'z'; });
        return letters;
    };
    std::vector<std::string> russian;
    for (const std::string& name : names.cyrillic) {
        const auto letters = icu::UnicodeString::fromUTF8(name);
        bool isRussian = true;
        for (int32_t i = 0; i < letters.length(); ++i) {
            const char16_t c = letters[i];
            isRussian &= (c >= u'А' && c <= u'я') || c == u'ё' || c == u'Ё' || c < 0x80;
        }
        if (!isRussian) continue;
        if (plain(Convert("Russian-Latin/BGN", name)) == plain(city.asciiName)) return name;
        russian.push_back(name);
    }
    return russian.size() == 1 ? russian.front() : std::string();
}

}  // namespace

void AddTowns(std::vector<City>& cities, const std::string& path) {
    std::set<int> known;
    for (const City& city : cities) known.insert(city.place.id);
    const std::string text = ReadFile(path);
    for (const std::string_view line : Split(text, '\n')) {
        const std::vector<std::string_view> fields = Split(line, '\t');
        const auto field = [&](Column column) { return std::string(fields.at(column)); };
        const int id = static_cast<int>(ToNumber(fields.at(Id)));
        const double people = ToNumber(fields.at(People));  // 0 where nobody counted them
        const bool isFamous = std::ranges::count(fields.at(Alternates), ',') >= kFamous - 1;
        const bool isTown = people >= kSmallest || (people == 0 && IsSeat(fields.at(Kind), fields.at(Country)));
        if (known.contains(id) || !(isTown || isFamous)) continue;
        if (std::ranges::count(kNoTowns, fields.at(Kind)) > 0) continue;

        City city;
        const double altitude = fields.at(Altitude).empty() ? 0 : ToNumber(fields.at(Altitude));
        city.place =
            Location(id, WithoutNote(field(Name)), "", field(Zone), field(Country), ToNumber(fields.at(Latitude)),
                     ToNumber(fields.at(Longitude)), altitude > kNowhere ? altitude : 0, static_cast<int>(people));
        city.asciiName = field(AsciiName);
        city.names.id = id;
        NamesByScript names(fields.at(Alternates));
        if (ScriptsOf(icu::UnicodeString::fromUTF8(city.place.Name)).contains(USCRIPT_CYRILLIC)) {
            names.cyrillic.push_back(std::exchange(city.place.Name, city.asciiName));
        }
        const std::string& country = city.place.Country;
        city.names.Set("ja", WithoutCity(country == "JP" ? JapaneseName(names) : Shortest(names.kana), country));
        city.names.Set("ko", WithoutCity(Shortest(names.hangul), country));
        city.names.Set("zh_CN", WithoutCity(Shortest(names.han), country));
        city.names.Set("ru", RussianName(city, names));
        cities.push_back(std::move(city));
    }
}

}  // namespace Places
