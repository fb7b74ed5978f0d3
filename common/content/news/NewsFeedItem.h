#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "common/content/media/GalleryItem.h"
#include "common/foundation/basics/Json.h"
#include "common/services/media/MediaItem.h"
#include "engine/base/Clock.h"

// News of the maker, as the server sends them.
namespace Tovu::Service::NewsFeed {

// Kind and id of an object of the sky.
using SkyObjectId = std::pair<std::string, std::string>;

// A button below the text.
struct NewsFeedAction {
    std::string Id;
    std::string Title;
    std::string IconName;
    std::string Url;
};

struct NewsFeedCalendarEvent {
    std::string Id;
    std::string Type;
    std::string StartDate;  // as the server writes them
    std::string EndDate;
    std::vector<SkyObjectId> SkyObjects;
};

// One article. An empty one stands for the row of a list that loads more.
struct NewsFeedItem {
    std::string Cursor;  // its place in the feed; empty for an item that was asked for by its id
    std::string ID;
    Engine::Clock::TimePoint Date;
    std::string ShareURL;
    std::vector<std::string> Tags;
    Media::Copyright Copyright;
    std::vector<NewsFeedCalendarEvent> CalendarEvents;
    std::vector<SkyObjectId> SkyObjects;
    std::vector<NewsFeedAction> Actions;
    Media::MediaItem<Media::ImageContent> Image;
    std::string Name;         // in the language of the moment in which the item was read
    std::string Description;  // in Markdown
    std::string ContentTitle;
    std::map<std::string, std::string> Names;  // by language, like the next two
    std::map<std::string, std::string> Descriptions;
    std::map<std::string, bool> AutoLocalization;  // whether a program translated the texts
    std::vector<Gallery::MediaLink> Links;         // whom picture and text are owed to
    int ReadingTime = 0;
    std::string Preview;

    // Of an edge of the feed. Throws std::runtime_error for one without a date or a complete picture.
    static NewsFeedItem Parse(const Json& edge);

    // The same for an article wherever it comes from.
    std::string ShortID() const;
    bool CanBeShared() const { return !ShareURL.empty(); }
};
using NewsFeedItemPtr = std::shared_ptr<NewsFeedItem>;
using NewsFeedItems = std::vector<NewsFeedItemPtr>;

}  // namespace Tovu::Service::NewsFeed
