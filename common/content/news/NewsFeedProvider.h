#pragma once

#include <memory>
#include <string>
#include <vector>

#include "common/content/news/INewsFeedLoader.h"
#include "common/content/news/NewsFeedPictureProvider.h"
#include "common/foundation/startup/Singleton.h"
#include "common/services/server/ServiceStates.h"

namespace Tovu::Service::NewsFeed {

// The news, as far as they have been loaded, with what was seen and read of them:
//
//   auto& news = *NewsFeedProvider::Instance();
//   token_ = news.OnItemsLoaded.Subscribe([this](bool success) { ShowList(); });
//   news.Init(states);
//
// It looks for new ones each hour, and when the network is back.
class NewsFeedProvider : public Singleton<NewsFeedProvider> {
public:
    // Starts; the states must outlive it. A loader of one's own takes the place of the server.
    void Init(Core::IServiceStates& states);
    void Init(std::unique_ptr<INewsFeedLoader> loader);

    // After each load; false when it brought nothing and changed nothing.
    Engine::Event<bool> OnItemsLoaded;
    Engine::Event<> OnSingleItemRequestComplete;
    Engine::Event<int> OnNewItemsCountChanged;
    // Links into this application go to whoever listens, or else to the system.
    Engine::Event<const std::string&> OnRedirectInternalURL;

    // In the order in which they came. While there may be more, the last one is FindMoreNews.
    const NewsFeedItems& Items() const { return items_; }
    // The empty item of the row that loads more; null after the last page.
    const NewsFeedItemPtr& FindMoreNews() const { return findMoreNews_; }
    // The cursor behind the last page; empty without one.
    const std::string& EndCursor() const { return endCursor_; }
    // Whether any load has ended yet.
    bool IsLoadFinished() const { return isLoadFinished_; }
    // Null before Init.
    NewsFeedPictureProvider* PictureProvider() const { return pictureProvider_.get(); }

    void Load();                                   // the first page
    void Load(const std::string& id);              // one item, by its short id
    void RefreshItems(const std::string& cursor);  // the page after it
    void LoadOriginalTranslate(const NewsFeedItemPtr& item, std::function<void()> completion);

    // Read: opened. Seen: shown in a list.
    bool IsItemRead(const NewsFeedItem& item) const;
    void MarkAsRead(const NewsFeedItem& item);
    void MarkAllAsRead();
    void MarkAsSeen(const NewsFeedItem& item);
    void MarkAllAsSeen();
    bool IsAnyUnseen() const;
    int NewItemCount() const;
    NewsFeedItems NewItems() const;

    // A link in the text or on a button of an item. The source and the identifier of the link tell the statistics and
    // the store where it stood.
    static void OpenUrl(const std::string& url, const std::string& source, const std::string& linkIdentifier,
                        const std::string& analyticEventCategory = "NewsFeed",
                        const std::string& campaignTag = "newsfeed");
    // Only web pages and mails.
    static void OpenExternalURL(const std::string& url);
    static void OpenInternalURL(const std::string& url);

private:
    void Merge(const std::optional<NewsFeedItems>& items, bool markAsRead);
    void PruneMarks();
    INewsFeedLoader::LoadCompletion OnRefreshItems(bool isSingle);
    // Without the row that loads more.
    NewsFeedItems Articles() const;

    std::unique_ptr<INewsFeedLoader> loader_;
    std::unique_ptr<NewsFeedPictureProvider> pictureProvider_;
    NewsFeedItems items_;
    NewsFeedItemPtr findMoreNews_;
    std::string endCursor_;
    INewsFeedLoader::Ids readItemIDs_;
    INewsFeedLoader::Ids seenItemIDs_;
    bool isLoadFinished_ = false;
    Engine::Subscription noMoreNews_;
    Engine::Subscription updated_;
};

}  // namespace Tovu::Service::NewsFeed
