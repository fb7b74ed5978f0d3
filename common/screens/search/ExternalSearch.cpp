/*
 * Passes one search on to several sources and reports their joined items once each has answered.
 * StartSearching clears the old answers, Complete collects the new ones, and the last source to
 * answer triggers Found. Answers outside a search are dropped.
 */
#include "common/screens/search/ExternalSearch.h"

#include <algorithm>
#include <utility>

#include "common/screens/search/SearchEngine.h"
#include "engine/base/Global.h"

namespace Tovu::Interface::Search {

ProxySearchSource::ProxySearchSource(std::vector<std::shared_ptr<IExternalSearchSource>> sources) {
    for (auto& source : sources) {
        // The size before push_back is the index this source is about to get. The callback keeps
        // this, so the proxy must not move.
        auto found = source->Found.Subscribe(
            [this, i = sources_.size()](IExternalSearchSource&, const auto& items) { Complete(i, items); });
        sources_.push_back({std::move(source), std::move(found)});
    }
}

bool ProxySearchSource::IsSearchEnded() const {
    return std::ranges::all_of(sources_, [](const Source& source) { return source.search->IsSearchEnded(); });
}

void ProxySearchSource::StartSearching(const std::string& searchText) {
    Forget();
    // Set before the sources start, so that one answering at once is not taken for late.
    isSearching_ = true;
    searchWords_ = Engine::Global<SearchEngine>().PrepareSearchWordArray(searchText);
    for (const Source& source : sources_) source.search->StartSearching(searchText);
}

void ProxySearchSource::StopSearching() {
    isSearching_ = false;
    for (const Source& source : sources_) source.search->StopSearching();
    Forget();
}

void ProxySearchSource::Forget() {
    items_.clear();
    for (Source& source : sources_) source.hasAnswered = false;
}

void ProxySearchSource::Complete(std::size_t source, const std::vector<SearchItemPtr>& items) {
    if (!isSearching_) return;  // comes too late
    // A source that answers twice adds its items again but still counts once.
    sources_[source].hasAnswered = true;
    items_.insert(items_.end(), items.begin(), items.end());
    if (!std::ranges::all_of(sources_, &Source::hasAnswered)) return;
    isSearching_ = false;
    // The state is emptied before the event, so a listener may start the next search from within
    // it.
    const std::vector<SearchItemPtr> found = std::exchange(items_, {});
    Forget();
    Found(*this, found);
}

}  // namespace Tovu::Interface::Search
