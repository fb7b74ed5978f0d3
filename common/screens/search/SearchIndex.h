#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "common/screens/search/SearchItem.h"

namespace Tovu::Interface::Search {

// Finds items by any part of their names and search texts, however many they are: Global<SearchIndex>().
//
//   index.AddItem(item);         // from any thread
//   index.UpdateIndex(100);      // once a frame, until all are in
//   index.FindExactSubstring("lux");   // Pollux
//
// It is a tree of letters: texts with the same beginning share a path from the root, and each search walks through it
// once. All but AddItem is for the main thread.
class SearchIndex {
public:
    using Items = std::vector<SearchItemPtr>;

    // An item is taken in once; only one that is selectable and searchable will be found.
    void AddItem(SearchItemPtr item);
    // Takes in waiting items, all or so many. Searches take in all of them first.
    void UpdateIndex();
    void UpdateIndex(std::size_t maxItems);
    std::size_t WaitingItems() const;
    // Forgets all items, also those that wait.
    void Clear();

    // Items with the text in a name or a search text. Names come before search texts, beginnings of words before the
    // rest, then the higher priority, then whoever was taken in first. With prefixMatching only beginnings of words
    // count. Of several words the first is found like that, the others must be relevant (SearchEngine::IsRelevant).
    Items FindExactSubstring(const std::string& word, bool prefixMatching = false) {
        return FindExactSubstring(std::vector{word}, prefixMatching);
    }
    Items FindExactSubstring(const std::vector<std::string>& words, bool prefixMatching = false);

    // Items whose texts are nearly the word, and how far the nearest is from it: 4 for each letter too many or too few,
    // 5 for a wrong one.
    struct Nearest {
        Items items;
        float distance = 0;
    };
    Nearest FindMinDiff(const std::string& word);

    // Items that share a row of letters with the word, the longest first: 100 for each letter of the first one's.
    struct Longest {
        Items items;
        float score = 0;
    };
    Longest FindMaxSubstring(const std::string& word);
    // The one item that shares most with any of the words.
    Longest FindMaxSubstring(const std::vector<std::string>& words);

    // Texts that very many items have, like "galaxy", get an index of their own, which makes searches for several words
    // quick. Worth calling once all items are in.
    void FillLocalSearchIndices();

    // As texts are compared: in small letters, with one blank for hyphens, slashes and brackets, and one between
    // letters and digits.
    static std::u32string PrepareString(std::string_view input);

private:
    static constexpr int kNone = 0;  // the root is nobody's child, and the first owner is nobody's
    struct Node {
        char32_t letter = 0;
        int child = kNone;
        int sibling = kNone;
        int owners = kNone;  // the last one of those whose text ends here
    };
    struct Owner {
        int item = 0;
        int priority = 0;  // the item's; looking there would take longer than the search
        int weight = 0;
        int next = kNone;  // in a ring
    };
    class Ranking;

    bool TakeIn(SearchItemPtr item);
    void IndexItem(int item);
    void AddText(const std::string& text, int item, int weight);
    int ChildOf(int node, char32_t letter);
    // Visits the letters from the root on, with their depths from 1. What begins with a letter is skipped when the
    // answer is false.
    template <class Visit>
    void Walk(const Visit& visit) const;
    template <class Visit>
    void WalkMatches(const std::u32string& word, const Visit& visit) const;
    template <class Visit>
    void ForOwners(int node, const Visit& visit) const;

    // They grow without moving: no frame pays for all at once.
    std::deque<Node> nodes_{1};
    std::deque<Owner> owners_{1};
    std::size_t deepest_ = 0;
    Items items_;  // in the order in which they were taken in
    std::set<const SearchItem*> known_;
    std::unordered_map<int, std::unique_ptr<SearchIndex>> local_;  // by node

    mutable std::mutex mutex_;
    std::deque<SearchItemPtr> waiting_;
};

}  // namespace Tovu::Interface::Search
