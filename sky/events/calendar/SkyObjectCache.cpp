/*
 * Makes sky objects on demand and keeps them by the event object that names them. Get looks into
 * the map and calls Create for what isn't there; Create tries the catalogue first and, for
 * planets, then falls back on the records of SolarConstructor. Comets and satellites need the
 * Earth, which they fetch through Get as well, so making one object can put a second into the map.
 */
#include "sky/events/calendar/SkyObjectCache.h"

#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/bodies/CometSolarObject.h"
#include "sky/model/bodies/SmallSolarObject.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/fixed/DeepSpaceObject.h"
#include "sky/model/fixed/Meteor.h"
#include "sky/model/fixed/Star.h"
#include "sky/model/registry/Detached.h"
#include "sky/model/satellites/Convert.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky::SkyCalculator {

SkyObjectCache::SkyObjectCache(std::shared_ptr<SkyObjectsDataProvider> records, double satelliteValidPeriod)
    : records_(std::move(records)), satelliteValidPeriod_(satelliteValidPeriod) {}

SkyObjectCache::~SkyObjectCache() = default;

// Forgets the failures, too, so the catalogue is asked again. Objects that callers still hold live
// on, but the next Get makes different ones.
void SkyObjectCache::Clear() {
    objects_.clear();
}

std::shared_ptr<SkyObject> SkyObjectCache::Get(const CalendarEventObject& object) {
    const auto known = objects_.find(object);
    if (known != objects_.end()) return known->second;
    const auto created = Create(object);
    // Stored only now, since Create may itself come back to Get for the Earth. A null is stored as
    // well, which is why an unknown object is looked up just once.
    return objects_[object] = created;
}

std::shared_ptr<SkyObject> SkyObjectCache::Create(const CalendarEventObject& object) {
    if (records_) {
        if (auto created = CreateFromCatalogue(object)) return created;
    }
    // Reached without a catalogue, or when it has nothing for this object. Only planets with a
    // planner record can still be made.
    if (object.Type != SkyObjectType::Planet || !SolarConstructor::PlannerRecord(object.Number)) return nullptr;
    return SolarConstructor::CreatePlanetObject(object.Number, SolarConstructor::PlannerRecord);
}

std::shared_ptr<SkyObject> SkyObjectCache::CreateFromCatalogue(const CalendarEventObject& object) {
    const auto convert = [&]<class Record, class Object>() -> std::shared_ptr<SkyObject> {
        const auto record = records_->Get<Record>(object.Number);
        return record ? std::make_shared<Object>(*record) : nullptr;
    };
    // A function rather than a value, so that the Earth is made only for the cases that need it.
    // The Earth is a planet itself and doesn't ask for it, which ends the recursion.
    const auto earth = [this] { return Get<SolarObject>(CalendarEventObject::Earth); };
    switch (object.Type) {
        case SkyObjectType::Star:
            return convert.operator()<Data::Star, Star>();
        case SkyObjectType::Constellation:
            return convert.operator()<Data::Constellation, Constellation>();
        case SkyObjectType::DeepSpace:
            return convert.operator()<Data::DeepSpace, DeepSpaceObject>();
        case SkyObjectType::MeteorShower:
            return convert.operator()<Data::MeteorShower, Meteor>();
        case SkyObjectType::Planet:
            return SolarConstructor::Detached::CreatePlanetObject(*records_, object.Number);
        case SkyObjectType::Asteroid:
            return SolarConstructor::Detached::CreateAsteroid(*records_, object.Number);
        case SkyObjectType::Dwarf:
            return SolarConstructor::Detached::CreateDwarf(*records_, object.Number);
        case SkyObjectType::Comet:
            // The bare pointer outlives the temporary shared_ptr because the map owns the Earth,
            // too, until Clear.
            return SolarConstructor::Detached::CreateComet(*records_, object.Number, earth().get());
        case SkyObjectType::Satellite: {
            const auto record = records_->Get<Data::Satellite>(object.Number);
            return record ? Data::Convert(*record, earth(), satelliteValidPeriod_) : nullptr;
        }
        default:
            return nullptr;
    }
}

}  // namespace Tovu::Sky::SkyCalculator
