/*
 * Tests the store of calendar events on a database in a temporary folder. The fixture applies a
 * page with three events, and Find turns the answer to a filter into a line of ids. One test asks
 * with different filters, the other applies a second page and then one that fails halfway.
 */
#include "sky/catalog/events/CalendarEventsDB.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "common/foundation/test/LogCapture.h"
#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Sky {
namespace {

using SkyCalculator::CalendarEvent;
using SkyCalculator::CalendarEventObject;
using SkyCalculator::CalendarEventType;

// Events of a century of its own, so that those that ship do not matter.
constexpr double first = 3000000;

class Calendar : public testing::Test {
protected:
    // The members exist before this body runs, so the folder is set before the first call to the
    // calendar, not before its constructor.
    Calendar() {
        Engine::Global<Engine::Folders>().KeepAllIn(folder.Path());
        calendar.ApplyEventsChangesFeed({{"full", full}, {"shower", shower}, {"meeting", meeting}}, "page 1");
    }
    ~Calendar() override { Engine::ResetGlobals(); }

    // Their ids.
    std::string Find(CalendarEventsDB::Filter filter) {
        // A filter with an earlier start is moved up to the test's own century.
        filter.startJd = std::max(filter.startJd, first);
        std::vector<CalendarEvent> events = calendar.GetEvents(filter);
        // Sorted by start, so that the expected texts do not depend on the order in which the
        // database answers.
        std::ranges::sort(events, {}, &CalendarEvent::StartDate);
        std::string ids;
        for (const CalendarEvent& event : events) ids += event.Id + ' ';
        return ids;
    }

    const CalendarEvent full{
        .Id = "full", .Type = CalendarEventType::FullMoon, .StartDate = first, .Objects = {CalendarEventObject::Moon}};
    const CalendarEvent shower{
        .Id = "shower", .Type = CalendarEventType::MeteorShower, .StartDate = first + 5, .EndDate = first + 50};
    const CalendarEvent meeting{.Id = "meeting",
                                .Type = CalendarEventType::Conjunction,
                                .StartDate = first + 20,
                                .EndDate = first + 20,
                                .FullnameTag = "tag",
                                .Objects = {CalendarEventObject::Venus, CalendarEventObject::Moon}};
    Engine::TemporaryFolder folder;
    LogCapture log;
    CalendarEventsDB calendar;
};

TEST_F(Calendar, FindsEvents) {
    EXPECT_EQ(Find({}), "full shower meeting ");
    EXPECT_EQ(Find({.startJd = first + 10}), "shower meeting ");  // one that has begun is not over
    // The end is exclusive: the meeting starts exactly at first + 20 and is left out.
    EXPECT_EQ(Find({.startJd = first + 10, .endJd = first + 20}), "shower ");
    EXPECT_EQ(Find({.startJd = first + 51}), "");
    // The Moon is the second object of the meeting, so the filter looks at more than the first.
    EXPECT_EQ(Find({.object = CalendarEventObject::Moon}), "full meeting ");
    EXPECT_EQ(Find({.object = CalendarEventObject::Moon, .type = CalendarEventType::FullMoon}), "full ");
    EXPECT_EQ(calendar.GetEvent("meeting")->ToDictionary(), meeting.ToDictionary());
    EXPECT_FALSE(calendar.GetEvent("nothing"));
    EXPECT_FALSE(calendar.GetEvent(""));
}

TEST_F(Calendar, TakesAPageOfChanges) {
    // Shows that the order of the objects is kept and that an empty tag replaces the old "tag".
    CalendarEvent changed = meeting;
    std::ranges::reverse(changed.Objects);
    changed.FullnameTag.clear();
    // An id without an event removes that event.
    calendar.ApplyEventsChangesFeed({{"meeting", changed}, {"full", std::nullopt}}, "page 2");
    EXPECT_EQ(calendar.GetEvent("meeting")->ToDictionary(), changed.ToDictionary());
    EXPECT_EQ(Find({}), "shower meeting ");
    EXPECT_EQ(calendar.GetEventsFeedCursor(), "page 2");

    // From here each insert into the events fails, through a trigger set by a second connection to
    // the same file.
    SQLite::SQLiteConnection(folder / "calendar_events.sqlite")
        .Execute("CREATE TRIGGER full BEFORE INSERT ON events BEGIN SELECT RAISE(ABORT, 'full'); END");
    // The removal of "meeting" shares a page with the insert that fails, so it must be undone too,
    // and the cursor must stay at page 2.
    EXPECT_THROW(calendar.ApplyEventsChangesFeed({{"meeting", std::nullopt}, {"new", full}}, "page 3"),
                 SQLite::SQLiteError);
    EXPECT_TRUE(calendar.GetEvent("meeting"));
    EXPECT_EQ(calendar.GetEventsFeedCursor(), "page 2");
}

}  // namespace
}  // namespace Tovu::Sky
