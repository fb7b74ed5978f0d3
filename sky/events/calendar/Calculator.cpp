/*
 * Answers what an observer at one place sees of a body: when it rises, culminates and sets, how
 * the Moon is lit, and which part of an eclipse or occultation can be watched. Bodies come from
 * the shared cache, the place from the navigator made in the constructor. Most answers turn a
 * question into a function of time, which a search then scans for zeros or a maximum; eclipses
 * reuse the search for visible spans with depth in place of elevation. Times are Julian dates in
 * days, and 0 stands for no time.
 */
#include "sky/events/calendar/Calculator.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/basics/Json.h"
#include "sky/catalog/records/JsonHelper.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/fixed/Meteor.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/search/AzimuthAltitudeInverseCalculator.h"
#include "sky/model/search/EclipticCalculator.h"

namespace Tovu::Sky::SkyCalculator {
namespace {

using MathLib::Vector3D;

constexpr double kPi = std::numbers::pi;

// Where the constellations of the zodiac begin, on the ecliptic.
struct ZodiacBorder {
    // In hours, while dec is in degrees.
    float ra;
    float dec;
    const char* name;
};
// The order counts: an index here is the whole part of the position that
// CalcPlanetPositionInConstellation returns, and each entry ends where the next begins, the last
// at the first.
constexpr std::array<ZodiacBorder, 12> kZodiac = {{{1.782f, 10.937f, "Ari"},
                                                   {3.406f, 18.541f, "Tau"},
                                                   {6.008f, 23.265f, "Gem"},
                                                   {8.0f, 20.543f, "Cnc"},
                                                   {9.366f, 15.581f, "Leo"},
                                                   {11.622f, 2.562f, "Vir"},
                                                   {14.409f, -14.081f, "Lib"},
                                                   {16.041f, -20.5f, "Sco"},
                                                   {17.733f, -23.047f, "Sgr"},
                                                   {20.107f, -20.142f, "Cap"},
                                                   {21.976f, -11.982f, "Aqr"},
                                                   {23.497f, -3.198f, "Psc"}}};

// The parts of a day in which something is up.
std::array<DoubleRange, 2> Up(const Calculator::RiseSet& times, double jd) {
    // With jd 100, a rise at 100.8 and a set at 100.2 give 100 to 100.2 and 100.8 to 101. A rise
    // at jd + 1 with a set at jd, which means never up, gives two parts without length.
    if (times.rise < times.set) return {DoubleRange::CreateFromBounds(times.rise, times.set), {}};
    return {DoubleRange::CreateFromBounds(jd, times.set), DoubleRange::CreateFromBounds(times.rise, jd + 1)};
}

// Where a body is seen to stand: its light left some time ago. For the Moon that is more than a second, in which the
// Earth goes on by 38 kilometres.
Vector3D Seen(const SkyObject& body, double jd, const Vector3D& observer) {
    // The distance at jd gives the delay, and the body is then placed that much earlier, while the
    // observer stays where he is at jd.
    return body.GetPosition(jd - SkyUtils::LightTime(body.GetPosition(jd, observer).Magnitude()), observer);
}

// The observer, from the Sun.
Vector3D OnGround(const PlanetNavigator& navigator, double jd) {
    // Starting from the centre of the Earth would not do for the Moon: seen from the ground it can
    // be shifted by nearly a degree, about twice its own width.
    return navigator.Center(jd) + SkyUtils::OnEllipsoid(Satellite::Place(navigator), navigator.PlanetLocalRotation(jd));
}

}  // namespace

// The share of the bright disc's area that the dark one hides, from 0 to 1. All three values are
// angles, apart being the one between the centres.
double Calculator::Discs::Covered() const {
    if (apart >= bright + dark) return 0;
    // One disc lies within the other. A dark radius of 0.25 before a bright one of 0.27 leaves a
    // ring and gives 0.86; a larger dark disc gives 1. This also takes the case of apart being 0,
    // by which segment would divide.
    if (apart <= std::abs(bright - dark)) return std::min(1.0, dark * dark / (bright * bright));
    // Two segments of circles.
    const auto segment = [this](double radius, double other) {
        // Half the angle under which the common chord is seen from the centre of this circle, by
        // the law of cosines. The two returns above keep the argument between -1 and 1. Two discs
        // of radius 1 at distance 1 have a half of 60 degrees and segments of 0.614 each, so 0.39
        // is covered.
        const double half = std::acos((apart * apart + radius * radius - other * other) / (2 * apart * radius));
        return radius * radius * (half - std::sin(2 * half) / 2);
    };
    return (segment(bright, dark) + segment(dark, bright)) / (kPi * bright * bright);
}

// The navigator is built from the members, as the parameters have been moved from by then. Members
// are initialised in the order of their declaration, so navigator_ has to be declared after
// objects_ and location_.
Calculator::Calculator(std::shared_ptr<SkyObjectCache> objects, LocationService::Location location,
                       AstronomyTimeZoneInfo timeZone)
    : objects_(std::move(objects)),
      location_(std::move(location)),
      timeZone_(std::move(timeZone)),
      navigator_(std::make_unique<PlanetNavigator>(objects_->Get<const SolarObject>(Object::Earth), location_)) {}

std::optional<double> Calculator::CalcElevation(const Object& object, double jd) {
    const auto body = objects_->Get(object);
    return body ? std::optional(body->GetCorrectedAltitude(jd, *navigator_)) : std::nullopt;
}

double Calculator::CalcMaxElevationJd(const Object& object, double jd, double period) {
    if (!objects_->Get(object)) return 0;
    return CalendarCalculator::CalcMaxElevationJd(jd, period, [&](double at) { return Elevation(object, at); });
}

// A satellite is up for minutes, which a search for what goes round with the sky would miss.
std::vector<CalendarEvent> Calculator::Passes(const Object& object, const SkyObject& satellite, double jd,
                                              double period, double elevation, const CalendarEventTypes& types) const {
    // A bound on the number of passes asked for, however long the period is.
    constexpr int kMost = 1000;
    std::vector<CalendarEvent> events;
    for (const Appearance& pass :
         SkyObjectCalculator::GetAppearances(satellite, *navigator_, kMost, jd, jd + period, elevation, elevation)) {
        const std::pair<CalendarEventType, double> moments[] = {{CalendarEventType::Rise, pass.rise},
                                                                {CalendarEventType::Culmination, pass.max},
                                                                {CalendarEventType::Set, pass.set}};
        for (const auto& [type, moment] : moments) {
            // Each moment is tested by itself. If a pass reaches over an end of the period, its
            // set may be listed without its rise, or the other way round.
            if (types.contains(type) && moment >= jd && moment <= jd + period)
                events.push_back({.Type = type, .StartDate = moment, .EndDate = moment, .Objects = {object}});
        }
    }
    return events;
}

std::vector<CalendarEvent> Calculator::CalcCalendarEvents(const Object& object, double jd, double period,
                                                          double riseSetElevation, const CalendarEventTypes& types) {
    const auto body = objects_->Get(object);
    // The observer stands on the Earth, so it has no rise or set.
    if (object == Object::Earth || !body) return {};
    if (object.Type == SkyObjectType::Satellite) return Passes(object, *body, jd, period, riseSetElevation, types);
    // Taking riseSetElevation off makes zero the limit: for a limit of 10, a body at 12 is passed
    // on as 2.
    return CalendarCalculator::CalcTransitEvents(
        jd, period, object, [&](double at) { return Elevation(object, at) - riseSetElevation; }, types);
}

// Joins each rise to the set after it and keeps the spans in which the elevation exceeds minimum
// somewhere. The transits must be in order of time. With jd 100, a minimum of 10, an elevation of
// 5 falling to a set at 100.2, a rise at 100.7 and a culmination of 30 at 100.95, the first span
// is dropped and 100.7 to 101 remains.
std::vector<CalendarEvent> Calculator::VisibleEvents(const Object& object, double jd, double period,
                                                     VisualAltitude elevation,
                                                     const std::vector<CalendarEvent>& transits, double minimum) const {
    std::vector<CalendarEvent> events;
    bool isVisible = minimum < elevation(jd);
    // What is up already has no rise in the list, so its span begins with the period. A start of 0
    // means that no span is open.
    double start = elevation(jd) >= 0 ? jd : 0;
    const auto close = [&](double end) {
        if (!isVisible) {
            // The moments tested so far may all be low although the body gets higher between them,
            // so the maximum is searched for before the span is given up.
            const double highest = CalendarCalculator::CalcMaxElevationJd(start, end - start, elevation);
            isVisible = elevation(highest) > minimum;
        }
        if (isVisible)
            events.push_back(
                {.Type = CalendarEventType::AboveHorizon, .StartDate = start, .EndDate = end, .Objects = {object}});
        // The next span has to pass the minimum by itself.
        isVisible = false;
        start = 0;
    };
    for (const CalendarEvent& transit : transits) {
        isVisible = isVisible || minimum < elevation(transit.StartDate);
        if (start == 0 && transit.Type == CalendarEventType::Rise) {
            start = transit.StartDate;
        } else if (start != 0 && transit.Type == CalendarEventType::Set) {
            close(transit.StartDate);
        }
    }
    // Still up at the end, without a set to close the span.
    if (start != 0) {
        isVisible = isVisible || minimum < elevation(jd + period);
        close(jd + period);
    }
    return events;
}

// The spans run from horizon to horizon; the limit of 10 decides whether a span is kept and does
// not shorten it.
std::vector<CalendarEvent> Calculator::CalcVisibleElevationEvents(const Object& object, double jd, double period) {
    constexpr double kLowest = 10;
    if (!objects_->Get(object)) return {};
    return VisibleEvents(
        object, jd, period, [&](double at) { return Elevation(object, at); }, CalcCalendarEvents(object, jd, period),
        kLowest);
}

Calculator::RiseSet Calculator::CalcRiseSetTime(const Object& object, double jd, bool takeFirst) {
    RiseSet times;
    for (const CalendarEvent& event :
         CalcCalendarEvents(object, jd, 1, 0, {CalendarEventType::Rise, CalendarEventType::Set})) {
        double& time = event.Type == CalendarEventType::Rise ? times.rise : times.set;
        // Rise and set are chosen separately, so the set may come before the rise. With rises at
        // 100.1 and 100.9, takeFirst keeps 100.1, otherwise the later one replaces it. What does
        // not happen within the day stays 0.
        if (time == 0 || !takeFirst) time = event.StartDate;
    }
    return times;
}

Calculator::RiseSet Calculator::CalcClampedRiseSetTime(const Object& object, double jd) {
    RiseSet times = CalcRiseSetTime(object, jd);
    // Neither rise nor set: the body is up all day or not at all. The second case puts the rise
    // after the set, from which Up makes two empty parts.
    if (times.rise == 0 && times.set == 0) return Elevation(object, jd) > 0 ? RiseSet{jd, jd + 1} : RiseSet{jd + 1, jd};
    // A set alone means that the body was up when the day began, so a set at 100.3 gives 100 to
    // 100.3 for jd 100.
    if (times.rise == 0) times.rise = jd;
    if (times.set == 0) times.set = jd + 1;
    return times;
}

std::vector<CalendarEventObject> Calculator::CalcPlanetsAboveHorizon(const std::vector<Object>& planets, double jd) {
    // The Sun is down between the parts in which it is up.
    const RiseSet sun = CalcClampedRiseSetTime(Object::Sun, jd);
    // Rise and set change places, so Up returns the night. A Sun up from 100.25 to 100.75 leaves
    // 100 to 100.25 and 100.75 to 101. Twilight counts as dark.
    const auto dark = Up({sun.set, sun.rise}, jd);
    std::vector<Object> visible;
    for (const Object& planet : planets) {
        const auto up = Up(CalcClampedRiseSetTime(planet, jd), jd);
        const bool isSeen = std::ranges::any_of(up, [&](const DoubleRange& there) {
            return std::ranges::any_of(dark, [&](const DoubleRange& night) {
                // Strictly less, so that parts which merely touch, or have no length, do not count
                // as seen.
                return std::max(there.low, night.low) < std::min(there.High(), night.High());
            });
        });
        if (isSeen) visible.push_back(planet);
    }
    return visible;
}

double Calculator::CalcMoonPhaseTime(double jd) {
    const double transit = SkyObjectCalculator::MeridianTime(*objects_->Get(Object::Moon), *navigator_, jd, jd + 1);
    // The Moon crosses the meridian some 50 minutes later each day, so now and then a day has no
    // crossing. The middle of the day serves then.
    return transit == 0 ? jd + 0.5 : transit;
}

double Calculator::CalcMoonPhaseAngle(double jd) {
    const auto moon = objects_->Get<SolarObject>(Object::Moon);
    const double angle = moon->PhaseAngle(*objects_->Get(Object::Sun), CalcMoonPhaseTime(jd), *navigator_);
    // Moves negative angles up by a full turn: -π/2 becomes 3π/2.
    return angle < 0 ? angle + 2 * kPi : angle;
}

double Calculator::MoonPhaseFunction(double moonPhaseAngle) {
    // Maps 0 to 2π onto -1 to 1: π gives 0 and 3π/2 gives 0.5.
    return moonPhaseAngle / kPi - 1;
}

MoonPhase Calculator::CalcNamedMoonPhase(double jd) {
    const auto earth = objects_->Get<SolarObject>(Object::Earth), moon = objects_->Get<SolarObject>(Object::Moon);
    return EclipticCalculator::Phase(*earth, *moon, jd, jd + 1);
}

int Calculator::CalcMoonPhasePercent(double jd) {
    const auto moon = objects_->Get<SolarObject>(Object::Moon);
    // The half makes the cast round to the nearest: 0.496 becomes 50.1 and then 50.
    return static_cast<int>(moon->Illumination(*objects_->Get(Object::Sun), jd, *navigator_) * 100 + 0.5);
}

// Returns the index of a constellation plus the share of it already passed. A body 9 degrees from
// the border of Leo, index 4, and 27 from that of Vir is at 4 + 9 / 36 = 4.25. An unknown object
// gives 0, the same as the beginning of Ari.
double Calculator::CalcPlanetPositionInConstellation(const Object& object, double jd) {
    const auto body = objects_->Get(object);
    if (!body) return 0;
    const Vector3D direction = body->GetPosition(jd, *navigator_) - navigator_->Position(jd);
    std::array<double, kZodiac.size()> away;
    std::ranges::transform(kZodiac, away.begin(), [&](const ZodiacBorder& border) {
        return Vector3D::Angle(direction, SkyUtils::RaDecToWorld(border.ra, border.dec));
    });
    // Between the two borders that are nearest together.
    std::size_t best = 0;
    // For a body between two neighbouring borders this sum is about the distance of the borders
    // themselves, and for other pairs it is larger. The remainder pairs Psc with Ari.
    const auto sum = [&](std::size_t i) { return away[i] + away[(i + 1) % away.size()]; };
    for (std::size_t i = 1; i < away.size(); ++i) {
        if (sum(i) < sum(best)) best = i;
    }
    return static_cast<double>(best) + away[best] / sum(best);
}

std::string_view Calculator::GetPlanetInConstellation(double position) {
    const double whole = std::floor(position);
    // The range is tested before the cast. Whatever lies outside, NaN too, is answered with the
    // first name; 12, the end of Psc, is the beginning of Ari again.
    return whole >= 0 && whole < 12 ? kZodiac[static_cast<std::size_t>(whole)].name : kZodiac.front().name;
}

// Looks for the first span in which the body is up and the eclipse is deep enough. If an eclipse
// lasts from 100.1 to 100.3 and the body sets at 100.2, the result ends at 100.2 at the latest.
// Its type is AboveHorizon, not that of the eclipse.
std::optional<CalendarEvent> Calculator::EclipseVisibility(const CalendarEvent& eclipse, const Object& body,
                                                           const std::function<Discs(double)>& discs) {
    constexpr double kLeast = 0.1;
    const auto depth = [&](double jd) { return discs(jd).Depth(); };
    for (const CalendarEvent& up :
         CalcVisibleElevationEvents(body, eclipse.StartDate, eclipse.EndDate - eclipse.StartDate)) {
        const double period = up.EndDate - up.StartDate;
        // The same search as for elevations, now over depth: zero takes the place of the horizon
        // and kLeast that of the lowest useful height.
        const auto events =
            VisibleEvents(body, up.StartDate, period, depth,
                          CalendarCalculator::CalcTransitEvents(up.StartDate, period, body, depth), kLeast);
        if (events.empty()) continue;
        CalendarEvent seen = events.front();
        // Sought only within the visible span, so it can differ from the greatest moment of the
        // eclipse as a whole.
        const double greatest =
            CalendarCalculator::CalcMaxElevationJd(seen.StartDate, seen.EndDate - seen.StartDate, depth);
        seen.AssociatedInfo[CulminationJdKey] = greatest;
        seen.AssociatedInfo[CoveredKey] = discs(greatest).Covered();
        return seen;
    }
    return std::nullopt;
}

std::optional<CalendarEvent> Calculator::CalcSolarEclipseVisibility(const CalendarEvent& eclipse) {
    if (!IsSolarEclipse(eclipse.Type)) return std::nullopt;
    const auto sun = objects_->Get<SolarObject>(Object::Sun);
    const auto moon = objects_->Get<SolarObject>(Object::Moon);
    return EclipseVisibility(eclipse, Object::Sun, [&](double jd) {
        const Vector3D observer = OnGround(*navigator_, jd);
        // The covered disc comes first, the covering one second. Sizes are halved because Discs
        // works with radii.
        return Discs{sun->AngularSize(jd, *navigator_) / 2, moon->AngularSize(jd, *navigator_) / 2,
                     Vector3D::Angle(Seen(*sun, jd, observer), Seen(*moon, jd, observer))};
    });
}

std::optional<CalendarEvent> Calculator::CalcLunarEclipseVisibility(const CalendarEvent& eclipse) {
    if (!IsLunarEclipse(eclipse.Type)) return std::nullopt;
    const auto sun = objects_->Get<SolarObject>(Object::Sun);
    const auto moon = objects_->Get<SolarObject>(Object::Moon);
    const auto earth = objects_->Get<SolarObject>(Object::Earth);
    constexpr double kOpaque = 1.01;  // by the air the Earth is a hundredth larger, after Danjon
    return EclipseVisibility(eclipse, Object::Moon, [&](double jd) {
        const Vector3D there = moon->GetPosition(jd, Vector3D::zero);
        // The Earth is looked at from the Moon, with the delay of light, and the vector is turned
        // round to lead from Earth to Moon. The difference then leads from the Sun to the Earth,
        // which is the axis of the shadow. The observer has no part in this; he matters only for
        // whether the Moon is up.
        const Vector3D toMoon = -Seen(*earth, jd, there), toEarth = there - toMoon;
        // The angle from the axis at which the Moon's edge meets the umbra. With the Moon at
        // 384,400 km this is about 1.22 - 0.26 = 0.95 degrees.
        const double touch = std::asin((moon->Radius() + kOpaque * earth->Radius()) / toMoon.Magnitude()) -
                             std::asin((sun->Radius() - earth->Radius()) / toEarth.Magnitude());
        const double disc = std::asin(moon->Radius() / toMoon.Magnitude());
        // The shadow's own radius is what remains without the Moon's, about 0.95 - 0.26 = 0.69
        // degrees. Both radii together are touch again, so covering begins exactly there.
        return Discs{disc, touch - disc, Vector3D::Angle(toEarth, toMoon)};
    });
}

std::optional<DoubleRange> Calculator::CalcOccultation(const CalendarEvent& event) {
    const auto moon = objects_->Get<SolarObject>(Object::Moon);
    // The first object is passed over and the second is the one to be hidden; an event without it
    // has no answer.
    const auto hidden = event.Objects.size() > 1 ? objects_->Get(event.Objects[1]) : nullptr;
    if (!hidden) return std::nullopt;
    // Positive while the centre of the hidden body is behind the Moon; the size of that body is
    // not counted.
    const auto behindEdge = [&](double jd) {
        const Vector3D observer = OnGround(*navigator_, jd);
        return moon->AngularSize(jd, *navigator_) / 2 -
               Vector3D::Angle(Seen(*hidden, jd, observer), Seen(*moon, jd, observer));
    };
    const double deepest =
        CalendarCalculator::CalcMaxElevationJd(event.StartDate, event.EndDate - event.StartDate, behindEdge);
    // Even at its deepest the body stays beside the disc as seen from this place.
    if (behindEdge(deepest) <= 0) return std::nullopt;
    constexpr double kLongest = 0.1;
    // Searches from the deepest moment outwards, back for the beginning and on for the end. A
    // tenth of a day is 2.4 hours each way, while the Moon moves by about its own width in an
    // hour.
    const auto edge = [&](double way) {
        return SkyObjectCalculator::NextCrossZeroTime(behindEdge, deepest, deepest + way);
    };
    return DoubleRange::CreateFromBounds(edge(-kLongest), edge(kLongest));
}

std::optional<std::pair<int, int>> Calculator::GetMeteorShowerStaticStartFinishDay(const Object& object) {
    const auto shower = objects_->Get<Meteor>(object);
    return shower ? std::optional(std::pair(shower->StartDay, shower->FinishDay)) : std::nullopt;
}

std::vector<DoubleRange> Calculator::JdByAltitude(const Object& object, double jd, double period, double altitude,
                                                  double tolerance) {
    if (!objects_->Get(object)) return {};
    return AzimuthAltitudeInverseCalculator::JdByAltitude([&](double at) { return Elevation(object, at); }, jd, period,
                                                          altitude, tolerance);
}

std::vector<DoubleRange> Calculator::JdByAzimuth(const Object& object, double jd, double period, double azimuth,
                                                 double tolerance) {
    const auto body = objects_->Get(object);
    if (!body) return {};
    return AzimuthAltitudeInverseCalculator::JdByAzimuth([&](double at) { return body->GetAzimuth(at, *navigator_); },
                                                         jd, period, azimuth, tolerance);
}

std::vector<DoubleRange> Calculator::JdByAzimuthAltitude(const Object& object, double jd, double period, double azimuth,
                                                         double azimuthTolerance, double altitude,
                                                         double altitudeTolerance) {
    const auto body = objects_->Get(object);
    if (!body) return {};
    return AzimuthAltitudeInverseCalculator::JdByAzimuthAltitude(
        [&](double at) { return body->GetAzimuth(at, *navigator_); }, [&](double at) { return Elevation(object, at); },
        jd, period, azimuth, azimuthTolerance, altitude, altitudeTolerance);
}

// The crew of the mission under way at jd, or a null value if there is none. If several missions
// match, the last in the list wins.
Json Calculator::IssCrew(const Json& missions, double jd) {
    Json crew;
    const auto date = [](const Json& mission, const std::string& which) -> std::optional<double> {
        int parts[3];
        for (int i = 0; i < 3; ++i) {
            constexpr const char* kParts[] = {"Year", "Month", "Day"};
            const auto& part = JsonHelper::Member(mission, which + kParts[i]);
            // A date lacking a whole number for any of its parts is no date, and its mission is
            // passed over.
            if (!part.is_number_integer()) return std::nullopt;
            parts[i] = part.get<int>();
        }
        return Astronomy::AstroDate(parts[0], parts[1], parts[2], AstronomyTimeZoneInfo()).JulianDate();
    };
    if (!missions.is_array()) return crew;
    for (const Json& mission : missions) {
        const auto start = date(mission, "start"), finish = date(mission, "finish");
        const auto& members = JsonHelper::Member(mission, "crew");
        // The first day belongs to a mission and the finish does not, so of two missions that meet
        // at 100, the later one has jd 100.
        if (start && finish && *start <= jd && *finish > jd && members.is_array()) crew = members;
    }
    return crew;
}

}  // namespace Tovu::Sky::SkyCalculator
