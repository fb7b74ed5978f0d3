/*
 * Makes bodies from catalogue records apart from the registry. Each small body gets a base Sun
 * created for that call, so two results have no parent in common.
 */
#include "sky/model/registry/Detached.h"

#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/bodies/SolarConstructor.h"

namespace Tovu::Sky::SolarConstructor::Detached {

std::vector<std::shared_ptr<PlanetSolarObject>> CreatePlanetObjects(SkyObjectsDataProvider& records) {
    std::vector<Data::Planet> planets;
    for (const auto& record : records.GetAll<Data::Planet>()) planets.push_back(*record);
    return SolarConstructor::CreatePlanetObjects(planets);
}

std::shared_ptr<PlanetSolarObject> CreatePlanetObject(SkyObjectsDataProvider& records, int id) {
    // The constructor receives a way to look up records instead of one record, so it can ask for
    // whichever ids it needs. A missing record becomes nullopt.
    return SolarConstructor::CreatePlanetObject(id, [&](int wanted) -> std::optional<Data::Planet> {
        const auto record = records.Get<Data::Planet>(wanted);
        return record ? std::optional(*record) : std::nullopt;
    });
}

std::shared_ptr<AsteroidSolarObject> CreateAsteroid(SkyObjectsDataProvider& records, int id) {
    const auto record = records.Get<Data::Asteroid>(id);
    return record ? SolarConstructor::CreateAsteroid(*record, CreateBaseSun()) : nullptr;
}

std::shared_ptr<DwarfSolarObject> CreateDwarf(SkyObjectsDataProvider& records, int id) {
    const auto record = records.Get<Data::Dwarf>(id);
    return record ? SolarConstructor::CreateDwarf(*record, CreateBaseSun()) : nullptr;
}

std::shared_ptr<CometSolarObject> CreateComet(SkyObjectsDataProvider& records, int id, const SolarObject* earth) {
    const auto record = records.Get<Data::Comet>(id);
    if (!record) return nullptr;
    // The substitute Earth comes from PlannerRecord, not from the catalogue. It lives until the
    // function returns, long enough for the reference below, and own is dereferenced only when no
    // Earth was given.
    const auto own = earth ? nullptr : SolarConstructor::CreatePlanetObject(3, PlannerRecord);
    return SolarConstructor::CreateComet(*record, CreateBaseSun(), earth ? *earth : *own);
}

}  // namespace Tovu::Sky::SolarConstructor::Detached
