/*
 * Prepares the texts an item is found by, and puts items in order for display. AddSearchString()
 * splits a text into parts and ranks each by its kind and place; AddPart() merges them into
 * searchTexts_, which stays sorted with the smallest number first. IsLowerThan() compares names as
 * the active language sorts them when priorities are equal.
 */
#include "common/screens/search/SearchItem.h"

#include <unicode/coll.h>

#include <algorithm>

#include "common/foundation/texts/Localization.h"
#include "common/screens/search/SearchWords.h"

namespace Tovu::Interface::Search {
namespace {

int CompareNames(const std::string& a, const std::string& b) {
    static std::string language;
    static std::unique_ptr<icu::Collator> collator;
    // The collator is kept between calls and made anew when the language changes. Where none can
    // be made, names are compared by their bytes.
    if (const std::string active = Localization::ActiveLanguage(); !collator || active != language) {
        UErrorCode error = U_ZERO_ERROR;
        collator.reset(icu::Collator::createInstance(active.c_str(), error));
        language = active;
    }
    UErrorCode error = U_ZERO_ERROR;
    return collator ? collator->compareUTF8(a, b, error) : a.compare(b);
}

}  // namespace

void SearchItem::AddSearchString(std::string_view text, SearchWordPriority priority, bool subwords) {
    const std::string prepared = PrepareString(text, true);
    if (prepared.empty()) return;
    std::vector<std::string> parts{prepared};
    if (subwords) {
        parts = SplitWords(prepared);
        parts.front() = prepared;  // stands for its first word, too
    }
    for (std::size_t i = 0; i < parts.size(); ++i) {
        // Each kind has sixteen numbers and places stop at 15, so a late word never slips into the
        // next kind. "Orion Nebula" as NameOfObject gets 1 * 16 + 1 = 17 for the whole text and 18
        // for its second word.
        const int place = std::min(static_cast<int>(i) + 1, MaxWordOrder - 1);
        AddPart(parts[i], priority, priority * MaxWordOrder + place);
    }
}

// Of two texts of which one begins with the other, only the better one stays.
void SearchItem::AddPart(const std::string& part, int priority, int orderedPriority) {
    const auto longer =
        std::ranges::find_if(searchTexts_, [&](const SearchText& known) { return known.text.starts_with(part); });
    if (longer != searchTexts_.end()) {
        // Whoever types this part finds the longer text anyway: "orion" at 18 is left out beside
        // "orion nebula" at 17.
        if (orderedPriority >= longer->orderedPriority) return;
        searchTexts_.erase(longer);
    }
    const auto shorter = std::ranges::find_if(searchTexts_, [&](const SearchText& known) {
        return known.orderedPriority >= orderedPriority && part.starts_with(known.text);
    });
    if (shorter != searchTexts_.end()) searchTexts_.erase(shorter);
    searchTexts_.insert(std::ranges::upper_bound(searchTexts_, orderedPriority, {}, &SearchText::orderedPriority),
                        {part, priority, orderedPriority});
}

void SearchItem::RemoveDateSearchTexts() {
    std::erase_if(searchTexts_, [](const SearchText& text) { return text.priority == Date; });
}

bool SearchItem::IsLowerThan(const SearchItem& other) const {
    return priority == other.priority ? CompareNames(displayName, other.displayName) > 0 : priority < other.priority;
}

}  // namespace Tovu::Interface::Search
