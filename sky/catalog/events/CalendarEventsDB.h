#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "sky/catalog/records/CalendarEvent.h"
#include "sky/catalog/sqlite/ShippedDatabase.h"

namespace Tovu::Sky {

// What happens in the sky, for ten years, kept up to date by a server: Engine::Global<CalendarEventsDB>().
//
//   calendar.GetEvents({.object = CalendarEventObject::Mars, .startJd = jd, .endJd = jd + 30})
//
// Everything throws when the database fails, except where it says so.
class CalendarEventsDB {
public:
    using CalendarEvent = SkyCalculator::CalendarEvent;

    // The database that ships with the application.
    CalendarEventsDB() : CalendarEventsDB(std::string()) {}
    explicit CalendarEventsDB(std::string dbPath)
        : database_("SQLiteCalendarEventsDB", "calendar_events", std::move(dbPath)) {}

    // Everything that is set must hold.
    struct Filter {
        std::string id;
        std::optional<SkyCalculator::CalendarEventObject> object;  // it takes part
        std::optional<SkyCalculator::CalendarEventType> type;
        double startJd = 0;  // not over by then
        double endJd = 0;    // begun before
    };
    std::vector<CalendarEvent> GetEvents(const Filter& filter);
    std::vector<CalendarEvent> GetEvents() { return GetEvents(Filter()); }
    // Never throws.
    std::optional<CalendarEvent> GetEvent(const std::string& id);

    // A page of the server's changes, by id; nothing stands for an event that it removed. All or nothing is written.
    using Changes = std::map<std::string, std::optional<CalendarEvent>>;
    void ApplyEventsChangesFeed(const Changes& changes, const std::string& feedCursor);
    // Where the last applied page ended; empty at first. Never throws.
    std::string GetEventsFeedCursor();

private:
    ShippedDatabase database_;
};

}  // namespace Tovu::Sky

namespace Tovu::SQLite {

template <>
Table Describe(const Sky::SkyCalculator::CalendarEvent& row);

}  // namespace Tovu::SQLite
