/*
 * Gathers texts into one table for each language and writes them as the lower part of the .strings
 * files. The constructor stores our own texts first, and Set keeps the first text of a tag, so
 * what is added later fills gaps and replaces nothing. Names have to be there before their
 * genitives and synonyms, which look them up. Write comes last and takes the English tags as the
 * list for the other languages.
 */
#include "tools/catalogue/Names.h"

#include <stdexcept>

#include "engine/files/Files.h"
#include "tools/shared/Published.h"
#include "tools/shared/Text.h"

namespace Catalogue {
namespace {

// Write looks for this line to find where its part begins. If the wording changes, the names
// already in the files stay and a second set follows them.
constexpr std::string_view kBeginning = "// Objects of the sky, written by compile_catalogue\n";

template <class Take>
void ForTexts(const Published& table, const Published::Row& row, std::size_t firstLanguage, Take take) {
    for (std::size_t i = firstLanguage; i < table.Columns().size(); ++i) {
        const std::string language(table.Columns()[i]);
        const std::string text = row.Text(language);
        // Traditional Chinese goes by the language alone.
        if (!text.empty()) take(language == "zh_TW" ? "zh" : language, text);
    }
}

}  // namespace

Names::Names(const std::string& published, const std::string& ours) {
    const Published objects(published);
    for (const Published::Row& row : objects) {
        Texts& texts = published_[{row.Text("kind"), row.Text("key")}];
        ForTexts(objects, row, 2,
                 [&](const std::string& language, const std::string& text) { texts[language] = text; });
    }
    const Published own(ours);
    for (const Published::Row& row : own) {
        const std::string tag = row.Text("tag");
        ForTexts(own, row, 1, [&](const std::string& language, const std::string& text) { Set(language, tag, text); });
    }
}

void Names::Set(const std::string& language, const std::string& tag, const std::string& text) {
    // Write puts the text between quotes as it is, so either character would break the table.
    if (text.find_first_of("\"\\") != text.npos) throw std::runtime_error("a name needs escapes: " + text);
    tables_[language].emplace(tag, text);
}

void Names::AddPublished(const std::string& tag, const std::string& kind, const std::string& key) {
    // An unknown kind and key make an empty entry here, and nothing is added.
    for (const auto& [language, text] : published_[{kind, key}]) Set(language, "name_" + tag, text);
}

void Names::AddGenitive(const std::string& tag, const std::string& latin) {
    Set("en", "name_" + tag + "_star", latin);
    // They have none. Where the others have no form of their own, the Latin one is what astronomers write.
    for (const char* language : {"ja", "ko", "zh", "zh_CN"}) {
        const Texts& table = tables_[language];
        if (const auto name = table.find("name_" + tag); name != table.end()) {
            Set(language, "name_" + tag + "_star", name->second);
        }
    }
}

void Names::AddSynonym(const std::string& tag, const std::string& abbreviation) {
    for (auto& [language, table] : tables_) {
        const auto name = table.find("name_" + tag);
        // With the tag "Orion", a language that says "Orion" or has no name gets "Ori", and one
        // with a word of its own gets "Orion".
        const bool isLatin = name == table.end() || name->second == tag;
        table.emplace("syn_" + tag, isLatin ? abbreviation : tag);
    }
}

void Names::Write(const std::string& folder) const {
    for (const auto& [language, texts] : tables_) {
        const std::string path = Engine::Files::Join(folder, language + "_name.strings");
        std::string table = Tools::ReadFile(path);
        // Without the marker find gives npos, and the smaller number then keeps the whole file.
        table.resize(std::min(table.find(kBeginning), table.size()));
        table += kBeginning;
        for (const auto& [tag, english] : tables_.at("en")) {
            const auto own = texts.find(tag);
            table += '"' + tag + "\" = \"" + (own == texts.end() ? english : own->second) + "\";\n";
        }
        Tools::WriteFile(path, table);
    }
}

}  // namespace Catalogue
