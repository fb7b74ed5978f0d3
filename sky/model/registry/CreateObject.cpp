/*
 * Turns a catalogue record into its object by visiting the variant with Create, which has an
 * overload for each kind of record. The Sun, the Earth and the valid period come from a
 * HomeSystem, which HomeOf reads from a registry and which a caller may also fill while no
 * registry is ready. Fixed objects need only their record.
 */
#include "sky/model/registry/CreateObject.h"

#include "astronomy/satellites/elements/SatelliteBodyMath.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/fixed/DeepSpaceObject.h"
#include "sky/model/fixed/Meteor.h"
#include "sky/model/fixed/Star.h"
#include "sky/model/satellites/Convert.h"
#include "sky/model/satellites/ISatellitesLoader.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky {

namespace {

struct Create {
    using Object = std::shared_ptr<SkyObject>;
    // Only borrowed: Create lives no longer than the visit.
    const HomeSystem& home;

    Object operator()(const Data::Star& record) const { return std::make_shared<Star>(record); }
    Object operator()(const Data::Constellation& record) const { return std::make_shared<Constellation>(record); }
    Object operator()(const Data::DeepSpace& record) const { return std::make_shared<DeepSpaceObject>(record); }
    Object operator()(const Data::MeteorShower& record) const { return std::make_shared<Meteor>(record); }
    // std::visit demands an overload for every alternative, hence this one although it makes
    // nothing.
    Object operator()(const Data::Planet&) const { return nullptr; }
    Object operator()(const Data::Satellite& record) const { return Convert(record, home.earth, home.validPeriod); }
    Object operator()(const Data::Asteroid& record) const { return SolarConstructor::CreateAsteroid(record, home.sun); }
    Object operator()(const Data::Dwarf& record) const { return SolarConstructor::CreateDwarf(record, home.sun); }
    // The Earth is dereferenced here, so it must be there; the Sun is passed on as it is, even
    // when null.
    Object operator()(const Data::Comet& record) const {
        return home.earth ? SolarConstructor::CreateComet(record, home.sun, *home.earth) : nullptr;
    }
};

}  // namespace

HomeSystem HomeOf(const IObjects& objects) {
    const ISatellitesLoader* loader = objects.SatellitesLoader();
    // Without a loader the short period applies.
    const double validPeriod = loader ? loader->ValidPeriod() : Astronomy::SatelliteBodyMath::ShortValidPeriod;
    return {objects.Sun(), objects.Earth(), validPeriod};
}

std::shared_ptr<SkyObject> CreateObject(const Data::AnyObject& record, const HomeSystem& home) {
    return std::visit(Create{home}, record);
}

}  // namespace Tovu::Sky
