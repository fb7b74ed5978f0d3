/*
 * Gives spacecraft their ways as lists of legs and reads the main flight back out of them.
 * AddVoyages looks up the worlds and passes them on. For a craft that the catalogue has, Extend
 * hands a route and the known orbit to a function and then puts a new body in the old one's place;
 * the Make functions build further bodies, which are appended. Dates are written in UTC and become
 * TDB in Date. Calls on a route must follow the order of the flight, since each leg starts when
 * the last one ended. VoyageOf needs only the finished body and turns the dates back.
 */
#include "gallery/space/Voyages.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <string_view>
#include <utility>

#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "astronomy/mechanics/orbits/EllipticalOrbit.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "astronomy/satellites/missions/CurveLegs.h"
#include "astronomy/satellites/missions/ElementLegs.h"
#include "astronomy/satellites/missions/LibrationLegs.h"
#include "astronomy/satellites/missions/SurfaceLegs.h"
#include "astronomy/satellites/missions/TransferLegs.h"
#include "common/foundation/texts/UtcText.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "gallery/guide/CatalogueMissions.h"
#include "gallery/space/VoyageRoute.h"

namespace Tovu::Sky {
namespace {

using namespace Astronomy::Missions;
using Astronomy::BodyMath;
using Astronomy::Planets::Theory::EllipticalOrbit;
using MathLib::Vector3D;
using World = VoyageRoute::World;
using Leg = VoyageRoute::Leg;
using Bodies = VoyageRoute::Bodies;

constexpr double kEver = VoyageRoute::Ever;
constexpr auto kOrbiting = SolarOrbit::OrbitType::Orbiting;
// Places are in radii of the Earth: 6378 km times this is about 1.
constexpr double kKm = Astronomy::AstroConstants::EarthRadiusKMInverse;

// Longitude, positive to the east, then latitude, both in degrees; then the distance from the
// centre of the Earth in its radii.
constexpr SurfacePoint kCape{-80.6, 28.5, 1.005};
constexpr SurfacePoint kVandenberg{-120.6, 34.7, 1.005};
constexpr SurfacePoint kKourou{-52.8, 5.2, 1.005};
constexpr SurfacePoint kBaikonur{63.3, 45.9, 1.005};
constexpr SurfacePoint kXichang{102.0, 28.2, 1.005};
constexpr SurfacePoint kWenchang{111.0, 19.6, 1.005};

// The text must be one that the parser accepts, since its result is used unasked. A day without a
// time will do, too.
double Date(const char* utc) {
    return Astronomy::AstroDate::UTCtoTDB(*UtcText::Parse(utc));
}

const Leg& MotionOf(const World& world) {
    return VoyageRoute::MotionOf(world);
}

// --- To the Moon

void FlyToMoon(VoyageRoute& route, const World& moon, const SolarOrbit& stand, double arrival, double landing) {
    // The radius of the Moon and 110 km above it, once around in just under two hours. The flight
    // ends on this same circle and the descent starts from it, so that the legs meet.
    const SolarOrbit orbit = route.Circle(moon, 1737 + 110, 20, 0.0824, arrival);
    route.FlyToOrbit(orbit, arrival);
    route.LandFrom(orbit, stand, landing);
}

constexpr struct {
    // Must be the name of a mission among the bodies: Extend takes what its search finds without
    // asking.
    const char* name;
    // Refers to one of the constants above, which live as long as the program.
    const SurfacePoint& pad;
    const char *launch, *arrival, *landing;
} kMoonLanders[] = {{"Apollo 11", kCape, "1969-07-16T13:32Z", "1969-07-19T17:22Z", "1969-07-20T20:18Z"},
                    {"Apollo 12", kCape, "1969-11-14T16:22Z", "1969-11-18T03:47Z", "1969-11-19T06:55Z"},
                    {"Luna 17", kBaikonur, "1970-11-10T14:44Z", "1970-11-15", "1970-11-17T03:47Z"},
                    {"Apollo 14", kCape, "1971-01-31T21:03Z", "1971-02-04T07:00Z", "1971-02-05T09:18Z"},
                    {"Apollo 15", kCape, "1971-07-26T13:34Z", "1971-07-29T20:06Z", "1971-07-30T22:16Z"},
                    {"Apollo 16", kCape, "1972-04-16T17:54Z", "1972-04-19T20:22Z", "1972-04-21T02:24Z"},
                    {"Apollo 17", kCape, "1972-12-07T05:33Z", "1972-12-10T19:47Z", "1972-12-11T19:55Z"},
                    {"Chang'e 3", kXichang, "2013-12-01T17:30Z", "2013-12-06T10:00Z", "2013-12-14T13:11Z"},
                    {"Chang'e 4", kXichang, "2018-12-07T18:23Z", "2018-12-12T09:00Z", "2019-01-03T02:26Z"},
                    {"Chang'e 5", kWenchang, "2020-11-23T20:30Z", "2020-11-28T13:00Z", "2020-12-01T15:11Z"}};

// --- To Mars

// Straight down to the ground, or after some time in an orbit.
constexpr struct {
    const char* name;
    const SurfacePoint& pad;
    // The orbit comes last because it may be missing, though its date lies before the landing.
    // Null means straight down.
    const char *launch, *landing, *orbit = nullptr;
} kMarsLanders[] = {{"Viking 1", kCape, "1975-08-20T21:22Z", "1976-07-20T11:53Z", "1976-06-19T22:00Z"},
                    {"Viking 2", kCape, "1975-09-09T18:39Z", "1976-09-03T22:58Z", "1976-08-07T12:00Z"},
                    {"Mars Pathfinder", kCape, "1996-12-04T06:58Z", "1997-07-04T16:57Z"},
                    {"Spirit", kCape, "2003-06-10T17:59Z", "2004-01-04T04:35Z"},
                    {"Opportunity", kCape, "2003-07-08T03:18Z", "2004-01-25T05:05Z"},
                    {"Phoenix", kCape, "2007-08-04T09:26Z", "2008-05-25T23:38Z"},
                    {"Curiosity", kCape, "2011-11-26T15:02Z", "2012-08-06T05:18Z"},
                    {"InSight", kVandenberg, "2018-05-05T11:05Z", "2018-11-26T19:53Z"},
                    {"Perseverance", kCape, "2020-07-30T11:50Z", "2021-02-18T20:55Z"},
                    {"Zhurong", kWenchang, "2020-07-23T04:41Z", "2021-05-14T23:18Z", "2021-02-10T12:00Z"}};

// These stay in the orbit that the catalogue knows, from their arrival on.
constexpr struct {
    const char* name;
    const SurfacePoint& pad;
    const char *launch, *arrival;
} kMarsOrbiters[] = {{"Mars Odyssey", kCape, "2001-04-07T15:02Z", "2001-10-24T02:30Z"},
                     {"Mars Express", kBaikonur, "2003-06-02T17:45Z", "2003-12-25T03:00Z"}};

// A long ellipse, which the air of Mars makes round within half a year.
Leg BrakeInAir(const World& mars, double arrival, double end) {
    // The lowest point stays where it is while the ellipse shrinks. Its eccentricity is 1 - 3645 /
    // 25890, about 0.86, at first and 1 - 3645 / 3677, about 0.009, in the end.
    constexpr double lowest = 3645, first = 25890, last = 3677;  // km from the centre; half the length
    const auto ellipse = std::make_shared<DynamicEllipseBodyMath>(
        EllipticalOrbit(lowest, 1 - lowest / first, 93, 0, 0, 0, 1.48, arrival),
        std::make_shared<Astronomy::BodyMeanEquatorFrame>(MotionOf(mars)));
    // Replaces the fixed eccentricity given above with one that depends on the date. The share of
    // the time is clamped, so the first shape holds before the arrival and the last one after the
    // end, instead of running on beyond a circle.
    ellipse->GetEccentricity = [=](double jd) {
        return 1 - lowest / std::lerp(first, last, Ramp(std::clamp((jd - arrival) / (end - arrival), 0.0, 1.0)));
    };
    // Comes after the eccentricity has been set, and covers one day more than the braking.
    ellipse->CalculateDynamicPeriods(arrival, end + 1);
    return ellipse;
}

// --- At Jupiter

// Each time that it passed by one of the moons, its long orbit over the poles became shorter.
Leg OrbitJupiter(const World& jupiter) {
    constexpr double lowest = 74'200, firstLength = 4'122'000, firstPeriod = 54.07;  // km, half of it; days
    // Each span begins where the one before it ends and is cut into equal turns. The periods come
    // out at about 52.9, 43.5, 38.1, 35 and 33 days.
    static constexpr struct {
        const char* until;
        int turns;
    } kSpans[] = {{"2021-06-08", 34}, {"2022-09-29", 11}, {"2023-12-30", 12}, {"2024-02-03", 1}, {"2024-03-07", 1}};
    std::vector<EllipticalOrbit> orbits;
    double jd = Date("2016-07-05T03:00Z");
    for (const auto& [until, turns] : kSpans) {
        // The first span: 1798.9 days from the arrival, divided by 34 turns, make 52.9 days.
        const double period = (Date(until) - jd) / turns;
        // Kepler's third law: the length goes with the period to the power of 2/3. 52.9 days
        // instead of 54.07 give about 4,063,000 km instead of 4,122,000.
        const double length = firstLength * std::pow(period / firstPeriod, 2 / 3.0);
        // Every turn is an ellipse of its own with its own date. The date runs on through the
        // spans, so after the last turn it stands at the start of the next span.
        for (int i = 0; i < turns; ++i, jd += period)
            orbits.emplace_back(lowest, 1 - lowest / length, 90, 0, 0, 0, period, jd);
    }
    return std::make_shared<MultiEllipseBodyMath>(std::move(orbits), nullptr, BodyMath::EquatorFrame(),
                                                  MotionOf(jupiter));
}

// --- Beside the Earth

// Half a year for each turn about the point behind the Earth where the Sun's pull and its own hold the balance.
std::shared_ptr<SolarObject> MakeWebb(VoyageRoute route) {
    const double arrival = Date("2022-01-24T19:00Z"), radius = 541'000 * kKm;  // its mean
    // The second of the Lagrange points, on the far side of the Earth as seen from the Sun.
    const double point = LagrangeBodyMath::PosCoef(LagrangeBodyMath::EarthToSunMassRatio, 2);
    const auto halo = std::make_shared<HaloBodyMath>(MotionOf(route.earth), arrival, point, radius, 180, 0);
    // The same arrival goes into the halo and the flight, so that the curve ends where the ship's
    // turns begin. The goal is a leg around the Earth, like the flight itself.
    route.FlyToPoint(kKourou, Date("2021-12-25T12:20Z"), route.Around(route.earth, halo, kOrbiting, 1), arrival);
    return std::move(route).Craft(CatalogueMissions::Webb);
}

// Measures the wind of the Sun an hour before it comes to the Earth.
std::shared_ptr<SolarObject> MakeAce(VoyageRoute route) {
    const double arrival = Date("1997-12-12");
    // The first Lagrange point, between the Earth and the Sun. Its leg goes around the Sun, though
    // the flight there is one around the Earth.
    const auto point =
        std::make_shared<LagrangeBodyMath>(MotionOf(route.earth), LagrangeBodyMath::EarthToSunMassRatio, 1);
    // The function is kept in the very object that it calls. A shared pointer in it would make the
    // object own itself, and it would never be freed; a plain one suffices, as both go together.
    point->GetDeviation = [=, point = point.get()](double jd) {
        // It swings up and down a little more slowly than to and fro.
        return point->LissajousDeviation(jd, arrival, 175, 200'000 * kKm, 0, 0.966, 0, 0);
    };
    route.FlyToPoint(kCape, Date("1997-08-25T14:39Z"), route.Around(route.sun, point, kOrbiting, 1), arrival);
    return std::move(route).Craft(CatalogueMissions::Ace);
}

// --- Far out

// Its engine pushed for years, as gently as a sheet of paper weighs: its way is a spiral.
std::shared_ptr<SolarObject> MakeDawn(VoyageRoute route, const World& mars, const World& vesta, const World& ceres) {
    const Leg& sun = MotionOf(route.sun);
    // From the place and speed at the end of the last leg to those of the goal. Needs a leg in the
    // route, so the launch has to come before the first spiral.
    const auto spiral = [&](const State& to, double arrival) {
        const State from = State::Leaving(route.Last(), *sun, route.End());
        route.Add(
            route.Around(route.sun, std::make_shared<TwoPointCircleBodyMath>(from.position, to.position, from.velocity,
                                                                             to.velocity, route.End(), arrival)),
            arrival);
    };
    // A spiral that ends on a circle over the poles, then the circle itself until the departure.
    // The kilometres count from the centre of the world.
    const auto stay = [&](const World& world, double kilometers, double period, double arrival, double departure) {
        const SolarOrbit orbit = route.Circle(world, kilometers, 90, period, arrival);
        spiral(State::Joining(*orbit.bodyMath, *sun, arrival), arrival);
        route.Add(orbit, departure);
    };
    const double launch = Date("2007-09-27T11:34Z"), atMars = Date("2009-02-18T00:28Z");
    // Forward along the Earth's own way around the Sun, which adds to the speed that the ship
    // already has.
    route.Launch(kCape, launch, State::Joining(*MotionOf(route.earth), *sun, launch).velocity);
    State pastMars = State::Joining(*MotionOf(mars), *sun, atMars);
    // 549 km above the ground, or 3939 from the centre. Only the place is moved: the ship passes
    // with the speed of Mars itself, and the next spiral starts with it.
    pastMars.position += Vector3D::up * ((3390 + 549) * kKm);
    spiral(pastMars, atMars);
    stay(vesta, 950, 0.512, Date("2011-07-16T05:00Z"), Date("2012-09-05T06:26Z"));
    // Never leaves again, so no spiral can follow this one.
    stay(ceres, 855, 0.23, Date("2015-03-06T12:39Z"), kEver);
    return std::move(route).Craft(CatalogueMissions::Dawn);
}

std::shared_ptr<SolarObject> MakeNewHorizons(VoyageRoute route, const World& jupiter, const World& pluto) {
    // From kilometres per second to radii of the Earth per day, as the curve has its dates in
    // days: 43 km/s are about 582.
    constexpr double kmPerSecond = 86400 * kKm;
    const Leg& sun = MotionOf(route.sun);
    const double launch = Date("2006-01-19T19:00Z"), departure = launch + VoyageRoute::Parking;
    const double atJupiter = Date("2007-02-28T05:43Z"), atPluto = Date("2015-07-14T11:50Z");
    const Vector3D ahead = State::Joining(*MotionOf(route.earth), *sun, departure).velocity.Normalized();
    // A place beside the world on that date, moved off its centre so that the ship flies past and
    // not through it.
    const auto past = [&](const World& world, double kilometers, double jd) {
        return Relative(*MotionOf(world), *sun, jd) + Vector3D::up * (kilometers * kKm);
    };
    const Vector3D first = past(jupiter, 2'305'000, atJupiter), second = past(pluto, 13'700, atPluto);
    // The straight line from the one meeting to the other. As the direction at both of them, it
    // keeps the long way between them from swinging out.
    const Vector3D outward = (second - first).Normalized();
    route.Launch(kCape, launch, ahead);
    // Has to come after the launch, because the first of its three places is the end of that leg.
    const auto way = std::make_shared<SplineBodyMath>(
        std::vector<State>{{Relative(route.Last(), *sun, departure), ahead * (43 * kmPerSecond)},
                           {first, outward * (22 * kmPerSecond)},
                           {second, outward * (14 * kmPerSecond)}},
        std::vector{departure, atJupiter, atPluto});
    const SolarOrbit leg = route.Around(route.sun, way);
    // Added twice on purpose: the first part ends at Pluto, the second goes on along the same
    // curve. VoyageOf leaves out the last leg, so with a single one it would find only the climb
    // from the Earth and no arrival at Pluto.
    route.Add(leg, atPluto);
    route.Add(leg, kEver);
    return std::move(route).Craft(CatalogueMissions::NewHorizons);
}

// --- All of them

// Gives a spacecraft a way, which ends with what the catalogue knows of it.
template <class Fly>
void Extend(Bodies& bodies, std::string_view name, const Fly& fly) {
    // Some names are those of other bodies, too.
    std::shared_ptr<SolarObject>& craft = *std::ranges::find_if(
        bodies, [&](const auto& body) { return body->type() == SkyObjectType::Mission && body->name == name; });
    VoyageRoute route(bodies, craft->name);
    // The known orbit is a reference into the old body, which therefore must stay until the whole
    // way is made. Only then does the next line replace it, with the same id and at the same place
    // in the list.
    fly(route, craft->Orbits().front());
    craft = std::move(route).Craft(craft->id);
}

void ExtendAtMoon(Bodies& bodies, const World& moon) {
    const auto launch = [&](VoyageRoute& route, const SurfacePoint& pad, const char* date, double arrival) {
        // Aims at where the Moon will be at the arrival. During the three days of Apollo 11 it
        // moves on by about 40 degrees.
        route.Launch(pad, Date(date), Relative(*MotionOf(moon), *MotionOf(route.earth), arrival));
    };
    for (const auto& flight : kMoonLanders) {
        Extend(bodies, flight.name, [&](VoyageRoute& route, const SolarOrbit& stand) {
            const double arrival = Date(flight.arrival);
            launch(route, flight.pad, flight.launch, arrival);
            FlyToMoon(route, moon, stand, arrival, Date(flight.landing));
        });
    }
    // Flies right into the orbit that the catalogue knows, without a circle or a landing.
    Extend(bodies, "Lunar Reconnaissance Orbiter", [&](VoyageRoute& route, const SolarOrbit& orbit) {
        const double arrival = Date("2009-06-23T10:00Z");
        launch(route, kCape, "2009-06-18T21:32Z", arrival);
        route.FlyToOrbit(orbit, arrival);
        route.Add(orbit, kEver);
    });
}

void ExtendAtMars(Bodies& bodies, const World& mars) {
    const auto flyToOrbit = [&](VoyageRoute& route, const SurfacePoint& pad, const char* launch, double arrival,
                                const SolarOrbit& orbit) {
        // The orbit is given, so the direction in which the ship comes makes no difference to it.
        // Adds only the flight; the orbit itself has to be added by the caller.
        route.FlyToPlanet(pad, Date(launch), mars, arrival, [&](const Vector3D&) { return orbit.bodyMath; });
    };
    for (const auto& flight : kMarsLanders) {
        Extend(bodies, flight.name, [&](VoyageRoute& route, const SolarOrbit& stand) {
            const double landing = Date(flight.landing);
            if (flight.orbit) {
                const double arrival = Date(flight.orbit);
                // One turn takes as long as a day on Mars.
                const SolarOrbit orbit = route.Circle(mars, 20'430, 40, 1.026, arrival);
                flyToOrbit(route, flight.pad, flight.launch, arrival, orbit);
                return route.LandFrom(orbit, stand, landing);
            }
            // About 14 minutes before the landing: Curiosity, down at 05:18, arrives shortly
            // before 05:04.
            const double arrival = landing - 0.01;
            // Filled while FlyToPlanet runs, which alone knows the direction, and added after it,
            // since the descent follows the flight.
            Leg down;
            route.FlyToPlanet(flight.pad, Date(flight.launch), mars, arrival, [&](const Vector3D& direction) {
                const SurfacePoint place = PlaceOf(stand, landing);
                return down = LandingBodyMath::Along(MotionOf(mars), place, direction, arrival, landing);
            });
            route.Add(route.Around(mars, down), landing);
            route.Add(stand, kEver);
        });
    }
    for (const auto& flight : kMarsOrbiters) {
        Extend(bodies, flight.name, [&](VoyageRoute& route, const SolarOrbit& orbit) {
            flyToOrbit(route, flight.pad, flight.launch, Date(flight.arrival), orbit);
            route.Add(orbit, kEver);
        });
    }
    // Ignores the orbit of the catalogue: this one changes while the air brakes the ship, and
    // stays as it is from the end of August on.
    Extend(bodies, "Mars Reconnaissance Orbiter", [&](VoyageRoute& route, const SolarOrbit&) {
        const double arrival = Date("2006-03-10T21:24Z");
        const SolarOrbit orbit = route.Around(mars, BrakeInAir(mars, arrival, Date("2006-08-30")));
        flyToOrbit(route, kCape, "2005-08-12T11:43Z", arrival, orbit);
        route.Add(orbit, kEver);
    });
}

// Set off yesterday at noon and arrives in three days. After one more it goes down to the ground.
std::shared_ptr<SolarObject> MakeMoonFerry(VoyageRoute route, const World& moon) {
    // Whole Julian dates fall on noon. At 2460000.3 the last noon was 2460000, and the start is
    // 2459999. The clock is read once, when the ship is made.
    const double start = std::floor(Engine::Global<Engine::Clock>().JulianDate()) - 1;
    // No launch pad: it has been circling 190 km above the ground since ever. This leg also gives
    // the flight to the Moon its start.
    route.Add(route.Circle(route.earth, 6371 + 190, 20, 0.0612, start), start);
    const auto place =
        std::make_shared<Astronomy::StationaryBodyMath>(MotionOf(moon), 0.7, 23.5, 1.02 * moon->Radius());
    // The descent takes the last 0.1 days, so the ship leaves its orbit at start + 4.0, exactly
    // one day after it came.
    FlyToMoon(route, moon, route.Around(moon, place, SolarOrbit::OrbitType::Stationary), start + 3, start + 4.1);
    return std::move(route).Craft(CatalogueMissions::MoonFerry);
}

}  // namespace

void AddVoyages(std::vector<std::shared_ptr<SolarObject>>& bodies) {
    const auto find = [&](std::string_view name) { return VoyageRoute::Find(bodies, name); };
    // Each may be null except for the Moon, which no server removes; whoever needs a missing world
    // gets no way. These are pointers of their own, so they stay valid while the list grows and
    // its bodies are replaced.
    const World moon = find("Moon"), mars = find("Mars"), jupiter = find("Jupiter");
    const World vesta = find("Vesta"), ceres = find("Ceres"), pluto = find("Pluto");
    ExtendAtMoon(bodies, moon);
    if (mars) ExtendAtMars(bodies, mars);
    if (jupiter) {
        Extend(bodies, "Juno", [&](VoyageRoute& route, const SolarOrbit&) {
            // A single leg without beginning or end, so VoyageOf finds no voyage in it.
            route.Add(route.Around(jupiter, OrbitJupiter(jupiter)), kEver);
        });
    }
    bodies.push_back(MakeWebb({bodies, "James Webb"}));
    bodies.push_back(MakeAce({bodies, "ACE"}));
    if (mars && vesta && ceres) bodies.push_back(MakeDawn({bodies, "Dawn"}, mars, vesta, ceres));
    if (jupiter && pluto) bodies.push_back(MakeNewHorizons({bodies, "New Horizons"}, jupiter, pluto));
    bodies.push_back(MakeMoonFerry({bodies, "Moon Ferry"}, moon));
}

std::optional<Voyage> VoyageOf(const SolarObject& craft) {
    const std::vector<SolarOrbit>& legs = craft.Orbits();
    // The first leg is the wait before the start and the last one goes on for ever; without a
    // third between them there was no flight.
    if (legs.size() < 3) return std::nullopt;
    // Some waited around the Moon for longer than they had flown there.
    const auto length = [](const SolarOrbit& leg) { return leg.parent->IsMoon() ? 0 : leg.finishJD - leg.startJD; };
    // Leaves out both ends, whose infinite lengths would win. For Apollo 11 the climb of 0.1 days
    // and the flight of about 3 remain, while the legs around the Moon count as 0: the flight
    // wins, with the Earth as its centre.
    const auto longest = std::ranges::max_element(legs.begin() + 1, legs.end() - 1, {}, length);
    using Astronomy::AstroDate;
    // The launch is the end of the first leg, when the wait is over. The centre is a plain
    // pointer, which the leg in the craft keeps alive.
    return Voyage{AstroDate::TDBtoJD(legs.front().finishJD), AstroDate::TDBtoJD(longest->finishJD),
                  longest->parent.get()};
}

}  // namespace Tovu::Sky
