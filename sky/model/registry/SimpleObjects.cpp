/*
 * Keeps the objects of the sky in one table per kind, looked up by number, with quick handles to
 * the Sun, the Earth and the Moon. Initialize fills a fresh set of tables and Take swaps it in;
 * Merge adds single objects later and announces them.
 */
#include "sky/model/registry/SimpleObjects.h"

#include <algorithm>

#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky {

SimpleObjects::Kinds SimpleObjects::EmptyKinds() {
    Kinds kinds;
    // A separate table is made for each slot; filling the array with one pointer would make the
    // kinds share a table.
    std::ranges::generate(kinds, [] { return std::make_shared<SkyObjectMap>(); });
    return kinds;
}

const std::shared_ptr<SkyObjectMap>& SimpleObjects::KindOf(SkyObjectType type) const {
    return kinds_.at(static_cast<std::size_t>(type));
}

void SimpleObjects::Add(Kinds& kinds, std::shared_ptr<Sky::SkyObject> object) {
    const auto [type, id] = KeyOf(*object);
    kinds.at(static_cast<std::size_t>(type))->insert_or_assign(id, std::move(object));
}

void SimpleObjects::Take(Kinds kinds) {
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        // The held object overwrites the new one of the same number, so pointers given out earlier
        // still match the registry.
        for (const auto& [id, object] : *kinds_[i]) kinds[i]->insert_or_assign(id, object);
    }
    kinds_ = std::move(kinds);
    // These look into kinds_, so they come after the swap. A Sun that is found also marks the
    // registry as initialized.
    sun_ = SkyObject<SolarObject>(SkyObjectType::Planet, 0);
    earth_ = SkyObject<SolarObject>(SkyObjectType::Planet, 3);
    moon_ = SkyObject<SolarObject>(SkyObjectType::Planet, 31);
}

void SimpleObjects::Replace(SkyObjectType type, std::shared_ptr<SkyObjectMap> objects) {
    kinds_.at(static_cast<std::size_t>(type)) = std::move(objects);
}

void SimpleObjects::Initialize() {
    if (IsInitialized()) return;
    Kinds kinds = EmptyKinds();
    for (auto& body : SolarConstructor::CreateSolar()) Add(kinds, std::move(body));
    Take(std::move(kinds));
}

std::shared_ptr<Sky::SkyObject> SimpleObjects::SkyObject(SkyObjectType type, int id) const {
    const SkyObjectMap& objects = *KindOf(type);
    const auto found = objects.find(id);
    return found == objects.end() ? nullptr : found->second;
}

std::vector<std::shared_ptr<SolarObject>> SimpleObjects::SolarObjects() const {
    std::vector<std::shared_ptr<SolarObject>> bodies;
    for (const SkyObjectType type :
         {SkyObjectType::Planet, SkyObjectType::Asteroid, SkyObjectType::Dwarf, SkyObjectType::Comet}) {
        for (const auto& [id, object] : SkyObjects(type)) {
            if (auto body = std::dynamic_pointer_cast<SolarObject>(object)) bodies.push_back(std::move(body));
        }
    }
    return bodies;
}

// A satellite goes to the loader when there is one. Anything else is inserted unless its number is
// taken: then the held object is returned and no event is raised.
std::shared_ptr<Sky::SkyObject> SimpleObjects::Merge(std::shared_ptr<Sky::SkyObject> object) {
    if (!object) return nullptr;
    const SkyObjectType type = object->type();
    if (const auto satellite = std::dynamic_pointer_cast<Satellite>(object); satellite && satellitesLoader_) {
        object = satellitesLoader_->MergeSatellite(satellite);
    } else if (const auto [held, isNew] = KindOf(type)->try_emplace(object->id, object); !isNew) {
        return held->second;
    }
    ObjectsUpdated(type, std::vector{object});
    return object;
}

}  // namespace Tovu::Sky
