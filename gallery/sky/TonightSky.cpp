/*
 * Works out what can be seen in one night and draws the pictures for it. LookAtTonight first
 * settles the span of the night and samples the Sun's altitude through what is left of it. SightOf
 * uses these samples to find when a body stands highest in a sky dark enough for it. The day's
 * events then become sights or tips, and those after the night may go to the later ones. Draw
 * comes near the end, because it needs the sights and adds rise, set and name places to them. A jd
 * of 0 in a sight means that no moment was found.
 */
#include "gallery/sky/TonightSky.h"

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/AstroDate.h"
#include "gallery/guide/GuideSky.h"
#include "sky/events/tonight/EventVisibility.h"
#include "sky/events/tonight/TodaySpecialEventsCalculator.h"
#include "sky/model/bodies/PlanetSolarObject.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/search/SunObjectCalculator.h"

namespace Tovu::Quenvar {
namespace {

using namespace Sky::SkyCalculator;
using Body = CalendarEventObject;
using Type = Sky::SkyObjectType;

constexpr double kHour = 1 / 24.0;

// Every ten minutes of what is left of a night.
std::vector<std::pair<double, double>> SunAltitudes(Calculator& calculator, const DoubleRange& night, double now) {
    std::vector<std::pair<double, double>> altitudes;
    // Starts at the next full step of 1/144 day: from 20:03 UT the first sample is at 20:10. A
    // night that is already over gives an empty list, and with it neither stars nor sights.
    for (double jd = std::ceil(std::max(night.low, now) * 144) / 144; jd < night.High(); jd += 1.0 / 144)
        altitudes.emplace_back(jd, calculator.CalcElevation(Body::Sun, jd).value_or(0));
    return altitudes;
}

TonightSky::Sight SightOf(const Body& object, Calculator& calculator,
                          const std::vector<std::pair<double, double>>& sun) {
    // The default altitude of 8 is what the first find has to beat. A body that reaches only 6
    // degrees keeps jd 0; one that stands at 12 and later at 20 ends with the moment of 20. Of
    // equal altitudes the earlier stays.
    TonightSky::Sight sight{object};
    const auto body = calculator.GetSkyObject(object);
    if (!body || sun.empty()) return sight;
    const double magnitude =
        body->GetMagnitude(*calculator.GetSkyObject(Body::Sun), sun.front().first, calculator.Navigator());
    // The limit depends on the body's brightness, so each body may count other samples as dark.
    // The magnitude is taken once, at the first sample, for the whole night.
    const double darkness = HighestSunFor(*body, magnitude);
    for (const auto& [jd, sunAltitude] : sun) {
        if (sunAltitude > darkness) continue;
        const double altitude = calculator.CalcElevation(object, jd).value_or(0);
        if (altitude > sight.altitude) sight = {object, jd, altitude};
    }
    if (sight.jd == 0) return sight;
    sight.azimuth = body->GetAzimuth(sight.jd, calculator.Navigator());
    if (const auto* figure = dynamic_cast<const Sky::Constellation*>(body.get())) {
        const auto starOf = [&](int id) { return calculator.GetSkyObject({Type::Star, id}); };
        sight.figure = DrawFigure(*figure, starOf, calculator, sight.jd);
    }
    return sight;
}

// An eclipse is seen by day, too, and best when it is deepest. What the Moon hides vanishes at a moment of its own.
TonightSky::Sight SightOf(const CalendarEvent& event, Calculator& calculator,
                          const std::vector<std::pair<double, double>>& sun) {
    const auto visibility = VisibilityInfo::Of(event);
    auto moment = visibility ? visibility->CulminationJd() : std::nullopt;
    if (visibility && event.Type == CalendarEventType::Occultation) moment = visibility->Period.low;
    // Without a moment of its own, the event takes the best dark one of its first object, which
    // may be none. A moment of its own is kept however low the object stands then. Either way the
    // event must have an object.
    if (!moment) return SightOf(event.Objects.front(), calculator, sun);
    return {event.Objects.front(), *moment, calculator.CalcElevation(event.Objects.front(), *moment).value_or(0),
            calculator.GetSkyObject(event.Objects.front())->GetAzimuth(*moment, calculator.Navigator())};
}

// The clouds of each hour that a forecast knows.
OfPart CloudsOf(const ForecastData& forecast, const DoubleRange& span) {
    std::vector<std::pair<double, double>> hours;
    for (const ForecastDayData& day : forecast.Daily.value_or(std::vector<ForecastDayData>())) {
        for (const ForecastCurrentData& hour : day.Hourly.value_or(std::vector<ForecastCurrentData>())) {
            if (hour.CloudCover)
                hours.emplace_back(Astronomy::AstroDate::Convert(hour.DateTime).JulianDate(), *hour.CloudCover);
        }
    }
    // The search below needs the hours in order of time.
    std::ranges::sort(hours);
    return [hours = std::move(hours), span](double part) {
        const double jd = span.low + part * span.length;
        const auto after = std::ranges::lower_bound(hours, jd, {}, [](const auto& hour) { return hour.first; });
        // Outside the known hours the sky is drawn without clouds. This also makes sure that there
        // is an hour before the one found.
        if (after == hours.begin() || after == hours.end()) return 0.0;
        const auto before = after - 1;
        // With 40 at 22:00 and 80 at 23:00, 22:15 gives 50. The hour before is strictly earlier
        // than jd and the one after is not, so the divisor can't be 0.
        return std::lerp(before->second, after->second, (jd - before->first) / (after->first - before->first));
    };
}

void Draw(TonightSky& tonight, Calculator& calculator, const std::optional<ForecastData>& forecast, double now) {
    // A polar night already lasts a whole day, so it gets no extra hour at either end.
    const double around = tonight.isPolar ? 0 : kHour;
    const DoubleRange span{tonight.dark.low - around, tonight.dark.length + 2 * around};
    tonight.pictured = span;
    const auto altitudeOf = [&](const Body& object) {
        return Sampled(
            [&](double part) { return calculator.CalcElevation(object, span.low + span.length * part).value_or(0); });
    };
    NightSky sky{.sunAltitude = altitudeOf(Body::Sun),
                 .now = (now - span.low) / span.length,
                 .height = TonightSky::PictureHeight};
    if (forecast) sky.clouds = CloudsOf(*forecast, span);
    for (TonightSky::Sight& sight : tonight.sights) {
        if (sight.object.Type != Type::Planet) continue;
        const OfPart altitude = altitudeOf(sight.object);
        sky.paths.push_back(
            {altitude, sight.object == Body::Moon ? Engine::Vector3{214, 223, 240} : Engine::Vector3{232, 206, 170},
             0.04f});
        std::vector<std::pair<double, Engine::Vector2>> places;
        for (double part = 0; part < 1; part += 0.01) {
            const double degrees = altitude(part);
            if (degrees < 4) continue;
            // Sorted upwards, so places in a dark sky come first and the higher ones lead: 30
            // degrees in the dark gives -30, 60 degrees in a bright sky gives 40. No altitude can
            // make up for the 100. The scene reads the first place as the best.
            places.push_back({(sky.sunAltitude(part) > -4 ? 100 : 0) - degrees,
                              {static_cast<float>(part), static_cast<float>(NightHeight(degrees))}});
        }
        std::ranges::sort(places, {}, [](const auto& place) { return place.first; });
        for (const auto& place : places) sight.places.push_back(place.second);
        for (const CalendarEvent& event :
             calculator.CalcCalendarEvents(sight.object, tonight.dark.low, tonight.dark.length)) {
            // Only the night itself is searched, without the extra hours of the picture. A rise
            // before dusk leaves 0.
            if (event.Type == CalendarEventType::Rise) sight.rise = event.StartDate;
            if (event.Type == CalendarEventType::Set) sight.set = event.StartDate;
        }
    }
    tonight.picture = DrawNight(sky);
}

}  // namespace

TonightSky LookAtTonight(const TodaySummary& today, Calculator& calculator, const std::optional<ForecastData>& forecast,
                         int score) {
    TonightSky tonight;
    const double midnight = today.LocalNightJd, now = today.NowOrLocalNightJd();
    const auto night = TodayPeriods::SkyTodayPeriodOfInterest(calculator, midnight).night;
    tonight.isPolar = !night || night->length >= 1;
    // In the morning the night is still that which began the day before. Without a sunrise it ends with the last stars.
    const bool isMorning = now < midnight + 0.5 && calculator.CalcElevation(Body::Sun, now).value_or(0) < kSunForStars;
    // The polar span lasts from noon to noon. At 2:00, with the Sun low enough for stars, it began
    // at yesterday's noon; at 15:00 it begins at today's.
    tonight.dark = tonight.isPolar ? DoubleRange{isMorning ? midnight - 0.5 : midnight + 0.5, 1} : *night;
    const auto sun = SunAltitudes(calculator, tonight.dark, now);
    tonight.hasStars = std::ranges::any_of(sun, [](const auto& at) { return at.second < kSunForStars; });
    // As one asks at dusk: later the Moon may have ended it.
    const Sky::SkyParams moment(std::min(now, tonight.dark.low), calculator.Location(), calculator.TimeZoneInfo());
    tonight.moonless = Sky::SunObjectCalculator::TotalDarknessTimePeriod(
        dynamic_cast<const Sky::SunSolarObject&>(*calculator.GetSkyObject(Body::Sun)),
        dynamic_cast<const Sky::SolarObject&>(*calculator.GetSkyObject(Body::Moon)), moment, calculator.Navigator());
    // What the next afternoon brings needs its own date.
    const double end = std::max(tonight.NoonBefore() + 1, tonight.dark.High());
    for (CalendarEvent& event : TodaySpecialEventsCalculator(today, calculator).SkyTodayEvents()) {
        if (event.Type != CalendarEventType::AboveHorizon) {
            TonightSky::Sight sight = SightOf(event, calculator, sun);
            const bool isMissed = event.Type == CalendarEventType::Occultation && sight.jd < now;
            // A tip without a moment has jd 0 and passes this test, so it is still told, just
            // without a time.
            if (!isMissed && sight.jd < end) tonight.tips.push_back({event, std::move(sight)});
        } else if (TonightSky::Sight sight = SightOf(event.Objects.front(), calculator, sun); sight.jd != 0) {
            tonight.sights.push_back(std::move(sight));
        }
    }
    const auto moon = std::ranges::find(tonight.sights, Body::Moon, &TonightSky::Sight::object);
    // If the Moon isn't among the sights, its values keep their defaults. This has to come before
    // the sorting, after which the iterator could point to another sight.
    if (moon != tonight.sights.end()) {
        // The phase is that of the day from noon to noon.
        const double noon = tonight.NoonBefore();
        tonight.moon = {calculator.CalcNamedMoonPhase(noon), calculator.CalcMoonPhasePercent(moon->jd),
                        calculator.CalcMoonPhaseAngle(noon)};
    }
    std::ranges::stable_sort(tonight.sights, {}, &TonightSky::Sight::jd);

    const auto station = std::dynamic_pointer_cast<Sky::Satellite>(calculator.GetSkyObject(Body::Iss));
    for (const CalendarEvent& pass : today.IssEvents) {
        // Stopping at the first pass after the night relies on the passes being in order of time.
        if (!station || pass.StartDate > tonight.dark.High()) break;
        auto way =
            WayOf(*station, *calculator.GetSkyObject(Body::Sun), calculator.Navigator(), pass.StartDate, pass.EndDate);
        if (!IsSeen(way)) continue;
        // Drawn before the way is moved into the list, as it would be empty afterwards.
        const Picture drawn = DrawPass(way, calculator.CalcElevation(Body::Sun, pass.StartDate).value_or(0));
        tonight.passes.push_back({pass.StartDate, std::move(way), drawn});
    }
    for (const CalendarEvent& event : today.CalendarEvents) {
        if (event.Type == CalendarEventType::MeteorShower) continue;  // its peak is an event of its own
        const auto isThis = [&](const TonightSky::Tip& tip) { return tip.event == event; };
        // The tips reach to the next noon and so beyond the night. With dawn at 6:00, an event at
        // 9:00 may already be among them and must not be told twice.
        if (VisibilityInfo::Of(event)->Period.low >= tonight.dark.High() && std::ranges::none_of(tonight.tips, isThis))
            tonight.soon.push_back({event, calculator.CalcMoonPhaseAngle(event.StartDate)});
    }
    // The sights must be complete and sorted by now, since this writes into them.
    Draw(tonight, calculator, forecast, now);
    if (tonight.hasStars) tonight.score = score;
    tonight.gauge = DrawGauge(tonight.score / 100.0);
    return tonight;
}

}  // namespace Tovu::Quenvar
