/*
 * Strings legs together into one unbroken way: whatever is added starts at the date when the leg
 * before it ended, and the first has no beginning. Flights that set out from the last leg read
 * their start from it at its end, so there has to be one, which Launch can provide. Their goal is
 * where the other body will be at arrival. Craft moves the legs into a new body, after which the
 * route is spent.
 */
#include "gallery/space/VoyageRoute.h"

#include <algorithm>

#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "astronomy/mechanics/orbits/EllipticalOrbit.h"
#include "astronomy/satellites/missions/CurveLegs.h"
#include "astronomy/satellites/missions/SurfaceLegs.h"
#include "astronomy/satellites/missions/TransferLegs.h"
#include "sky/model/bodies/MissionSolarObject.h"

namespace Tovu::Sky {

using namespace Astronomy::Missions;
using Astronomy::BodyMath;
using Astronomy::StationaryBodyMath;

VoyageRoute::World VoyageRoute::Find(const Bodies& bodies, std::string_view name) {
    const auto found = std::ranges::find(bodies, name, &SolarObject::name);
    return found == bodies.end() ? nullptr : *found;
}

SolarOrbit VoyageRoute::Circle(const World& world, double kilometers, double inclination, double period,
                               double jd) const {
    using Astronomy::Planets::Theory::EllipticalOrbit;
    // Without eccentricity the first number is the radius, counted from the centre of the world
    // and not from its ground: 110 km above the Moon is 1737 + 110.
    auto orbit = std::make_shared<EllipticalOrbit>(kilometers, 0, inclination, 0, 0, 0, period, jd);
    return Around(world,
                  std::make_shared<BodyMath>(std::move(orbit), nullptr, BodyMath::EquatorFrame(), MotionOf(world)));
}

void VoyageRoute::Add(SolarOrbit leg, double until) {
    // Read before the leg joins the list, or End would answer with the date of this very leg.
    leg.startJD = End();
    leg.finishJD = until;
    legs_.push_back(std::move(leg));
}

void VoyageRoute::Launch(const SurfacePoint& pad, double jd, const Vector3D& direction) {
    const Leg& ground = MotionOf(earth);
    // Latitude comes first here, but longitude in a SurfacePoint.
    const auto stand = std::make_shared<StationaryBodyMath>(ground, pad.latitude, pad.longitude, pad.radius);
    Add(Around(earth, stand, OrbitType::Stationary), jd);
    Add(Around(earth, LaunchBodyMath::Along(ground, pad, direction, Vector3D::up, jd, jd + Parking)), jd + Parking);
}

void VoyageRoute::FlyToOrbit(const SolarOrbit& orbit, double arrival) {
    const Astronomy::IBodyMath& center = *MotionOf(earth);
    const double departure = End();
    Add(Around(earth, std::make_shared<ApolloTwoPointBodyMath>(State::Leaving(Last(), center, departure),
                                                               State::Joining(*orbit.bodyMath, center, arrival),
                                                               departure, arrival, 0.5)),
        arrival);
}

void VoyageRoute::FlyToPoint(const SurfacePoint& pad, double launch, const SolarOrbit& point, double arrival) {
    const Astronomy::IBodyMath& center = *MotionOf(earth);
    // Known before the launch, which needs its direction.
    const State there = State::Joining(*point.bodyMath, center, arrival);
    Launch(pad, launch, there.position);
    const double departure = End();
    Add(Around(earth, std::make_shared<BezierBodyMath>(State::Leaving(Last(), center, departure), there, departure,
                                                       arrival, 0.15, 0.15)),
        arrival);
    Add(point, Ever);
}

void VoyageRoute::FlyToPlanet(const SurfacePoint& pad, double launch, const World& planet, double arrival,
                              const Arrive& arrive) {
    const double departure = launch + Parking;
    const State from = State::Joining(*MotionOf(earth), *MotionOf(sun), departure);
    const State to = State::Leaving(*MotionOf(planet), *MotionOf(sun), arrival);
    const auto between = [&](const Vector3D& above, const Vector3D& aboveGoal) {
        return std::make_shared<TwoPointEllipseBodyMath>(from.position + above, to.position + aboveGoal, departure,
                                                         arrival);
    };
    // First a way from centre to centre, only to learn how fast the ship leaves the one world and
    // comes to the other. The real one below begins and ends at the legs beside them, so that no
    // gap is left.
    const auto fromPlanetToPlanet = between({}, {});
    const auto velocity = [&](double jd) {
        // The way within one day around the date, hence a speed per day.
        return fromPlanetToPlanet->GetPosition(jd + 0.5) - fromPlanetToPlanet->GetPosition(jd - 0.5);
    };
    // Without the Earth's own speed, what remains is the direction as seen from the Earth.
    Launch(pad, launch, velocity(departure) - from.velocity);
    // The caller has to add this leg itself, after the flight.
    const Leg there = arrive(velocity(arrival) - to.velocity);
    Add(Around(sun, between(Last().GetPosition(departure), there->GetPosition(arrival))), arrival);
}

void VoyageRoute::LandFrom(const SolarOrbit& orbit, const SolarOrbit& stand, double landing) {
    // 2.4 hours: Apollo 11, on the ground at 20:18, leaves its orbit at 17:54. The arrival in
    // orbit has to be earlier than that.
    const double descent = landing - 0.1;
    Add(orbit, descent);
    Add(Around(orbit.parent, LandingBodyMath::ToGround(MotionOf(orbit.parent), orbit.bodyMath, PlaceOf(stand, landing),
                                                       descent, landing)),
        landing);
    Add(stand, Ever);
}

std::shared_ptr<SolarObject> VoyageRoute::Craft(int id) && {
    // Reads the last leg before the next line empties the list, so there must be at least one.
    auto craft = std::make_shared<MissionSolarObject>(id, name_, legs_.back(), 10, true);
    craft->SetOrbits(std::move(legs_));
    return craft;
}

VoyageRoute::SurfacePoint PlaceOf(const SolarOrbit& stand, double jd) {
    // Throws std::bad_cast if the orbit is not that of something standing.
    const auto& site = dynamic_cast<const StationaryBodyMath&>(*stand.bodyMath);
    return {site.Longitude(), site.Latitude(), site.GetPosition(jd).Magnitude()};
}

}  // namespace Tovu::Sky
