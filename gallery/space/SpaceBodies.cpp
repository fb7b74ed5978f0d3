#include "gallery/space/SpaceBodies.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "astronomy/mechanics/orbits/EllipticalOrbit.h"
#include "astronomy/satellites/missions/CurveLegs.h"
#include "astronomy/satellites/missions/SurfaceLegs.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "gallery/sky/CatalogueMissions.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/bodies/MissionSolarObject.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/bodies/UFOSolarObject.h"
#include "sky/model/satellites/Convert.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky {
namespace {

constexpr int kEarth = 3;
constexpr int kPlutoAmongPlanets = 9;  // the catalogue has it a second time, with Charon

// Waits above the far side of the Moon, where nobody looks.
std::shared_ptr<SolarObject> MakeVisitor(const std::vector<std::shared_ptr<SolarObject>>& bodies) {
    const auto moon = *std::ranges::find(bodies, "Moon", &SolarObject::name);
    const auto place =
        std::make_shared<Astronomy::StationaryBodyMath>(moon->Orbits().front().bodyMath, 12, 178, 1.5 * moon->Radius());
    return std::make_shared<UFOSolarObject>(1, "Saucer", SolarOrbit("Saucer", moon, place, false, 1), 10);
}

// Set off yesterday at noon from a low orbit around the Earth, to one around the Moon in three days. After one more it
// goes down to the ground.
std::shared_ptr<SolarObject> MakeMoonFerry(const std::vector<std::shared_ptr<SolarObject>>& bodies) {
    using Astronomy::Planets::Theory::EllipticalOrbit;
    namespace Missions = Astronomy::Missions;
    constexpr int kId = CatalogueMissions::MoonFerry;
    constexpr const char* kName = "Moon Ferry";
    constexpr double kEver = std::numeric_limits<double>::infinity();
    const double start = std::floor(Engine::Global<Engine::Clock>().JulianDate()) - 1;
    const double arrival = start + 3;
    const double descent = arrival + 1;
    const double landing = descent + 0.1;
    const auto leg = [&](const std::shared_ptr<SolarObject>& center, auto body, double from, double to,
                         SolarOrbit::OrbitType type = SolarOrbit::OrbitType::Orbiting) {
        SolarOrbit orbit(kName, center, std::move(body), false, 1, type);
        orbit.startJD = from;
        orbit.finishJD = to;
        return orbit;
    };
    const auto circle = [&](const std::shared_ptr<SolarObject>& center, double radius, double period, double from,
                            double to) {
        auto orbit = std::make_shared<EllipticalOrbit>(radius, 0, 20, 0, 0, 0, period, start);
        auto body = std::make_shared<Astronomy::BodyMath>(
            std::move(orbit), nullptr, Astronomy::BodyMath::EquatorFrame(), center->Orbits().front().bodyMath);
        return leg(center, std::move(body), from, to);
    };
    const auto earth = *std::ranges::find(bodies, "Earth", &SolarObject::name);
    const auto moon = *std::ranges::find(bodies, "Moon", &SolarObject::name);
    const auto& ground = moon->Orbits().front().bodyMath;
    const SolarOrbit aroundEarth = circle(earth, 6371 + 190, 0.0612, -kEver, start);
    const SolarOrbit aroundMoon = circle(moon, 1737 + 110, 0.0824, arrival, descent);
    const Missions::SurfacePoint site{23.5, 0.7, 1.02 * moon->Radius()};
    auto flight = std::make_shared<Missions::ApolloTwoPointBodyMath>(
        Missions::State::Leaving(*aroundEarth.bodyMath, *ground, start),
        Missions::State::Joining(*aroundMoon.bodyMath, *ground, arrival), start, arrival, 0.5);
    auto down = Missions::LandingBodyMath::ToGround(ground, aroundMoon.bodyMath, site, descent, landing);
    auto stand = std::make_shared<Astronomy::StationaryBodyMath>(ground, site.latitude, site.longitude, site.radius);
    auto ferry = std::make_shared<MissionSolarObject>(kId, kName, aroundMoon, 10, true);
    ferry->SetOrbits({aroundEarth, leg(moon, std::move(flight), start, arrival), aroundMoon,
                      leg(moon, std::move(down), descent, landing),
                      leg(moon, std::move(stand), landing, kEver, SolarOrbit::OrbitType::Stationary)});
    return ferry;
}

}  // namespace

std::vector<std::shared_ptr<SolarObject>> MakeSpaceBodies(const IMissionsProvider& missions) {
    const auto records = std::make_shared<SkyObjectsDataProvider>();
    std::vector<Data::Planet> planets;
    for (const auto& record : records->GetAll<Data::Planet>()) planets.push_back(*record);
    std::vector<std::shared_ptr<SolarObject>> bodies;
    std::shared_ptr<const SolarObject> sun;
    std::shared_ptr<const SolarObject> earth;
    for (const auto& planet : SolarConstructor::CreateSolar(planets)) {
        planet->IsSelectable = true;  // a planner stands on the Earth; here one flies there
        if (planet->IsSun()) sun = planet;
        if (planet->id == kEarth) earth = planet;
        if (planet->id != kPlutoAmongPlanets) bodies.push_back(planet);
    }
    for (const auto& record : records->GetAll<Data::Dwarf>()) {
        bodies.push_back(SolarConstructor::CreateDwarf(*record, sun));
    }
    for (const auto& record : records->GetAll<Data::Asteroid>()) {
        bodies.push_back(SolarConstructor::CreateAsteroid(*record, sun));
    }
    for (const auto& record : records->GetAll<Data::Comet>()) {
        bodies.push_back(SolarConstructor::CreateComet(*record, sun, *earth));
    }
    for (const auto& record : records->GetAll<Data::Satellite>()) {
        bodies.push_back(Data::Convert(*record, earth, Satellite::ValidTimeInterval));
    }
    std::erase(bodies, nullptr);
    for (std::size_t i = 0, count = bodies.size(); i < count; ++i) {
        for (auto& mission : SolarConstructor::CreateMissions(bodies[i], missions))
            bodies.push_back(std::move(mission));
    }
    bodies.push_back(MakeVisitor(bodies));
    bodies.push_back(MakeMoonFerry(bodies));
    return bodies;
}

}  // namespace Tovu::Sky
