/*
 * Tests how calendar events get from the server into the database. The fixture's downloader asks a
 * test server for pages of changes and stores them in database_, and Update waits for the end and
 * gives both flags of the callback as text. The last test needs no server and parses single
 * events.
 */
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/services/test/ServerFixture.h"
#include "sky/catalog/events/CalendarEventsDB.h"
#include "sky/catalog/feeds/CalendarDataDownloader.h"

namespace Tovu::Sky {
namespace {

using Engine::StandInServer;
using SkyCalculator::CalendarEvent;
using SkyCalculator::CalendarEventObject;
using SkyCalculator::CalendarEventType;

constexpr const char* calendarFeed = "GetEventsChangesFeed";

// Planet 31 is read as the Moon, and the unknown "Dragon" is left out. The null end becomes the
// start.
Json Event(const std::string& id) {
    return RequireJson(R"({"eventType": "FullMoon", "startDate": "2027-08-17T07:29:00Z", "endDate": null,
        "skyObjects": [{"__typename": "Planet", "id": 31}, {"__typename": "Dragon", "id": 1}],
        "contentL10nTags": {"eventType": "t", "name": "n", "description": "d", "wikiUrl": "w", "hint": "h",
                            "fullname": "f"}, "id": ")" +
                       id + "\"}");
}

class CalendarFeedTest : public ServerTest {
protected:
    // The first word tells whether it was saved, the second whether nothing was modified.
    std::string Update() {
        return Answer<std::string>([&](auto done) {
            downloader_->DownloadAndSaveEventsChangesFeed([done](bool saved, bool notModified) {
                done(std::string(saved ? "yes" : "no") + (notModified ? " yes" : " no"));
            });
        });
    }

    // Declared before the downloader, which is made with it and is destroyed first.
    CalendarEventsDB database_;
    std::shared_ptr<CalendarDataDownloader> downloader_ = std::make_shared<CalendarDataDownloader>(states_, database_);
};

TEST_F(CalendarFeedTest, ReadsTheChangesPageByPage) {
    // The empty cursor makes the download start from the beginning, with null.
    database_.ApplyEventsChangesFeed({{"old", CalendarEvent{.Id = "old"}}}, "");
    const std::size_t before = database_.GetEvents().size();
    Json edges = Json::array();
    // With the removal below there are 1200 edges, so the pages hold 500, 500 and 200.
    for (int i = 1; i <= 1199; ++i) edges.push_back({{"node", Event("new" + std::to_string(i))}});
    edges.push_back({{"removed", true}, {"node", Event("old")}});
    server_.SetAnswer(calendarFeed, {{"eventsChangesFeed", {{"edges", edges}}}});
    EXPECT_EQ(Update(), "yes no");
    std::string cursors;
    for (const Json& asked : server_.Asked(calendarFeed)) cursors += JsonText(asked);
    EXPECT_EQ(cursors, R"({"first":500,"after":null}{"first":500,"after":"500"}{"first":500,"after":"1000"})");
    // The count before includes "old", which goes while 1199 come.
    EXPECT_EQ(database_.GetEvents().size(), before + 1199 - 1);
    // Asked again at once, the downloader answers without a request: the server still counts
    // three.
    EXPECT_EQ(Update(), "yes yes");
    EXPECT_EQ(server_.Asked(calendarFeed).size(), 3u);

    const auto event = database_.GetEvent("new7");
    ASSERT_TRUE(event);
    EXPECT_EQ(event->Objects, std::vector{CalendarEventObject::Moon});
    EXPECT_EQ(event->FullnameTag, "f");
}

TEST(CalendarDataDownloader, ReadsEvents) {
    const auto event = CalendarDataDownloader::ParseEvent(Event("a"));
    ASSERT_TRUE(event);
    EXPECT_EQ(event->Type, CalendarEventType::FullMoon);
    // 07:29 is 0.31181 of a day, and a Julian day begins at noon, so midnight ends in .5. The
    // tolerance is a little under a second.
    EXPECT_NEAR(event->StartDate, 2461634.81181, 1e-5);
    EXPECT_EQ(event->EndDate, event->StartDate);
    EXPECT_EQ(event->TypeTag + event->NameTag + event->DescriptionTag + event->WikiUrlTag + event->HintTag, "tndwh");

    struct Case {
        const char* field;
        Json value;
        bool isRead;
    };
    // Each case replaces one field of a good event. A bad id, type or date refuses the event,
    // while unreadable objects or tags do not. The first case is the same moment in another zone,
    // half a second later, which is within the tolerance.
    const Case cases[] = {
        {"startDate", "2027-08-17T09:29:00.5+02:00", true},
        {"startDate", "2027-08-17T07:29:00", false},  // of which zone?
        {"startDate", "soon", false},
        {"startDate", nullptr, false},
        {"endDate", "2027-08-17T08:00:00Z", true},
        {"endDate", 5, false},
        {"eventType", "fullmoon", false},
        {"id", "", false},
        {"skyObjects", nullptr, true},
        {"contentL10nTags", 1, true},
    };
    for (const Case& c : cases) {
        Json node = Event("a");
        node[c.field] = c.value;
        const auto read = CalendarDataDownloader::ParseEvent(node);
        EXPECT_EQ(read.has_value(), c.isRead) << c.field << " " << c.value;
        // For a refused event this compares the good one with itself, so it only tests those that
        // were read.
        EXPECT_NEAR(read.value_or(*event).StartDate, event->StartDate, 1e-5);
    }
    // A null end is accepted, but a missing one is not.
    Json node = Event("a");
    node.erase("endDate");
    EXPECT_FALSE(CalendarDataDownloader::ParseEvent(node));
}

}  // namespace
}  // namespace Tovu::Sky
