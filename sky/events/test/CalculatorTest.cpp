#include "sky/events/calendar/Calculator.h"

#include <gtest/gtest.h>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/UtcText.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/events/calendar/LocationHelper.h"
#include "sky/events/forecast/StargazingIndexDelegate.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using enum CalendarEventType;
using Object = CalendarEventObject;
using LocationService::Location;

constexpr double kMinute = 1 / 1440.0;

double Jd(const char* text) {
    return Astronomy::AstroDate::Convert(*UtcText::Parse(text)).JulianDate();
}

// With the catalogue that ships.
Calculator At(double latitude, double longitude) {
    Dispatcher::Instance();
    static const auto records = std::make_shared<SkyObjectsDataProvider>();
    return {std::make_shared<SkyObjectCache>(records), Location(latitude, longitude, 0), {}};
}

TEST(CalendarCalculator, TurnsAltitudesIntoEvents) {
    // Up from 0.25 to 0.75 of each day, highest at noon.
    const auto wave = [](double jd) { return -std::cos(2 * 3.14159265358979 * jd); };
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
    EXPECT_EQ(text(1.5, 1, 0, all), "s175 r225 ");
    EXPECT_EQ(text(1, 2, 0, {Rise, FullMoon}), "r125 r225 ");
    EXPECT_EQ(text(1, 2, 2, all), "");
    EXPECT_EQ(text(1, 2, -2, all), "");
    EXPECT_NEAR(CalendarCalculator::CalcMaxElevationJd(1, 0.3, wave), 1.3, 1e-5);
}

// Published local circumstances, to two minutes.
TEST(Calculator, EclipsesAreSeenAtTheirTimes) {
    struct Case {
        const char* place;
        double latitude, longitude;
        CalendarEventType type;
        const char *from, *to;               // of the whole eclipse on the Earth
        const char *start, *greatest, *end;  // at the place; empty where there is nothing to see
    };
    const Case kCases[] = {
        {"Dallas", 32.777, -96.797, TotalSolarEclipse, "2024-04-08T15:42Z", "2024-04-08T20:53Z", "2024-04-08T17:23Z",
         "2024-04-08T18:43Z", "2024-04-08T20:03Z"},
        {"Reykjavik", 64.147, -21.942, TotalSolarEclipse, "2026-08-12T15:34Z", "2026-08-12T19:58Z", "2026-08-12T16:47Z",
         "2026-08-12T17:48Z", "2026-08-12T18:47Z"},
        {"A Coruna", 43.371, -8.396, TotalSolarEclipse, "2026-08-12T15:34Z", "2026-08-12T19:58Z", "2026-08-12T17:31Z",
         "2026-08-12T18:28Z", "2026-08-12T19:22Z"},
        {"Sydney", -33.87, 151.21, TotalSolarEclipse, "2024-04-08T15:42Z", "2024-04-08T20:53Z", "", "", ""},
        {"Dallas", 32.777, -96.797, TotalLunarEclipse, "2025-03-14T03:57Z", "2025-03-14T10:00Z", "2025-03-14T05:11Z",
         "2025-03-14T06:59Z", "2025-03-14T08:47Z"},
    };
    for (const Case& c : kCases) {
        Calculator calculator = At(c.latitude, c.longitude);
        const CalendarEvent eclipse{.Type = c.type, .StartDate = Jd(c.from), .EndDate = Jd(c.to)};
        const auto seen = IsSolarEclipse(c.type) ? calculator.CalcSolarEclipseVisibility(eclipse)
                                                 : calculator.CalcLunarEclipseVisibility(eclipse);
        ASSERT_EQ(seen.has_value(), *c.start != 0) << c.place;
        if (!seen) continue;
        EXPECT_EQ(seen->Type, AboveHorizon);
        EXPECT_NEAR(seen->StartDate, Jd(c.start), 2 * kMinute) << c.place << c.start;
        EXPECT_NEAR(seen->EndDate, Jd(c.end), 2 * kMinute) << c.place << c.end;
        EXPECT_NEAR(seen->AssociatedInfo[Calculator::CulminationJdKey].get<double>(), Jd(c.greatest), 2 * kMinute)
            << c.place;
        EXPECT_FALSE(IsSolarEclipse(c.type) ? calculator.CalcLunarEclipseVisibility(eclipse)
                                            : calculator.CalcSolarEclipseVisibility(eclipse));
    }
}

TEST(Calculator, PlanetsThatRiseAfterSunsetCanBeSeen) {
    Calculator greenwich = At(51.48, 0);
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
    EXPECT_EQ(tromso.CalcPlanetsAboveHorizon({Object::Sun, Object::Jupiter}, Jd("2026-12-21")),
              std::vector{Object::Jupiter});
}

TEST(Calculator, RiseAndSetAreCompletedWhereOneIsMissing) {
    Calculator tromso = At(69.65, 18.96);
    const double june = Jd("2026-06-21"), december = Jd("2026-12-21");
    const auto day = tromso.CalcClampedRiseSetTime(Object::Sun, june);
    EXPECT_EQ(std::pair(day.rise, day.set), std::pair(june, june + 1));
    const auto night = tromso.CalcClampedRiseSetTime(Object::Sun, december);
    EXPECT_EQ(std::pair(night.rise, night.set), std::pair(december + 1, december));
    EXPECT_TRUE(tromso.CalcCalendarEvents(Object::Earth, june, 1).empty());

    const StargazingIndexDelegate sky(std::make_shared<Calculator>(At(69.65, 18.96)));
    EXPECT_TRUE(sky.IsSunUp(june));
    EXPECT_FALSE(sky.IsSunUp(december));
}

// What only just rises is hidden by houses and haze.
TEST(Calculator, WhatStaysLowIsNotVisible) {
    const double jd = Jd("2026-12-21");
    // The Sun culminates at about 66.56 degrees less the latitude.
    EXPECT_TRUE(At(58, 0).CalcVisibleElevationEvents(Object::Sun, jd, 1).empty());
    Calculator south = At(55, 0);
    const auto visible = south.CalcVisibleElevationEvents(Object::Sun, jd, 1);
    ASSERT_EQ(visible.size(), 1u);
    const auto [rise, set] = south.CalcRiseSetTime(Object::Sun, jd);
    EXPECT_EQ(visible.front().StartDate, rise);
    EXPECT_EQ(visible.front().EndDate, set);
    const auto later = south.CalcVisibleElevationEvents(Object::Sun, jd + 0.5, 1);
    ASSERT_EQ(later.size(), 2u);
    EXPECT_EQ(later.front().StartDate, jd + 0.5);
    EXPECT_EQ(later.back().EndDate, jd + 1.5);
}

TEST(Calculator, TheMoonHasOnePhaseADay) {
    Calculator london = At(51.5, 0);
    EXPECT_NEAR(london.CalcMoonPhase(Jd("2026-08-12")), 0, 0.04);              // new, with an eclipse
    EXPECT_NEAR(std::abs(london.CalcMoonPhase(Jd("2026-08-28"))), 1, 0.04);    // full, with another one
    EXPECT_NEAR(london.CalcMoonPhasePercent(Jd("2026-08-20T02:46Z")), 50, 1);  // first quarter
    EXPECT_EQ(london.CalcMoonPhasePercent(Jd("2026-08-12T17:37Z")), 0);
}

TEST(Calculator, TheSunWandersThroughTheZodiac) {
    Calculator london = At(51.5, 0);
    for (const auto& [day, name] : {std::pair("2026-01-01", "Sgr"), std::pair("2026-03-21", "Psc"),
                                    std::pair("2026-07-01", "Gem"), std::pair("2026-10-01", "Vir")}) {
        const double position = london.CalcPlanetPositionInConstellation(Object::Sun, Jd(day));
        EXPECT_EQ(Calculator::GetPlanetInConstellation(position), name) << day << " " << position;
    }
}

TEST(Calculator, KnowsTheCrewOfADay) {
    const auto missions = CalendarEvent::Json::parse(R"([
        {"startYear": 2020, "startMonth": 11, "startDay": 16, "finishYear": 2021, "finishMonth": 5, "finishDay": 2,
         "crew": ["Hopkins", "Glover"]}, {"startYear": "2021"}, 7])");
    EXPECT_EQ(Calculator::IssCrew(missions, Jd("2021-01-01")).size(), 2u);
    EXPECT_TRUE(Calculator::IssCrew(missions, Jd("2021-05-02T12:00Z")).is_null());
    EXPECT_TRUE(Calculator::IssCrew(nullptr, Jd("2021-01-01")).is_null());
}

TEST(LocationHelper, PlacesComeBackFromFiles) {
    Location place(42, "Moscow", "moscow", "Europe/Moscow", "RU", 55.75, 37.62, 150);
    const auto again =
        LocationHelper::FromDictionary(CalendarEvent::Json::parse(LocationHelper::ToDictionary(place).dump()));
    ASSERT_TRUE(again);
    EXPECT_EQ(*again, place);
    EXPECT_FALSE(LocationHelper::FromDictionary({{"latitude", 1}}));

    Location near = place;
    near.Latitude += 4 / 111.2;
    EXPECT_TRUE(LocationHelper::AreNear(place, near));
    near.Latitude += 2 / 111.2;
    EXPECT_FALSE(LocationHelper::AreNear(place, near));
    near = place;
    near.Longitude += 0.001;
    near.TimeZone = "Europe/Minsk";
    EXPECT_FALSE(LocationHelper::AreNear(place, near));
}

}  // namespace
}  // namespace Tovu::Sky::SkyCalculator
