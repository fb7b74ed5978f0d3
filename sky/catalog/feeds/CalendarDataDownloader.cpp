/*
 * Brings the stored calendar of sky events up to date from the server's change feed.
 * DownloadAndSaveEventsChangesFeed joins the caller to the shared download and, when that calls
 * for a new run, gives Follow three functions: ask for a page, read the stored cursor, write a
 * page. Follow waits for each page to be written before it asks for the next, so the cursor in the
 * database marks how far the feed has come. ParsePage walks the edges of an answer, and ParseEvent
 * turns each node into a record or drops it.
 */
#include "sky/catalog/feeds/CalendarDataDownloader.h"

#include <cctz/time_zone.h>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Dispatcher.h"
#include "sky/catalog/events/CalendarEventsDB.h"
#include "sky/catalog/feeds/ChangesFeed.h"
#include "sky/catalog/feeds/ServerQuestion.h"
#include "sky/catalog/records/EnumNames.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Sky {
namespace {

using JsonHelper::Member;
using JsonHelper::ParseString;
using SkyCalculator::CalendarEvent;
using SkyCalculator::CalendarEventObject;
using SkyCalculator::CalendarEventType;

// Byte for byte as the server knows it.
constexpr const char* query = R"(query GetEventsChangesFeed($first: Int!, $after: EventsChangesFeedCursor) {
  eventsChangesFeed(first: $first, after: $after) {
    totalCount
    offset
    edges {
      cursor
      removed
      node {
        id
        eventType
        startDate
        endDate
        skyObjects {
          __typename
          id
        }
        contentL10nTags {
          eventType
          name
          description
          wikiUrl
          hint
          fullname
        }
      }
    }
  }
})";

// "2026-08-12T17:46:00Z" or with another offset; a text without one tells no moment.
std::optional<double> JulianDateOf(const Json& text) {
    // Fractions of a second are accepted, and the offset in the text decides the moment:
    // 19:46:00+02:00 and 17:46:00Z give the same Julian date.
    Engine::Clock::TimePoint time;
    const bool isDate = text.is_string() && cctz::parse("%Y-%m-%dT%H:%M:%E*S%Ez", text.get_ref<const std::string&>(),
                                                        cctz::utc_time_zone(), &time);
    return isDate ? std::optional(Astronomy::AstroDate::Convert(time).JulianDate()) : std::nullopt;
}

// Needs both a known type name and a readable number; otherwise only this participant is left out
// and the event itself stays.
std::optional<CalendarEventObject> ParseEventObject(const Json& node) {
    const auto type = EnumByName<SkyObjectType>(ParseString(Member(node, "__typename")).value_or(""));
    const auto id = JsonHelper::ParseInt(Member(node, "id"));
    return type && id ? std::optional(CalendarEventObject{*type, *id}) : std::nullopt;
}

}  // namespace

CalendarDataDownloader* CalendarDataDownloader::Instance() {
    return DownloaderFor<CalendarDataDownloader, CalendarEventsDB>();
}

void CalendarDataDownloader::DownloadAndSaveEventsChangesFeed(DownloadAndSaveCallback completion) {
    // The completion is handed over here, and Follow reports to it through End. On false nothing
    // more is started, so two runs don't write the same feed.
    if (!changes_->Join(std::move(completion))) return;
    ChangesFeed<EventsChanges> feed;
    // Holding a shared pointer keeps the downloader alive while pages are still being asked for,
    // so it has to be owned by a shared_ptr, as DownloaderFor sees to.
    feed.download = [self = shared_from_this()](const std::string& cursor, auto done) {
        self->DownloadEventsChangesFeed(cursor, std::move(done));
    };
    // Follow runs this and apply as storage work beside the frames, so they capture nothing but
    // the database, which outlives the downloader.
    feed.readCursor = [&database = database_] { return database.GetEventsFeedCursor(); };
    feed.apply = [&database = database_](const EventsChanges& changes, const std::string& cursor) {
        database.ApplyEventsChangesFeed(changes, cursor);
    };
    Dispatcher::Add(Follow(std::move(feed), changes_));
}

void CalendarDataDownloader::DownloadEventsChangesFeed(const std::string& feedCursor,
                                                       std::function<void(std::optional<Page>)> done) {
    const ServerQuestion question{"CalendarDataDownloader.DownloadEventsChangesFeed",
                                  "GetEventsChangesFeed",
                                  query,
                                  {"eventsChangesFeed"},
                                  {{"first", changesInPage}, {"after", ServerQuestion::TextOrNull(feedCursor)}}};
    question.Ask(states_, [done = std::move(done)](const Json* answer) {
        const auto read = [](EventsChanges& changes, const Json& node, bool isRemoved) {
            // An unreadable node is skipped, not fatal to the page. It is missing from Content
            // then: 499 changes out of a total of 500 leave HasMoreBehind true, and Follow asks
            // once more.
            auto event = ParseEvent(node);
            if (!event) return;
            const std::string id = event->Id;
            // When an id comes twice in a page, the later edge wins. A removed event keeps its id
            // with nothing behind it, which tells the database to delete it.
            changes.insert_or_assign(id, isRemoved ? std::nullopt : std::move(event));
        };
        // No answer becomes no page, at which Follow stops without counting the feed as saved.
        done(answer ? ParsePage<EventsChanges>(*answer, read) : std::nullopt);
    });
}

std::optional<CalendarEvent> CalendarDataDownloader::ParseEvent(const Json& node) {
    const std::string id = ParseString(Member(node, "id")).value_or("");
    const auto type = EnumByName<CalendarEventType>(ParseString(Member(node, "eventType")).value_or(""));
    const auto start = JulianDateOf(Member(node, "startDate"));
    // Looked up with find because a missing endDate and a null one differ: without the key the
    // node is no event, while null means that it ends at the moment it starts.
    const auto endNode = node.is_object() ? node.find("endDate") : node.end();
    if (id.empty() || !type || !start || endNode == node.end()) return std::nullopt;
    const auto end = endNode->is_null() ? start : JulianDateOf(*endNode);
    if (!end) return std::nullopt;

    CalendarEvent event{.Id = id, .Type = *type, .StartDate = *start, .EndDate = *end};
    const Json& objects = Member(node, "skyObjects");
    for (const Json& object : objects.is_array() ? objects : Json::array()) {
        if (const auto participant = ParseEventObject(object)) event.Objects.push_back(*participant);
    }
    const Json& tags = Member(node, "contentL10nTags");
    for (const auto& [name, tag] : {std::pair<const char*, std::string&>("eventType", event.TypeTag),
                                    {"name", event.NameTag},
                                    {"description", event.DescriptionTag},
                                    {"wikiUrl", event.WikiUrlTag},
                                    {"hint", event.HintTag},
                                    {"fullname", event.FullnameTag}}) {
        // A missing tag becomes an empty text and doesn't cost the event.
        tag = ParseString(Member(tags, name)).value_or("");
    }
    return event;
}

}  // namespace Tovu::Sky
