#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "common/content/news/NewsFeedItem.h"
#include "engine/base/Event.h"

namespace Tovu::Service::NewsFeed {

// Where news come from, and where is kept what has been read.
class INewsFeedLoader {
public:
    using Ids = std::vector<std::string>;
    // Nothing when there was neither an answer nor an older one. The flag says that nobody needs to hear of them.
    using LoadCompletion = std::function<void(const std::optional<NewsFeedItems>& items, bool markAsRead)>;

    virtual ~INewsFeedLoader() = default;

    // The last page is here; raised before it is handed out.
    Engine::Event<> NoMoreNews;

    virtual Ids LoadReadItemIDs() = 0;
    virtual Ids LoadSeenItemIDs() = 0;
    virtual void SaveReadItemIDs(const Ids& ids) = 0;
    virtual void SaveSeenItemIDs(const Ids& ids) = 0;

    // The page after a cursor, or the first one. A page that is to be saved shows again when there is no server.
    virtual void Load(LoadCompletion completion, const std::string& cursor, bool save) = 0;
    // No call comes when there is no such item.
    virtual void LoadSingle(LoadCompletion completion, const std::string& id) = 0;
    // Adds the English texts to an item.
    virtual void LoadOriginalTranslate(const NewsFeedItemPtr& item, std::function<void()> completion) = 0;
};

}  // namespace Tovu::Service::NewsFeed
