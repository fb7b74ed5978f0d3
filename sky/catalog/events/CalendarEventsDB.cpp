/*
 * Stores calendar events and the sky objects that belong to them in two tables, and reads them
 * back by filter. Describe ties each row type to its table; reading loads the events first and
 * then attaches their objects by event id. A page of the feed is applied in one transaction
 * together with its cursor, so the stored position never runs ahead of the stored events.
 */
#include "sky/catalog/events/CalendarEventsDB.h"

#include "engine/base/Log.h"
#include "sky/catalog/sqlite/FeedCursor.h"
#include "sky/catalog/sqlite/RelatedRows.h"

namespace Tovu {

using Sky::SkyCalculator::CalendarEvent;
using Sky::SkyCalculator::CalendarEventObject;

namespace {

// The link to the event exists in the table but not in the public type. This row adds it for
// reading and writing.
struct EventObject : CalendarEventObject {
    std::string eventId;
};

}  // namespace

namespace SQLite {

template <>
Table Describe(const CalendarEvent& row) {
    return {"events",
            {Key("eventId", row.Id),
             {"type", row.Type},
             {"startDate", row.StartDate},
             {"endDate", row.EndDate},
             {"typeTag", row.TypeTag},
             {"nameTag", row.NameTag},
             {"descriptionTag", row.DescriptionTag},
             {"wikiUrlTag", row.WikiUrlTag},
             {"hintTag", row.HintTag},
             {"fullnameTag", row.FullnameTag}}};
}

template <>
Table Describe(const EventObject& row) {
    // No column is marked as key, so a row cannot be replaced by its identity. That is why
    // ApplyEventsChangesFeed deletes an event's objects before inserting them.
    return {"event_objects", {{"eventId", row.eventId}, {"type", row.Type}, {"objectId", row.Number}}};
}

}  // namespace SQLite

namespace Sky {
namespace {

constexpr const char* kFeed = "events";

void DeleteObjects(SQLite::SQLiteConnection& connection, const std::string& eventId) {
    connection.Execute("DELETE FROM event_objects WHERE eventId = ?", {eventId});
}

}  // namespace

std::vector<CalendarEvent> CalendarEventsDB::GetEvents(const Filter& filter) {
    // The first condition is there so that each filter below can simply append its own AND. Values
    // are added to args in the order of their question marks.
    std::string sql = "SELECT * FROM events WHERE eventId IS NOT NULL";
    std::vector<SQLite::Value> args;
    if (!filter.id.empty()) {
        sql += " AND eventId = ?";
        args.emplace_back(filter.id);
    }
    if (filter.type) {
        sql += " AND type = ?";
        args.push_back(SQLite::ToValue(*filter.type));
    }
    // An event already running at the start counts too: one from day 10 to 20 is found for 15 to
    // 18, because 20 >= 15 and 10 < 18. The end is exclusive, and a bound of 0 or less is no
    // bound.
    if (filter.startJd > 0) {
        sql += " AND (startDate >= ? OR endDate >= ?)";
        // The condition has two question marks, so the same day is passed twice.
        for (int i = 0; i < 2; ++i) args.emplace_back(filter.startJd);
    }
    if (filter.endJd > 0) {
        sql += " AND startDate < ?";
        args.emplace_back(filter.endJd);
    }
    if (filter.object) {
        // A subquery instead of a join: an event appears once however many rows match, and its
        // other objects are still loaded below.
        sql += " AND eventId IN (SELECT eventId FROM event_objects WHERE type = ? AND objectId = ?)";
        args.push_back(SQLite::ToValue(filter.object->Type));
        args.push_back(SQLite::ToValue(filter.object->Number));
    }
    std::vector<CalendarEvent> events;
    database_.Read([&] {
        const SQLite::SQLiteConnection& connection = database_.Get();
        events = connection.Query<CalendarEvent>(sql, args);
        // Ordering by rowid returns the objects in the order they were inserted. Adding a row to
        // Objects keeps its base part and drops the event id.
        SQLite::ForRelatedRows(
            connection, events, &CalendarEvent::Id, &EventObject::eventId, "eventId",
            [](CalendarEvent& event, const EventObject& row) { event.Objects.push_back(row); }, " ORDER BY rowid");
    });
    return events;
}

std::optional<CalendarEvent> CalendarEventsDB::GetEvent(const std::string& id) {
    std::vector<CalendarEvent> events;
    Engine::Log::Guard("CalendarEventsDB.GetEvent", [&] {
        // An empty id must be stopped here: GetEvents would take it as no filter, and the first
        // event of the table would be returned as the match.
        if (!id.empty() && database_.Find()) events = GetEvents({.id = id});
    });
    return events.empty() ? std::nullopt : std::optional(std::move(events.front()));
}

void CalendarEventsDB::ApplyEventsChangesFeed(const Changes& changes, const std::string& feedCursor) {
    SQLite::SQLiteConnection& connection = database_.Get();
    connection.RunInTransaction([&] {
        for (const auto& [id, event] : changes) {
            // Done for changed and deleted events alike, as otherwise objects that an event has
            // lost would stay attached to it.
            DeleteObjects(connection, id);
            // A change without an event means that the event was deleted.
            if (!event) {
                connection.Delete<CalendarEvent>(id);
                continue;
            }
            connection.InsertOrReplace(*event);
            std::vector<EventObject> objects;
            for (const CalendarEventObject& object : event->Objects) objects.push_back({object, id});
            connection.InsertAll(objects);
        }
        // Written inside the transaction: if an event fails, the old cursor stays and the same
        // page can be fetched again.
        SetFeedCursor(connection, kFeed, feedCursor);
    });
}

std::string CalendarEventsDB::GetEventsFeedCursor() {
    return GetFeedCursor(database_, kFeed);
}

}  // namespace Sky
}  // namespace Tovu
