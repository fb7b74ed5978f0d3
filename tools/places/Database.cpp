/*
 * Builds an SQLite file of three tables that share the ids of the cities: the places with their
 * search words, the translated names, and each city's position in the list sorted for each
 * language. WriteDatabase sorts the cities by population, then completes the Chinese names,
 * collects the search words and empties translations equal to the main name. ICU converts the
 * scripts and makes the sort keys. Positions and keys belong to cities by index, so the order of
 * the cities must stay fixed after the first sort.
 */
#include "tools/places/Database.h"

#include <unicode/coll.h>
#include <unicode/translit.h>

#include <algorithm>
#include <functional>
#include <memory>
#include <numeric>
#include <stdexcept>
#include <utility>

#include "engine/files/Files.h"

namespace Places {
namespace {

using Tovu::Sky::LocationTranslations;
using Tovu::Sky::LocationTranslationsSortIds;
using Tovu::Sky::TranslatedLanguages;

void Check(UErrorCode error) {
    // ICU's warnings, such as the one for falling back to another locale, do not count as failures
    // and pass.
    if (U_FAILURE(error)) throw std::runtime_error(u_errorName(error));
}

class Converter {
public:
    explicit Converter(const char* rules) {
        UErrorCode error = U_ZERO_ERROR;
        UParseError place;
        transliterator_.reset(icu::Transliterator::createFromRules("", rules, UTRANS_FORWARD, place, error));
        Check(error);
    }

    std::string operator()(const std::string& text) const {
        icu::UnicodeString converted = icu::UnicodeString::fromUTF8(text);
        transliterator_->transliterate(converted);
        std::string utf8;
        // Rules can leave a space at the ends, which trim removes: with those of PlainName,
        // "Washington, D.C." becomes "washington d c " first.
        return converted.trim().toUTF8String(utf8);
    }

private:
    std::unique_ptr<icu::Transliterator> transliterator_;
};

// The published Chinese names can be in either script.
void ConvertChinese(LocationTranslations& names) {
    // Osaka, Qianxian, "乾县", and Kutchan, "俱知安", keep their own characters, which this would take for old forms.
    static const Converter toSimplified("::[^阪乾俱] Hant-Hans;");
    // Names spell sounds: where a character has two traditional forms, they take the one that did not change.
    static const Converter toTraditional("::[^俣占坂干布斗淀筑舍谷里采] Hans-Hant;");
    std::string simplified = names.Get("zh_CN");
    std::string traditional = names.Get("zh_TW");
    // A city with one Chinese name gets both forms from it. With neither, both stay empty, and
    // SortPositions uses the main name.
    if (simplified.empty()) simplified = traditional;
    if (traditional.empty()) traditional = simplified;
    // A name with traditional characters stays as it is: some of them are also the simplified form of others.
    if (toSimplified(traditional) == traditional) traditional = toTraditional(traditional);
    names.Set("zh_CN", toSimplified(simplified));
    names.Set("zh_TW", traditional);
}

std::string PlainName(const std::string& name) {
    // Apostrophes vanish, and any other run of signs becomes one space: "L'Aquila" gives "laquila"
    // and "Saint-Étienne" gives "saint etienne". A name wholly in Cyrillic leaves nothing, which
    // SearchWords skips. Being static, the converter parses its rules only once.
    static const Converter plain("::Latin-ASCII; ::Lower; \\' > ; [^a-z0-9]+ > ' ';");
    return plain(name);
}

// What people type: the English name, then the other ways to write it, without accents and in the other scripts, each
// after a tab.
std::string SearchWords(const City& city) {
    static const Converter punctuated("::Latin-ASCII; ::Lower;");
    static const Converter lower("::Lower;");
    static const Converter german("[äÄ] > ae; [öÖ] > oe; [üÜ] > ue;");

    std::string words = PlainName(city.place.Name);
    const auto add = [&](const std::string& other) {
        // The tabs on both sides make this compare whole entries. Without them "york" would count
        // as present in "new york".
        if (!other.empty() && ('\t' + words + '\t').find('\t' + other + '\t') == words.npos) words += '\t' + other;
    };
    add(punctuated(city.place.Name));
    add(PlainName(city.asciiName));
    // The German rule must run before PlainName, which turns "ü" into "u": "Düsseldorf" gives
    // "duesseldorf" here and "dusseldorf" in the loop below.
    add(PlainName(german(city.names.Get("de"))));
    for (const char* language : {"de", "es", "fr", "it", "nl", "pt"}) add(PlainName(city.names.Get(language)));
    for (const char* language : {"ru", "ja", "ko", "zh_CN", "zh_TW"}) add(lower(city.names.Get(language)));
    return words;
}

// The place of each name in the list that is sorted for the language.
std::vector<int> SortPositions(const std::vector<City>& cities, std::string_view language) {
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(std::string(language).c_str(), error));
    Check(error);
    std::vector<std::string> keys;
    for (const City& city : cities) {
        const std::string translated = city.names.Get(language);
        const auto name = icu::UnicodeString::fromUTF8(translated.empty() ? city.place.Name : translated);
        // The first call only tells the length, and the second fills the key. Such keys can be
        // compared byte by byte, as std::string does, so the sort below needs no collator.
        std::string key(static_cast<std::size_t>(collator->getSortKey(name, nullptr, 0)), '\0');
        collator->getSortKey(name, reinterpret_cast<std::uint8_t*>(key.data()), static_cast<int>(key.size()));
        keys.push_back(std::move(key));
    }
    std::vector<std::size_t> order(cities.size());
    std::iota(order.begin(), order.end(), 0);
    // Equal names keep the order of the cities, which WriteDatabase has sorted with the largest
    // first.
    std::ranges::stable_sort(order, {}, [&](std::size_t i) -> const std::string& { return keys[i]; });
    std::vector<int> positions(order.size());
    // Inverts the list: an order of {2, 0, 1} gives the positions {1, 2, 0}.
    for (std::size_t i = 0; i < order.size(); ++i) positions[order[i]] = static_cast<int>(i);
    return positions;
}

}  // namespace

void WriteDatabase(const std::string& path, std::vector<City> cities) {
    // The id decides between equal populations, so the order does not depend on that of the input.
    std::ranges::sort(cities, std::greater(),
                      [](const City& city) { return std::pair(city.place.Population, city.place.id); });
    std::vector<Tovu::LocationService::Location> places;
    std::vector<LocationTranslations> names;
    for (City& city : cities) {
        ConvertChinese(city.names);
        // This must come before the replacement below. A German "Düsseldorf" equal to the main
        // name would be emptied there, and "duesseldorf" would be missing from the search words.
        city.place.Search = SearchWords(city);
        std::ranges::replace(city.names.values, city.place.Name, std::string());
    }
    for (const City& city : cities) {
        places.push_back(city.place);
        names.push_back(city.names);
    }
    std::vector<LocationTranslationsSortIds> positions(cities.size());
    for (std::size_t i = 0; i < cities.size(); ++i) positions[i].id = cities[i].place.id;
    for (const std::string_view language : TranslatedLanguages) {
        const std::vector<int> sorted = SortPositions(cities, language);
        for (std::size_t i = 0; i < cities.size(); ++i) positions[i].Set(language, sorted[i]);
    }

    // An old file has to go first, because CREATE TABLE fails where the table exists.
    Engine::Files::Delete(path);
    Tovu::SQLite::SQLiteConnection database(path);
    const auto columns = [](const char* type) {
        std::string text;
        for (const std::string_view language : TranslatedLanguages) text += ", " + std::string(language) + ' ' + type;
        return text;
    };
    database.Execute(
        "CREATE TABLE Location (id INTEGER PRIMARY KEY, Name TEXT, Search TEXT, TimeZone TEXT, Country TEXT, "
        "Latitude REAL, Longitude REAL, Altitude REAL, Population INTEGER)");
    database.Execute("CREATE TABLE LocationTranslations (id INTEGER PRIMARY KEY" + columns("TEXT") + ")");
    database.Execute("CREATE TABLE LocationTranslationsSortIds (id INTEGER PRIMARY KEY" + columns("INTEGER") + ")");
    database.InsertAll(places);
    database.InsertAll(names);
    database.InsertAll(positions);
    database.Execute("VACUUM");
}

}  // namespace Places
