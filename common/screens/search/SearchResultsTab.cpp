/*
 * Holds the results of the typed text in section 0 and at most one special row in section 1. New
 * text is filtered at once through the provider; FindMore asks the external source, whose answers
 * arrive by its Found event and are appended to the same results. Views learn of new rows through
 * Loaded.
 */
#include "common/screens/search/SearchResultsTab.h"

#include <algorithm>

#include "common/screens/search/SearchEngine.h"
#include "common/screens/search/SearchWords.h"
#include "engine/base/Log.h"

namespace Tovu::Interface::Search {
namespace {

// Compares pointers: two objects with equal content count as two items.
bool Contains(const std::vector<SearchItemPtr>& items, const SearchItemPtr& item) {
    return std::ranges::find(items, item) != items.end();
}

}  // namespace

SearchResultsTab::SearchResultsTab(Filter filter) : SearchTab("SEARCH", true), filter_(std::move(filter)) {
    // Other methods index sections 0 and 1 without a check, so both must exist from here on and
    // keep this order.
    AddSection();  // the results
    AddSection();  // a special row
}

void SearchResultsTab::SetExternalSearchSource(std::shared_ptr<IExternalSearchSource> source) {
    found_.Cancel();
    external_ = std::move(source);
    if (!external_) return;
    found_ = external_->Found.Subscribe(
        [this](const IExternalSearchSource& from, const auto& items) { OnFoundExternal(from, items); });
}

void SearchResultsTab::SetSearchText(const std::string& text) {
    if (text == searchText_) return;
    // A search under way belongs to the former text, so it is stopped before the new one is
    // stored.
    if (external_) external_->StopSearching();
    searchText_ = text;
    UpdateResults();
}

void SearchResultsTab::UpdateResults() {
    // Empty text leaves the old rows as they are and raises no event; SearchView then returns to
    // the tab that the search left.
    if (searchText_.empty()) return;
    sections_[0].items = filter_(Trim(searchText_));
    const bool canFindMore = external_ && findMoreItem;
    // Picked just when the filter gave no items and there is no further source to offer.
    const bool isNothing = !canFindMore && sections_[0].items.empty() && nothingFoundItem;
    ShowSpecialRow(isNothing ? nothingFoundItem : findMoreItem);
}

void SearchResultsTab::ShowSpecialRow(const SearchItemPtr& row) {
    sections_[1].items.clear();
    if (row) sections_[1].items.push_back(row);
    Loaded();
}

void SearchResultsTab::FindMore() {
    if (!external_ || searchText_.empty() || external_->IsSearching()) return;
    Engine::Log::Info("Searching for " + searchText_);
    external_->StartSearching(Trim(searchText_));
    if (external_->IsSearching()) Loaded();  // its row shows that it is at work
}

void SearchResultsTab::OnFoundExternal(const IExternalSearchSource& source, const std::vector<SearchItemPtr>& results) {
    bool hasNew = false;
    for (const SearchItemPtr& item : results) {
        if (Contains(sections_[0].items, item)) continue;
        item->Initialize();
        if (!IsRelevant(*item, source)) continue;
        hasNew = true;
        sections_[0].items.push_back(item);
        // This list outlives a change of text and feeds SearchProvider::Items, so an item found
        // again for another text is not added twice.
        if (!Contains(previousExternalResults_, item)) previousExternalResults_.push_back(item);
    }
    // With three results, two of them listed already and one relevant, one row is added and the
    // offer to find more stays, unless the source has ended. With none added, noMoreItem shows
    // even if the source could go on.
    ShowSpecialRow(hasNew && !source.IsSearchEnded() ? findMoreItem : noMoreItem);
}

bool SearchResultsTab::IsRelevant(const SearchItem& item, const IExternalSearchSource& source) const {
    // Judged by the words the source searched for, not by searchText_.
    return SearchEngine::IsRelevant(item, source.SearchWords()) != nullptr;
}

}  // namespace Tovu::Interface::Search
