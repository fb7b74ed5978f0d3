#include "sky/model/bodies/SolarConstructor.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>

#include "astronomy/mechanics/bodies/SolarSystem.h"
#include "common/foundation/metrics/CrashlyticsHelper.h"
#include "engine/base/Log.h"

namespace Tovu::Sky::SolarConstructor {

namespace {

constexpr int SunId = 0, PlutoInItsSystem = 91;
constexpr int MostParents = 8;  // records may come from a server: a ring of parents must end

void Report(const std::string& message) {
    Metrics::CrashlyticsHelper::Log(message);
    Engine::Log::Error(message);
}

std::shared_ptr<PlanetSolarObject> Create(int id, const PlanetLookup& getPlanet, int parentsLeft) {
    const std::optional<Data::Planet> record = getPlanet(id);
    if (!record || parentsLeft == 0) return nullptr;
    std::shared_ptr<PlanetSolarObject> parent;
    if (record->ParentId && record->ParentId != record->Id) {
        parent = Create(*record->ParentId, getPlanet, parentsLeft - 1);
        if (!parent) return nullptr;
    }
    auto body = Astronomy::SolarSystem::Create(id, parent ? parent->Orbits().front().bodyMath : nullptr);
    if (!body) return nullptr;
    if (id == SunId) return std::make_shared<SunSolarObject>(*record, nullptr, std::move(body), false);
    return std::make_shared<PlanetSolarObject>(*record, std::move(parent), std::move(body), IsMoon(*record));
}

}  // namespace

std::optional<Data::Planet> PlannerRecord(int id) {
    static constexpr struct {
        int id;
        const char* name;
        int parent;
        double radius;
    } bodies[] = {{SunId, "Sun", SunId, 696300}, {3, "Earth", SunId, 6378.14}, {31, "Moon", 3, 1737}};
    for (const auto& body : bodies) {
        if (body.id != id) continue;
        Data::Planet planet;
        planet.Id = id;
        planet.Name = body.name;
        planet.ParentId = body.parent;
        planet.Radius = body.radius;
        planet.Selectable = planet.Name != "Earth";
        return planet;
    }
    return std::nullopt;
}

bool IsMoon(const Data::Planet& planet) {
    return planet.ParentId && planet.ParentId != planet.Id && planet.ParentId != SunId && planet.Id != PlutoInItsSystem;
}

std::shared_ptr<PlanetSolarObject> CreatePlanetObject(int id, const PlanetLookup& getPlanet) {
    auto object = Create(id, getPlanet, MostParents);
    if (!object) Report(fmt::format("SolarConstructor.CreatePlanetObject.Null SolarObject {}", id));
    return object;
}

std::vector<std::shared_ptr<PlanetSolarObject>> CreatePlanetObjects(const std::vector<Data::Planet>& planets) {
    const auto lookup = [&](int id) -> std::optional<Data::Planet> {
        const auto found = std::find_if(planets.begin(), planets.end(), [id](const auto& p) { return p.Id == id; });
        return found == planets.end() ? std::nullopt : std::optional(*found);
    };
    std::vector<std::shared_ptr<PlanetSolarObject>> objects;
    for (const Data::Planet& planet : planets) {
        if (auto object = CreatePlanetObject(planet.Id, lookup)) objects.push_back(std::move(object));
    }
    return objects;
}

}  // namespace Tovu::Sky::SolarConstructor
