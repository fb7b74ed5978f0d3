/*
 * Turns one table of country names, with a row for each country and a column for each language,
 * into a file of strings for each language but "nl". Each name goes through EverydayName, which
 * prefers the list of exceptions and otherwise tries to drop a note in parentheses. Rows and names
 * are views into the text of the table, which must therefore live until the last file is written.
 */
#include "tools/places/Countries.h"

#include <algorithm>
#include <stdexcept>

#include "engine/files/Files.h"
#include "tools/shared/Text.h"

namespace Places {

using namespace Tools;

namespace {

// Where people say something else than the published table.
constexpr struct {
    std::string_view language, code, name;
} kEverydayNames[] = {
    {"en", "HK", "Hong Kong"},
    {"de", "HK", "Hongkong"},
    {"es", "HK", "Hong Kong"},
    {"fr", "HK", "Hong Kong"},
    {"it", "HK", "Hong Kong"},
    {"pt", "HK", "Hong Kong"},
    {"ja", "HK", "香港"},
    {"zh_CN", "HK", "中国香港"},
    {"zh_TW", "HK", "香港"},
    {"en", "MO", "Macao"},
    {"de", "MO", "Macau"},
    {"es", "MO", "Macao"},
    {"fr", "MO", "Macao"},
    {"it", "MO", "Macao"},
    {"pt", "MO", "Macau"},
    {"ja", "MO", "マカオ"},
    {"zh_CN", "MO", "中国澳门"},
    {"zh_TW", "MO", "澳門"},
    {"en", "CD", "DR Congo"},
    {"it", "CD", "RD del Congo"},
    {"pt", "CD", "República Democrática do Congo"},
    {"ru", "CD", "ДР Конго"},
    {"en", "CG", "Republic of the Congo"},
    {"ru", "CG", "Республика Конго"},
    {"ru", "US", "США"},
    {"ru", "ZA", "ЮАР"},
    {"es", "CI", "Costa de Marfil"},
};

// Names stand in parentheses themselves, so they lose their own: "Myanmar (Burma)". Not "Saint Martin (Dutch part)":
// there is another one.
std::string_view WithoutNote(std::string_view name, const std::vector<std::string_view>& all) {
    // npos is the largest value, so the minimum is the first bracket of either width, or npos if
    // there is none.
    const std::size_t note = std::min(name.find('('), name.find("（"));
    if (note == name.npos || !(name.ends_with(')') || name.ends_with("）"))) return name;
    std::string_view plain = name.substr(0, note);
    if (plain.ends_with(' ')) plain.remove_suffix(1);
    const auto isSo = [plain](std::string_view other) { return other.starts_with(plain); };
    // The name itself is in the list, so a count of 1 means that no other begins with the plain
    // form. "Saint Martin (Dutch part)" beside "Saint Martin" counts 2 and keeps its note.
    return std::ranges::count_if(all, isSo) == 1 ? plain : name;
}

std::string_view EverydayName(std::string_view language, std::string_view code, std::string_view published,
                              const std::vector<std::string_view>& all) {
    for (const auto& entry : kEverydayNames) {
        if (entry.language == language && entry.code == code) return entry.name;
    }
    return WithoutNote(published, all);
}

}  // namespace

void WriteCountries(const std::string& folder, const std::string& publishedTable) {
    const std::string published = ReadFile(publishedTable);
    std::vector<std::vector<std::string_view>> rows;
    for (const std::string_view line : Split(published, '\n')) rows.push_back(Split(line, '\t'));
    // This has to be a copy, because the row of headings is erased next.
    const std::vector<std::string_view> languages = rows.at(0);
    rows.erase(rows.begin());
    for (std::size_t column = 1; column < languages.size(); ++column) {
        const std::string_view language = languages[column];
        if (language == "nl") continue;  // no language of the interface
        std::vector<std::string_view> names;
        // The whole column is collected before the first name is chosen, since WithoutNote
        // compares with all of them. A row that is too short throws here.
        for (const auto& row : rows) names.push_back(row.at(column));
        std::string table;
        for (std::size_t i = 0; i < rows.size(); ++i) {
            const std::string name(EverydayName(language, rows[i][0], names[i], names));
            // Names go between the quotation marks unchanged, so a quote or backslash in one would
            // break the line. The files of earlier languages are already written when this throws.
            if (name.find_first_of("\"\\") != name.npos) throw std::runtime_error("a name needs escapes: " + name);
            table += "\"iso3166_" + std::string(rows[i][0]) + "\" = \"" + name + "\";\n";
        }
        // The tables of traditional Chinese go by the language alone.
        WriteFile(Engine::Files::Join(folder, std::string(language == "zh_TW" ? "zh" : language) + "_iso.strings"),
                  table);
    }
}

}  // namespace Places
