/*
 * Keeps the articles that views show, with the marks of what was read and seen, and opens links.
 * Init prepares everything and starts the first load; the loader's answers pass through
 * OnRefreshItems into Merge, which updates items_, cuts the marks down to it, saves them and
 * raises the events. While more pages may follow, items_ ends in the empty article findMoreNews_,
 * so code that wants real articles goes through Articles(). endCursor_ remembers where the next
 * page begins.
 */
#include "common/content/news/NewsFeedProvider.h"

#include <algorithm>
#include <set>

#include "common/content/news/NewsFeedFormatter.h"
#include "common/content/news/NewsFeedLoaderGraphQL.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/metrics/AnalyticsFilters.h"
#include "common/foundation/startup/Identity.h"
#include "common/services/links/AppIds.h"
#include "common/services/links/Market.h"
#include "common/services/links/OpenURLManager.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/base/Log.h"
#include "engine/net/Address.h"

namespace Tovu::Service::NewsFeed {
namespace {

using Initializer::ServiceInitializer;

bool Contains(const INewsFeedLoader::Ids& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
}

// False for an id that is there already, which keeps the list free of duplicates and tells callers
// whether there is anything to save.
bool Add(INewsFeedLoader::Ids& ids, const std::string& id) {
    if (Contains(ids, id)) return false;
    ids.push_back(id);
    return true;
}

}  // namespace

void NewsFeedProvider::Init(Core::IServiceStates& states) {
    Init(std::make_unique<NewsFeedLoaderGraphQL>(states));
}

void NewsFeedProvider::Init(std::unique_ptr<INewsFeedLoader> loader) {
    if (auto* analytics = Metrics::Analytics::Instance()) analytics->AddFilter(&Metrics::NewsFeedFilter);
    const std::string scheme = Engine::Global<Apps::AppIds>().SelfScheme();
    NewsFeedFormatter::SetSelfScheme(scheme.empty() ? "" : scheme + "://");
    pictureProvider_ =
        std::make_unique<NewsFeedPictureProvider>(ServiceInitializer::Instance<Media::IMediaDataProvider>());
    loader_ = std::move(loader);
    noMoreNews_ = loader_->NoMoreNews.Subscribe([this] {
        // Articles() finds the last row by comparing with findMoreNews_, so the row has to go
        // before the pointer is reset.
        items_ = Articles();
        findMoreNews_.reset();
    });
    // The row and both lists of marks must be there before Load: Merge appends the row, and
    // PruneMarks overwrites the files, so marks not yet read from them would be lost.
    findMoreNews_ = std::make_shared<NewsFeedItem>();
    readItemIDs_ = loader_->LoadReadItemIDs();
    seenItemIDs_ = loader_->LoadSeenItemIDs();
    Load();
    if (auto* updates = ServiceInitializer::Instance<UpdateManager>()) {
        updated_ = updates->Subscribe(UpdateManager::HourPassed | UpdateManager::NetworkAvailable, [this] { Load(); });
    }
}

void NewsFeedProvider::Load() {
    if (loader_) loader_->Load(OnRefreshItems(false), "", true);
}

void NewsFeedProvider::Load(const std::string& id) {
    if (loader_) loader_->LoadSingle(OnRefreshItems(true), id);
}

void NewsFeedProvider::RefreshItems(const std::string& cursor) {
    if (!loader_) return;
    // endCursor_ moves before merge raises its events, so that listeners find it up to date.
    const auto refresh = [self = Engine::Ref(this), merge = OnRefreshItems(false)](
                             const std::optional<NewsFeedItems>& items, bool markAsRead) {
        // Without a server the saved first page comes again, with nothing to mark.
        if (self && markAsRead && items && !items->empty()) self->endCursor_ = items->back()->Cursor;
        merge(items, markAsRead);
    };
    loader_->Load(refresh, cursor, false);
}

void NewsFeedProvider::LoadOriginalTranslate(const NewsFeedItemPtr& item, std::function<void()> completion) {
    if (loader_) loader_->LoadOriginalTranslate(item, std::move(completion));
}

INewsFeedLoader::LoadCompletion NewsFeedProvider::OnRefreshItems(bool isSingle) {
    return [self = Engine::Ref(this), isSingle](const std::optional<NewsFeedItems>& items, bool markAsRead) {
        if (!self) return;
        // Set after a failed load too: it tells that loading has ended, not that there are
        // articles.
        self->isLoadFinished_ = true;
        self->Merge(items, markAsRead);
        // Listeners called from Merge may destroy the provider, so self is tested again.
        if (self && isSingle) self->OnSingleItemRequestComplete();
    };
}

// Whatever is shown already stays; only an article that came by itself makes room for the same one of the feed.
void NewsFeedProvider::Merge(const std::optional<NewsFeedItems>& loaded, bool markAsRead) {
    if (!loaded) return OnItemsLoaded(false);
    // An article asked for by its id has an empty Cursor. It leaves endCursor_ empty, and the
    // first page of the feed can still set it.
    if (endCursor_.empty() && !loaded->empty()) endCursor_ = loaded->back()->Cursor;
    std::set<std::string> arrived;
    for (const NewsFeedItemPtr& item : *loaded) {
        arrived.insert(item->ShortID());
        if (!markAsRead) continue;
        Add(seenItemIDs_, item->ID);
        Add(readItemIDs_, item->ID);
    }
    items_ = Articles();
    std::erase_if(
        items_, [&](const NewsFeedItemPtr& item) { return item->Cursor.empty() && arrived.contains(item->ShortID()); });
    std::set<std::string> shown;
    for (const NewsFeedItemPtr& item : items_) shown.insert(item->ShortID());
    // Say A is shown from the feed and B was asked for by its id, and the feed now brings B and C.
    // The old B was removed above, so the new B and C are added after A. An article of the feed
    // that is already shown keeps its old object.
    for (const NewsFeedItemPtr& item : *loaded) {
        if (shown.insert(item->ShortID()).second) items_.push_back(item);
    }
    // Articles() left the row out, so it is put back behind the last article.
    if (findMoreNews_) items_.push_back(findMoreNews_);
    PruneMarks();
    OnItemsLoaded(true);
    OnNewItemsCountChanged(NewItemCount());
}

// Marks of articles that are gone go too.
void NewsFeedProvider::PruneMarks() {
    // Rebuilds both lists from the articles in items_, in their order, so items_ must be complete
    // before this runs.
    for (INewsFeedLoader::Ids* marks : {&readItemIDs_, &seenItemIDs_}) {
        const std::set<std::string> old(marks->begin(), marks->end());
        marks->clear();
        for (const NewsFeedItemPtr& item : Articles()) {
            if (old.contains(item->ID)) marks->push_back(item->ID);
        }
    }
    loader_->SaveReadItemIDs(readItemIDs_);
    loader_->SaveSeenItemIDs(seenItemIDs_);
}

NewsFeedItems NewsFeedProvider::Articles() const {
    NewsFeedItems articles = items_;
    std::erase(articles, findMoreNews_);
    return articles;
}

bool NewsFeedProvider::IsItemRead(const NewsFeedItem& item) const {
    return Contains(readItemIDs_, item.ID);
}

void NewsFeedProvider::MarkAsRead(const NewsFeedItem& item) {
    // A mark that is there already causes neither a save nor an event.
    if (!loader_ || !Add(readItemIDs_, item.ID)) return;
    loader_->SaveReadItemIDs(readItemIDs_);
    OnNewItemsCountChanged(NewItemCount());
}

void NewsFeedProvider::MarkAllAsRead() {
    if (!loader_) return;
    for (const NewsFeedItemPtr& item : Articles()) Add(readItemIDs_, item->ID);
    loader_->SaveReadItemIDs(readItemIDs_);
    OnNewItemsCountChanged(NewItemCount());
}

void NewsFeedProvider::MarkAsSeen(const NewsFeedItem& item) {
    if (loader_ && Add(seenItemIDs_, item.ID)) loader_->SaveSeenItemIDs(seenItemIDs_);
}

void NewsFeedProvider::MarkAllAsSeen() {
    bool isAnyNew = false;
    // |= has no short circuit, so Add runs for each article. When nothing was added, loader_ is
    // not touched.
    for (const NewsFeedItemPtr& item : Articles()) isAnyNew |= Add(seenItemIDs_, item->ID);
    if (isAnyNew) loader_->SaveSeenItemIDs(seenItemIDs_);
}

bool NewsFeedProvider::IsAnyUnseen() const {
    return std::ranges::any_of(Articles(), [&](const auto& item) { return !Contains(seenItemIDs_, item->ID); });
}

int NewsFeedProvider::NewItemCount() const {
    return static_cast<int>(NewItems().size());
}

// New means unread; whether an article was seen plays no part in the count.
NewsFeedItems NewsFeedProvider::NewItems() const {
    NewsFeedItems items = Articles();
    std::erase_if(items, [&](const NewsFeedItemPtr& item) { return IsItemRead(*item); });
    return items;
}

void NewsFeedProvider::OpenUrl(const std::string& url, const std::string& source, const std::string& linkIdentifier,
                               const std::string& analyticEventCategory, const std::string& campaignTag) {
    const auto log = [&](const std::string& event, const std::string& label) {
        // With the source "list" the event is "OpenMarket-list"; an empty source adds no hyphen.
        Metrics::Analytics::LogEvent(analyticEventCategory, event + (source.empty() ? "" : "-" + source), label);
    };
    if (!NewsFeedFormatter::IsInternalUrl(url)) {
        log("OpenExternalURL", url);
        return OpenExternalURL(url);
    }
    // An empty target means that no edition can take the link now, so the store is next. If there
    // is no page for it either, nothing is opened or logged.
    if (const std::string target = NewsFeedFormatter::FormatInternalUrl(url); !target.empty()) {
        log("OpenInternalURL", target);
        return OpenInternalURL(target);
    }
    const std::string store = NewsFeedFormatter::FormatInternalStoreParam(url);
    if (store.empty()) return;
    log("OpenMarket", store);
    const std::string identifier = Engine::Address::EscapeValue(linkIdentifier);
    Market::OpenMarket(store, ApplicationIdentifier(), campaignTag + (identifier.empty() ? "" : "-" + identifier));
}

void NewsFeedProvider::OpenExternalURL(const std::string& url) {
    // Capitals make "Https" and "https" alike. Without a colon find gives npos, and the whole
    // address is compared.
    const std::string scheme = InCapitals(url.substr(0, url.find(':')));
    if (scheme == "HTTPS" || scheme == "HTTP" || scheme == "MAILTO") return OpenURLManager::OpenURL(url);
    Engine::Log::Warning("NewsFeedProvider.OpenExternalURL: neither a web page nor a mail");
}

void NewsFeedProvider::OpenInternalURL(const std::string& url) {
    const auto* news = Instance();
    const std::string self = NewsFeedFormatter::SelfScheme();
    // The test for an empty self matters: every address starts with an empty text, so all links
    // would be redirected. Without a listener a link of this application goes to OpenURLManager
    // like the others.
    if (news && !news->OnRedirectInternalURL.Empty() && !self.empty() && url.starts_with(self)) {
        return news->OnRedirectInternalURL(url);
    }
    OpenURLManager::OpenURL(url);
}

}  // namespace Tovu::Service::NewsFeed
