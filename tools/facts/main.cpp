/*
 * Turns tables of bodies and missions into one text file per language. Facts first reads words.tsv
 * into a dictionary for each language; AddBody and AddMission then take one row at a time, work
 * out its values and hand them to the Add methods. These go through AddEach, which adds a line per
 * language to texts held in memory. Facts::Write puts them on disk only after the last row, so a
 * word that is missing from the dictionary ends the run with the old files untouched.
 */
#include <fmt/format.h>

#include <cmath>
#include <cstdio>
#include <exception>
#include <map>
#include <numbers>
#include <vector>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Culture.h"
#include "engine/base/Global.h"
#include "engine/base/NumberText.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "tools/shared/Published.h"
#include "tools/shared/Text.h"

// Writes what is known of bodies and spacecraft beyond their places in the sky: the text tables "info".
namespace {

using Catalogue::Published;

constexpr const char* kNoBreakSpace = "\u00a0";
constexpr double kEarthRadius = 6371, kEarthMass = 5.9722e24, kEarthOrbit = 149.598e6;

// The number must not be negative, for each character is used as an index into `digits`. 24 gives
// "²⁴".
std::string Raised(int number) {
    static constexpr const char* digits[] = {"⁰", "¹", "²", "³", "⁴", "⁵", "⁶", "⁷", "⁸", "⁹"};
    std::string text;
    for (const char digit : std::to_string(number)) text += digits[digit - '0'];
    return text;
}

// With three figures or more: 0.383, 6371, 5.97 × 10²⁴.
std::string Number(double value) {
    // 5.9722e24 has the logarithm 24.78, cut to a power of 24, and so gives "5.97 × 10²⁴".
    if (value >= 1e7) {
        const int power = static_cast<int>(std::floor(std::log10(value)));
        return fmt::format("{:.2f} × 10{}", value / std::pow(10, power), Raised(power));
    }
    // The sign is ignored in the choice, for temperatures can lie below zero. 0.3829 gives
    // "0.383", and 6371.4 gives "6371".
    return std::abs(value) < 1000 ? fmt::format("{:.3g}", value) : fmt::format("{:.0f}", value);
}

// To three figures.
double Rounded(double value) {
    // Number writes values from 1000 up to 10 million in full, so they have to be rounded before
    // it: 1234567 has a unit of 10^4 and becomes 1230000. The value must be above 0 for the
    // logarithm.
    const double unit = std::pow(10, std::floor(std::log10(value)) - 2);
    return std::round(value / unit) * unit;
}

class Facts {
public:
    explicit Facts(const std::string& folder) : words_(Engine::Files::Join(folder, "words.tsv")) {
        for (const auto& word : words_) {
            // Column 0 is skipped as the key, so "word" has to come first. Every other column
            // counts as a language.
            for (std::size_t i = 1; i < words_.Columns().size(); ++i) {
                const std::string language(words_.Columns()[i]);
                texts_[language][word.Text("word")] = word.Text(language);
            }
        }
    }

    void Add(const std::string& key, const std::string& tag, const std::string& text) {
        AddEach(key, tag, [&](const std::string&, const Words&) { return text; });
    }
    void AddWord(const std::string& key, const std::string& tag, const std::string& word) {
        // `at` throws when the word is not in words.tsv, and main then reports it and returns 1.
        AddEach(key, tag, [&](const std::string&, const Words& words) { return words.at(word); });
    }
    void AddAmount(const std::string& key, const std::string& tag, const std::string& number, const std::string& unit) {
        AddEach(key, tag, [&](const std::string& language, const Words& words) {
            // Keeps a line from breaking between a number and its unit, or inside "5.97 × 10²⁴".
            return Tovu::Replace(cultures_.Find(language)->Format(number, words.at(unit)), " ", kNoBreakSpace);
        });
    }
    void AddAmount(const std::string& key, const std::string& tag, double value, const std::string& unit) {
        AddAmount(key, tag, Number(value), unit);
    }
    // Where people count in ten thousands, hundreds of millions have a word. Spanish counts on in millions.
    void AddCost(const std::string& key, const std::string& tag, double millions) {
        AddEach(key, tag, [&](const std::string& language, const Words& words) {
            const bool countsByMyriads = language == "ja" || language == "ko" || language.starts_with("zh");
            const bool isBillion = millions >= 1000 && language != "es";
            // 2500 millions become 2.5 in English, 2500 in Spanish and 25 in Japanese. Japanese,
            // Korean and Chinese divide by 100 whatever the amount but still take the unit word by
            // the bound of 1000, so both of their entries in words.tsv have to mean a hundred
            // million.
            const double value = countsByMyriads ? millions / 100 : isBillion ? millions / 1000 : millions;
            const std::string& unit = words.at(isBillion ? "billion dollars" : "million dollars");
            return Tovu::Replace(cultures_.Find(language)->Format(Engine::FormatNumber(value, "0.#"), unit), " ",
                                 kNoBreakSpace);
        });
    }
    void AddRelative(const std::string& key, const std::string& tag, double value) {
        constexpr double tooSmall = 0.01;
        // Leaves out Earth's own ratio, which would be about 1, and tiny ones. The bound also
        // keeps 0 away from the logarithm in Rounded.
        if (tag != "Earth" && value >= tooSmall) AddAmount(key, tag, Rounded(value), "times Earth");
    }

    void Write(const std::string& folder) const {
        for (const auto& [language, lines] : lines_) {
            // As zh_TW is written under the name zh, a separate column called zh would end up in
            // the same file.
            const std::string name = language == "zh_TW" ? "zh" : language;
            Tools::WriteFile(Engine::Files::Join(folder, name + "_info.strings"),
                             "// Bodies and spacecraft, written by compile_facts\n" + lines);
        }
    }

private:
    using Words = std::map<std::string, std::string>;

    // The text of a language is made of its name and its words.
    template <class Text>
    void AddEach(const std::string& key, const std::string& tag, Text text) {
        for (const auto& [language, words] : texts_) {
            // The key RADIUS and the tag Mars make RADIUS_TAG_VALUE_Mars. The text goes in as it
            // is, without escapes, so it must hold no quotation marks.
            lines_[language] += fmt::format("\"{}_TAG_VALUE_{}\" = \"{}\";\n", key, tag, text(language, words));
        }
    }

    const Published words_;
    const Tovu::Cultures cultures_;
    std::map<std::string, Words> texts_;  // by language
    // By language as well; an entry appears with its first line.
    std::map<std::string, std::string> lines_;
};

// Lengths are in km, masses in kg, `day` in hours and `year` in days. Tag and radius are needed
// for every body; an optional number that is absent just leaves out the lines made from it.
void AddBody(const Published::Row& body, Facts& facts) {
    const std::string tag = body.Text("tag");
    const double radius = body.Number("radius");
    const double volume = 4 * std::numbers::pi / 3 * std::pow(radius, 3);
    facts.AddAmount("RADIUS", tag, radius, "km");
    facts.AddRelative("RADIUS_RELATIVE", tag, radius / kEarthRadius);
    facts.AddAmount("VOLUME", tag, Rounded(volume), "km3");
    facts.AddAmount("SURFACE", tag, Rounded(4 * std::numbers::pi * radius * radius), "km2");
    if (const auto mass = body.OptionalNumber("mass")) {
        constexpr double gravitation = 6.6743e-11, kmToM = 1000, kgPerKm3 = 1e-12;  // to g/cm³
        facts.AddAmount("MASS", tag, *mass, "kg");
        facts.AddRelative("MASS_RELATIVE", tag, *mass / kEarthMass);
        // For Earth 5.9722e24 kg / 1.0832e12 km³ * 1e-12 = 5.51 g/cm³.
        facts.AddAmount("DENSITY", tag, *mass / volume * kgPerKm3, "density");
        // The radius is turned into metres to suit the constant: for Earth 3.986e14 / 4.059e13 =
        // 9.82 m/s².
        facts.AddAmount("GRAVITY", tag, gravitation * *mass / std::pow(radius * kmToM, 2), "gravity");
    }
    // Days take over from 48 hours on: 708.7 hours are written as "29.5" days.
    if (const auto day = body.OptionalNumber("day")) {
        *day < 48 ? facts.AddAmount("LDAY", tag, *day, "hours") : facts.AddAmount("LDAY", tag, *day / 24, "days");
    }
    // 4332.6 days / 365.25 = 11.86, written as "11.9" years.
    if (const auto year = body.OptionalNumber("year")) {
        *year < 1000 ? facts.AddAmount("LYEAR", tag, *year, "days")
                     : facts.AddAmount("LYEAR", tag, Engine::FormatNumber(*year / 365.25, "0.#"), "years");
    }
    if (const auto orbit = body.OptionalNumber("orbit")) {
        facts.AddAmount("ORBIT", tag, *orbit, "km");
        facts.AddRelative("ORBIT_RELATIVE", tag, *orbit / kEarthOrbit);
    }
    if (const auto distance = body.OptionalNumber("distance")) {
        facts.AddAmount(tag == "Moon" ? "AVG_DISTANCE_FROM_EARTH" : "AVERAGE_DISTANCE_FROM_PARENT", tag, *distance,
                        "km");
    }
    const std::pair<const char*, const char*> temperatures[] = {
        {"TEMPERATURE_AVG", "temperature"}, {"TEMPERATURE_HIGH", "warmest"}, {"TEMPERATURE_LOW", "coldest"}};
    for (const auto& [key, column] : temperatures) {
        if (const auto degrees = body.OptionalNumber(column)) facts.AddAmount(key, tag, *degrees, "celsius");
    }
    // Read as text, so that "0" is still written and only an empty cell is left out.
    if (const std::string moons = body.Text("moons"); !moons.empty()) facts.Add("SATELLITES", tag, moons);
}

// The columns in `words` hold keys of words.tsv and are translated; those in `texts` are copied
// unchanged into every language.
void AddMission(const Published::Row& mission, Facts& facts) {
    const std::string tag = mission.Text("tag");
    const std::pair<const char*, const char*> words[] = {{"MISSION_TYPE", "type"},
                                                         {"MISSION_OBJECTIVE", "objective"},
                                                         {"MISSION_RELATIVE_SIZE", "compared"},
                                                         {"MISSION_LAUNCH_SITE", "site"},
                                                         {"MISSION_CURRENT_STATE", "state"}};
    for (const auto& [key, column] : words) {
        if (const std::string word = mission.Text(column); !word.empty()) facts.AddWord(key, tag, word);
    }
    const std::pair<const char*, const char*> texts[] = {
        {"MISSION_OPERATOR", "operator"}, {"MISSION_LAUNCH_DATE", "launched"}, {"MISSION_CREW", "crew"}};
    for (const auto& [key, column] : texts) {
        if (const std::string text = mission.Text(column); !text.empty()) facts.Add(key, tag, text);
    }
    if (const auto millions = mission.OptionalNumber("cost")) facts.AddCost("MISSION_COST", tag, *millions);
    // "14 years"
    if (const std::string time = mission.Text("lifetime"); !time.empty()) {
        // Splits at the first blank: "14" is the number and "years" the unit, which has to be a
        // word in words.tsv.
        const std::size_t blank = time.find(' ');
        facts.AddAmount("MISSION_LIFETIME", tag, time.substr(0, blank), time.substr(blank + 1));
    }
    if (const auto mass = mission.OptionalNumber("mass")) facts.AddAmount("MISSION_MASS", tag, *mass, "kg");
    // Passed on as text, so it need not be a single number.
    if (const std::string size = mission.Text("size"); !size.empty()) facts.AddAmount("MISSION_SIZE", tag, size, "m");
}

}  // namespace

int main(int argc, char** argv) {
    using Engine::Files::Join;
    if (argc != 2) {
        std::fprintf(stderr, "usage: compile_facts <project>\n");
        return 2;
    }
    try {
        const std::string folder = Join(argv[1], "tools/facts");
        Engine::Global<Engine::Folders>().SetReadOnlyData(Join(argv[1], "resources"));
        Facts facts(folder);
        const Published bodies(Join(folder, "bodies.tsv")), missions(Join(folder, "missions.tsv"));
        for (const auto& body : bodies) AddBody(body, facts);
        // These three are facts that AddBody does not write. The luminosity comes out as "3.83 ×
        // 10²⁶" with its unit.
        facts.Add("SPECTRAL", "Sun", "G2V");
        facts.AddAmount("LUMINOSITY", "Sun", 3.828e26, "watt");
        facts.AddWord("AGE", "Sun", "age of the Sun");
        for (const auto& mission : missions) AddMission(mission, facts);
        facts.Write(Join(argv[1], "resources/Localization"));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "compile_facts: %s\n", error.what());
        return 1;
    }
}
