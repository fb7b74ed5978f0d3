/*
 * Sets up the catalogue and the info provider for tests, in a chosen language. The constructor
 * starts in English, and a test may call Start again for another language, which replaces the
 * records and the provider and forgets what was put in. Put and TitleOf add records, while Value
 * also needs the sky model and builds it at the first call.
 */
#pragma once

#include <memory>
#include <string>

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "common/services/updates/UpdateManager.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/info/SkyObjectsInfoProvider.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/registry/BaseObjects.h"

namespace Tovu::Sky {

// The real catalogue and what is said about it, in a language.
class InfoTest : public ServicesTest {
protected:
    InfoTest() { Start("en"); }

    void Start(const std::string& language) {
        // What was built on the old services goes before Reset clears them.
        info.reset();
        objects.reset();
        Reset();
        Phone().facts.language = language;
        Phone().facts.country = "";
        Dispatcher::Instance();
        records = std::make_shared<SkyObjectsDataProvider>();
        // The provider looks the records up in its constructor, so they must be registered before
        // it is made.
        Initializer::ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(Initializer::ServiceRef(records));
        info = std::make_shared<SkyObjectsInfoProvider>();
    }

    void Put(const Data::AnyObject& record) {
        records->Merge({record});
        // The frame lets news of the merge reach the provider, which then drops what it kept of an
        // older record with the same id.
        Frame();
    }
    std::string TitleOf(const Data::AnyObject& record) {
        Put(record);
        return info->GetTitle(KeyOf(record));
    }
    // Seen from Greenwich, where the clocks show the time of the date.
    std::string Value(const SkyObjectKey& key, const std::string& value, const Astronomy::AstroDate& date = {}) {
        // Built on demand, so that tests of names alone do without it. The update manager is
        // registered before the objects are initialized.
        if (!objects) {
            auto& updates = Engine::Global<Engine::Scene>().Add("Updates").Add<Service::UpdateManager>();
            Initializer::ServiceInitializer::RegisterInstance<Service::UpdateManager>(
                Initializer::ServiceRef(&updates));
            objects = std::make_shared<BaseObjects>();
            objects->Initialize();
        }
        const auto object = objects->SkyObject(key.first, key.second);
        const PlanetNavigator greenwich(objects->Earth(), LocationService::Location(51.4779, 0, 0));
        // A record without an object in the model is asked about with the sun in its place, since
        // the call needs a reference. Values that come from the record alone are not affected.
        return info->GetValueForKey(key, value, date, object ? *object : *objects->Sun(), *objects->Sun(), greenwich);
    }
    int IdOf(const std::string& constellation) {
        for (const auto& record : records->GetAll<Data::Constellation>()) {
            if (record->Name == constellation) return record->Id;
        }
        // No record is expected under -1, so a misspelt name shows up as a star without that
        // constellation.
        return -1;
    }

    std::shared_ptr<SkyObjectsDataProvider> records;
    std::shared_ptr<SkyObjectsInfoProvider> info;
    // Empty from Start until the first call of Value.
    std::shared_ptr<BaseObjects> objects;
};

}  // namespace Tovu::Sky
