/*
 * Turns catalogue records into solar system objects, each joined with its motion and its parent.
 * Planets and moons are made by a recursion that builds the parents first and keeps finished
 * bodies in a map, so that children can share them. Asteroids, dwarfs and comets get an orbit
 * around a given Sun from their elements, and spacecraft are placed about a given parent. A planet
 * or small body that cannot be made is reported, and comes back as null or is left out of the
 * list.
 */
#include "sky/model/bodies/SolarConstructor.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <string>
#include <utility>

#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/bodies/SolarSystem.h"
#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "astronomy/mechanics/orbits/CometOrbit.h"
#include "astronomy/mechanics/orbits/EllipticalOrbit.h"
#include "astronomy/mechanics/rotation/PlanetRotation.h"
#include "astronomy/mechanics/time/AstroConstants.h"
#include "common/foundation/metrics/CrashlyticsHelper.h"
#include "engine/base/Log.h"

namespace Tovu::Sky::SolarConstructor {

using Astronomy::BodyMath;
namespace Theory = Astronomy::Planets::Theory;

namespace {

constexpr int kSunId = 0, kEarthId = 3, kMoonId = 31, kPlutoInItsSystem = 91;
// The body itself counts too: a chain of eight is made, and a ninth ends it with null unless it
// was made before.
constexpr int kMostParents = 8;  // records may come from a server: a ring of parents must end

void Report(const std::string& message) {
    Metrics::CrashlyticsHelper::Log(message);
    Engine::Log::Error(message);
}

using Planets = std::map<int, std::shared_ptr<PlanetSolarObject>>;

// Without the Sun, the Earth and the Moon there is no sky, whatever a server says of them.
std::optional<Data::Planet> RecordOf(int id, const PlanetLookup& getPlanet) {
    std::optional<Data::Planet> record = getPlanet(id);
    const std::optional<Data::Planet> own = PlannerRecord(id);
    // Where the lookup finds nothing, the built-in record serves whole. Otherwise it overrules
    // only name and parent, so a server may still change the radius.
    if (!own || !record) return own ? own : record;
    record->Name = own->Name;
    record->ParentId = own->ParentId;
    return record;
}

// Adds a body to those that were made, and before it its parents.
std::shared_ptr<PlanetSolarObject> Create(int id, const PlanetLookup& getPlanet, int parentsLeft, Planets& made) {
    // Asked first, so that a shared parent is built once and its children point to the same
    // object.
    if (const auto found = made.find(id); found != made.end()) return found->second;
    const std::optional<Data::Planet> record = RecordOf(id, getPlanet);
    if (!record || parentsLeft == 0) return nullptr;
    std::shared_ptr<PlanetSolarObject> parent;
    // The Sun names itself as its parent; following that would only recurse until the limit.
    if (record->ParentId && record->ParentId != record->Id) {
        parent = Create(*record->ParentId, getPlanet, parentsLeft - 1, made);
        if (!parent) return nullptr;
    }
    // Has to come before parent is moved away below.
    auto model = Astronomy::SolarSystem::Create(id, parent ? parent->Orbits().front().bodyMath : nullptr);
    if (!model) return nullptr;
    std::shared_ptr<PlanetSolarObject> body;
    if (id == kSunId) {
        body = std::make_shared<SunSolarObject>(*record, nullptr, std::move(model), false);
    } else {
        body = std::make_shared<PlanetSolarObject>(*record, std::move(parent), std::move(model), IsMoon(*record));
    }
    return made[id] = body;
}

std::shared_ptr<PlanetSolarObject> Create(int id, const PlanetLookup& getPlanet, Planets& made) {
    auto object = Create(id, getPlanet, kMostParents, made);
    // Reported here and not in the recursion, so one request gives one message, however deep the
    // cause lies.
    if (!object) Report(fmt::format("SolarConstructor.CreatePlanetObject.Null SolarObject {}", id));
    return object;
}

// With one set of parents for all, or with one for each.
std::vector<std::shared_ptr<PlanetSolarObject>> CreateAll(const std::vector<Data::Planet>& planets, bool shareParents) {
    const auto lookup = [&](int id) -> std::optional<Data::Planet> {
        const auto found = std::ranges::find(planets, id, &Data::Planet::Id);
        return found == planets.end() ? std::nullopt : std::optional(*found);
    };
    std::vector<std::shared_ptr<PlanetSolarObject>> objects;
    Planets made;
    // A moon may come before its planet, since Create makes the parents on the way. The result
    // keeps the order of the list, less the failures.
    for (const Data::Planet& planet : planets) {
        // Emptied so that no two objects share a parent: a list of the Earth and the Moon makes
        // two Earths, one of them only as the Moon's parent.
        if (!shareParents) made.clear();
        if (auto object = Create(planet.Id, lookup, made)) objects.push_back(std::move(object));
    }
    return objects;
}

SolarOrbit Segment(const std::string& name, std::shared_ptr<const SolarObject> parent,
                   std::shared_ptr<Astronomy::IBodyMath> body,
                   SolarOrbit::OrbitType type = SolarOrbit::OrbitType::Orbiting) {
    return SolarOrbit(name, std::move(parent), std::move(body), false, 1, type);
}

// Elements refer to the ecliptic. Nobody knows how most of these bodies turn.
template <class Object, class Record, class... Rest>
std::shared_ptr<Object> CreateSmall(const Record& record, const std::shared_ptr<const SolarObject>& sun,
                                    std::shared_ptr<Theory::Orbit> orbit, const Rest&... rest) {
    // Reads the elements unchecked, so callers must ask HasOrbit first.
    auto rotation = std::make_shared<Theory::UniformRotationModel>(10, 0, record.Orbit->epoch, 0, 0);
    auto body = std::make_shared<BodyMath>(std::move(orbit), std::move(rotation), BodyMath::EquatorFrame(),
                                           BodyMath::EclipticFrame());
    return std::make_shared<Object>(record, Segment(record.Name, sun, std::move(body)), rest...);
}

template <class Record>
bool HasOrbit(const Record& record) {
    if (!record.Orbit) Report(fmt::format("SolarConstructor.CreateElliptical.No elements {}", record.Id));
    return record.Orbit.has_value();
}

std::shared_ptr<Theory::Orbit> Ellipse(const OrbitalElements& o) {
    // The orbit wants the nearest distance and not the semi-major axis: 2 AU with an eccentricity
    // of 0.5 gives 1 AU.
    return std::make_shared<Theory::EllipticalOrbit>(
        Astronomy::AstroConstants::Pericenter(o.semiMajorAxis, o.eccentricity), o.eccentricity, o.inclination,
        o.ascendingNode, o.argumentOfPeriapsis, o.meanAnomaly, o.period, o.epoch);
}

}  // namespace

// Knows three bodies and returns nothing for other ids. The Sun is listed as its own parent, which
// Create and IsMoon both read as having none.
std::optional<Data::Planet> PlannerRecord(int id) {
    static constexpr struct {
        int id;
        const char* name;
        int parent;
        double radius;
    } bodies[] = {
        {kSunId, "Sun", kSunId, 696300}, {kEarthId, "Earth", kSunId, 6378.14}, {kMoonId, "Moon", kEarthId, 1737}};
    for (const auto& body : bodies) {
        if (body.id != id) continue;
        Data::Planet planet;
        planet.Id = id;
        planet.Name = body.name;
        planet.ParentId = body.parent;
        planet.Radius = body.radius;
        planet.Selectable = planet.Name != "Earth";
        planet.HasModel = false;  // a globe does
        return planet;
    }
    return std::nullopt;
}

// The Moon, with parent 3, passes. The Earth fails because its parent is the Sun, and the Sun
// because it is its own. Body 91 is no moon, whatever its parent.
bool IsMoon(const Data::Planet& planet) {
    return planet.ParentId && planet.ParentId != planet.Id && planet.ParentId != kSunId &&
           planet.Id != kPlutoInItsSystem;
}

std::shared_ptr<PlanetSolarObject> CreatePlanetObject(int id, const PlanetLookup& getPlanet) {
    Planets made;
    return Create(id, getPlanet, made);
}

std::vector<std::shared_ptr<PlanetSolarObject>> CreatePlanetObjects(const std::vector<Data::Planet>& planets) {
    return CreateAll(planets, false);
}

// Takes the list by value because it adds to it. The Sun and the Earth would be made as parents
// anyway, but only bodies named in the list are returned.
std::vector<std::shared_ptr<PlanetSolarObject>> CreateSolar(std::vector<Data::Planet> planets) {
    for (const int id : {kSunId, kEarthId, kMoonId}) {
        if (std::ranges::find(planets, id, &Data::Planet::Id) == planets.end()) planets.push_back(*PlannerRecord(id));
    }
    return CreateAll(planets, true);
}

std::shared_ptr<PlanetSolarObject> CreateBaseSun() {
    return CreatePlanetObject(kSunId, PlannerRecord);
}

std::shared_ptr<AsteroidSolarObject> CreateAsteroid(const Data::Asteroid& asteroid,
                                                    const std::shared_ptr<const SolarObject>& sun) {
    if (!HasOrbit(asteroid)) return nullptr;
    return CreateSmall<AsteroidSolarObject>(asteroid, sun, Ellipse(*asteroid.Orbit));
}

std::shared_ptr<DwarfSolarObject> CreateDwarf(const Data::Dwarf& dwarf, const std::shared_ptr<const SolarObject>& sun) {
    if (!HasOrbit(dwarf)) return nullptr;
    return CreateSmall<DwarfSolarObject>(dwarf, sun, Ellipse(*dwarf.Orbit));
}

std::shared_ptr<CometSolarObject> CreateComet(const Data::Comet& comet, const std::shared_ptr<const SolarObject>& sun,
                                              const SolarObject& earth) {
    if (!HasOrbit(comet)) return nullptr;
    const OrbitalElements& o = *comet.Orbit;
    // A parabola has no period, so this orbit is given the distance and time of periapsis and a
    // mean motion instead.
    auto orbit =
        std::make_shared<Theory::CometOrbit>(o.periapsisDistance, o.eccentricity, o.inclination, o.ascendingNode,
                                             o.argumentOfPeriapsis, o.periapsisTime, o.meanMotion);
    // The Earth is needed only while the comet is built, for its coma coefficient.
    return CreateSmall<CometSolarObject>(comet, sun, std::move(orbit), earth);
}

// The parent must not be null and needs at least one orbit. Orbiters come first in the result,
// then landers, then those that pass by.
std::vector<std::shared_ptr<MissionSolarObject>> CreateMissions(const std::shared_ptr<const SolarObject>& parent,
                                                                const IMissionsProvider& provider) {
    constexpr double radiusKm = 10, overGround = 1.02;
    const std::shared_ptr<Astronomy::IBodyMath> parentModel = parent->Orbits().front().bodyMath;
    const IMissionsProvider::Key key = KeyOf(*parent);
    std::vector<std::shared_ptr<MissionSolarObject>> missions;
    const auto add = [&](const Data::Mission& mission, auto body, SolarOrbit::OrbitType type) {
        // Only an orbiter gets a path; for the others TrajectoryObject returns null.
        missions.push_back(std::make_shared<MissionSolarObject>(mission.Id, mission.Name,
                                                                Segment(mission.Name, parent, std::move(body), type),
                                                                radiusKm, type == SolarOrbit::OrbitType::Orbiting));
    };
    for (const Data::OrbitMission& m : provider.OrbitMissions(key)) {
        // The period goes from years to days: 2 becomes 730.5.
        auto orbit = std::make_shared<Theory::EllipticalOrbit>(
            Astronomy::AstroConstants::Pericenter(m.SemiMajorAxis, m.Eccentricity), m.Eccentricity, m.Inclination,
            m.AscendingNode, m.ArgOfPericenter, m.MeanAnomaly, m.Period * 365.25, m.Epoch);
        // The parent's model stands where CreateSmall passes the ecliptic, so these elements refer
        // to the parent.
        add(m, std::make_shared<BodyMath>(std::move(orbit), nullptr, BodyMath::EquatorFrame(), parentModel),
            SolarOrbit::OrbitType::Orbiting);
    }
    const auto standing = [&](const Data::LandingMission& m, double height) {
        // The height counts in radii of the parent from its centre: 1.02 keeps a lander 2 percent
        // above the ground.
        return std::make_shared<Astronomy::StationaryBodyMath>(parentModel, m.Latitude, m.Longitude,
                                                               parent->Radius() * height);
    };
    for (const Data::LandingMission& m : provider.LandingMissions(key)) {
        add(m, standing(m, overGround), SolarOrbit::OrbitType::Stationary);
    }
    for (const Data::PassingMission& m : provider.PassingMissions(key)) {
        // Orbit takes the place of overGround here, so a value of 3 puts the craft three radii
        // from the centre.
        add(m, standing(m, m.Orbit), SolarOrbit::OrbitType::Passing);
    }
    return missions;
}

}  // namespace Tovu::Sky::SolarConstructor
