/*
 * Builds the one list of bodies that the scene works with, from the catalogue's records and a few
 * bodies made here. The planets come first because others are built on two of them: dwarf planets,
 * asteroids and comets take the Sun, comets and satellites the Earth. Empty entries go next, then
 * each body so far is asked for its spacecraft. The extra moons, the visitor and the voyages come
 * last, since they look up or receive what the list already holds.
 */
#include "gallery/space/SpaceBodies.h"

#include <algorithm>

#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "astronomy/mechanics/orbits/HTC20Orbit.h"
#include "gallery/space/VoyageRoute.h"
#include "gallery/space/Voyages.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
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
    // Looks the Moon up by name, so the catalogue's bodies must be in the list by now. The
    // visitor's place is worked out from the Moon's own orbit and so goes along with it.
    const auto moon = VoyageRoute::Find(bodies, "Moon");
    const auto place =
        std::make_shared<Astronomy::StationaryBodyMath>(moon->Orbits().front().bodyMath, 12, 178, 1.5 * moon->Radius());
    return std::make_shared<UFOSolarObject>(1, "Saucer", SolarOrbit("Saucer", moon, place, false, 1), 10);
}

// They share the ways of Tethys and Dione, a sixth of a turn before and behind them. The catalogue has only the large
// moons.
void AddTrojanMoons(std::vector<std::shared_ptr<SolarObject>>& bodies) {
    using Astronomy::BodyMath;
    using Astronomy::Planets::Theory::HTC20Orbit;
    static constexpr struct {
        int number;
        const char* name;
        double radius;
        HTC20Orbit::Moon moon;
    } kMoons[] = {{612, "Helene", 18, HTC20Orbit::Helene},
                  {613, "Telesto", 12, HTC20Orbit::Telesto},
                  {614, "Calypso", 10, HTC20Orbit::Calypso}};
    const auto saturn = VoyageRoute::Find(bodies, "Saturn");
    // Without Saturn there is nothing for them to go around, and the list stays as it is.
    if (!saturn) return;
    for (const auto& [number, name, radius, moon] : kMoons) {
        Data::Planet record;
        record.Id = number;
        record.Name = name;
        record.ParentId = saturn->id;
        record.Radius = radius;
        record.Albedo = 1;
        record.Selectable = true;
        record.HasModel = false;  // the rock that all small ones share
        auto body = std::make_shared<BodyMath>(std::make_shared<HTC20Orbit>(moon), nullptr, BodyMath::EclipticFrame(),
                                               BodyMath::EclipticFrame());
        bodies.push_back(std::make_shared<PlanetSolarObject>(record, saturn, std::move(body), true));
    }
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
        // Number 9 is dropped here and not from the records, so CreateSolar still gets the full
        // set.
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
    // Has to come before the loop below, which hands each entry on to CreateMissions.
    std::erase(bodies, nullptr);
    // The count is taken once, as the loop makes the list longer: of 100 bodies it asks those 100,
    // not the spacecraft they add. An index stays good when push_back moves the storage; an
    // iterator would not.
    for (std::size_t i = 0, count = bodies.size(); i < count; ++i) {
        for (auto& mission : SolarConstructor::CreateMissions(bodies[i], missions))
            bodies.push_back(std::move(mission));
    }
    AddTrojanMoons(bodies);
    bodies.push_back(MakeVisitor(bodies));
    AddVoyages(bodies);
    return bodies;
}

}  // namespace Tovu::Sky
