/*
 * Builds a tree of letters from the texts of items and answers searches by walking it. Added items
 * wait in a queue behind the mutex until UpdateIndex() takes them in; from then on they go by
 * their number in items_, and tree, owners and items_ are used without the lock. A search first
 * empties the queue, then follows the tree with Walk(), keeping its state by depth and collecting
 * the owners of matching nodes. The arrays by depth are sized from deepest_ and a Ranking from
 * items_, so nothing may be taken in during a walk.
 */
#include "common/screens/search/SearchIndex.h"

#include <fmt/format.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <functional>
#include <limits>
#include <tuple>
#include <unordered_set>

#include "common/screens/search/SearchEngine.h"
#include "common/screens/search/SearchWords.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"

namespace Tovu::Interface::Search {
namespace {

// A score is the item's priority plus weight times place: for a name 100 * 10000 = 1000000 at the
// start of a word and 100000 inside one, for a search text 10000 and 1000. These groups stay apart
// as long as priorities differ by less than 9000, the smallest step between two of them.
constexpr int kNameWeight = 100;
constexpr int kTextWeight = 1;
constexpr double kWordStart = 10000;
constexpr double kInside = 1000;
constexpr int kBigSet = 300;

bool IsBlank(char32_t c) {
    return u_isUWhiteSpace(static_cast<UChar32>(c));
}

bool IsDigit(char32_t c) {
    return u_isdigit(static_cast<UChar32>(c));
}

bool AreLetterAndDigit(char32_t a, char32_t b) {
    return !IsBlank(a) && !IsBlank(b) && IsDigit(a) != IsDigit(b);
}

}  // namespace

// Items with the highest score of each.
class SearchIndex::Ranking {
public:
    // Refers to the items and has one score for each, so the list must not grow or go away while a
    // Ranking is in use.
    explicit Ranking(const Items& items) : items_(items), scores_(items.size()) {}

    // An item is offered once for each matching text, and its highest score counts. It must be
    // above 0, or Sorted() leaves the item out.
    void Offer(int item, double score) {
        double& best = scores_[static_cast<std::size_t>(item)];
        best = std::max(best, score);
    }
    Items Sorted() const {
        std::vector<std::pair<double, std::size_t>> found;
        for (std::size_t i = 0; i < scores_.size(); ++i) {
            if (scores_[i] > 0) found.emplace_back(scores_[i], i);
        }
        // Compares scores alone and is stable, so equal ones stay in the order in which they were
        // taken in.
        std::ranges::stable_sort(found, std::greater(), &std::pair<double, std::size_t>::first);
        Items result;
        result.reserve(found.size());
        for (const auto& [score, i] : found) result.push_back(items_[i]);
        return result;
    }

private:
    const Items& items_;
    std::vector<double> scores_;  // 0 for those that are not found
};

// --- Filling

std::u32string SearchIndex::PrepareString(std::string_view input) {
    std::u32string text;
    for (std::size_t at = 0; at < input.size();) {
        const char32_t c = Engine::NextCodePoint(input, at);
        if (std::u32string_view(U"\u2013() /-").find(c) == std::u32string_view::npos) {
            text += ToSmall(c);
        } else if (!text.ends_with(U' ')) {
            text += U' ';
        }
    }
    std::u32string result;
    // Catalogue names end up alike however they are typed: "ngc224" is split into "ngc 224", which
    // "NGC-224" already is after the first loop. Texts and search words must both pass through
    // here, or they would not meet in the tree.
    for (std::size_t i = 0; i < text.size(); ++i) {
        result += text[i];
        if (i + 1 < text.size() && AreLetterAndDigit(text[i], text[i + 1])) {
            result += {U' ', text[++i]};
        }
    }
    return result;
}

void SearchIndex::AddItem(SearchItemPtr item) {
    const std::lock_guard lock(mutex_);
    waiting_.push_back(std::move(item));
}

std::size_t SearchIndex::WaitingItems() const {
    const std::lock_guard lock(mutex_);
    return waiting_.size();
}

void SearchIndex::UpdateIndex() {
    UpdateIndex(std::numeric_limits<std::size_t>::max());
}

void SearchIndex::UpdateIndex(std::size_t maxItems) {
    // Known items do not use up the number, because TakeIn() answers false for them and that adds
    // 0.
    for (std::size_t count = 0; count < maxItems;) {
        SearchItemPtr item;
        {
            // Held for one item at a time and released before TakeIn(), which calls the item's
            // Initialize(): that may add further items without waiting for a lock its own thread
            // holds.
            const std::lock_guard lock(mutex_);
            if (waiting_.empty()) return;
            item = std::move(waiting_.front());
            waiting_.pop_front();
        }
        count += TakeIn(std::move(item));
    }
}

bool SearchIndex::TakeIn(SearchItemPtr item) {
    if (!known_.insert(item.get()).second) return false;
    // Indexing reads the item from items_ by its number, so it needs its place there first.
    items_.push_back(std::move(item));
    IndexItem(static_cast<int>(items_.size()) - 1);
    return true;
}

void SearchIndex::IndexItem(int number) {
    SearchItem& item = *items_[static_cast<std::size_t>(number)];
    // The flags are read once and before Initialize(), so they must be set by then. An item turned
    // away here stays known, and adding it again changes nothing until Clear().
    if (!item.isSelectable || !item.isSearchable) return;
    item.Initialize();
    AddText(item.displayName, number, kNameWeight);
    for (const SearchItem::SearchText& text : item.SearchTexts()) AddText(text.text, number, kTextWeight);
}

void SearchIndex::AddText(const std::string& text, int item, int weight) {
    if (text.empty()) return;
    const std::u32string letters = PrepareString(text);
    int node = 0;
    for (const char32_t letter : letters) node = ChildOf(node, letter);
    deepest_ = std::max(deepest_, letters.size());
    int& last = nodes_[static_cast<std::size_t>(node)].owners;
    const int added = static_cast<int>(owners_.size());
    // The owners of a node form a ring, and the node knows the last one, whose next is the first.
    // So an owner is appended without a walk and order is kept. The new one starts as a ring of
    // its own and the swap joins the two: with 1 and 2 there and 5 new, 5 then points to 1, and 2
    // to 5.
    owners_.push_back({item, items_[static_cast<std::size_t>(item)]->priority, weight, added});
    if (last != kNone) std::swap(owners_.back().next, owners_[static_cast<std::size_t>(last)].next);
    last = added;
    // A local index made earlier must hear of new owners, since searches for several words look
    // there instead of in the ring.
    if (const auto local = local_.find(node); local != local_.end()) {
        local->second->TakeIn(items_[static_cast<std::size_t>(item)]);
    }
}

// Follows the chain of siblings to the letter. Failing that, place is left at the empty link, the
// parent's child or the last sibling's, and the new node is hung there.
int SearchIndex::ChildOf(int node, char32_t letter) {
    int* place = &nodes_[static_cast<std::size_t>(node)].child;
    while (*place != kNone) {
        Node& child = nodes_[static_cast<std::size_t>(*place)];
        if (child.letter == letter) return *place;
        place = &child.sibling;
    }
    const int added = *place = static_cast<int>(nodes_.size());
    nodes_.push_back({letter});
    return added;
}

void SearchIndex::Clear() {
    // Number 0 stays taken by the root and by an owner that is nobody's, so that 0 can go on
    // meaning none.
    nodes_.assign(1, {});
    owners_.assign(1, {});
    deepest_ = 0;
    items_.clear();
    known_.clear();
    local_.clear();
    const std::lock_guard lock(mutex_);
    waiting_.clear();
}

// Builds the local indices afresh, each with the items of one node and all their texts. Taking
// items in there calls their Initialize() again, so it must bear being repeated.
void SearchIndex::FillLocalSearchIndices() {
    UpdateIndex();
    local_.clear();
    std::size_t sets = 0;
    std::size_t localSets = 0;
    for (std::size_t node = 0; node < nodes_.size(); ++node) {
        if (nodes_[node].owners == kNone) continue;
        ++sets;
        int size = 0;
        ForOwners(static_cast<int>(node), [&](const Owner&) { ++size; });
        if (size <= kBigSet) continue;
        auto index = std::make_unique<SearchIndex>();
        ForOwners(static_cast<int>(node),
                  [&](const Owner& owner) { index->TakeIn(items_[static_cast<std::size_t>(owner.item)]); });
        localSets += static_cast<std::size_t>(
            std::ranges::count_if(index->nodes_, [](const Node& local) { return local.owners != kNone; }));
        local_[static_cast<int>(node)] = std::move(index);
    }
    Engine::Log::Info(fmt::format("global sets:{}", sets));
    Engine::Log::Info(fmt::format("local sets:{}", localSets));
}

// --- Walking

template <class Visit>
void SearchIndex::Walk(const Visit& visit) const {
    // Goes depth first without recursion, a node before what is below it. When a node is visited,
    // the last one seen a level higher was its parent; the searches rely on that when they keep
    // one state for each depth and overwrite it.
    std::vector<std::pair<int, std::size_t>> waiting;  // siblings with their depths
    int node = nodes_[0].child;
    std::size_t depth = 1;
    while (node != kNone) {
        const Node& here = nodes_[static_cast<std::size_t>(node)];
        if (visit(node, depth) && here.child != kNone) {
            if (here.sibling != kNone) waiting.emplace_back(here.sibling, depth);
            node = here.child;
            ++depth;
        } else if (here.sibling != kNone) {
            node = here.sibling;
        } else if (waiting.empty()) {
            return;
        } else {
            std::tie(node, depth) = waiting.back();
            waiting.pop_back();
        }
    }
}

template <class Visit>
void SearchIndex::ForOwners(int node, const Visit& visit) const {
    // The one after the last is the first, so a ring of 1, 2 and 5 that is known by 5 is visited
    // as 1, 2, 5.
    const int last = nodes_[static_cast<std::size_t>(node)].owners;
    for (int owner = last; owner != kNone;) {
        owner = owners_[static_cast<std::size_t>(owner)].next;
        visit(owners_[static_cast<std::size_t>(owner)]);
        if (owner == last) return;
    }
}

// Visits the ends of all texts with the word in them, and says whether it begins a word there.
//
// Where a letter does not match, the search falls back to the longest beginning of the word that still does: "lux" is
// found in "pollux" although "l" was taken for its beginning first. A text counts by its best place.
template <class Visit>
void SearchIndex::WalkMatches(const std::u32string& word, const Visit& visit) const {
    // fallBack[n] says how many letters at the end of the first n also begin the word, always
    // fewer than n. For "nana" it is 0, 0, 0, 1, 2: after a whole match its last "na" may begin
    // the next one. The word must not be empty.
    const std::size_t length = word.size();
    std::vector<std::size_t> fallBack(length + 1);
    for (std::size_t i = 1, matched = 0; i < length; ++i) {
        while (matched > 0 && word[i] != word[matched]) matched = fallBack[matched];
        if (word[i] == word[matched]) ++matched;
        fallBack[i + 1] = matched;
    }
    struct State {
        std::size_t matched = 0;
        bool isFound = false;
        bool isWordStart = false;
        bool isBlank = true;
    };
    std::vector<State> path(deepest_ + 1);  // by depth; what comes before a text counts as a blank
    Walk([&](int node, std::size_t depth) {
        const char32_t letter = nodes_[static_cast<std::size_t>(node)].letter;
        State state = path[depth - 1];
        state.isBlank = IsBlank(letter);
        // A word's start is the best place there is, so matching ends with it. A match inside a
        // word goes on: "ar" is found in "star arc" at depth 4 inside a word, then at depth 7 at
        // the start of one.
        if (!state.isWordStart) {
            std::size_t& matched = state.matched;
            while (matched > 0 && (matched == length || word[matched] != letter)) matched = fallBack[matched];
            if (word[matched] == letter) ++matched;
            if (matched == length) {
                state.isFound = true;
                // The letter before the match decides. For "lux" in "pollux" it is path[6 - 3], an
                // "l", so the match lies inside a word; for "pol" it is path[0], which is blank.
                state.isWordStart = path[depth - length].isBlank;
            }
        }
        path[depth] = state;
        if (state.isFound) visit(node, state.isWordStart);
        return true;
    });
}

// --- Searching

SearchIndex::Items SearchIndex::FindExactSubstring(const std::vector<std::string>& words, bool prefixMatching) {
    if (words.empty() || words[0].empty()) return {};
    UpdateIndex();
    const std::u32string word = PrepareString(words[0]);
    std::vector<std::string> others;
    // An empty word ends the list, and those after it are not used.
    for (std::size_t i = 1; i < words.size() && !words[i].empty(); ++i) {
        // These are compared with search texts, so they are prepared as AddSearchString() prepares
        // those, not by the function of the same name in this class.
        others.push_back(Search::PrepareString(words[i], true));
    }
    const auto walk = [&](const auto& visit) {
        WalkMatches(word, [&](int node, bool isWordStart) {
            if (isWordStart || !prefixMatching) visit(node, isWordStart);
        });
    };
    if (others.empty()) {
        Ranking ranking(items_);
        walk([&](int node, bool isWordStart) {
            ForOwners(node, [&](const Owner& owner) {
                ranking.Offer(owner.item, owner.priority + owner.weight * (isWordStart ? kWordStart : kInside));
            });
        });
        return ranking.Sorted();
    }

    // Several words give no ranking: items come in the order in which the walk meets them, each
    // once.
    Items found;
    std::unordered_set<const SearchItem*> known;
    const auto add = [&](const SearchItemPtr& item, const std::vector<std::string>& wanted) {
        if (known.contains(item.get()) || (!wanted.empty() && !SearchEngine::IsRelevant(*item, wanted))) return;
        known.insert(item.get());
        found.push_back(item);
    };
    const std::vector<std::string> rest(others.begin() + 1, others.end());
    walk([&](int node, bool) {
        // Items in the local index have the first word already, so it is asked for the second, and
        // IsRelevant() tests the rest. Of "galaxy", "ngc" and "224" that leaves "224".
        if (const auto local = local_.find(node); local != local_.end()) {
            for (const SearchItemPtr& item : local->second->FindExactSubstring(words[1], true)) add(item, rest);
        } else {
            ForOwners(node, [&](const Owner& owner) { add(items_[static_cast<std::size_t>(owner.item)], others); });
        }
    });
    return found;
}

SearchIndex::Nearest SearchIndex::FindMinDiff(const std::string& word) {
    // No word gives distance 0 and no items, while an index without texts gives 100000, so look at
    // the items before the distance.
    if (word.empty()) return {};
    UpdateIndex();
    constexpr int kGap = 4;
    constexpr int kWrong = 5;
    const std::u32string wanted = PrepareString(word);
    const std::size_t length = wanted.size();
    // For each depth the distance of the path from each beginning of the word.
    std::vector<std::vector<int>> rows(deepest_ + 1, std::vector<int>(length + 1));
    for (std::size_t i = 0; i <= length; ++i) rows[0][i] = kGap * static_cast<int>(i);
    int nearest = 100000;
    Ranking ranking(items_);
    Walk([&](int node, std::size_t depth) {
        const char32_t letter = nodes_[static_cast<std::size_t>(node)].letter;
        const std::vector<int>& above = rows[depth - 1];
        std::vector<int>& row = rows[depth];
        row[0] = above[0] + kGap;
        for (std::size_t i = 1; i <= length; ++i) {
            // An equal letter costs nothing. A wrong one costs 5, less than the 8 for dropping one
            // and adding another, so "viga" is 5 away from "vega", and "vga" is 4.
            row[i] = wanted[i - 1] == letter ? above[i - 1]
                                             : std::min({above[i] + kGap, above[i - 1] + kWrong, row[i - 1] + kGap});
        }
        if (nodes_[static_cast<std::size_t>(node)].owners != kNone) {
            nearest = std::min(nearest, row[length]);
            // Turns near into high and stays above 0, as Ranking needs: 1 for the word itself, 0.2
            // for a distance of 4.
            ForOwners(node, [&](const Owner& owner) { ranking.Offer(owner.item, 1.0 / (row[length] + 1)); });
        }
        // The smallest number in a row never shrinks further down, so beyond this limit nothing
        // below can come within 1 of the nearest. Texts met earlier stay in the result, however
        // far they are, ranked behind.
        return *std::ranges::min_element(row) <= nearest + 1;
    });
    return {ranking.Sorted(), static_cast<float>(nearest)};
}

SearchIndex::Longest SearchIndex::FindMaxSubstring(const std::string& word) {
    if (word.empty()) return {};
    UpdateIndex();
    const std::u32string wanted = PrepareString(word);
    const std::size_t length = wanted.size();
    // For each depth how many letters up to there are those up to each place in the word; and the most so far.
    std::vector<std::vector<int>> rows(deepest_ + 1, std::vector<int>(length + 1));
    std::vector<int> most(deepest_ + 1);
    double best = 0;
    Ranking ranking(items_);
    Walk([&](int node, std::size_t depth) {
        const char32_t letter = nodes_[static_cast<std::size_t>(node)].letter;
        std::vector<int>& row = rows[depth];
        // A run is one longer than it was a letter earlier in both text and word, and a different
        // letter ends it.
        for (std::size_t i = 1; i <= length; ++i) row[i] = wanted[i - 1] == letter ? rows[depth - 1][i - 1] + 1 : 0;
        most[depth] = std::max(most[depth - 1], *std::ranges::max_element(row));
        // Without a shared letter the fraction below would still give a score above 0, and the
        // item would count as found.
        if (most[depth] > 0 && nodes_[static_cast<std::size_t>(node)].owners != kNone) {
            // The fraction puts the shorter of two texts with equal runs first and is too small to
            // outweigh a letter. For "orion", the text "orion" gets 500.2 and "orion nebula" 500 +
            // 1/12, about 500.08.
            const double score = most[depth] * 100 + 1.0 / static_cast<double>(std::max(depth, length));
            best = std::max(best, score);
            ForOwners(node, [&](const Owner& owner) { ranking.Offer(owner.item, score); });
        }
        return true;
    });
    return {ranking.Sorted(), static_cast<float>(best)};
}

SearchIndex::Longest SearchIndex::FindMaxSubstring(const std::vector<std::string>& words) {
    Longest longest;
    for (const std::string& word : words) {
        Longest found = FindMaxSubstring(word);
        // A score above 0 means that an item was ranked, so there is a front one. When scores are
        // equal, the earlier word keeps its item.
        if (found.score > longest.score) longest = {{found.items.front()}, found.score};
    }
    return longest;
}

}  // namespace Tovu::Interface::Search
