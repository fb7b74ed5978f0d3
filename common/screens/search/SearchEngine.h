#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "common/screens/search/SearchItem.h"

namespace Tovu::Interface::Search {

// Understands what somebody types, and finds it among items that are not too many: Global<SearchEngine>(). Names from
// catalogues hold together, whether typed as "NGC 224" or "ngc224", and so do dates.
//
//   const auto words = engine.PrepareSearchWordArray("Eclipse 2024-04-08");   // "eclipse", "2024 04 08"
//   if (SearchEngine::IsRelevant(item, words)) ...
//
// For many items there is the SearchIndex.
class SearchEngine {
public:
    using Words = std::vector<std::string>;

    SearchEngine();

    Words PrepareSearchWordArray(const std::string& filterString) const;
    // The beginning of names from a catalogue, with other ways to write it.
    void AddSpecialWord(const std::string& word, const std::vector<std::string>& alternatives = {});

    // The best text of an item that begins with the word. With several words, each must begin a text, and the answer is
    // the weakest match. Null when it is not found.
    static const SearchItem::SearchText* IsRelevant(const SearchItem& item, std::string_view word);
    static const SearchItem::SearchText* IsRelevant(const SearchItem& item, const Words& words);

    // The items to search are kept in their order. An item counts once.
    void AddItem(const SearchItemPtr& item);
    const std::vector<SearchItemPtr>& Items() const { return items_; }

    // The best matches first; those from a catalogue by their numbers.
    std::vector<SearchItemPtr> FindExactSubstring(const std::string& word) const {
        return FindExactSubstring({word}, word);
    }
    std::vector<SearchItemPtr> FindExactSubstring(const Words& words, const std::string& originalString) const;

private:
    // What a single word has to do with a catalogue.
    struct Special {
        std::string word;       // empty for nothing
        std::string beginning;  // of names from the catalogue, as far as it is typed
        bool isWhole = false;   // the catalogue's name is typed completely
    };
    Special FindSpecial(const Words& words) const;
    std::string Fixed(const std::string& word) const;
    void Remember(const std::string& word);

    std::vector<std::string> specialWords_;
    std::map<std::string, std::string> specialWordsFixes_;  // other ways to write them
    std::vector<SearchItemPtr> items_;
};

}  // namespace Tovu::Interface::Search
