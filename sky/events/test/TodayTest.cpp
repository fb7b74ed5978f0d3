/*
 * Checks what is said about tonight's sky, from the visibility period of a single event up to the
 * finished summary and the calendar. Most tests build a calculator for a latitude and longitude,
 * feed it hand-made events and compare the result with a known instant or with a fresh
 * calculation. Tests of the summary subscribe to its refresh signal, ask for an update and then
 * wait, because the result arrives after the call has returned. The clock and the stored events
 * are global state, so tests replace them through the fixture's helpers instead of relying on the
 * real date.
 */
#include <cmath>
#include <numeric>
#include <optional>
#include <set>
#include <thread>

#include "common/foundation/basics/Json.h"
#include "common/foundation/texts/UtcText.h"
#include "common/services/test/ServerFixture.h"
#include "sky/catalog/events/CalendarEventsDB.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/events/forecast/StargazingIndexDelegate.h"
#include "sky/events/test/Dates.h"
#include "sky/events/tonight/Brightness.h"
#include "sky/events/tonight/EventVisibility.h"
#include "sky/events/tonight/TodayData.h"
#include "sky/events/tonight/TodayPeriods.h"
#include "sky/events/tonight/TodaySpecialEventsCalculator.h"
#include "sky/model/registry/SimpleObjects.h"
#include "sky/model/satellites/Convert.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;
using Engine::Global;
using Object = CalendarEventObject;
using LocationService::Location;

class TodayTest : public ServerTest {
protected:
    // The clock is set before each test body runs, so "now" is noon UTC on 8 May 2026 unless a
    // test calls SetNow itself. Many expected values below are counted from that day.
    TodayTest() {
        Dispatcher::Instance();
        SetNow("2026-05-08T12:00Z");
    }
    const AstronomyTimeZoneInfo zone_;

    static void SetNow(const char* text) { Global<Engine::Clock>().SetUtc(*UtcText::Parse(text)); }
    // Each call builds its own object cache, so two calculators in one test share no cached
    // positions. The time zone is the default one, whatever the longitude.
    static Calculator At(double latitude, double longitude) {
        return {std::make_shared<SkyObjectCache>(std::make_shared<SkyObjectsDataProvider>()),
                Location(latitude, longitude, 0), AstronomyTimeZoneInfo()};
    }
    // Instead of those that ship.
    static void Store(std::vector<CalendarEvent> events) {
        // An empty entry removes an event, so every stored event is first marked for removal and
        // the new ones are written over those marks. The order matters: with the loops swapped, a
        // new event that reuses a stored id would be removed instead of replaced.
        CalendarEventsDB::Changes changes;
        for (const CalendarEvent& event : Global<CalendarEventsDB>().GetEvents()) changes[event.Id] = std::nullopt;
        for (CalendarEvent& event : events) changes[event.Id] = event;
        Global<CalendarEventsDB>().ApplyEventsChangesFeed(changes, "");
    }
};

// Second by second: up over a dark place, and at some time sunlit and higher than 10 degrees.
TEST_F(TodayTest, EveryPassOfTheStationIsFound) {
    // An independent brute-force scan gives the expected passes. It samples the altitude every 5
    // seconds for ten days, which is 172,800 looks, and shares only the basic position and shadow
    // calculations with the search under test.
    Calculator london = At(51.5, 0);
    const double from = Jd("2026-05-03"), to = from + 10;
    std::vector<DoubleRange> scanned;
    const auto station = std::dynamic_pointer_cast<Satellite>(london.GetSkyObject(Object::Iss));
    ASSERT_TRUE(station);
    double rise = 0, best = 0, bestJd = 0;
    int lit = 0;  // looks
    for (double jd = from; jd < to; jd += 5 / 86400.0) {
        const double altitude = *london.CalcElevation(Object::Iss, jd);
        // Zero means that no pass is in progress, so only the first sample above the horizon sets
        // the rise.
        if (altitude > 0 && rise == 0) rise = jd;
        if (altitude > best) {
            best = altitude;
            bestJd = jd;
        }
        lit += altitude >= 10 && !station->CheckInEarthShadow(jd);
        // The lines below run only on the first sample under the horizon after a pass. Everything
        // else, in the middle of a pass or between two of them, leaves here.
        if (altitude > 0 || rise == 0) continue;
        // A station already up at the first sample has rise equal to from, and its true rise is
        // unknown, so that pass is left out. Darkness is judged once, at the highest point, by the
        // Sun being below the horizon.
        if (rise > from && lit > 0 && *london.CalcElevation(Object::Sun, bestJd) < 0)
            scanned.push_back(DoubleRange::CreateFromBounds(rise, jd));
        rise = best = 0;
        lit = 0;
    }
    // Guards the comparison below: if the scan found next to nothing, equal counts would prove
    // little.
    ASSERT_GT(scanned.size(), 2u);
    const auto passes = FilterIssEvents(london.CalcCalendarEvents(Object::Iss, from, to - from), london);
    ASSERT_EQ(passes.size(), scanned.size());
    for (std::size_t i = 0; i < passes.size(); ++i) {
        // Ten seconds are two steps of the scan, which notices a rise or a set up to one step
        // late.
        EXPECT_NEAR(passes[i].StartDate, scanned[i].low, 10 / 86400.0);
        EXPECT_NEAR(passes[i].EndDate, scanned[i].High(), 10 / 86400.0);
    }
    // Asked during the first one, the others are still there.
    const double during = passes.front().StartDate + kMinute;
    // Starting a minute into the first pass drops that pass, whose rise is now in the past, and
    // the end of the search stays the same. The count must therefore fall by exactly one.
    EXPECT_EQ(FilterIssEvents(london.CalcCalendarEvents(Object::Iss, during, to - during), london).size(),
              passes.size() - 1);
}

TEST_F(TodayTest, ASummaryComesFromAnotherThread) {
    const double day = Jd("2026-05-08");
    // Only "full", 23 days ahead, is meant to reach the summary. "over" lies before the night that
    // is finally asked for, "noon" falls at midday in London, and "far" is 60 days away.
    Store(
        {{.Id = "full", .Type = FullMoon, .StartDate = day + 23, .EndDate = day + 23, .Objects = {Object::Moon}},
         {.Id = "over", .Type = ClosestApproach, .StartDate = day + 0.5, .EndDate = day + 0.5},
         {.Id = "noon", .Type = CloseApproach, .StartDate = day + 3.5, .EndDate = day + 3.5, .Objects = {Object::Moon}},
         {.Id = "far", .Type = FullMoon, .StartDate = day + 60, .EndDate = day + 60, .Objects = {Object::Moon}}});
    const auto data = std::make_shared<DataProvider>(DataProvider::Request{}, AstronomyTimeZoneInfo());
    const auto today = std::make_shared<TodayData>(day, data, Location(51.5, 0, 0), AstronomyTimeZoneInfo());
    int refreshed = 0;
    const auto token = today->Refresh.Subscribe([&] { ++refreshed; });
    // The second call finds the first one still at work and has to join it. The single refresh
    // asserted below shows that neither the repeated call nor the changed night starts a second
    // announcement.
    EXPECT_EQ(today->UpdateData(), TodayData::UpdateDataResult::WaitForRefresh);
    EXPECT_EQ(today->UpdateData(), TodayData::UpdateDataResult::WaitForRefresh);
    today->SetLocalNightJd(day + 1);  // the latest wish counts
    WaitFor([&] { return refreshed > 0; });
    ASSERT_EQ(refreshed, 1);
    const TodaySummary& summary = *today->Summary();
    EXPECT_EQ(summary.LocalNightJd, day + 1);

    Calculator london = At(51.5, 0);
    const auto sun = london.CalcRiseSetTime(Object::Sun, day + 1);
    EXPECT_NEAR(summary.SunRiseTime, sun.rise, 1 / 86400.0);
    // The line above compares two results of the same calculator, so this fixed time catches an
    // error common to both.
    EXPECT_NEAR(summary.SunRiseTime, Jd("2026-05-09T04:16Z"), 2 * kMinute);
    EXPECT_EQ(summary.MoonPhasePercent, london.CalcMoonPhasePercent(london.CalcMoonPhaseTime(day + 1)));
    ASSERT_EQ(summary.CalendarEvents.size(), 1u);
    EXPECT_EQ(summary.CalendarEvents.front().Id, "full");
    // The full Moon is more than three weeks off, so it counts as soon but not as today. Today's
    // list holds the station's passes alone, and the wider list has one entry more.
    EXPECT_EQ(summary.GetTodayEvents().size(), summary.IssEvents.size());
    EXPECT_EQ(summary.GetTodayAndSoonEvents().size(), summary.IssEvents.size() + 1);
    const auto seen = VisibilityInfo::Of(summary.CalendarEvents.front());
    ASSERT_TRUE(seen);
    // The length is in days: 0.33 is about 7.9 hours, with some 43 minutes allowed either way.
    EXPECT_NEAR(seen->Period.length, 0.33, 0.03);  // a short night at the end of May

    // The texts are compared instead of the structures, so a field lost on reading shows up as a
    // difference when the summary is written again.
    const auto text = JsonText(summary.ToDictionary());
    const auto again = TodaySummary::FromDictionary(RequireJson(text));
    ASSERT_TRUE(again);
    EXPECT_EQ(JsonText(again->ToDictionary()), text);

    using enum TodayData::UpdateDataResult;
    EXPECT_EQ(today->UpdateData(), NotNeeded);
    // Moving away makes the summary outdated. Moving back alone would make it fit again, so the
    // night is changed as well to leave real work for the calls below.
    today->SetLocation(Location(-33.9, 151.2, 0), zone_);
    EXPECT_TRUE(today->NeedCalculateData());
    today->SetLocation(Location(51.5, 0, 0), zone_);
    today->SetLocalNightJd(day + 2);
    // With true only the server data is considered, and the request is empty, so there is nothing
    // to do although the night has changed. The plain call that follows does see the change.
    EXPECT_EQ(today->UpdateData(true), NotNeeded);
    EXPECT_EQ(today->UpdateData(), WaitForRefresh);
    WaitFor([&] { return refreshed > 1; });
    EXPECT_EQ(today->UpdateData(), NotNeeded);
    // The clock is moved 25 hours forward and then to a week before the data was loaded. A check
    // that only asked whether enough time had passed would miss the second case, where the age is
    // negative.
    for (const char* now : {"2026-05-09T13:00Z", "2026-05-01T12:00Z"}) {  // a day later, or from a clock that ran ahead
        SetNow(now);
        EXPECT_TRUE(today->NeedLoadDataProvider()) << now;
    }
}

// A latitude that is not a number makes the calculation fail. The refresh must still be signalled,
// without a summary, and the object must be ready for another attempt; otherwise the second wait
// would never end.
TEST_F(TodayTest, APlaceThatCannotBeWorkedOutDoesNotBlockTheNextOne) {
    const auto data = std::make_shared<DataProvider>(DataProvider::Request{}, AstronomyTimeZoneInfo());
    const auto today = std::make_shared<TodayData>(Jd("2026-05-08"), data, Location(std::nan(""), 0, 0), zone_);
    int refreshed = 0;
    const auto token = today->Refresh.Subscribe([&] { ++refreshed; });
    today->UpdateData();
    WaitFor([&] { return refreshed == 1; });
    EXPECT_FALSE(today->Summary());
    today->SetLocation(Location(-33.9, 151.2, 0), zone_);
    today->UpdateData();
    WaitFor([&] { return refreshed == 2; });
    ASSERT_TRUE(today->Summary());
    // Shows that the summary was made for the new place and is not a late result of the failed
    // attempt.
    EXPECT_EQ(today->Summary()->Location.Latitude, -33.9);
}

// Its subscriptions are those of the main thread.
TEST_F(TodayTest, TheDataEndsWhereItBegan) {
    std::optional<std::thread::id> end;
    // The deleter notes the thread only after the provider is gone, so the wait below cannot end
    // while its destructor is still running. The variable it writes to is captured by reference
    // and is declared first, so that it outlives the pointer.
    std::shared_ptr<DataProvider> data(new DataProvider({}, zone_), [&](DataProvider* provider) {
        delete provider;
        end = std::this_thread::get_id();
    });
    // The test gives up its own reference here. From now on the provider lives only through the
    // summary object and whatever the running work holds.
    auto today = std::make_shared<TodayData>(Jd("2026-05-08"), std::move(data), Location(51.5, 0, 0), zone_);
    today->UpdateData();
    // Dropping the object while the calculation may be under way leaves the worker as a possible
    // last owner. Destruction must nevertheless take place on the thread that created the
    // provider.
    today.reset();
    WaitFor([&] { return end.has_value(); });
    EXPECT_EQ(end, std::this_thread::get_id());
}

TEST_F(TodayTest, TheStationIsAskedForUntilItIsKnown) {
    // An empty registry is put in place before the provider exists, so the station starts out
    // unknown even though the catalogue has a record of it.
    const auto objects = std::make_shared<SimpleObjects>();
    Initializer::ServiceInitializer::RegisterInstance<IObjects>(objects);
    objects->Initialize();
    server_.SetFile("/crew", "{}");
    const DataProvider::Request request{{DataProvider::IssRequest, ""}, {"crew", server_.Address("/crew")}};
    const auto data = std::make_shared<DataProvider>(request, zone_);
    const auto today = std::make_shared<TodayData>(Jd("2026-05-08"), data, Location(51.5, 0, 0), zone_);
    int refreshed = 0;
    const auto token = today->Refresh.Subscribe([&] { ++refreshed; });
    today->UpdateData(true);
    WaitFor([&] { return refreshed == 1; });
    EXPECT_FALSE(today->Summary());
    // The crew file has arrived and the refresh was signalled, yet loading is still needed,
    // because the station itself is missing from the registry.
    EXPECT_TRUE(today->NeedLoadDataProvider());

    const auto record = SkyObjectsDataProvider().Get<Data::Satellite>(Object::Iss.Number);
    // The record is converted and merged by hand, as if it had been delivered. That alone must end
    // the need for loading, without another call to UpdateData.
    objects->Merge(Data::Convert(*record, objects->Earth(), 10));
    EXPECT_FALSE(today->NeedLoadDataProvider());
    EXPECT_TRUE(Answer<bool>([&](auto done) {
        DataProvider({{DataProvider::IssRequest, ""}}, zone_).LoadServerData(done);
    }));
}

TEST_F(TodayTest, ASummaryIsWorkedOutThoughOnlyNewsWereAskedForFirst) {
    server_.SetFile("/crew", "{}");
    const auto data = std::make_shared<DataProvider>(DataProvider::Request{{"crew", server_.Address("/crew")}}, zone_);
    const auto today = std::make_shared<TodayData>(Jd("2026-05-08"), data, Location(51.5, 0, 0), zone_);
    int refreshed = 0;
    const auto token = today->Refresh.Subscribe([&] { ++refreshed; });
    today->UpdateData(true);
    // This full request comes while the one for news may still be running. It must not be
    // swallowed by it: one refresh follows, and by then the summary has to be there.
    today->UpdateData();
    WaitFor([&] { return refreshed == 1; });
    EXPECT_TRUE(today->Summary());
}

TEST_F(TodayTest, ShowersBeginAtTheMidnightOfTheNewPlace) {
    const double day = Jd("2026-05-08"), peak = Jd("2026-05-20");
    const Object aquariids{SkyObjectType::MeteorShower, 4};
    Store({{.Id = "peak", .Type = MeteorShowerPeak, .StartDate = peak, .EndDate = peak, .Objects = {aquariids}}});
    const auto data = std::make_shared<DataProvider>(DataProvider::Request{}, zone_);
    const auto today = std::make_shared<TodayData>(day, data, Location(51.5, 0, 0), zone_);
    today->SetLocation(Location(35.7, 139.7, 0), *AstronomyTimeZoneInfo::FindSystemTimeZoneById("Asia/Tokyo"));
    // The new zone reaches the shared provider through the summary object. Midnight of 20 May in
    // Tokyo is nine hours earlier than in UTC, so the peak moves to 15:00Z on 19 May.
    EXPECT_EQ(data->ServerEvents()->front().StartDate, peak - 9 / 24.0);
}

TEST_F(TodayTest, TheCrewsOfTheStationComeFromAFile) {
    const DataProvider data({}, zone_);
    const std::string path = DataProvider::FilePath(DataProvider::IssCrewRequest);
    // Nothing has been written yet, and a missing file gives null, not an error.
    EXPECT_TRUE(data.IssCrews().is_null());
    Engine::Files::Write(path, R"({"missions": [{"crew": ["Hopkins"]}]})");
    EXPECT_EQ(data.IssCrews().size(), 1u);
    // What is damaged is fetched whole the next time.
    Engine::Files::Write(path, R"({"missions": 5})");
    EXPECT_TRUE(data.IssCrews().is_null());
    EXPECT_FALSE(Engine::Files::Exists(path));
}

TEST_F(TodayTest, AWrongEndCostsNoTime) {
    // The end lies 365,250 days ahead, a thousand years. A search that walked night by night to
    // the given end would take very long, so the period has to be bounded by something else.
    const double day = Jd("2026-08-12"), never = day + 365250;
    Calculator valencia = At(39.47, -0.38);
    EventVisibility visibility(valencia);
    const auto eclipse = visibility.Calc({.Type = TotalSolarEclipse, .StartDate = day + 0.65, .EndDate = never});
    ASSERT_TRUE(eclipse);
    // The eclipse ends for Valencia that same evening, whatever end the event claims.
    EXPECT_NEAR(eclipse->Period.High(), Jd("2026-08-12T19:01Z"), kMinute);
    const Object perseids{SkyObjectType::MeteorShower, 7};
    const auto shower =
        visibility.Calc({.Type = MeteorShower, .StartDate = day, .EndDate = never, .Objects = {perseids}});
    ASSERT_TRUE(shower);
    // For the shower the bound is a length in days: less than 91 instead of the 365,250 given.
    EXPECT_LT(shower->Period.length, 91);
    // An end of zero lies long before the start. For each of these types the answer must be no
    // visibility, not a period of negative length.
    for (const auto type : {TotalSolarEclipse, TotalLunarEclipse, Occultation}) {
        const std::vector<Object> objects{Object::Moon, Object::Mars};
        EXPECT_FALSE(visibility.Calc({.Type = type, .StartDate = day + 0.65, .EndDate = 0, .Objects = objects}));
    }
}

TEST_F(TodayTest, TheBestOfTheNightComesFirst) {
    const double day = Jd("2026-05-08");
    Calculator london = At(51.5, 0);
    // All events get the same window, from 21:36Z to 22:48Z, so their times cannot decide which
    // comes first or is left out; the type and the objects must.
    const auto at = [&](const char* id, CalendarEventType type, std::vector<Object> objects) {
        return CalendarEvent{.Id = id, .Type = type, .StartDate = day + 0.9, .EndDate = day + 0.95, .Objects = objects};
    };
    const TodaySummary today = CalcToday(
        day, london,
        {at("full", FullMoon, {Object::Moon}), at("faint", Conjunction, {Object::Jupiter, Object::Uranus}),
         at("bright", Conjunction, {Object::Jupiter, Object::Venus}), at("quarter", LastQuarterMoon, {Object::Moon})});
    TodaySpecialEventsCalculator special(today, london);
    const auto events = special.SkyTodayEvents();
    ASSERT_GT(events.size(), 10u);
    EXPECT_EQ(events[0].Id, "bright");
    // Events of the type AboveHorizon are the ones added for single objects. They are counted by
    // the kind of their first object, since each kind below must stop at six, and no object may be
    // named twice.
    std::map<SkyObjectType, int> counts;
    std::set<Object> named;
    for (const CalendarEvent& event : events) {
        EXPECT_NE(event.Id, "faint");
        EXPECT_NE(event.Id, "quarter");
        if (event.Type != AboveHorizon) continue;
        ++counts[event.Objects.front().Type];
        EXPECT_TRUE(named.insert(event.Objects.front()).second);
        EXPECT_TRUE(VisibilityInfo::Of(event));
    }
    EXPECT_EQ(counts[SkyObjectType::Constellation], 6);
    EXPECT_EQ(counts[SkyObjectType::Star], 6);
    EXPECT_EQ(counts[SkyObjectType::DeepSpace], 6);

    // Through a window to the south, Arcturus is seen for a while and the Pole's neighbours are not.
    for (const CalendarEvent& event : special.SkyTodayEvents({.azimuth = 180, .azimuthTolerance = 20})) {
        // The middle of the period is tested because an object crosses the window from one side to
        // the other. The window reaches from 160 to 200 degrees, and the extra 0.1 allows for
        // rounding at its edges.
        const double middle = VisibilityInfo::Of(event)->Period.low + VisibilityInfo::Of(event)->Period.length / 2;
        EXPECT_NEAR(london.GetSkyObject(event.Objects.front())->GetAzimuth(middle, london.Navigator()), 180, 20.1);
    }
    const auto shortcuts = special.SkyTodayShortcutEvents();
    EXPECT_LT(shortcuts.size(), events.size());  // Jupiter and Venus stand in their conjunction
    for (const CalendarEvent& event : special.LocalNotificationEvents(true, false)) EXPECT_NE(event.Id, "quarter");
    EXPECT_GT(special.LocalNotificationEvents(false, true).size(), 5u);
}

TEST_F(TodayTest, ItBeginsWhereTheClocksShowMidnight) {
    // At 20:00Z it is already 05:00 on 9 May in Tokyo. The midnight that began that day there is
    // 15:00Z on 8 May, so neither the UTC date nor the UTC midnight will do.
    SetNow("2026-05-08T20:00Z");
    const auto records = std::make_shared<SkyObjectsDataProvider>();
    const StargazingIndexDelegate tokyo(
        std::make_shared<Calculator>(std::make_shared<SkyObjectCache>(records), Location(35.7, 139.7, 0),
                                     *AstronomyTimeZoneInfo::FindSystemTimeZoneById("Asia/Tokyo")));
    EXPECT_EQ(tokyo.LocalNightJD(), Jd("2026-05-08T15:00Z"));
}

// From a summary that was written by hand.
TEST_F(TodayTest, EachEventIsOfItsPartOfTheDay) {
    const double day = Jd("2026-05-08");
    TodaySummary today;
    today.LocalNightJd = day;
    // Times are hours from the midnight of the day, so 20 to 28 means from 20:00 until 04:00 the
    // next morning. The visibility is attached ready-made, which keeps the expected order
    // independent of any astronomy.
    const auto add = [&](const char* id, CalendarEventType type, const Object& object, double from, double to) {
        today.CalendarEvents.push_back({.Id = id, .Type = type, .Objects = {object}});
        today.CalendarEvents.back().AssociatedInfo[VisibilityInfo::Key] =
            VisibilityInfo{DoubleRange::CreateFromBounds(day + from / 24, day + to / 24)}.ToDictionary();
    };
    add("eclipse", PartialSolarEclipse, Object::Sun, 15, 16);
    add("near", ClosestApproach, Object::Mars, 0, 24);
    add("shower", MeteorShowerPeak, {SkyObjectType::MeteorShower, 1}, 20, 28);
    add("full", FullMoon, Object::Moon, 20, 28);
    add("super", FullMoon, Object::Moon, 20, 28);
    Calculator london = At(51.5, 0);
    TodaySpecialEventsCalculator special(today, london);
    // Events added for single objects have no id and are skipped, so the text shows just the
    // hand-written ones, in their order.
    const auto ids = [](const std::vector<CalendarEvent>& events) {
        std::string all;
        for (const CalendarEvent& event : events) all += event.Id.empty() ? "" : event.Id + " ";
        return all;
    };
    const auto events = special.SkyTodayEvents();
    EXPECT_EQ(ids(events), "eclipse shower near full super ");
    // The third event is "near", which was given the whole day. It keeps its full length and is
    // not cut down to the night.
    EXPECT_EQ(VisibilityInfo::Of(events[2])->Period.length, 1);
    EXPECT_EQ(ids(special.SkyTodayShortcutEvents()), "eclipse shower near full super ");
    // The callback rates everything 5 against a limit of 3. Of the five hand-written events only
    // the shower remains, so showers are not dropped by this rating.
    EXPECT_EQ(ids(special.SkyTodayEvents({}, 3.0f, [](const CalendarEvent&) { return 5.0f; })), "shower ");

    special.AdditionalNakedEyeObjects = {{SkyObjectType::Dwarf, 2136108}, {SkyObjectType::Dwarf, 2136472}};
    // The count grows by exactly the limit, from none to both objects. This also shows that the
    // limit is read anew on every call and that a limit of zero switches the extras off.
    for (const std::size_t limit : {0, 1, 2}) {
        special.AdditionalNakedEyeObjectsLimit = limit;
        const auto found = special.SkyTodayEvents();
        EXPECT_EQ(found.size(), events.size() + limit);
    }
}

// The Sun sets at 19:35.
TEST_F(TodayTest, WhatBeginsInDaylightKeepsItsHour) {
    // All three periods run from 19:00 to 21:00 and so begin 35 minutes before sunset. The eclipse
    // and the occultation keep 19:00, while the full Moon is moved to sunset: 19.58 hours is
    // 19:35.
    const double day = Jd("2026-05-08"), before = day + 19 / 24.0;
    TodaySummary today;
    today.LocalNightJd = day;
    for (const auto type : {TotalLunarEclipse, Occultation, FullMoon}) {
        today.CalendarEvents.push_back({.Type = type, .Objects = {Object::Moon}});
        today.CalendarEvents.back().AssociatedInfo[VisibilityInfo::Key] =
            VisibilityInfo{{before, 2 / 24.0}}.ToDictionary();
    }
    Calculator london = At(51.5, 0);
    const auto events = TodaySpecialEventsCalculator(today, london).SkyTodayEvents();
    ASSERT_GT(events.size(), 3u);
    EXPECT_EQ(VisibilityInfo::Of(events[0])->Period.low, before);
    EXPECT_EQ(VisibilityInfo::Of(events[1])->Period.low, before);
    EXPECT_NEAR(VisibilityInfo::Of(events[2])->Period.low, day + 19.58 / 24, 2 * kMinute) << "a night of the full Moon";
}

TEST_F(TodayTest, TheDayAndTheNightOfInterest) {
    struct Case {
        const char* now;
        double latitude;
        const char* expected;  // day and night, in hours from the midnight
    };
    // Negative hours belong to the evening before and hours above 24 to the next day. At 02:00 the
    // night under way counts, -6 to 6; at noon the coming one does, 18 to 30; at 23:00 the day is
    // over and is gone. Near the pole one of the two can be missing.
    const Case kCases[] = {{"2026-03-20T02:00Z", 0, "6-18 -6-6"},  {"2026-03-20T12:00Z", 0, "6-18 18-30"},
                           {"2026-03-20T23:00Z", 0, "none 18-30"}, {"2026-03-25T12:00Z", 0, "6-18 18-30"},
                           {"2026-06-21T12:00Z", 75, "0-48 none"}, {"2026-12-21T12:00Z", 75, "none 0-48"},
                           {"2026-07-27T12:00Z", 70, "0-24 24-25"}};
    for (const Case& c : kCases) {
        SetNow(c.now);
        // In the case of 25 March the day asked about is 20 March, five days before the clock. It
        // must give the same answer as noon of that day.
        const double midnight = Jd(
            std::string(c.now).substr(0, 10) == "2026-03-25" ? "2026-03-20" : std::string(c.now).substr(0, 10).c_str());
        Calculator calculator = At(c.latitude, 0);
        const auto [day, night] = TodayPeriods::SkyTodayPeriodOfInterest(calculator, midnight);
        const auto text = [&](const std::optional<DoubleRange>& period) {
            // Rounding to whole hours hides the few minutes by which sunrise and sunset differ
            // from 6 and 18 o'clock.
            const auto hours = [&](double jd) { return std::to_string(std::lround((jd - midnight) * 24)); };
            return period ? hours(period->low) + "-" + hours(period->High()) : std::string("none");
        };
        EXPECT_EQ(text(day) + " " + text(night), c.expected) << c.now;
    }
}

TEST_F(TodayTest, EventsAreWatchedWhileTheirSkyIsDark) {
    // A solstice is an instant, 08:24Z, but is expected to last from sunrise to sunset. The Moon
    // near a planet at 15:00Z is lost in daylight, while at 18:00Z its 20 minutes are kept
    // unchanged.
    const struct {
        double latitude, longitude;
        CalendarEventType type;
        Object object;
        const char *start, *end;
        const char *low, *high;  // empty for what can't be watched
    } kCases[] = {
        {51.5, 0, Solstice, Object::Sun, "2026-06-21T08:24Z", "2026-06-21T08:24Z", "2026-06-21T03:43Z",
         "2026-06-21T20:21Z"},
        {51.5, 0, MoonCloseToPlanet, Object::Moon, "2026-01-26T15:00Z", "2026-01-26T15:20Z", "", ""},
        {51.5, 0, MoonCloseToPlanet, Object::Moon, "2026-01-26T18:00Z", "2026-01-26T18:20Z", "2026-01-26T18:00Z",
         "2026-01-26T18:20Z"},
        {51.5, 0, MoonCloseToPlanet, Object::Moon, "2026-01-03T16:20Z", "2026-01-03T16:40Z", "", ""},  // too low
        // After the last sunset of the year.
        {69.65, 18.96, GreatestBrightness, Object::Jupiter, "2024-11-26T12:00Z", "2024-11-26T12:00Z",
         "2024-11-26T10:57Z", "2024-11-26T22:57Z"},
    };
    for (const auto& [latitude, longitude, type, object, start, end, low, high] : kCases) {
        SCOPED_TRACE(start);
        Calculator here = At(latitude, longitude);
        const auto seen =
            EventVisibility(here).Calc({.Type = type, .StartDate = Jd(start), .EndDate = Jd(end), .Objects = {object}});
        // The first character is zero exactly when the text is empty, so this compares "can be
        // watched" with "has an expected period". The empty texts are never parsed, because the
        // loop moves on first.
        ASSERT_EQ(seen.has_value(), *low != 0);
        if (!seen) continue;
        EXPECT_NEAR(seen->Period.low, Jd(low), 3 * kMinute);
        EXPECT_NEAR(seen->Period.High(), Jd(high), 3 * kMinute);
    }

    // From one new Moon to the next; around them it isn't seen at night.
    const double first = Jd("2026-01-18T19:52Z"), next = Jd("2026-02-17T12:01Z");
    Calculator london = At(51.5, 0);
    // The Moon is given as the object of a shower to get a period of almost 30 days that depends
    // on its own rising and setting. Both ends must be trimmed by more than a day.
    const auto moon = EventVisibility(london).Calc(
        {.Type = MeteorShower, .StartDate = first, .EndDate = next, .Objects = {Object::Moon}});
    ASSERT_TRUE(moon);
    EXPECT_GT(moon->Period.low, first + 1);
    EXPECT_LT(moon->Period.High(), next - 1);
}

TEST_F(TodayTest, VisibilityIsKeptForAPlace) {
    const double day = Jd("2026-05-08");
    Calculator london = At(51.5, 0);
    std::vector<CalendarEvent> events = {
        {.Id = "opposition", .Type = Opposition, .StartDate = day, .EndDate = day, .Objects = {Object::Jupiter}},
        {.Id = "apart", .Type = ClosestApproach, .StartDate = day + 0.3, .EndDate = day + 0.3},
        {.Id = "gone", .Type = SpacecraftLaunch, .StartDate = day, .EndDate = day},
        {.Id = "over", .Type = ClosestApproach, .StartDate = day - 5, .EndDate = day - 5}};
    EventVisibility first(london);
    first.UpdateCacheForServerEvents(events, {day - 1, 30});
    // The event has a start of 0.3 days and no objects, so there is nothing whose rising could be
    // followed. It is given the whole day in which it falls.
    EXPECT_EQ(first.GetCached(events[1])->Period.low, day);
    EXPECT_EQ(first.GetCached(events[1])->Period.length, 1);
    EXPECT_FALSE(first.GetCached(events[2]));
    EXPECT_FALSE(first.GetCached(events[3]));
    EXPECT_NEAR(first.GetCached(events[0])->Period.low, Jd("2026-05-08T19:36Z"), 5 * kMinute);
    const std::string path = data_ / "cache/TodayEventCollection_Visibility_v3.json";
    // The file is kept in memory and then deleted, so that its presence later is proof of a new
    // write.
    const auto written = Engine::Files::Read(path);
    ASSERT_TRUE(written);
    ASSERT_TRUE(Engine::Files::Delete(path));

    // Nothing new, so nothing is written; from elsewhere everything is.
    first.UpdateCacheForServerEvents(events, {day - 1, 30});
    EXPECT_FALSE(Engine::Files::Exists(path));
    // The id stays the same and only the date changes. The kept result must not be found by id
    // alone: 2.3 days now has to give the day that begins at 2.
    events[1].StartDate = events[1].EndDate = day + 2.3;  // put right
    first.UpdateCacheForServerEvents(events, {day - 1, 30});
    EXPECT_EQ(first.GetCached(events[1])->Period.low, day + 2);
    // London's file is put back so that the second object starts from results of another place. It
    // has to replace them, which shows as a changed file.
    Engine::Files::Write(path, *written);
    Calculator sydney = At(-33.9, 151.2);
    EventVisibility second(sydney);
    second.UpdateCacheForServerEvents(events, {day - 1, 30});
    EXPECT_NE(Engine::Files::Read(path), written);
}

// What was worked out for one place must not travel along with somebody who moves a little each day.
TEST_F(TodayTest, VisibilityStaysWhereItWasWorkedOut) {
    const double day = Jd("2026-08-12");
    const std::vector<CalendarEvent> events = {{.Id = "eclipse",
                                                .Type = TotalSolarEclipse,
                                                .StartDate = day + 0.65,
                                                .EndDate = day + 0.83,
                                                .Objects = {Object::Sun}}};
    std::optional<EventVisibility> visibility;
    // Each step is 0.04 degrees, roughly 4.4 km, but the last place is 0.08 from the first. If
    // results were kept after a small step and then labelled with the new place, the first place's
    // times would be passed on without limit.
    Calculator start = At(40, -5), near = At(40.04, -5), far = At(40.08, -5);
    for (Calculator* place : {&start, &near, &far}) {
        visibility.emplace(*place);
        std::vector<CalendarEvent> known = events;
        // Each day brings something new.
        known.push_back({.Id = std::to_string(place->Location().Latitude),
                         .Type = ClosestApproach,
                         .StartDate = day,
                         .EndDate = day});
        // The added event differs for each place, so the cache has something to write every time.
        // Without a write the place stored with the results could not drift, and the test would
        // check nothing.
        visibility->UpdateCacheForServerEvents(known, {day - 1, 30});
    }
    EXPECT_EQ(visibility->GetCached(events[0])->Period.low, visibility->Calc(events[0])->Period.low);
}

TEST_F(TodayTest, ShowersOverNewYearBelongToTheNearestOne) {
    Calculator london = At(51.5, 0);
    EventVisibility visibility(london);
    const Object quadrantids{SkyObjectType::MeteorShower, 10};
    const auto days = london.GetMeteorShowerStaticStartFinishDay(quadrantids);
    ASSERT_TRUE(days);
    // Days are counted within the year, so a start greater than the finish means that the shower
    // runs across New Year. The tests below rely on this.
    ASSERT_GT(days->first, days->second);
    // Asked from either side of New Year, the answer is the same shower: from 5 January 2027 it
    // began in the previous December, and from 16 December 2026 it ends in the following January.
    EXPECT_NEAR(visibility.NearestPeriodForMeteorShower(quadrantids, Jd("2027-01-05"))->low, Jd("2026-12-28"), 5);
    EXPECT_NEAR(visibility.NearestPeriodForMeteorShower(quadrantids, Jd("2026-12-16"))->High(), Jd("2027-01-12"), 5);

    // An event without a length has that of the record. Its first night is the one that is under way.
    const double peak = Jd("2027-01-04"), start = visibility.NearestPeriodForMeteorShower(quadrantids, peak)->low;
    CalendarEvent shower{.Type = MeteorShower, .StartDate = peak, .EndDate = peak, .Objects = {quadrantids}};
    const auto night = visibility.CalcMeteorShowerFirstNightVisibilityInfo(shower);
    ASSERT_TRUE(night);
    EXPECT_EQ(night->Period.low, start);
    // The period starts at midnight, so this is only the rest of that night, a little over eight
    // hours until morning.
    EXPECT_NEAR(night->Period.length, 8.1 / 24, 0.2 / 24);
    // Once the event has a length of its own, its own start counts and no longer that of the
    // record.
    shower.EndDate = peak + 3;
    EXPECT_EQ(visibility.CalcMeteorShowerFirstNightVisibilityInfo(shower)->Period.low, peak);
    shower.Type = MeteorShowerPeak;
    EXPECT_FALSE(visibility.CalcMeteorShowerFirstNightVisibilityInfo(shower));
}

TEST_F(TodayTest, ShowersHaveTheSameDatesInLeapYears) {
    Calculator london = At(51.5, 0);
    EventVisibility visibility(london);
    const Object perseids{SkyObjectType::MeteorShower, 7};
    // After 29 February each date is one day further into the year: 17 July is day 198 in 2027 and
    // day 199 in 2028. A period taken from plain day numbers would slip by a day in one of them.
    for (const std::string year : {"2027", "2028"}) {
        const auto period = visibility.NearestPeriodForMeteorShower(perseids, Jd(year + "-08-12"));
        EXPECT_EQ(period->low, Jd(year + "-07-17"));
        EXPECT_EQ(period->High(), Jd(year + "-08-24"));
    }
}

TEST_F(TodayTest, TheCalendarFollowsTheServerAndTheZone) {
    const double day = Jd("2026-08-12");
    Store({{.Id = "shower", .Type = MeteorShowerPeak, .StartDate = day, .EndDate = day},
           {.Id = "old", .Type = Opposition, .StartDate = day - 100, .EndDate = day + 100},
           {.Id = "long", .Type = Opposition, .StartDate = day - 80, .EndDate = day + 100, .Objects = {Object::Mars}}});
    Calendar::CalendarDataProvider calendar;
    EXPECT_EQ(calendar.GetEvent("shower")->StartDate, day);
    calendar.SetTimeZone(*AstronomyTimeZoneInfo::FindSystemTimeZoneById("Europe/Moscow"));
    // Moscow is three hours ahead of UTC, which is 0.125 days. The shower's date means a local
    // midnight and moves with the zone, while the opposition is a fixed instant and stays.
    EXPECT_EQ(calendar.GetEvent("shower")->StartDate, day - 0.125);
    EXPECT_EQ(calendar.GetEvent("long")->StartDate, day - 80);
    EXPECT_EQ(calendar.GetEvents({.jd = day - 1}).size(), 2u);
    // Of the two events found for the day, only the shower begins in it; the opposition of Mars
    // began 79 days earlier.
    EXPECT_EQ(calendar.GetEvents({.jd = day - 1, .startDuringPeriod = true}).size(), 1u);
    EXPECT_EQ(calendar.GetEvents({.jd = day - 1, .object = Object::Mars}).size(), 1u);

    // A change shows at once.
    Initializer::ServiceInitializer::RegisterInstance<States>(
        Initializer::ServiceRef(std::make_shared<States>(states_)));
    server_.SetAnswer("GetEventsChangesFeed", RequireJson(R"({"eventsChangesFeed": {"edges": [
        {"removed": true,
         "node": {"id": "long", "eventType": "Opposition", "startDate": "2026-05-24T00:00:00Z", "endDate": null}}]}})"));
    const auto followed = std::make_shared<Calendar::CalendarDataProvider>();
    EXPECT_TRUE(followed->GetEvent("long"));
    bool isUpdated = false;
    // The flag takes the value of the first argument, so an update that reports nothing saved does
    // not end the wait.
    const auto token = followed->CalendarDataUpdated.Subscribe([&](bool saved, bool) { isUpdated = saved; });
    followed->Update();
    WaitFor([&] { return isUpdated; });
    EXPECT_FALSE(followed->GetEvent("long"));
}

TEST(Brightness, EverythingStandsOnceInItsTable) {
    // A set drops repeated numbers, so its size is the count of different ids. For the stars it is
    // also compared with the length of the table, and equal values mean that none stands twice.
    const auto numbers = [](std::span<const int> ids) { return std::set<int>(ids.begin(), ids.end()).size(); };
    EXPECT_EQ(numbers(Brightness::ConstellationIds()), 89u);
    EXPECT_EQ(numbers(Brightness::DsoIds()), 58u);
    EXPECT_EQ(numbers(Brightness::StarsIds()), 534u);
    EXPECT_EQ(Brightness::StarsIds().size(), 534u);
    EXPECT_EQ(Brightness::StarsIds()[0], 32262);  // Sirius
    EXPECT_EQ(Brightness::StarsIds()[9], 27918);  // Betelgeuse
}

}  // namespace
}  // namespace Tovu::Sky::SkyCalculator
