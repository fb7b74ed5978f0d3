/*
 * Builds descriptions of catalogue objects from their records and keeps them by key. A question
 * goes through Find, which returns the kept description or has CreateInfoObject make one. When the
 * records report a change, the subscription made in the constructor drops the keys concerned, and
 * the next question builds them anew.
 */
#include "sky/info/SkyObjectsInfoProvider.h"

#include <stdexcept>

#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/info/InfoSolarObject.h"
#include "sky/info/InfoStaticObject.h"

namespace Tovu::Sky {
namespace {

std::shared_ptr<SkyObjectsDataProvider> Records() {
    auto* records = Initializer::ServiceInitializer::Instance<SkyObjectsDataProvider>();
    if (!records) throw std::logic_error("There are no records to tell about");
    // Shared ownership keeps the records alive as long as this provider.
    return records->shared_from_this();
}

template <class Info, class Record, class... Records>
std::shared_ptr<const InfoSkyObject> Create(const std::shared_ptr<const Record>& record, Records&... records) {
    // A missing record gives null, which Find turns into the empty description. The extra
    // arguments are for descriptions that also need other records.
    return record ? std::make_shared<const Info>(*record, records...) : nullptr;
}

}  // namespace

SkyObjectsInfoProvider::SkyObjectsInfoProvider() : records_(Records()) {
    updated_ = records_->ObjectsUpdated.Subscribe([this](const SkyObjectsDataProvider::Keys& keys) {
        // Updates and questions may come from different threads, so both change the map under the
        // same lock.
        const std::lock_guard lock(syncRoot_);
        for (const Key& key : keys) infos_.erase(key);
    });
}

std::string SkyObjectsInfoProvider::GetShortTitle(const Key& key) {
    const Info info = Find(key);
    return info->ShortTitle.empty() ? info->Title : info->ShortTitle;
}

std::string SkyObjectsInfoProvider::GetCatalogName(const Key& key) {
    const Info info = Find(key);
    return info->CatalogNames.empty() ? "" : info->CatalogNames.front();
}

SkyObjectsInfoProvider::Info SkyObjectsInfoProvider::Find(const Key& key) {
    // One empty description serves all unknown keys. It is not put into the map, so an object that
    // joins the catalogue later is found at the next question.
    static const Info nothing = std::make_shared<InfoSkyObject>();
    const std::lock_guard lock(syncRoot_);
    if (const auto known = infos_.find(key); known != infos_.end()) return known->second;
    // The lock is held while the description is built, so two threads cannot build the same one at
    // once. The lock of the records may be taken inside it, not the other way round.
    Info info = CreateInfoObject(key);
    if (!info) return nothing;
    infos_.emplace(key, info);
    return info;
}

SkyObjectsInfoProvider::Info SkyObjectsInfoProvider::CreateInfoObject(const Key& key) {
    SkyObjectsDataProvider& records = *records_;
    const auto [type, id] = key;
    switch (type) {
        case SkyObjectType::Star:
            return Create<InfoStar>(records.Get<Data::Star>(id), records);
        case SkyObjectType::Planet:
            return Create<InfoPlanet>(records.Get<Data::Planet>(id));
        case SkyObjectType::Constellation:
            return Create<InfoConstellation>(records.Get<Data::Constellation>(id));
        case SkyObjectType::DeepSpace:
            return Create<InfoDeepSpaceObject>(records.Get<Data::DeepSpace>(id), records);
        case SkyObjectType::MeteorShower:
            return Create<InfoMeteor>(records.Get<Data::MeteorShower>(id), records);
        case SkyObjectType::Satellite:
            return Create<InfoSatellite>(records.Get<Data::Satellite>(id));
        case SkyObjectType::Asteroid:
            return Create<InfoAsteroid>(records.Get<Data::Asteroid>(id));
        case SkyObjectType::Dwarf:
            return Create<InfoDwarf>(records.Get<Data::Dwarf>(id));
        case SkyObjectType::Comet:
            return Create<InfoComet>(records.Get<Data::Comet>(id));
        // Missions and UFOs, for example, have no records here and end as null unless a derived
        // class knows them.
        default:
            return nullptr;
    }
}

}  // namespace Tovu::Sky
