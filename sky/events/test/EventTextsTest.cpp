/*
 * Checks the names, sentences and reminder times that are made from sky events. The fixture sets
 * the country and the time zone, so expected clock times can be written in UTC. Events are put
 * together by hand and given to DataFormatter for names, reminders and the moment to send them, or
 * to EventFormatter for descriptions. Where a description can't be completed, the tests read the
 * errors from the fixture's log.
 */
#include "common/foundation/texts/Localization.h"
#include "common/foundation/texts/StringList.h"
#include "common/foundation/texts/UtcText.h"
#include "sky/events/test/Dates.h"
#include "sky/events/tonight/DataFormatter.h"
#include "sky/events/tonight/EventFormatter.h"
#include "sky/events/tonight/EventTags.h"
#include "sky/events/tonight/EventVisibility.h"
#include "sky/events/tonight/TodaySpecialEventsCalculator.h"
#include "sky/info/test/InfoFixture.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;
using Object = CalendarEventObject;
using LocationService::Location;

// One place on each side of the equator, because a solstice means the opposite for them.
const Location kLondon(51.5, 0, 0), kSydney(-33.9, 151.2, 0);

class EventTextsTest : public InfoTest {
protected:
    EventTextsTest() {
        Phone().facts.country = "GB";
        // Sentences contain clock times, which match the UTC times of the events only in this
        // zone.
        Engine::Global<Engine::Clock>().SetTimeZone("UTC");
    }

    // Makes an event of a single moment, with the same start and end.
    static CalendarEvent At(CalendarEventType type, const char* date, std::vector<Object> objects = {}) {
        return {.Type = type, .StartDate = Jd(date), .EndDate = Jd(date), .Objects = std::move(objects)};
    }
    std::string Describe(const CalendarEvent& event, const std::optional<DoubleRange>& night = {}) {
        return EventFormatter(*info).Format(event, night);
    }
};

TEST_F(EventTextsTest, NamesTellWhoTakesPart) {
    // A comet without a name here. Texts have to leave it out and close the gap: Venus, this comet
    // and Jupiter read "Venus, Jupiter".
    const Object nobody{SkyObjectType::Comet, 98};
    // Where the title already mentions the Moon, only the other body follows it. When no name is
    // left, the title stands without a colon, as for the perihelion of the unnamed comet.
    // Dichotomy has no title of its own and gets the general one.
    const struct {
        CalendarEventType type;
        std::vector<Object> objects;
        std::string name;
    } kCases[] = {
        {Occultation, {Object::Moon, Object::Saturn}, "Occultation by the Moon: Saturn"},
        {MoonCloseToPlanet, {Object::Moon, Object::Mars}, "Close to the Moon: Mars"},
        {Conjunction, {Object::Venus, nobody, Object::Jupiter}, "Conjunction: Venus, Jupiter"},
        {ClosestApproach, {Object::Mars}, "Closest to Earth: Mars"},
        {Perihelion, {nobody}, "Closest to the Sun"},
        {FullMoon, {Object::Moon}, "Full moon"},
        {Dichotomy, {Object::Venus}, "Event in the sky"},
    };
    const DataFormatter texts(*info);
    for (const auto& [type, objects, name] : kCases) {
        EXPECT_EQ(texts.FormatEventName({.Type = type, .Objects = objects}), name);
    }
    // A name tag is enough to name an event; no type is set here.
    EXPECT_EQ(
        texts.FormatEventFullName({.NameTag = "Conjunction", .Objects = {Object::Venus, nobody, Object::Jupiter}}),
        "Conjunction: Venus, Jupiter");
}

TEST_F(EventTextsTest, RemindersSuitThePlace) {
    const DataFormatter texts(*info);
    const std::string longDay = "Solstice today: the longest day of the year.";
    const std::string longNight = "Solstice today: the longest night of the year.";
    const CalendarEvent june = At(Solstice, "2026-06-21T08:24Z"), december = At(Solstice, "2026-12-21T20:50Z");
    EXPECT_EQ(texts.FormatEventAlertBody(june, kLondon), longDay);
    EXPECT_EQ(texts.FormatEventAlertBody(june, kSydney), longNight);
    EXPECT_EQ(texts.FormatEventAlertBody(december, kLondon), longNight);
    EXPECT_EQ(texts.FormatEventAlertBody(december, kSydney), longDay);
    // Without a place the hemisphere is unknown, so neither sentence would be right.
    EXPECT_EQ(texts.FormatEventAlertBody(june, std::nullopt), "");

    const auto body = [&](CalendarEventType type, std::vector<Object> objects) {
        return texts.FormatEventAlertBody({.Type = type, .Objects = std::move(objects)}, kLondon);
    };
    // The five minutes in the text agree with the moment of sending, which the next test checks.
    EXPECT_EQ(body(Rise, {Object::Mars}), "Mars rises in 5 minutes.");
    EXPECT_EQ(body(TotalSolarEclipse, {Object::Sun}), "Total solar eclipse begins in 5 minutes.");
    EXPECT_EQ(body(Occultation, {Object::Moon, Object::Saturn}), "Saturn vanishes behind the Moon.");
    EXPECT_EQ(body(Conjunction, {Object::Venus, Object::Mars}), "Venus and Mars meet in the sky.");
    EXPECT_EQ(body(Conjunction, {Object::Venus, Object::Mars, Object::Saturn}),
              "Venus, Mars and Saturn meet in the sky.");
    // A type without a sentence of its own gets the general one, which needs the name of the event
    // but no objects.
    EXPECT_EQ(body(Opposition, {}), "Soon in the sky: Opposition.");
}

TEST_F(EventTextsTest, RemindersComeInTime) {
    const DataFormatter texts(*info);
    // Risings and eclipses are announced five minutes ahead, an equinox at 10:00 on its day. An
    // opposition is announced on the evening before its date, at sunset but no later than 20:00: a
    // sunset at 18:30 gives 18:30, one at 21:30 gives 20:00.
    const struct {
        CalendarEventType type;
        const char* start;
        const char* sunset;
        const char* expected;
    } kCases[] = {
        {Rise, "2026-05-08T12:00Z", "", "2026-05-08T11:55Z"},
        {PartialLunarEclipse, "2026-05-08T12:00Z", "", "2026-05-08T11:55Z"},
        {Equinox, "2026-03-20T14:46Z", "", "2026-03-20T10:00Z"},
        {Opposition, "2026-05-08T02:00Z", "2026-05-07T18:30Z", "2026-05-07T18:30Z"},
        {Opposition, "2026-05-08T02:00Z", "2026-05-07T21:30Z", "2026-05-07T20:00Z"},
        {Opposition, "2026-05-08T19:00Z", "", "2026-05-07T20:00Z"},
    };
    for (const auto& [type, start, sunset, expected] : kCases) {
        // A sunset of 0 stands for none, and the opposition then falls back to 20:00.
        const double fire = texts.EventFireJd(At(type, start), [&](double) { return *sunset ? Jd(sunset) : 0; });
        EXPECT_NEAR(fire, Jd(expected), 1e-6) << expected;
    }
    // By when it begins here.
    CalendarEvent eclipse = At(TotalSolarEclipse, "2026-08-12T15:34Z");
    // For the whole Earth the eclipse begins at 15:34, but here at 17:38. The reminder counts from
    // the local time, so five minutes ahead is 17:33.
    eclipse.AssociatedInfo[VisibilityInfo::Key] = VisibilityInfo{{Jd("2026-08-12T17:38Z"), 0.05}}.ToDictionary();
    EXPECT_NEAR(texts.EventFireJd(eclipse, {}), Jd("2026-08-12T17:33Z"), 1e-6);
    std::vector<LocalNotification> notifications;
    for (const char* time : {"2026-05-08T05:59Z", "2026-05-08T06:00Z", "2026-05-09T20:00Z", "2026-05-09T20:01Z"}) {
        notifications.push_back({.fireDate = *UtcText::Parse(time)});
    }
    // The limits are seconds of the day and belong to the allowed time: 06:00 and 20:00 stay,
    // 05:59 and 20:01 go. The dates play no part, and the order is kept.
    const auto daily = DataFormatter::FilterByTime(notifications, 6 * 3600, 20 * 3600);
    EXPECT_EQ(daily, std::vector(notifications.begin() + 1, notifications.end() - 1));
}

TEST_F(EventTextsTest, WhatIsUpIsDescribedByTheNight) {
    const double sunset = Jd("2026-03-20T18:00Z");
    // A range is given by its start and its length in days, so these nights last 12, 3 and 48
    // hours from the same sunset.
    const DoubleRange night{sunset, 0.5}, summer{sunset, 3 / 24.0}, polar{sunset, 2};
    // Early spans are told from sunset, late ones from sunrise, and those in between by the half
    // of the night. Hours are cut, not rounded: in the night of 12 hours a rise at 8.5 is 3.5
    // hours before sunrise and reads "from 3 hours". Half an hour missing at the end, as with
    // 11.5, still counts as all night, and so does 2.9 in the night of 3 hours.
    const struct {
        double rise, set;  // hours after the sunset
        DoubleRange night;
        const char* expected;
    } kCases[] = {
        {-5, 1 / 3.0, night, "less than half an hour after sunset"},
        {-5, 0.9, night, "less than an hour after sunset"},
        {-5, 1.9, night, "less than two hours after sunset"},
        {-5, 3.98, night, "until 3 hours after sunset"},
        {-5, 5.98, night, "in the first half of the night"},
        {-1, 13, night, "all night"},
        {-1, 11.5, night, "all night"},
        {-1, 9.5, night, "until 9 hours after sunset"},
        {6.1, 15, night, "in the second half of the night"},
        {8.5, 15, night, "from 3 hours before sunrise"},
        {10.1, 15, night, "less than two hours before sunrise"},
        {11.1, 15, night, "less than an hour before sunrise"},
        {11.6, 15, night, "less than half an hour before sunrise"},
        {-5, 1 / 3.0, summer, "less than half an hour after sunset"},
        {-5, 2.9, summer, "all night"},
        {0, 48, polar, "all night"},
    };
    for (const auto& [rise, set, night, expected] : kCases) {
        // Hours after sunset become days here, as Julian dates count in days.
        const CalendarEvent mars{.Type = AboveHorizon,
                                 .StartDate = sunset + rise / 24,
                                 .EndDate = sunset + set / 24,
                                 .Objects = {Object::Mars}};
        const std::string text = Describe(mars, night);
        EXPECT_TRUE(text.starts_with("Mars: up ") && text.ends_with(std::string(expected) + ".")) << text << expected;
    }
}

TEST_F(EventTextsTest, SentencesHaveNamesAndTimes) {
    // Mars is up for half a day in the midst of a night of two days, so no wording that counts
    // from sunset or sunrise fits.
    const CalendarEvent rising{.Type = AboveHorizon, .StartDate = 10, .EndDate = 10.5, .Objects = {Object::Mars}};
    EXPECT_EQ(EventFormatter::FormatVariant(rising, DoubleRange{9.5, 2}), "") << "no sunset to count from";
    EXPECT_EQ(Describe(At(Conjunction, "2026-05-08T21:30Z", {Object::Venus, Object::Jupiter})),
              "Venus and Jupiter meet in the sky.");
    const CalendarEvent pass{.Type = AboveHorizon,
                             .StartDate = Jd("2026-05-08T21:30Z"),
                             .EndDate = Jd("2026-05-08T21:36Z"),
                             .Objects = {Object::Iss}};
    // No highest moment is given, so it is the middle of the pass: 21:30 to 21:36 makes 21:33.
    EXPECT_EQ(Describe(pass), "The space station passes over and stands highest at 21:33.");
    CalendarEvent eclipse = At(TotalSolarEclipse, "2026-08-12T15:34Z", {Object::Sun});
    // Nothing is known yet of when the eclipse begins at this place, so the start time can't be
    // filled in. This leaves the first error in the log.
    EXPECT_EQ(Describe(eclipse), "");
    // With the local span and its culmination the same event gets its sentence. The 16:47 comes
    // from this range and not from the 15:34 at which the event starts.
    const VisibilityInfo seen{DoubleRange::CreateFromBounds(Jd("2026-08-12T16:47Z"), Jd("2026-08-12T18:47Z")),
                              {{"CulminationJd", Jd("2026-08-12T17:48Z")}}};
    eclipse.AssociatedInfo[VisibilityInfo::Key] = seen.ToDictionary();
    EXPECT_EQ(Describe(eclipse), "The Moon moves in front of the Sun from 16:47, and at 17:48 it covers the most.");
    // The records must hold at least one comet. It can be any, so only the beginning of its
    // sentence is compared.
    const auto comet = records->GetAll<Data::Comet>().front();
    EXPECT_TRUE(Describe({.Type = ClosestApproach, .Objects = {{comet->Type, comet->Id}}}).starts_with("Comet: "));

    // Compares the whole list, so nothing but the eclipse without a local start may have logged an
    // error so far.
    EXPECT_EQ(log_.Errors(), Texts{"EventFormatter: can't replace start time"});
    EXPECT_EQ(Describe({.Type = Supermoon}), "");
    EXPECT_EQ(Describe({.Type = MoonCloseToPlanet, .Objects = {Object::Moon}}), "");
    // Both events lack a body that their sentence needs, and each adds one error to the first.
    EXPECT_EQ(log_.Errors().size(), 3u);
    // In an occultation the Moon only does the hiding, so it isn't listed; in a conjunction each
    // body is.
    EXPECT_EQ(EventFormatter(*info).ObjectNames({.Type = Occultation, .Objects = {Object::Moon, Object::Mars}}),
              Texts{"Mars"});
    EXPECT_EQ(EventFormatter(*info).ObjectNames({.Type = Conjunction, .Objects = {Object::Venus, Object::Mars}}),
              (Texts{"Venus", "Mars"}));
}

TEST_F(EventTextsTest, DevelopersReadInTheLogWhatIsSaid) {
    Calculator london(std::make_shared<SkyObjectCache>(records), kLondon, {});
    const TodaySummary today = CalcToday(Jd("2026-05-08"), london, {});
    TodaySpecialEventsCalculator(today, london).PrintEvents({At(Opposition, "2026-05-08", {Object::Mars})}, *info);
    std::string lines;
    // Joins the log into one text for the search below, which finds each part wherever it stands;
    // the order is not checked.
    for (const std::string& line : log_.Lines()) lines += line + "\n";
    // Objects are printed as type and number, so Mars appears as 2-4. Besides the opposition
    // passed in, the log must show the sections for the space station and for made-up events.
    for (const char* part :
         {"PrintEvents BEGIN: Server Events", "Name: Opposition: 2-4 Id: [Local]", "PrintEvents END: ISS Events",
          "Name: Rise: 2-0 Id: [Local]", "Name: Occultation: 2-31 1-32262 Id: Occultation_2",
          "AlertBody: Sirius vanishes behind the Moon.", "PrintEvents END: Fake Events"})
        EXPECT_NE(lines.find(part), lines.npos) << part;
}

TEST_F(EventTextsTest, NoKeyIsWithoutAText) {
    const auto table = Localization::GetTranslations("event");
    const DataFormatter texts(*info);
    // Counts through the types by their numbers, so AboveHorizon has to stay the last of them; a
    // type placed after it would not be tried.
    for (int type = 0; type <= static_cast<int>(AboveHorizon); ++type) {
        CalendarEvent event{.Type = static_cast<CalendarEventType>(type), .StartDate = Jd("2026-06-21")};
        EXPECT_TRUE(table->Contains(TagsOf(event.Type).name)) << type;
        for (const Object& object : {Object::Moon, Object::Mars, Object::Saturn}) {
            // The objects pile up, so each type is tried with one, two and three of them.
            event.Objects.push_back(object);
            for (const Location& place : {kLondon, kSydney}) {
                const std::string body = texts.FormatEventAlertBody(event, place);
                // A percent sign or an underscore would mean that a placeholder or a bare key got
                // into the finished text.
                EXPECT_EQ(body.find_first_of("%_"), body.npos) << body;
            }
            const std::string key = EventFormatter::FormatVariant(event, DoubleRange{event.StartDate, 0.5});
            // A type may have no variant, but a key that is given must have its text.
            EXPECT_TRUE(key.empty() || Localization::GetTranslations("eventDescriptions")->Contains(key)) << key;
        }
    }
    // 400 seconds are 6 minutes and 40 seconds, so an uneven delay is tried along with the round
    // ones.
    for (double seconds : {7200, 3600, 1800, 900, 300, 60, 30, 400}) {
        DataFormatter other(*info);
        other.ShortTimeDelay = seconds;
        EXPECT_EQ(other.FormatEventDelay().find('_'), std::string::npos) << seconds;
    }
    // Has only a tag for its type, from which both the singular and the plural are made.
    const CalendarEvent eclipse{.TypeTag = "LunarEclipse"};
    EXPECT_EQ(DataFormatter::FormatEventTypeNamePlural(eclipse), "Lunar eclipses");
    // From here on the language is German; passing true still gives the English name.
    Start("de");
    EXPECT_EQ(DataFormatter::FormatEventTypeName(eclipse), "Mondfinsternis");
    EXPECT_EQ(DataFormatter::FormatEventTypeName(eclipse, true), "Lunar eclipse");
}

}  // namespace
}  // namespace Tovu::Sky::SkyCalculator
