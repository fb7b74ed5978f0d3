/*
 * Keeps the sections of a tab and whether they are loaded. Load calls LoadImpl on first need, and
 * SetHasLoaded tells listeners when the flag changes, be it at once or later for content that
 * arrives late.
 */
#include "common/screens/search/SearchTab.h"

namespace Tovu::Interface::Search {

SearchSection& SearchTab::AddSection(std::string title) {
    return sections_.emplace_back(SearchSection{std::move(title), {}});
}

SearchItemPtr SearchTab::Item(int section, int index) const {
    // A negative index turns into a huge unsigned one, so -1 fails the same size check as an index
    // past the end.
    const auto s = static_cast<std::size_t>(section);
    const auto i = static_cast<std::size_t>(index);
    return s < sections_.size() && i < sections_[s].items.size() ? sections_[s].items[i] : nullptr;
}

std::vector<SearchItemPtr> SearchTab::Items() const {
    std::vector<SearchItemPtr> items;
    for (const SearchSection& section : sections_) {
        for (const SearchItemPtr& item : section.items) {
            items.push_back(item);
            if (!item->children) continue;
            // Puts what is below an item right after it. Nothing gets loaded on the way.
            const std::vector<SearchItemPtr> below = item->children->Items();
            items.insert(items.end(), below.begin(), below.end());
        }
    }
    return items;
}

void SearchTab::Load() {
    if (!hasLoaded_ || needReload) SetHasLoaded(LoadImpl());
}

void SearchTab::SetHasLoaded(bool loaded) {
    if (hasLoaded_ == loaded) return;
    hasLoaded_ = loaded;
    Loaded();
}

void SearchTab::Reset() {
    Clear();
    // Load would skip a loaded tab, so the flag falls first. Listeners hear of the emptied tab,
    // and again once it is filled.
    SetHasLoaded(false);
    Load();
}

}  // namespace Tovu::Interface::Search
