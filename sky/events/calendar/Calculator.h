#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/basics/Range.h"
#include "common/services/place/Location.h"
#include "sky/events/calendar/CalendarCalculator.h"
#include "sky/events/calendar/SkyObjectCache.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/frames/MoonPhase.h"

namespace Tovu::Sky::SkyCalculator {

// What happens in the sky over one place: when things rise, can be seen and stand highest, how much of an eclipse there
// is to see, which planets the night has.
//
//   Calculator calculator(std::make_shared<SkyObjectCache>(records), london, zone);
//   for (const CalendarEvent& visible : calculator.CalcVisibleElevationEvents(CalendarEventObject::Jupiter, jd, 1)) ...
//
// Dates are Julian dates in UTC; 0 stands for none. A day is the 24 hours from a date. What the catalogue doesn't know
// never rises. A calculator belongs to one thread.
class Calculator {
public:
    using Object = CalendarEventObject;

    Calculator(std::shared_ptr<SkyObjectCache> objects, LocationService::Location location,
               AstronomyTimeZoneInfo timeZone);

    const LocationService::Location& Location() const { return location_; }
    const AstronomyTimeZoneInfo& TimeZoneInfo() const { return timeZone_; }
    const INavigator& Navigator() const { return *navigator_; }
    std::shared_ptr<SkyObject> GetSkyObject(const Object& object) { return objects_->Get(object); }

    // Degrees above the horizon, lifted by the air.
    std::optional<double> CalcElevation(const Object& object, double jd);
    double CalcMaxElevationJd(const Object& object, double jd, double period);

    // Rises, sets and culminations, with an altitude in the horizon's place.
    std::vector<CalendarEvent> CalcCalendarEvents(const Object& object, double jd, double period,
                                                  double riseSetElevation = 0,
                                                  const CalendarEventTypes& types = CalendarCalculator::kTransitTypes);
    // When it is up, as events of the type AboveHorizon. Those in which it stays below 10 degrees are left out.
    std::vector<CalendarEvent> CalcVisibleElevationEvents(const Object& object, double jd, double period);

    struct RiseSet {
        double rise = 0;
        double set = 0;
    };
    // The last ones of the day, or the first.
    RiseSet CalcRiseSetTime(const Object& object, double jd, bool takeFirst = false);
    // The same with the ends of the day where one is missing. What is down all day rises after it has set.
    RiseSet CalcClampedRiseSetTime(const Object& object, double jd);

    // Those that are up while the Sun is down, on one day.
    std::vector<Object> CalcPlanetsAboveHorizon(const std::vector<Object>& planets, double jd);

    // That of a day is the one in which the Moon passes the meridian. The angle runs from 0 at full Moon to a whole
    // turn; the phase from -1 to 1, with 0 at new Moon.
    double CalcMoonPhaseTime(double jd);
    double CalcMoonPhaseAngle(double jd);
    double CalcMoonPhase(double jd) { return MoonPhaseFunction(CalcMoonPhaseAngle(jd)); }
    static double MoonPhaseFunction(double moonPhaseAngle);
    MoonPhase CalcNamedMoonPhase(double jd);
    // The lit part of the disc at a moment.
    int CalcMoonPhasePercent(double jd);

    // The place in the zodiac, from 0 where the Ram begins to 12, and its constellation, "Ari".
    double CalcPlanetPositionInConstellation(const Object& object, double jd);
    static std::string_view GetPlanetInConstellation(double position);

    // What there is to see of an eclipse, as an event of the type AboveHorizon. Its AssociatedInfo tells when it is
    // greatest, and which part of the disc is covered then.
    static constexpr const char* CulminationJdKey = "CulminationJd";
    static constexpr const char* CoveredKey = "Covered";
    std::optional<CalendarEvent> CalcSolarEclipseVisibility(const CalendarEvent& eclipse);
    std::optional<CalendarEvent> CalcLunarEclipseVisibility(const CalendarEvent& eclipse);

    // While the Moon hides the second object of an event, at this place and whether it is up or not.
    std::optional<DoubleRange> CalcOccultation(const CalendarEvent& event);

    // The first and the last day of a shower, as its record has them.
    std::optional<std::pair<int, int>> GetMeteorShowerStaticStartFinishDay(const Object& object);

    // When it stands at a chosen place; see AzimuthAltitudeInverseCalculator.
    std::vector<DoubleRange> JdByAltitude(const Object& object, double jd, double period, double altitude,
                                          double tolerance);
    std::vector<DoubleRange> JdByAzimuth(const Object& object, double jd, double period, double azimuth,
                                         double tolerance);
    std::vector<DoubleRange> JdByAzimuthAltitude(const Object& object, double jd, double period, double azimuth,
                                                 double azimuthTolerance, double altitude, double altitudeTolerance);

    // Who is on board of the space station, from the list of its missions. Null when nobody knows.
    static Json IssCrew(const Json& missions, double jd);

private:
    double Elevation(const Object& object, double jd) { return CalcElevation(object, jd).value_or(0); }
    std::vector<CalendarEvent> Passes(const Object& object, const SkyObject& satellite, double jd, double period,
                                      double elevation, const CalendarEventTypes& types) const;
    std::vector<CalendarEvent> VisibleEvents(const Object& object, double jd, double period, VisualAltitude elevation,
                                             const std::vector<CalendarEvent>& transits, double minimum) const;
    // What an eclipse darkens and what comes before it: radii, and how far their middles are apart.
    struct Discs {
        double bright;
        double dark;
        double apart;

        // From 0, where they touch, to 1.
        double Depth() const { return 1 - apart / (bright + dark); }
        // As a part of the area.
        double Covered() const;
    };
    std::optional<CalendarEvent> EclipseVisibility(const CalendarEvent& eclipse, const Object& body,
                                                   const std::function<Discs(double)>& discs);

    std::shared_ptr<SkyObjectCache> objects_;
    LocationService::Location location_;
    AstronomyTimeZoneInfo timeZone_;
    std::unique_ptr<PlanetNavigator> navigator_;
};

}  // namespace Tovu::Sky::SkyCalculator
