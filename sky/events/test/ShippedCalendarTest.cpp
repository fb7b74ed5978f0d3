/*
 * Checks the shipped calendar against printed dates and against positions computed by the program
 * itself. The tests get their events through ShippedCalendar::Events, which queries the global
 * CalendarEventsDB and sorts by start. Several then fold the events into one string of letters or
 * dates, so that a missing, extra or misplaced event shows up in a single comparison. Dates are
 * Julian days, which is why tolerances are written as fractions of a day.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/test/Fixture.h"
#include "common/foundation/texts/Localization.h"
#include "common/foundation/texts/StringList.h"
#include "common/foundation/texts/UtcText.h"
#include "sky/catalog/events/CalendarEventsDB.h"
#include "sky/events/test/Dates.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/search/EclipticCalculator.h"

// The events that ship, against what almanacs print.
namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;

class ShippedCalendar : public ServicesTest {
protected:
    // An empty filter asks for all events. The tests need the order by start: they build strings
    // from it and take the first element as the earliest.
    static std::vector<CalendarEvent> Events(const CalendarEventsDB::Filter& filter = {}) {
        auto events = Engine::Global<CalendarEventsDB>().GetEvents(filter);
        std::ranges::sort(events, {}, &CalendarEvent::StartDate);
        return events;
    }
};

TEST_F(ShippedCalendar, HasEveryEclipseOfTenYears) {
    constexpr std::pair<CalendarEventType, const char*> kLetters[] = {
        {TotalLunarEclipse, "t"},   {PartialLunarEclipse, "p"}, {PenumbralLunarEclipse, "n"}, {TotalSolarEclipse, "T"},
        {PartialSolarEclipse, "P"}, {AnnularSolarEclipse, "A"}, {HybridSolarEclipse, "H"}};
    // The string has a letter for an eclipse and a space for a step to the next year. Counting
    // starts at 2025, so the first eclipse of 2026 is preceded by a space, and " AtTp" reads as
    // annular solar, total lunar, total solar and partial lunar in 2026. A year without eclipses
    // would show as two spaces in a row.
    std::string found;
    int year = 2025;
    for (const CalendarEvent& event : Events()) {
        const auto* letter = std::ranges::find(kLetters, event.Type, &std::pair<CalendarEventType, const char*>::first);
        if (letter == std::end(kLetters)) continue;
        const int now = Astronomy::AstroDate(event.StartDate, AstronomyTimeZoneInfo()).year;
        // The number of spaces is the difference in years, which can't be negative because the
        // events come sorted.
        found += std::string(now - year, ' ') + letter->second;
        year = now;
    }
    EXPECT_EQ(found, " AtTp AnnTn pApTt PPtPPt ApTn nAnnH tAtP TtPt TnAp nApT");
}

TEST_F(ShippedCalendar, ComesOnTheMinute) {
    const struct {
        CalendarEventType type;
        CalendarEventObject object;
        std::string start;
        std::string end;
    } kCases[] = {
        {Equinox, CalendarEventObject::Sun, "2026-03-20T14:46Z", ""},
        {Solstice, CalendarEventObject::Sun, "2026-12-21T20:50Z", ""},
        {FullMoon, CalendarEventObject::Moon, "2026-01-03T10:03Z", ""},
        {NewMoon, CalendarEventObject::Moon, "2026-08-12T17:37Z", ""},
        {TotalSolarEclipse, CalendarEventObject::Sun, "2026-08-12T15:34Z", "2026-08-12T19:58Z"},
        {TotalLunarEclipse, CalendarEventObject::Moon, "2026-03-03T08:44Z", "2026-03-03T14:23Z"},
    };
    constexpr double kTwoMinutes = 2 / 1440.0;
    for (const auto& [type, object, start, end] : kCases) {
        // The window reaches 0.01 day, about 14 minutes, to both sides. It is wider than the
        // tolerance, so an event that is somewhat off is found and reported with its error instead
        // of just missing.
        const auto found =
            Events({.object = object, .type = type, .startJd = Jd(start) - 0.01, .endJd = Jd(start) + 0.01});
        ASSERT_EQ(found.size(), 1u) << start;
        EXPECT_NEAR(found[0].StartDate, Jd(start), kTwoMinutes) << start;
        // An event without an end in the table is a moment, and its end has to equal its start.
        EXPECT_NEAR(found[0].EndDate, Jd(end.empty() ? start : end), kTwoMinutes) << start;
    }
}

// Wherever a phase or a season is told, it is the same minute.
TEST_F(ShippedCalendar, AgreesWithWhatIsComputed) {
    const auto body = [](int id) { return SolarConstructor::CreatePlanetObject(id, &SolarConstructor::PlannerRecord); };
    const auto earth = body(3), moon = body(31);
    // The Sun moves about 0.986 degrees a day along the ecliptic; this turns an error in degrees
    // into one in time.
    constexpr double kSecond = 1 / 86400.0, kSunADay = 360 / 365.2422;
    const std::map<CalendarEventType, double> phases = {
        {NewMoon, 0}, {FirstQuarterMoon, 90}, {FullMoon, 180}, {LastQuarterMoon, 270}};
    for (const CalendarEvent& event : Events()) {
        const double jd = event.StartDate;
        if (const auto phase = phases.find(event.Type); phase != phases.end()) {
            // The search begins a day late, so it has to find its way back to the event and can't
            // succeed by returning its starting point.
            EXPECT_NEAR(EclipticCalculator::NearestElongation(*earth, *moon, phase->second, jd + 1), jd, kSecond)
                << event.Id;
        } else if (event.Type == Equinox || event.Type == Solstice) {
            // Equinoxes and solstices lie at multiples of 90 degrees. The remainder is the signed
            // distance to the nearest one, so 359.99 gives -0.01 and not 89.99. An error of 0.01
            // degrees would be about 15 minutes, far more than the second allowed. Which of the
            // four seasons it is isn't checked here.
            const double missing = std::remainder(EclipticCalculator::SunLongitude(*earth, jd), 90);
            EXPECT_NEAR(missing / kSunADay, 0, kSecond) << event.Id;
        }
    }
}

TEST_F(ShippedCalendar, KnowsTheDaysOfThePlanets) {
    using Object = CalendarEventObject;
    const struct {
        CalendarEventType type;
        Object object;
        std::string days;
    } kCases[] = {{Opposition, Object::Mars, "2027-02-19 2029-03-25 2031-05-04 2033-06-28 2035-09-15 "},
                  {Elongation, Object::Venus, "2026-08-15 2027-01-03 "},
                  {Conjunction, Object::Jupiter, "2026-06-09 2026-06-17 2026-08-15 "}};
    for (const auto& [type, object, days] : kCases) {
        std::string found;
        for (const CalendarEvent& event : Events({.object = object, .type = type})) {
            // The formatted moment begins with the date as YYYY-MM-DD, and its first ten
            // characters are kept.
            const std::string day = UtcText::Format(
                *Astronomy::AstroDate::Convert(Astronomy::AstroDate(event.StartDate, AstronomyTimeZoneInfo())));
            found += day.substr(0, 10) + " ";
        }
        // Only the beginning is compared, since the calendar may go on after the listed days. As
        // the query has no start date, an unlisted earlier event would still fail the test.
        EXPECT_EQ(found.substr(0, days.size()), days);
    }
}

TEST_F(ShippedCalendar, KnowsShowersAndWhomTheMoonHides) {
    using Object = CalendarEventObject;
    // Showers have no named constants here and are addressed by type and number.
    const auto shower = [](int number) { return Object{SkyObjectType::MeteorShower, number}; };
    const struct {
        CalendarEventType type;
        Object object;
        std::string days;  // of 2026
    } kCases[] = {{MeteorShowerPeak, shower(7), "08-12 "},
                  {MeteorShowerPeak, shower(10), "01-03 "},  // begins before New Year
                  {MeteorShowerPeak, shower(4), "12-14 "},
                  {MeteorShowerPeak, shower(171), ""},  // by day
                  {MeteorShower, shower(7), "07-17 "},
                  {Occultation, Object::Venus, "06-17 09-14 11-07 "},
                  {Occultation, Object::Jupiter, "09-08 10-06 11-02 11-30 "},
                  {Occultation, Object::Saturn, ""},
                  {Occultation,
                   {SkyObjectType::Star, 80519},
                   "01-14 02-11 03-10 04-06 05-04 05-31 06-27 07-24 08-21 "
                   "09-17 10-14 11-11 "}};  // Antares
    for (const auto& [type, object, days] : kCases) {
        std::string found;
        for (const CalendarEvent& event :
             Events({.object = object, .type = type, .startJd = Jd("2026-01-01"), .endJd = Jd("2027-01-01")})) {
            const Astronomy::AstroDate day(event.StartDate, AstronomyTimeZoneInfo());
            // The query also returns events that began before the window and are still running, so
            // those that start in another year are dropped here.
            if (day.year == 2026) found += fmt::format("{:02}-{:02} ", day.month, day.day);
        }
        // The whole string is compared, so an empty expectation demands that there is no such
        // event in 2026.
        EXPECT_EQ(found, days) << static_cast<int>(type) << " " << object.Number;
    }
}

TEST_F(ShippedCalendar, ShowersHaveTheSameDatesInLeapYears) {
    const CalendarEventObject perseids{SkyObjectType::MeteorShower, 7};
    for (const std::string year : {"2027", "2028"}) {
        // The first of August lies inside the shower, which is found because it hasn't ended yet.
        // Later years match as well, as no end is given, but sorting puts this year's shower
        // first.
        const auto found = Events({.object = perseids, .type = MeteorShower, .startJd = Jd(year + "-08-01")});
        ASSERT_FALSE(found.empty());
        // The dates must be exact midnights: a start counted in days from New Year would slip by
        // one after 29 February 2028.
        EXPECT_EQ(found[0].StartDate, Jd(year + "-07-17"));
        EXPECT_EQ(found[0].EndDate, Jd(year + "-08-25"));
    }
}

TEST_F(ShippedCalendar, EveryEventHasItsTexts) {
    const auto names = Localization::GetTranslations("eventNames"), types = Localization::GetTranslations("eventTypes");
    for (const CalendarEvent& event : Events()) {
        EXPECT_TRUE(names->Contains(event.NameTag)) << event.Id;
        // A type needs a second text for its plural, stored under the same tag with a suffix.
        EXPECT_TRUE(types->Contains(event.TypeTag) && types->Contains(event.TypeTag + "_PLURAL")) << event.Id;
    }
}

}  // namespace
}  // namespace Tovu::Sky::SkyCalculator
