/*
 * Checks the calculator of sky events against known circumstances of eclipses, occultations,
 * risings, settings, Moon phases and the Sun's path through the zodiac. At builds a calculator for
 * a latitude and longitude, and the cases compare its Julian dates with expected moments, mostly
 * within a minute or a few. Some expectations are given as times, others come from a plain search
 * or from arithmetic on a simple curve. The crew list and the saving and comparing of places are
 * checked here as well.
 */
#include "sky/events/calendar/Calculator.h"

#include <gtest/gtest.h>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Dispatcher.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/events/calendar/LocationHelper.h"
#include "sky/events/forecast/StargazingIndexDelegate.h"
#include "sky/events/test/Dates.h"
#include "sky/model/frames/SkyObject.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;
using Object = CalendarEventObject;
using LocationService::Location;

// With the catalogue that ships.
Calculator At(double latitude, double longitude) {
    Dispatcher::Instance();
    // Static, so the catalogue is created once and shared by the calculators made here, while each
    // of them gets an object cache of its own.
    static const auto records = std::make_shared<SkyObjectsDataProvider>();
    return {std::make_shared<SkyObjectCache>(records), Location(latitude, longitude, 0), {}};
}

TEST(CalendarCalculator, TurnsAltitudesIntoEvents) {
    // Up from 0.25 to 0.75 of each day, highest at noon.
    const auto wave = [](double jd) { return -std::cos(2 * 3.14159265358979 * jd); };
    // Writes each event as a letter and its date times 100, so a rise at 1.25 reads r125. The
    // shift lifts or lowers the whole curve against the horizon.
    const auto text = [&](double from, double period, double shift, const CalendarEventTypes& types) {
        std::string all;
        for (const CalendarEvent& event : CalendarCalculator::CalcTransitEvents(
                 from, period, Object::Mars, [&](double jd) { return wave(jd) + shift; }, types)) {
            EXPECT_EQ(event.Objects, std::vector{Object::Mars});
            EXPECT_EQ(event.StartDate, event.EndDate);
            all += (event.Type == Rise  ? "r"
                    : event.Type == Set ? "s"
                                        : "c") +
                   std::to_string(std::lround(event.StartDate * 100)) + " ";
        }
        return all;
    };
    const auto& all = CalendarCalculator::kTransitTypes;
    EXPECT_EQ(text(1, 1, 0, all), "r125 c150 s175 ");
    // The highest points at 1.5 and 2.5 fall on the two ends of this period and are not reported.
    EXPECT_EQ(text(1.5, 1, 0, all), "s175 r225 ");
    // Only the types asked for come back: the risings of both days, but no culmination or setting.
    // FullMoon adds nothing, as a height can't tell it.
    EXPECT_EQ(text(1, 2, 0, {Rise, FullMoon}), "r125 r225 ");
    // Shifted by 2 the curve runs from 1 to 3, shifted by -2 from -3 to -1. It never crosses the
    // horizon, and then its peaks are not reported either.
    EXPECT_EQ(text(1, 2, 2, all), "");
    EXPECT_EQ(text(1, 2, -2, all), "");
    // The curve climbs until 1.5, so between 1 and 1.3 it is highest at the very end.
    EXPECT_NEAR(CalendarCalculator::CalcMaxElevationJd(1, 0.3, wave), 1.3, 1e-5);
}

// Keeps its times as text, because the date of the end also completes the local times in the cases
// below.
struct Eclipse {
    CalendarEventType type;
    const char *from, *to;  // on the whole Earth

    CalendarEvent Event() const { return {.Type = type, .StartDate = Jd(from), .EndDate = Jd(to)}; }
};
constexpr Eclipse kSpain2026{TotalSolarEclipse, "2026-08-12T15:34Z", "2026-08-12T19:58Z"};

// Asks for both kinds without looking at the type. A solar eclipse must get no answer from the
// lunar search and the other way round, so at most one of them may reply.
std::optional<CalendarEvent> Seen(Calculator& calculator, const CalendarEvent& eclipse) {
    const auto solar = calculator.CalcSolarEclipseVisibility(eclipse);
    const auto lunar = calculator.CalcLunarEclipseVisibility(eclipse);
    EXPECT_FALSE(solar && lunar);
    return solar ? solar : lunar;
}

// The greatest moment is no field of the event but an entry in its associated info, so call this
// only for an eclipse that was seen.
double Greatest(const CalendarEvent& seen) {
    return seen.AssociatedInfo[Calculator::CulminationJdKey].get<double>();
}

// Published local circumstances. At most of these places the Sun or the Moon rises or sets meanwhile.
TEST(Calculator, EclipsesAreSeenAtTheirTimes) {
    constexpr Eclipse kAmerica2024{TotalSolarEclipse, "2024-04-08T15:42Z", "2024-04-08T20:53Z"};
    constexpr Eclipse kNorth2021{AnnularSolarEclipse, "2021-06-10T08:12Z", "2021-06-10T13:11Z"};
    constexpr Eclipse kAndes2019{TotalSolarEclipse, "2019-07-02T16:55Z", "2019-07-02T21:51Z"};
    constexpr Eclipse kPacific2012{AnnularSolarEclipse, "2012-05-20T20:56Z", "2012-05-21T02:49Z"};
    constexpr Eclipse kMarch2025{TotalLunarEclipse, "2025-03-14T03:57Z", "2025-03-14T10:00Z"};
    constexpr Eclipse kJuly2018{TotalLunarEclipse, "2018-07-27T17:14Z", "2018-07-27T23:29Z"};
    constexpr Eclipse kNovember2022{TotalLunarEclipse, "2022-11-08T08:02Z", "2022-11-08T13:56Z"};
    const struct {
        const char* place;
        double latitude, longitude;
        Eclipse eclipse;
        const char *start, *greatest, *end;  // empty where there is nothing to see
        double covered = -1;                 // of the disc; below 0 where it is not published
    } kCases[] = {
        {"Valencia", 39.47, -0.38, kSpain2026, "17:38:20", "18:33:01", "19:01", 1},
        {"London", 51.5, -0.13, kSpain2026, "17:17", "18:13", "19:06", 0.91},
        {"Palma", 39.57, 2.65, kSpain2026, "17:38", "18:31:50", "18:49"},
        {"A Coruna", 43.371, -8.396, kSpain2026, "17:31", "18:28", "19:22"},
        {"Reykjavik", 64.147, -21.942, kSpain2026, "16:47", "17:48", "18:47"},
        {"Dallas", 32.777, -96.797, kAmerica2024, "17:23", "18:42:40", "20:02:40", 1},
        {"Sydney", -33.87, 151.21, kAmerica2024, "", "", ""},
        {"New York", 40.713, -74.006, kNorth2021, "09:25", "09:32:40", "10:30:40"},
        {"Toronto", 43.653, -79.383, kNorth2021, "09:36", "09:40", "10:38"},
        {"Buenos Aires", -34.604, -58.382, kAndes2019, "19:36", "20:44", "20:54"},
        {"Albuquerque", 35.084, -106.65, kPacific2012, "00:28", "01:35:45", "02:08"},
        {"Dallas", 32.777, -96.797, kMarch2025, "05:09:40", "06:58:43", "08:47:52", 1},
        {"London", 51.5, -0.13, kJuly2018, "19:50", "20:21:44", "22:19:00"},
        {"New York", 40.713, -74.006, kNovember2022, "09:09:12", "10:59:11", "11:41"},
    };
    for (const auto& [place, latitude, longitude, eclipse, start, greatest, end, covered] : kCases) {
        SCOPED_TRACE(std::string(place) + " " + eclipse.from);
        Calculator calculator = At(latitude, longitude);
        const auto seen = Seen(calculator, eclipse.Event());
        // Stops the case when the answer and the table disagree, since the checks below read the
        // event.
        ASSERT_EQ(seen.has_value(), *start != 0);
        if (!seen) continue;
        // The answer is the span in which the eclipse can be watched here, so it no longer has the
        // type of the eclipse.
        EXPECT_EQ(seen->Type, AboveHorizon);
        // Completes a time with the date on which the eclipse ends. For Albuquerque the first 11
        // characters are "2012-05-21T", and "00:28" becomes 2012-05-21T00:28Z; the date of the
        // start would be a day too early.
        const auto at = [&](const char* time) { return Jd((std::string(eclipse.to, 11) + time + "Z").c_str()); };
        EXPECT_NEAR(seen->StartDate, at(start), kMinute);
        EXPECT_NEAR(Greatest(*seen), at(greatest), kMinute);
        EXPECT_NEAR(seen->EndDate, at(end), kMinute);
        if (covered < 0) continue;
        // The share is 1 for a disc covered whole; 0.91 accepts 0.905 to 0.915.
        EXPECT_NEAR(seen->AssociatedInfo[Calculator::CoveredKey].get<double>(), covered, 0.005);
    }
}

// A plain search through the seen part: when are the middles of the Sun and the Moon closest?
TEST(Calculator, AnEclipseIsGreatestWhileItIsSeen) {
    for (const auto& [latitude, longitude] :
         {std::pair(41.9, 12.5), std::pair(45.5, 9.2), std::pair(43.3, 5.4), std::pair(42.7, -1.6),
          std::pair(36.7, 3.1), std::pair(28.1, -15.4), std::pair(52.5, 5.0), std::pair(69.6, 19.0)}) {
        // The latitude alone names the case, as no two of these places share one.
        SCOPED_TRACE(latitude);
        Calculator calculator = At(latitude, longitude);
        const auto seen = Seen(calculator, kSpain2026.Event());
        ASSERT_TRUE(seen);
        const INavigator& there = calculator.Navigator();
        // Angle between the Sun and the Moon as seen from the place itself. The observer's
        // position is subtracted because the Moon is so near that its direction changes noticeably
        // from place to place.
        const auto away = [&](double jd) {
            const auto toward = [&](const Object& body) {
                return calculator.GetSkyObject(body)->GetPosition(jd, there) - there.Position(jd);
            };
            return MathLib::Vector3D::Angle(toward(Object::Sun), toward(Object::Moon));
        };
        double closest = seen->StartDate;
        // Steps of ten seconds, well within the tolerance of one minute used below.
        for (double jd = closest; jd <= seen->EndDate; jd += kMinute / 6) {
            if (away(jd) < away(closest)) closest = jd;
        }
        EXPECT_NEAR(Greatest(*seen), closest, kMinute);
        // Where the Sun sets before the two are closest, the greatest moment must still be one
        // that can be seen.
        EXPECT_GE(Greatest(*seen), seen->StartDate);
        EXPECT_LE(Greatest(*seen), seen->EndDate);
    }
}

TEST(Calculator, TheMoonHidesBodiesWhereItStandsBeforeThem) {
    const struct {
        const char* place;
        double latitude, longitude;
        Object hidden;
        const char *from, *to;  // on the whole Earth
        const char *vanishes, *returns;
    } kCases[] = {
        {"New York", 40.713, -74.006, Object::Mars, "2025-01-14T01:30Z", "2025-01-14T06:00Z", "2025-01-14T02:21Z",
         "2025-01-14T03:37Z"},
        {"Los Angeles", 34.05, -118.24, Object::Mars, "2022-12-08T02:00Z", "2022-12-08T07:00Z", "2022-12-08T02:30Z",
         "2022-12-08T03:30Z"},
        {"Phoenix", 33.45, -112.07, Object::Mars, "2022-12-08T02:00Z", "2022-12-08T07:00Z", "2022-12-08T02:32Z",
         "2022-12-08T03:31Z"},
        {"Madrid", 40.4, -3.7, Object::Mars, "2025-01-14T01:30Z", "2025-01-14T06:00Z", "", ""},
    };
    // The times from and to bound the event for the whole Earth. Mars vanishes for New York on 14
    // January 2025, while the same bounds must give no occultation for Madrid.
    for (const auto& [place, latitude, longitude, hidden, from, to, vanishes, returns] : kCases) {
        SCOPED_TRACE(place);
        // The Moon comes first in the objects, the body it hides second.
        const auto seen =
            At(latitude, longitude)
                .CalcOccultation(
                    {.Type = Occultation, .StartDate = Jd(from), .EndDate = Jd(to), .Objects = {Object::Moon, hidden}});
        ASSERT_EQ(seen.has_value(), *vanishes != 0);
        if (!seen) continue;
        // The answer is a range that begins when the body vanishes and ends when it returns.
        EXPECT_NEAR(seen->low, Jd(vanishes), kMinute);
        EXPECT_NEAR(seen->High(), Jd(returns), kMinute);
    }
}

TEST(Calculator, PlanetsThatRiseAfterSunsetCanBeSeen) {
    Calculator greenwich = At(51.48, 0);
    // Joins the numbers of the planets that can be seen into one text, where a planet is then
    // found by its digit: '5' is Jupiter. This works as long as each number has one digit.
    const auto seen = [&](const char* day) {
        std::string numbers;
        for (const Object& planet : greenwich.CalcPlanetsAboveHorizon(
                 {Object::Mercury, Object::Venus, Object::Mars, Object::Jupiter, Object::Saturn}, Jd(day)))
            numbers += std::to_string(planet.Number);
        return numbers;
    };
    // Jupiter rises between sunset and midnight; Mars goes down with the Sun.
    EXPECT_NE(seen("2023-10-01").find('5'), std::string::npos);
    EXPECT_NE(seen("2023-10-01").find('6'), std::string::npos);

    // In the polar day nothing is dark, in the polar night everything that is up.
    Calculator tromso = At(69.65, 18.96);
    EXPECT_TRUE(tromso.CalcPlanetsAboveHorizon({Object::Venus, Object::Jupiter}, Jd("2026-06-21")).empty());
    // The Sun is asked for too, but it stays below the horizon all day, so Jupiter alone is left.
    EXPECT_EQ(tromso.CalcPlanetsAboveHorizon({Object::Sun, Object::Jupiter}, Jd("2026-12-21")),
              std::vector{Object::Jupiter});
}

TEST(Calculator, RiseAndSetAreCompletedWhereOneIsMissing) {
    Calculator tromso = At(69.65, 18.96);
    const double june = Jd("2026-06-21"), december = Jd("2026-12-21");
    const auto day = tromso.CalcClampedRiseSetTime(Object::Sun, june);
    // A Sun that doesn't set gets the bounds of the day: it rises at the beginning and sets at the
    // end.
    EXPECT_EQ(std::pair(day.rise, day.set), std::pair(june, june + 1));
    const auto night = tromso.CalcClampedRiseSetTime(Object::Sun, december);
    // A Sun that doesn't rise gets the same bounds the other way round. A rise one day after the
    // set is thus how callers recognise the polar night.
    EXPECT_EQ(std::pair(night.rise, night.set), std::pair(december + 1, december));
    // The Earth, on which the observer stands, has no events of its own.
    EXPECT_TRUE(tromso.CalcCalendarEvents(Object::Earth, june, 1).empty());

    // Early in August it sets twice on one date.
    Calculator north = At(71.434, -5.4);
    const double august = Jd("2028-08-02");
    // With the flag the first setting of the date is given, at 00:07, and without it the last, at
    // 23:46. So far north the Sun sinks at a flat angle, and a small error in its height shifts
    // these times more than elsewhere, which the three minutes allow for.
    EXPECT_NEAR(north.CalcRiseSetTime(Object::Sun, august, true).set, Jd("2028-08-02T00:07Z"), 3 * kMinute);
    EXPECT_NEAR(north.CalcRiseSetTime(Object::Sun, august).set, Jd("2028-08-02T23:46Z"), 3 * kMinute);

    const StargazingIndexDelegate sky(std::make_shared<Calculator>(At(69.65, 18.96)));
    // The date begins at midnight, so only a midnight Sun can make this true.
    EXPECT_TRUE(sky.IsSunUp(june));
    EXPECT_FALSE(sky.IsSunUp(december));
}

// What only just rises is hidden by houses and haze.
TEST(Calculator, WhatStaysLowIsNotVisible) {
    const double jd = Jd("2026-12-21");
    // The Sun culminates at about 66.56 degrees less the latitude.
    EXPECT_TRUE(At(58, 0).CalcVisibleElevationEvents(Object::Sun, jd, 1).empty());
    // At latitude 55 the Sun climbs to about 11.56 degrees, against 8.56 at latitude 58, so the
    // height it needs to count as visible lies between the two.
    Calculator south = At(55, 0);
    const auto visible = south.CalcVisibleElevationEvents(Object::Sun, jd, 1);
    ASSERT_EQ(visible.size(), 1u);
    const auto [rise, set] = south.CalcRiseSetTime(Object::Sun, jd);
    // Once the Sun gets high enough, the span runs from its true rise to its true set, not from
    // the moment it passes the needed height.
    EXPECT_EQ(visible.front().StartDate, rise);
    EXPECT_EQ(visible.front().EndDate, set);
    // A period from noon to noon holds the afternoon of one day and the morning of the next. That
    // makes two spans, cut off at the ends of the period.
    const auto later = south.CalcVisibleElevationEvents(Object::Sun, jd + 0.5, 1);
    ASSERT_EQ(later.size(), 2u);
    EXPECT_EQ(later.front().StartDate, jd + 0.5);
    EXPECT_EQ(later.back().EndDate, jd + 1.5);
}

TEST(Calculator, TheMoonHasOnePhaseADay) {
    Calculator london = At(51.5, 0);
    EXPECT_NEAR(london.CalcMoonPhase(Jd("2026-08-12")), 0, 0.04);              // new, with an eclipse
    // Full moon may come out as 1 or as -1, so only the size is compared.
    EXPECT_NEAR(std::abs(london.CalcMoonPhase(Jd("2026-08-28"))), 1, 0.04);    // full, with another one
    EXPECT_NEAR(london.CalcMoonPhasePercent(Jd("2026-08-20T02:46Z")), 50, 1);  // first quarter
    // At the moment of new moon the percentage has to be exactly 0, not just close to it.
    EXPECT_EQ(london.CalcMoonPhasePercent(Jd("2026-08-12T17:37Z")), 0);
}

TEST(Calculator, TheSunAndTheMoonNeedNoCatalogue) {
    // A cache without a catalogue is allowed: the Sun and the Moon must still be found, almost
    // where the full catalogue puts them, while Mars has no elevation at all.
    Calculator alone(std::make_shared<SkyObjectCache>(nullptr), Location(51.5, 0, 0), {});
    Calculator london = At(51.5, 0);
    const double jd = Jd("2026-08-12T17:37Z");
    for (const Object& object : {Object::Sun, Object::Moon}) {
        // No elevation comes near 99, so a missing answer fails the comparison.
        EXPECT_NEAR(alone.CalcElevation(object, jd).value_or(99), *london.CalcElevation(object, jd), 0.005);
    }
    EXPECT_FALSE(alone.CalcElevation(Object::Mars, jd));
}

TEST(Calculator, TheSunWandersThroughTheZodiac) {
    Calculator london = At(51.5, 0);
    // These are the constellations in which the Sun really stands, not the astrological signs: on
    // 21 March it is in Pisces, though the sign of Aries begins then.
    for (const auto& [day, name] : {std::pair("2026-01-01", "Sgr"), std::pair("2026-03-21", "Psc"),
                                    std::pair("2026-07-01", "Gem"), std::pair("2026-10-01", "Vir")}) {
        // One number carries both the constellation and the place within it; the call below takes
        // the abbreviation out of it.
        const double position = london.CalcPlanetPositionInConstellation(Object::Sun, Jd(day));
        EXPECT_EQ(Calculator::GetPlanetInConstellation(position), name) << day << " " << position;
    }
}

TEST(Calculator, KnowsTheCrewOfADay) {
    // Only the first entry is complete. The second has its year as text and no other field, and
    // the third isn't an object; neither may disturb the search.
    const auto missions = RequireJson(R"([
        {"startYear": 2020, "startMonth": 11, "startDay": 16, "finishYear": 2021, "finishMonth": 5, "finishDay": 2,
         "crew": ["Hopkins", "Glover"]}, {"startYear": "2021"}, 7])");
    EXPECT_EQ(Calculator::IssCrew(missions, Jd("2021-01-01")).size(), 2u);
    // By noon of the finish day the crew no longer counts as aboard.
    EXPECT_TRUE(Calculator::IssCrew(missions, Jd("2021-05-02T12:00Z")).is_null());
    // Without a list of missions the answer is null too, not an error.
    EXPECT_TRUE(Calculator::IssCrew(nullptr, Jd("2021-01-01")).is_null());
}

TEST(LocationHelper, PlacesComeBackFromFiles) {
    Location place(42, "Moscow", "moscow", "Europe/Moscow", "RU", 55.75, 37.62, 150);
    // Goes through text and not just through the JSON object, so the coordinates must survive
    // being printed and parsed.
    const auto again = LocationHelper::FromDictionary(RequireJson(JsonText(LocationHelper::ToDictionary(place))));
    ASSERT_TRUE(again);
    EXPECT_EQ(*again, place);
    // A latitude without a longitude is not a place.
    EXPECT_FALSE(LocationHelper::FromDictionary({{"latitude", 1}}));

    Location near = place;
    // A degree of latitude is about 111.2 km, so this moves the place 4 km north. The next step
    // makes it 6 km, and the limit for being near lies between the two.
    near.Latitude += 4 / 111.2;
    EXPECT_TRUE(LocationHelper::AreNear(place, near));
    near.Latitude += 2 / 111.2;
    EXPECT_FALSE(LocationHelper::AreNear(place, near));
    near = place;
    near.Longitude += 0.001;
    // A thousandth of a degree is only some 60 metres here, but another time zone is enough to
    // make the places differ.
    near.TimeZone = "Europe/Minsk";
    EXPECT_FALSE(LocationHelper::AreNear(place, near));
}

}  // namespace
}  // namespace Tovu::Sky::SkyCalculator
