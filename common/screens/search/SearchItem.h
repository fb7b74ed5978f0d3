#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Engine.h"

namespace Tovu::Interface::Search {

class SearchTab;

// What kind of word a search text is. The smaller, the more it counts.
enum SearchWordPriority {
    NameOfObject = 1,
    AlternativeNameOfObject,
    NameOfEvent,
    TypeOfObject,
    TypeOfEvent,
    NameOfNews,
    NameOfObjectInEvent,
    NameOfObjectInNews,
    RelatedObject,
    Date,
    SearchPriorityCount
};

// Something that can be found: a star, an event, a page of help.
//
//   auto item = std::make_shared<SearchItem>();
//   item->displayName = "Orion Nebula";
//   item->isSelectable = item->isSearchable = item->isAccessible = true;
//   item->AddSearchString("Orion Nebula", NameOfObject, true);
//   item->AddSearchString("M42", AlternativeNameOfObject, false);
class SearchItem {
public:
    static constexpr int MaxWordOrder = 16;
    struct SearchText {
        std::string text;         // prepared
        int priority = 0;         // a SearchWordPriority
        int orderedPriority = 0;  // with the place of the word in its string; the smaller, the better
    };

    virtual ~SearchItem() = default;

    int priority = 0;  // among equal matches the highest comes first
    std::string name;  // what the application knows it by
    std::string displayName;
    std::string original;  // the untranslated name
    std::string comment;
    std::shared_ptr<Engine::Texture> itemImage;
    bool isAccessible = false;  // reacts to touches
    bool isSelectable = false;  // is found only when it is both
    bool isSearchable = false;
    std::shared_ptr<SearchTab> children;  // what opens below it

    // Comes before the item is indexed or compared: the last moment to fill in its names and search texts.
    virtual void Initialize() {}

    // What it is found by. With subwords, each further word counts for itself, a little less the later it stands.
    void AddSearchString(std::string_view text, SearchWordPriority priority, bool subwords);
    void RemoveDateSearchTexts();
    // The best ones first. None begins with another.
    const std::vector<SearchText>& SearchTexts() const { return searchTexts_; }

    // Whether it comes behind another one: by priority, then by name in the order of the person's language.
    bool IsLowerThan(const SearchItem& other) const;

private:
    void AddPart(const std::string& part, int priority, int orderedPriority);

    std::vector<SearchText> searchTexts_;
};
using SearchItemPtr = std::shared_ptr<SearchItem>;

}  // namespace Tovu::Interface::Search
