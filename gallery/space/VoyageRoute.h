#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "astronomy/satellites/missions/Leg.h"
#include "sky/model/bodies/SolarObject.h"

namespace Tovu::Sky {

// The way of a spacecraft, leg by leg. Each begins when the one before it ends.
//
//   VoyageRoute route(bodies, "Artemis");
//   route.Launch(cape, launch, towardTheMoon);
//   route.FlyToOrbit(orbit, arrival);
//   route.Add(orbit, VoyageRoute::Ever);
//   bodies.push_back(std::move(route).Craft(id));
//
// Dates are those of the legs, in TDB.
class VoyageRoute {
public:
    using Vector3D = MathLib::Vector3D;
    using SurfacePoint = Astronomy::Missions::SurfacePoint;
    using OrbitType = SolarOrbit::OrbitType;
    using World = std::shared_ptr<const SolarObject>;
    using Leg = std::shared_ptr<Astronomy::IBodyMath>;
    using Bodies = std::vector<std::shared_ptr<SolarObject>>;

    static constexpr double Ever = std::numeric_limits<double>::infinity();
    static constexpr double Parking = 0.1;  // days in a low orbit before a ship leaves the Earth

    VoyageRoute(const Bodies& bodies, std::string name)
        : sun(Find(bodies, "Sun")), earth(Find(bodies, "Earth")), name_(std::move(name)) {}

    // Null for one that a server has removed. The Sun, the Earth and the Moon always stay.
    static World Find(const Bodies& bodies, std::string_view name);
    static const Leg& MotionOf(const World& world) { return world->Orbits().front().bodyMath; }

    const World sun, earth;

    // Most legs know their places at once; with an accuracy there are curves through a few of them.
    SolarOrbit Around(const World& world, Leg leg, OrbitType type = OrbitType::Orbiting, double accuracy = 0) const {
        return {name_, world, std::move(leg), false, accuracy, type};
    }
    // Its period in days.
    SolarOrbit Circle(const World& world, double kilometers, double inclination, double period, double jd) const;

    void Add(SolarOrbit leg, double until);
    double End() const { return legs_.empty() ? -Ever : legs_.back().finishJD; }
    const Astronomy::IBodyMath& Last() const { return *legs_.back().bodyMath; }

    // To a low orbit around the Earth, which it leaves in a given direction.
    void Launch(const SurfacePoint& pad, double jd, const Vector3D& direction);
    // From there into an orbit of the Moon.
    void FlyToOrbit(const SolarOrbit& orbit, double arrival);
    // From the ground to a point beside the Earth, where it stays: along a curve that ends gently.
    void FlyToPoint(const SurfacePoint& pad, double launch, const SolarOrbit& point, double arrival);
    // From the ground to a planet, along an ellipse around the Sun. Whoever makes the leg at the planet learns in which
    // direction the ship comes there.
    using Arrive = std::function<Leg(const Vector3D& direction)>;
    void FlyToPlanet(const SurfacePoint& pad, double launch, const World& planet, double arrival, const Arrive& arrive);
    // Stays in an orbit, goes down from there, and stands.
    void LandFrom(const SolarOrbit& orbit, const SolarOrbit& stand, double landing);

    std::shared_ptr<SolarObject> Craft(int id) &&;

private:
    std::string name_;
    std::vector<SolarOrbit> legs_;
};

// Where something stands on its world.
VoyageRoute::SurfacePoint PlaceOf(const SolarOrbit& stand, double jd);

}  // namespace Tovu::Sky
