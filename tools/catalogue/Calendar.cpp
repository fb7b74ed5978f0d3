/*
 * Works out the events of the sky for a span of years. Most kinds are described by a function of
 * time that is sampled once a day; a change of sign or a valley among the samples is then narrowed
 * down to the moment. Eclipses and occultations go one step further, through a Shadow whose
 * distance from touching gives their start and end. The Almanac shares one Sight among these
 * searches and gathers the events in a single list, in the order in which they are found.
 */
#include "tools/catalogue/Calendar.h"

#include <fmt/format.h>

#include <array>
#include <cmath>
#include <functional>
#include <map>
#include <memory>
#include <optional>

#include "astronomy/mechanics/orbits/LunarElp82Orbit.h"
#include "astronomy/mechanics/orbits/VSOP87Orbits.h"
#include "astronomy/mechanics/rotation/Precession.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "mathlib/MathEx.h"
#include "sky/events/tonight/EventTags.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/search/EclipticCalculator.h"

namespace Catalogue {
namespace {

using namespace Tovu;
using namespace Tovu::Sky;
using namespace Tovu::Sky::SkyCalculator;
using enum CalendarEventType;
using Astronomy::AstroDate;
using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Rad2Deg;
using Object = CalendarEventObject;
using Function = std::function<double(double)>;

// Kilometres.
constexpr double kEarthRadius = 6378.137, kMoonRadius = 0.272281 * kEarthRadius, kSunRadius = 696000;
// 3 hours 36 minutes. It bounds the search for the deepest moment around a phase or meeting, and
// again the search for both ends around that moment.
constexpr double kLongest = 0.15;  // of an eclipse, days from its middle

// The planets that the naked eye sees.
constexpr Object kBright[] = {Object::Mercury, Object::Venus, Object::Mars, Object::Jupiter, Object::Saturn};
// Degrees: so near to each other one looks at them together, and so near to the Sun nobody sees them.
constexpr double kClose = 3, kDazzled = 12;

// Where bodies are seen from the middle of the Earth, in the ecliptic and equinox of J2000. Dates are UTC.
class Sight {
public:
    // From hours and degrees.
    static Vector3D Direction(double ra, double dec) {
        constexpr double Obliquity = 23.4392911;
        const double longitude = 15 * ra / Rad2Deg, latitude = dec / Rad2Deg;
        // A unit vector, turned from the equator to the ecliptic, so that its z is the sine of the
        // ecliptic latitude.
        return QuaternionD::XRotation(-Obliquity / Rad2Deg) * Vector3D(std::cos(longitude) * std::cos(latitude),
                                                                       std::sin(longitude) * std::cos(latitude),
                                                                       std::sin(latitude));
    }
    // Has to come before the star is asked for: Of looks it up with at(), which throws for an
    // unknown number.
    void AddStar(const Data::Star& star) { stars_[star.Id] = Direction(star.Ra, star.Dec); }

    Vector3D Of(const Object& object, double jd) {
        if (object.Type == SkyObjectType::Star) return stars_.at(object.Number);
        const double tdb = AstroDate::JDtoTDB(jd);
        // The light left the body earlier, so it is seen where it was then: about 500 seconds ago
        // for the Sun. One round is enough, as the distance hardly changes in that time. The Earth
        // is taken at the earlier moment too, which covers the aberration to first order.
        const double light = Position(object, tdb).Magnitude() / Astronomy::AstroConstants::SpeedOfLightPerDay;
        return Position(object, tdb - light);
    }
    // Degrees along the ecliptic, from the mean equinox of the date.
    double Longitude(const Object& object, double jd) {
        const double tdb = AstroDate::JDtoTDB(jd);
        const auto angles = Astronomy::VondrakPrecessionAngles::Calculate(tdb);
        // Read from the right: psi, omega and chi lead from the ecliptic of J2000 to the equator
        // of the date, and epsilon from there to the ecliptic of the date.
        const Vector3D seen = QuaternionD::XRotation(-angles.epsilon) * QuaternionD::ZRotation(-angles.chi) *
                              QuaternionD::XRotation(angles.omega) * QuaternionD::ZRotation(angles.psi) *
                              Of(object, jd);
        return std::atan2(seen.y, seen.x) * Rad2Deg;
    }
    // Degrees between two bodies.
    double Apart(const Object& a, const Object& b, double jd) {
        return Vector3D::Angle(Of(a, jd), Of(b, jd)) * Rad2Deg;
    }

private:
    Vector3D Position(const Object& object, double tdb) {
        const auto at = [&](Astronomy::Planets::Theory::Orbit& orbit) {
            // The orbits have their y axis across the ecliptic; here that is z.
            const Vector3D p = orbit.PositionAtTime(tdb);
            return Vector3D(p.x, -p.z, p.y);
        };
        // The Moon's orbit is already counted from the Earth, those of the planets from the Sun.
        // Hence the Earth is taken away from a planet, and the Sun is the Earth's place reversed.
        if (object == Object::Moon) return at(moon_);
        const Vector3D earth = at(Planet(Object::Earth.Number));
        return object == Object::Sun ? -earth : at(Planet(object.Number)) - earth;
    }
    Astronomy::Planets::Theory::Orbit& Planet(int number) {
        constexpr const char* kNames[] = {"",        "mercury", "venus",  "earth",  "mars",
                                          "jupiter", "saturn",  "uranus", "neptune"};
        // Created when first asked for and then kept. The number is the index of the name, so it
        // has to be from 1 to 8.
        auto& orbit = planets_[number];
        if (!orbit) {
            orbit =
                Astronomy::Planets::Theory::VSOP87Orbits::CreateVSOP87Orbit(std::string("vsop87-") + kNames[number]);
        }
        return *orbit;
    }

    std::map<int, Vector3D> stars_;
    std::array<std::shared_ptr<Astronomy::Planets::Theory::Orbit>, 9> planets_;
    Astronomy::Planets::Theory::LunarElp82Orbit moon_;
};

// Where a function that changes its sign once passes 0.
double Zero(const Function& f, double low, double high) {
    // The sign at the high end is held there while the interval is halved. Without a change of
    // sign in between, the search runs down to the low end.
    const bool isRising = f(high) > 0;
    // To a tenth of a second, which takes 20 halvings from a whole day.
    while (high - low > 0.1 / 86400) {
        const double middle = (low + high) / 2;
        ((f(middle) > 0) == isRising ? high : low) = middle;
    }
    // The high end, so that the function already has its new sign at the moment returned.
    return high;
}

// Where a function with one valley is lowest.
double Lowest(const Function& f, double low, double high) {
    while (high - low > 1 / 86400.0) {
        const double third = (high - low) / 3;
        // With a single valley, the lower of the two inner points rules out the third beyond the
        // other one. Two days shrink to a second in about 30 rounds.
        if (f(low + third) < f(high - third)) {
            high -= third;
        } else {
            low += third;
        }
    }
    return (low + high) / 2;
}

// How a shadow falls: what it misses by is below 0 while it touches.
struct Shadow {
    Function miss;                                                 // kilometres
    std::function<std::optional<CalendarEventType>(double)> type;  // at its deepest
};

// For an eclipse of the Sun. The functions returned keep a reference to the Sight, which has to
// outlive them.
Shadow MoonsShadow(Sight& sight) {
    struct Cone {
        double off;     // of its axis from the middle of the Earth
        double outer;   // radius of the half-shadow there
        double inner;   // of the full shadow, below 0 when it is total
        double narrow;  // what that loses on the way to the surface
    };
    const auto cone = [&sight](double jd) {
        const Vector3D moon = sight.Of(Object::Moon, jd), way = moon - sight.Of(Object::Sun, jd);
        // How far behind the Moon, along the axis of the shadow, the point nearest to the middle
        // of the Earth lies. The Moon's place and the way from the Sun are nearly opposite at new
        // moon, hence the minus.
        const double length = way.Magnitude(), along = -Vector3D::Dot(moon, way) / length;
        const double off = (moon + way * (along / length)).Magnitude();
        // Half the opening angle of each cone: the tangents cross between Sun and Moon for the
        // half-shadow, and behind the Moon for the full one.
        const double outer = std::asin((kSunRadius + kMoonRadius) / length);
        const double inner = std::asin((kSunRadius - kMoonRadius) / length);
        // How far the surface rises towards the Moon where the axis meets it; 0 when the axis
        // passes the Earth by, where the root would have no value.
        const double height = std::sqrt(std::max(0.0, kEarthRadius * kEarthRadius - off * off));
        // With 149 200 000 km from Sun to Moon, the inner radius at 360 000 km behind the Moon is
        // about 1675 - 1737 = -62 km, still before the tip of the cone; at 384 000 km it is 1787 -
        // 1737 = 50 km, beyond it.
        return Cone{off, along * std::tan(outer) + kMoonRadius / std::cos(outer),
                    along * std::tan(inner) - kMoonRadius / std::cos(inner), height * std::tan(inner)};
    };
    return {[=](double jd) {
                const Cone at = cone(jd);
                // Only the half-shadow counts here, so start and end are those of the partial
                // phase, whatever the type.
                return at.off - kEarthRadius - at.outer;
            },
            [=](double jd) -> std::optional<CalendarEventType> {
                const Cone at = cone(jd);
                // From the widest miss to the most central: each test relies on the ones before it
                // having failed.
                if (at.off > kEarthRadius + at.outer) return std::nullopt;
                if (at.off > kEarthRadius + std::abs(at.inner)) return PartialSolarEclipse;
                if (at.inner < 0) return TotalSolarEclipse;
                // The surface is up to 6378 km nearer to the Moon than the middle, which takes off
                // about 30 km. An inner radius of 13 km is thus below 0 there and the eclipse
                // total on part of its way; one of 50 km stays above 0.
                return at.inner < at.narrow ? HybridSolarEclipse : AnnularSolarEclipse;
            }};
}

Shadow EarthsShadow(Sight& sight) {
    // The air makes the Earth a hundredth larger.
    constexpr double Opaque = 1.01 * kEarthRadius;
    const auto off = [&sight](double jd) {
        // Between the Moon and the point opposite the Sun, where the axis of the shadow goes; in
        // radians.
        return Vector3D::Angle(sight.Of(Object::Moon, jd), -sight.Of(Object::Sun, jd));
    };
    // The angle at which the discs of the Moon and of a shadow touch, from outside or from inside.
    const auto touch = [&sight](double jd, double sun, double moon) {
        // The signs choose the case: sun 1 is the half-shadow and -1 the full one, moon 1 a touch
        // from outside and -1 from inside. For a Moon at 384 400 km and a Sun at 149 600 000 km
        // the three used below are about 1.49, 0.95 and 0.44 degrees.
        const double toMoon = sight.Of(Object::Moon, jd).Magnitude(), toSun = sight.Of(Object::Sun, jd).Magnitude();
        return (Opaque + moon * kMoonRadius) / toMoon + (kEarthRadius + sun * kSunRadius) / toSun;
    };
    // The outermost touch, so that start and end are those of the half-shadow even for a total
    // eclipse.
    return {[=](double jd) { return off(jd) - touch(jd, 1, 1); },
            [=](double jd) -> std::optional<CalendarEventType> {
                const double deepest = off(jd);
                if (deepest > touch(jd, 1, 1)) return std::nullopt;
                if (deepest > touch(jd, -1, 1)) return PenumbralLunarEclipse;
                return deepest > touch(jd, -1, -1) ? PartialLunarEclipse : TotalLunarEclipse;
            }};
}

// That in the light of a star or a planet: who stands in it sees none.
Shadow MoonsShadow(Sight& sight, const Object& light) {
    const auto miss = [&sight, light](double jd) {
        const Vector3D moon = sight.Of(Object::Moon, jd);
        // The light is so far away that the shadow is a cylinder as wide as the Moon. At 384 400
        // km it reaches the Earth when the two are within about 1.2 degrees. The sine is small
        // near 180 degrees as well, so this holds only around a meeting.
        return moon.Magnitude() * std::sin(Vector3D::Angle(moon, sight.Of(light, jd))) - kEarthRadius - kMoonRadius;
    };
    return {miss, [=](double jd) { return miss(jd) < 0 ? std::optional(Occultation) : std::nullopt; }};
}

// Searches the whole span once for each kind of event and collects what it finds in Events.
class Almanac {
public:
    Almanac(int firstYear, int lastYear)
        : from_(Astronomy::AstroConstants::YearToJD(firstYear)),
          to_(Astronomy::AstroConstants::YearToJD(lastYear + 1)) {}

    void AddSeasons() {
        for (int season = 0; season < 4; ++season) {
            // 0 and 180 degrees are the equinoxes, 90 and 270 the solstices, hence the even and
            // odd seasons.
            const auto missing = [&](double jd) { return EclipticCalculator::SunLongitude(*earth_, jd) - 90 * season; };
            for (double jd : Passages(missing)) Add(season % 2 == 0 ? Equinox : Solstice, {Object::Sun}, jd, jd);
        }
    }

    void AddPhasesAndEclipses() {
        constexpr CalendarEventType kPhases[] = {NewMoon, FirstQuarterMoon, FullMoon, LastQuarterMoon};
        for (int phase = 0; phase < 4; ++phase) {
            const auto missing = [&](double jd) {
                return EclipticCalculator::MoonElongation(*earth_, *moon_, jd) - 90 * phase;
            };
            for (double jd : Passages(missing)) {
                Add(kPhases[phase], {Object::Moon}, jd, jd);
                // At most new and full moons the shadow misses, and then AddShadow adds nothing.
                if (kPhases[phase] == NewMoon) AddShadow(MoonsShadow(sight_), {Object::Sun}, jd);
                if (kPhases[phase] == FullMoon) AddShadow(EarthsShadow(sight_), {Object::Moon}, jd);
            }
        }
    }

    void AddPlanets() {
        for (const Object& planet : {Object::Mars, Object::Jupiter, Object::Saturn, Object::Uranus, Object::Neptune}) {
            // A planet opposite the Sun is half a turn ahead of it. The difference may come out a
            // whole turn off, which Passages folds away.
            for (double jd : Passages([&](double jd) { return Ahead(planet, jd) - 180; }))
                Add(Opposition, {planet}, jd, jd);
        }
        for (const Object& planet : {Object::Mercury, Object::Venus}) {
            // The minus makes a valley of the greatest distance, on either side of the Sun.
            for (double jd : Valleys([&](double jd) { return -sight_.Apart(planet, Object::Sun, jd); }))
                Add(Elongation, {planet}, jd, jd);
        }
        // Two that the naked eye sees, close to each other and not in the Sun's light.
        for (const Object* a = kBright; a != std::end(kBright); ++a) {
            for (const Object* b = a + 1; b != std::end(kBright); ++b) {
                for (double jd : Valleys([&](double jd) { return sight_.Apart(*a, *b, jd); })) {
                    // Testing one of them against the Sun is enough: the other is less than 3
                    // degrees away and so more than 9 from it.
                    if (sight_.Apart(*a, *b, jd) < kClose && sight_.Apart(*a, Object::Sun, jd) > kDazzled)
                        Add(Conjunction, {*a, *b}, jd, jd);
                }
            }
        }
    }

    void AddMeetingsWithTheMoon(const std::vector<Data::Star>& stars) {
        for (const Object& planet : kBright) {
            for (double jd : MeetingsWithTheMoon(planet)) {
                // Both may come from one meeting: the conjunction at the moment of least distance,
                // and the occultation with its start and end.
                if (sight_.Apart(Object::Moon, planet, jd) < kClose) Add(Conjunction, {Object::Moon, planet}, jd, jd);
                AddShadow(MoonsShadow(sight_, planet), {Object::Moon, planet}, jd);
            }
        }
        // Those of the first magnitude on the Moon's way.
        constexpr double Magnitude = 1.5, FromEcliptic = 6.6;
        for (const Data::Star& star : stars) {
            // The Moon strays up to about 5.3 degrees from the ecliptic, and its shadow reaches
            // the Earth within 1.3 more when it is nearest: together 6.6.
            const double latitude = std::asin(Sight::Direction(star.Ra, star.Dec).z) * Rad2Deg;
            if (star.Magnitude > Magnitude || std::abs(latitude) > FromEcliptic) continue;
            // Before the search, because that already asks the Sight for the star.
            sight_.AddStar(star);
            const Object object{star.Type, star.Id};
            for (double jd : MeetingsWithTheMoon(object))
                AddShadow(MoonsShadow(sight_, object), {Object::Moon, object}, jd);
        }
    }

    void AddShowers(const std::vector<Data::MeteorShower>& showers) {
        constexpr int Noticed = 10;   // an hour, with the radiant overhead in a perfect sky
        constexpr double ByDay = 50;  // degrees from the Sun
        for (const Data::MeteorShower& shower : showers) {
            const Vector3D radiant = Sight::Direction(shower.Ra, shower.Dec);
            const auto missing = [&](double jd) {
                const Vector3D sun = sight_.Of(Object::Sun, jd);
                // Counted from the equinox of J2000, the axes of the Sight, and not from that of
                // the date as in Longitude.
                return std::atan2(sun.y, sun.x) * Rad2Deg - shower.SolarLongitude;
            };
            if (shower.Zhr <= Noticed) continue;
            for (double peak : Passages(missing)) {
                if (Vector3D::Angle(radiant, sight_.Of(Object::Sun, peak)) * Rad2Deg < ByDay) continue;
                // The day that ends nearest to it: days of showers are those of every place.
                const double day = std::floor(peak) - 0.5;
                const Object object{shower.Type, shower.Id};
                Add(MeteorShowerPeak, {object}, day, day);
                // Its year may begin or end on the way.
                const int year = AstroDate(day, AstronomyTimeZoneInfo()).year;
                const auto dayOf = [](int year, int days) {
                    return AstroDate::EachYear(year, days, AstronomyTimeZoneInfo()).JulianDate();
                };
                // A comparison counts as 0 or 1. With a start on day 360, a peak on day 3 and an
                // end on day 12, the start falls in the year before and the end in the same one.
                // The 1 added to the end includes the whole last day.
                Add(MeteorShower, {object}, dayOf(year - (shower.StartDay > shower.PeakDay), shower.StartDay),
                    dayOf(year + (shower.FinishDay < shower.PeakDay), shower.FinishDay) + 1);
            }
        }
    }

    std::vector<CalendarEvent> Events;

private:
    std::vector<double> MeetingsWithTheMoon(const Object& object) {
        auto found = Valleys([&](double jd) { return sight_.Apart(Object::Moon, object, jd); });
        // Whatever is too near the Sun at the meeting is dropped, so neither a conjunction nor an
        // occultation comes of it.
        std::erase_if(found, [&](double jd) { return sight_.Apart(object, Object::Sun, jd) < kDazzled; });
        return found;
    }

    // How far something is ahead of the Sun.
    double Ahead(const Object& object, double jd) {
        return sight_.Longitude(object, jd) - sight_.Longitude(Object::Sun, jd);
    }

    // When an angle in degrees is a whole number of turns.
    std::vector<double> Passages(const Function& degrees) const {
        const auto rest = [&](double jd) { return std::remainder(degrees(jd), 360); };
        std::vector<double> found;
        double before = rest(from_);
        for (double jd = from_; jd < to_; ++jd) {
            const double after = rest(jd + 1);
            // The remainder lies between -180 and 180 and also changes its sign half a turn away:
            // 174 to -174 differs by 348 and is no passage, -6 to 6 differs by 12 and is one. The
            // angle has to move by less than half a turn a day.
            if ((before > 0) != (after > 0) && std::abs(before - after) < 180) found.push_back(Zero(rest, jd, jd + 1));
            before = after;
        }
        return found;
    }

    std::vector<double> Valleys(const Function& f) const {
        std::vector<double> found;
        // Starts a day early, since a valley needs a neighbour on both sides.
        double before = f(from_ - 1), now = f(from_);
        for (double jd = from_; jd < to_; ++jd) {
            const double after = f(jd + 1);
            // Less on one side, less or equal on the other: samples of 5, 3, 3, 5 count as one
            // valley, not as two or none.
            if (now < before && now <= after) found.push_back(Lowest(f, jd - 1, jd + 1));
            before = now;
            now = after;
        }
        return found;
    }

    void AddShadow(const Shadow& shadow, std::vector<Object> objects, double jd) {
        const double deepest = Lowest(shadow.miss, jd - kLongest, jd + kLongest);
        // Without a type the shadow does not touch, and there would be no change of sign for Zero
        // to find.
        if (const auto type = shadow.type(deepest)) {
            Add(*type, std::move(objects), Zero(shadow.miss, deepest - kLongest, deepest),
                Zero(shadow.miss, deepest, deepest + kLongest));
        }
    }

    void Add(CalendarEventType type, std::vector<Object> objects, double start, double end) {
        const EventTags& tags = TagsOf(type);
        const AstroDate day(start, AstronomyTimeZoneInfo());
        CalendarEvent event{.Type = type, .StartDate = start, .EndDate = end, .NameTag = tags.name};
        // The range counts on the four phases standing together in the enumeration. A peak goes
        // under the name of its shower, so that both share one type.
        event.TypeTag = type >= NewMoon && type <= LastQuarterMoon ? "MoonPhase"
                        : IsEclipse(type)                          ? tags.description
                        : type == MeteorShowerPeak                 ? TagsOf(MeteorShower).name
                                                                   : tags.name;
        event.Id = fmt::format("{}-{:04}-{:02}-{:02}", tags.name, day.year, day.month, day.day);
        // The numbers keep events of one kind on one day apart: a conjunction of Venus and Jupiter
        // ends in -2-5. They have to be read before the objects are moved away.
        for (const Object& object : objects) event.Id += fmt::format("-{}", object.Number);
        event.Objects = std::move(objects);
        Events.push_back(std::move(event));
    }

    static std::shared_ptr<PlanetSolarObject> Body(const Object& object) {
        return SolarConstructor::CreatePlanetObject(object.Number, &SolarConstructor::PlannerRecord);
    }

    double from_, to_;
    Sight sight_;
    // Seasons and phases come at the same minute here and in the planner.
    std::shared_ptr<PlanetSolarObject> earth_ = Body(Object::Earth), moon_ = Body(Object::Moon);
};

}  // namespace

std::vector<CalendarEvent> ComputeCalendar(int firstYear, int lastYear, const std::vector<Data::Star>& stars,
                                           const std::vector<Data::MeteorShower>& showers) {
    // Each call only appends, so their order decides the order of the events, which come by kind
    // and not by date.
    Almanac almanac(firstYear, lastYear);
    almanac.AddSeasons();
    almanac.AddPhasesAndEclipses();
    almanac.AddPlanets();
    almanac.AddMeetingsWithTheMoon(stars);
    almanac.AddShowers(showers);
    return std::move(almanac.Events);
}

}  // namespace Catalogue
