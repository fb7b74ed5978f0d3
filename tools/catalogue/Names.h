#pragma once

#include <map>
#include <string>
#include <utility>

namespace Catalogue {

// What the objects of the sky are called in the languages of the interface: the lower part of the text tables "name".
class Names {
public:
    // Two tables with a column for each language. The published one names objects by kind and key: "star" and its
    // Hipparcos number, "constellation" and its abbreviation, "body" and its number. Ours has the tags of the texts.
    Names(const std::string& published, const std::string& ours);

    // These add the text "name_<tag>" where we have none: in English, and in all languages when it is published.
    void Add(const std::string& tag, const std::string& english) { Set("en", "name_" + tag, english); }
    void AddPublished(const std::string& tag, const std::string& kind, const std::string& key);
    // The text "name_<tag>_star", which follows the letter or the number of a constellation's star.
    void AddGenitive(const std::string& tag, const std::string& latin);
    // The text "syn_<tag>", what a constellation is also called: its Latin name, or the abbreviation where that is its
    // name.
    void AddSynonym(const std::string& tag, const std::string& abbreviation);
    bool Has(const std::string& tag) const { return tables_.at("en").contains("name_" + tag); }

    // Keeps what stands above these names in the tables of the folder.
    void Write(const std::string& folder) const;

private:
    using Texts = std::map<std::string, std::string>;

    void Set(const std::string& language, const std::string& tag, const std::string& text);

    std::map<std::pair<std::string, std::string>, Texts> published_;  // by kind and key, then by language
    std::map<std::string, Texts> tables_;                             // by language, then by tag
};

}  // namespace Catalogue
