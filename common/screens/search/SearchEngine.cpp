/*
 * Turns typed text into search words and finds the items whose texts begin with them, best matches
 * first. PrepareSearchWordArray makes the words, and FindExactSubstring expects them together with
 * the text as typed. Both read the special words, catalogue names such as "ngc", which
 * AddSpecialWord can extend. Names with a catalogue number are sorted by that number, apart from
 * the ranked rest. AddItem keeps the items in order, and the results inherit it within a rank.
 */
#include "common/screens/search/SearchEngine.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>

#include "common/screens/search/SearchWords.h"
#include "engine/base/Log.h"

namespace Tovu::Interface::Search {
namespace {

// Each priority owns MaxWordOrder neighbouring ranks: dividing a rank by it gives the priority,
// the remainder the word order.
constexpr int kRanks = SearchPriorityCount * SearchItem::MaxWordOrder;

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

// Blanks around it do not matter.
std::optional<int> ToNumber(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number: "224" passes, while "224a", an empty text or a number too
    // large for int gives nothing.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// Catalogue names stand among those of objects, also of objects in events and news.
bool MayHoldNumber(int priority) {
    // Depends on the order of the priorities: all up to AlternativeNameOfObject count as names of
    // objects.
    return priority <= AlternativeNameOfObject || priority == NameOfObjectInEvent || priority == NameOfObjectInNews;
}

}  // namespace

SearchEngine::SearchEngine()
    : specialWords_{"hr", "hd", "hip", "tyc", "norad id", "norad", "cospar id", "cospar", "ngc", "m"},
      specialWordsFixes_{{"norad", "norad id"}, {"cospar", "cospar id"}} {}

// --- Words

std::string SearchEngine::Fixed(const std::string& word) const {
    const auto fix = specialWordsFixes_.find(word);
    return fix == specialWordsFixes_.end() ? word : fix->second;
}

void SearchEngine::Remember(const std::string& word) {
    if (std::ranges::find(specialWords_, word) == specialWords_.end()) specialWords_.push_back(word);
}

void SearchEngine::AddSpecialWord(const std::string& word, const std::vector<std::string>& alternatives) {
    const std::string known = ToSmall(word);
    // An empty special word would be the beginning of any text, so blank ones are left out.
    if (known.find_first_not_of(" \t\r\n") == known.npos) return;
    Remember(known);
    for (const std::string& alternative : alternatives) {
        const std::string other = ToSmall(alternative);
        if (other.find_first_not_of(" \t\r\n") == other.npos) continue;
        Remember(other);
        // Leads the alternative to the main word. Fixed looks up only once, so chains of
        // alternatives are not followed.
        if (other != known) specialWordsFixes_[other] = known;
    }
}

SearchEngine::Words SearchEngine::PrepareSearchWordArray(const std::string& filterString) const {
    std::string lower = PrepareString(filterString, true);
    if (lower.ends_with(' ')) lower.pop_back();
    for (const std::string& word : specialWords_) {
        // The beginning of a special word, or all of it, stays one word: "norad i" is not split.
        // Empty text ends here too, as a single empty word.
        if (word.starts_with(lower)) return {lower};
    }
    for (const std::string& word : specialWords_) {
        const std::size_t end = word.size();
        if (!lower.starts_with(word) || lower.size() == end) continue;
        const bool hasDigit = IsDigit(lower[end]);
        const bool hasBlank =
            lower[end] == ' ' && lower.size() > end + 1 && IsDigit(lower[end + 1]) && filterString[end] != '/';
        if (!hasDigit && !hasBlank) continue;
        // Drops the blank and replaces alternatives, so "ngc 224" and "ngc224" both give "ngc224",
        // and "norad 25544" gives "norad id25544".
        const std::string name = Fixed(word) + lower.substr(hasBlank ? end + 1 : end);
        Engine::Log::Info(
            fmt::format("special:{}___{},{}", name, hasBlank ? "True" : "False", hasDigit ? "True" : "False"));
        return {name};
    }
    Words words = SplitWords(lower);
    GlueDate(words);
    return words;
}

// --- Relevance

const SearchItem::SearchText* SearchEngine::IsRelevant(const SearchItem& item, std::string_view word) {
    for (const SearchItem::SearchText& text : item.SearchTexts()) {
        if (text.text.starts_with(word)) return &text;
    }
    return nullptr;
}

// Every word must match some text, and the item is judged by its weakest match: orders 3 and 12
// give 12. No words give null.
const SearchItem::SearchText* SearchEngine::IsRelevant(const SearchItem& item, const Words& words) {
    const SearchItem::SearchText* weakest = nullptr;
    for (const std::string& word : words) {
        const SearchItem::SearchText* match = IsRelevant(item, word);
        if (!match) return nullptr;
        if (!weakest || match->orderedPriority > weakest->orderedPriority) weakest = match;
    }
    return weakest;
}

// --- Items

void SearchEngine::AddItem(const SearchItemPtr& item) {
    // The items stand from highest to lowest. Both searches rely on that order, and a new item
    // goes behind its equals. Only among these is the same pointer looked for, so an item's order
    // must not change once it is added.
    const auto notBehind = [&](const SearchItemPtr& other) { return !other->IsLowerThan(*item); };
    const auto before = [&](const SearchItemPtr& other) { return item->IsLowerThan(*other); };
    const auto begin = std::partition_point(items_.begin(), items_.end(), before);
    const auto end = std::partition_point(begin, items_.end(), notBehind);
    if (std::find(begin, end, item) == end) items_.insert(end, item);
}

SearchEngine::Special SearchEngine::FindSpecial(const Words& words) const {
    if (words.size() != 1 || words[0].size() < 2) return {};
    const std::string& word = words[0];
    std::string typed;
    std::string coming;
    for (const std::string& special : specialWords_) {
        // Takes the longest special word that was typed in full, and the shortest one that the
        // typed letters could still become.
        if (word.starts_with(special) && special.size() > typed.size()) typed = special;
        if (special.starts_with(word) && (coming.empty() || special.size() < coming.size())) coming = special;
    }
    typed = Fixed(typed);
    // "ngc224" gives "ngc" as the word and "ngc224" as the beginning, and counts as whole. "ng"
    // only leads to "ngc" and does not. If neither fits, all stays empty.
    if (!typed.empty() && (typed.starts_with(word) || IsDigit(word.back()))) return {typed, word, true};
    coming = Fixed(coming);
    return {coming, coming, false};
}

std::vector<SearchItemPtr> SearchEngine::FindExactSubstring(const Words& words,
                                                            const std::string& originalString) const {
    const std::string phrase = PrepareString(originalString, false);
    const int count = static_cast<int>(words.size());
    const Special special = FindSpecial(words);
    std::array<std::vector<SearchItemPtr>, kRanks> ranked;
    std::array<std::multimap<int, SearchItemPtr>, SearchPriorityCount> numbered;
    for (const SearchItemPtr& item : items_) {
        const SearchItem::SearchText* match = IsRelevant(*item, words);
        // The typed word fits nothing in this item, but the special word it stands for may, as
        // when an alternative was typed.
        const bool isOnlySpecial = !match && !special.word.empty();
        if (isOnlySpecial) match = IsRelevant(*item, special.word);
        if (!match) continue;
        if (!special.word.empty() && match->text.starts_with(special.beginning) && MayHoldNumber(match->priority) &&
            match->text.size() > special.word.size()) {
            // What follows the special word decides: "ngc224" goes under 224, so that 9 comes
            // before 10. Other texts fall through to the ranks.
            if (const auto number = ToNumber(std::string_view(match->text).substr(special.word.size()))) {
                const int list = match->priority <= AlternativeNameOfObject ? NameOfObject : match->priority;
                numbered[static_cast<std::size_t>(list)].emplace(*number, item);
                continue;
            }
        }
        // Found through the special word alone and without a number, the item is no match: "m"
        // also begins many ordinary names.
        if (isOnlySpecial) continue;
        int rank = match->orderedPriority;
        // If the words also match as one phrase, the item moves to word order 0 of the same
        // priority: with two words, a remainder of 2 drops to 0.
        if (count >= 2 && rank % SearchItem::MaxWordOrder == count && IsRelevant(*item, phrase)) rank -= count;
        ranked[static_cast<std::size_t>(rank)].push_back(item);
    }

    std::vector<SearchItemPtr> found;
    for (std::size_t rank = 0; rank < ranked.size(); ++rank) {
        // Dates must also match as they were typed, with their slashes.
        const bool isDate = rank / SearchItem::MaxWordOrder == Date && !phrase.empty();
        for (const SearchItemPtr& item : ranked[rank]) {
            if (!isDate || IsRelevant(*item, SplitWords(phrase))) found.push_back(item);
        }
    }
    std::vector<SearchItemPtr> fromCatalogue;
    for (const auto& list : numbered) {
        for (const auto& [number, item] : list) fromCatalogue.push_back(item);
    }
    // A catalogue name typed in full puts its numbers before all else; one merely begun puts them
    // at the end.
    found.insert(special.isWhole ? found.begin() : found.end(), fromCatalogue.begin(), fromCatalogue.end());
    return found;
}

}  // namespace Tovu::Interface::Search
