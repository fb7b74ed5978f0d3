#include "tools/places/Countries.h"

#include <stdexcept>

#include "engine/files/Files.h"
#include "tools/places/Text.h"

namespace Places {

void WriteCountries(const std::string& folder, const std::string& publishedTable) {
    const std::string published = ReadFile(publishedTable);
    const std::vector<std::string_view> lines = Split(published, '\n');
    const std::vector<std::string_view> languages = Split(lines.at(0), '\t');
    for (std::size_t column = 1; column < languages.size(); ++column) {
        if (languages[column] == "nl") continue;  // no language of the interface
        std::string table;
        for (std::size_t i = 1; i < lines.size(); ++i) {
            const std::vector<std::string_view> fields = Split(lines[i], '\t');
            const std::string name(fields.at(column));
            if (name.find_first_of("\"\\") != name.npos) throw std::runtime_error("a name needs escapes: " + name);
            table += "\"iso3166_" + std::string(fields[0]) + "\" = \"" + name + "\";\n";
        }
        // The tables of traditional Chinese go by the language alone.
        const std::string language(languages[column] == "zh_TW" ? "zh" : languages[column]);
        WriteFile(Engine::Files::Join(folder, language + "_iso.strings"), table);
    }
}

}  // namespace Places
