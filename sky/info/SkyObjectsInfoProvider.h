/*
 * Answers questions about sky objects by key, each getter reading one part of a shared
 * description. All getters go through Find, which does not return null as long as CreateInfoObject
 * succeeds or finds nothing, so they need no test of their own. Descriptions are immutable and
 * shared: a thread that holds one can finish reading it after another thread has dropped it from
 * the map. The map is guarded by a mutex, and a subscription to the records keeps it up to date.
 */
#pragma once

#include <map>
#include <memory>
#include <mutex>

#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Event.h"
#include "sky/info/InfoSkyObject.h"
#include "sky/model/registry/ISkyObjectsInfoProvider.h"

namespace Tovu::Sky {

class SkyObjectsDataProvider;

// Tells about the objects of the catalogue. What was said once is kept until the record changes; it must start after
// the records.
class SkyObjectsInfoProvider : public Initializer::Service, public ISkyObjectsInfoProvider {
public:
    using Key = SkyObjectKey;

    // Throws std::logic_error when no records are registered yet.
    SkyObjectsInfoProvider();

    // The pointer from Find lives until the end of the statement, so the result has to be returned
    // by value and not as a reference into the description.
    Texts GetTags(const Key& key) override { return Find(key)->Tags; }
    std::string GetMainTag(const Key& key) override { return Find(key)->MainTag(); }
    std::string GetGalleryTag(const Key& key) override { return Find(key)->GalleryTag; }
    std::string GetAnalyticsTag(const Key& key) override { return Find(key)->AnalyticsTag; }
    std::string GetName(const Key& key) override { return Find(key)->Name; }
    std::string GetTitle(const Key& key) override { return Find(key)->Title; }
    std::string GetShortTitle(const Key& key) override;
    std::string GetComment(const Key& key) override { return Find(key)->Comment(); }
    std::string GetEnglishTitle(const Key& key) override { return Find(key)->EnglishTitle; }
    Texts GetAlternativeNames(const Key& key) override { return Find(key)->AlternativeNames; }
    Texts GetSpecialNames(const Key& key) override { return Find(key)->SpecialNames; }
    Texts GetLocalizedTypes(const Key& key) override { return Find(key)->LocalizedTypes; }
    Texts GetEnglishTypes(const Key& key) override { return Find(key)->EnglishTypes; }
    std::string GetFiguresKind(const Key& key) override { return Find(key)->FiguresKind; }
    std::string GetInfographicsKind(const Key& key) override { return Find(key)->InfographicsKind; }
    Texts GetFactsIdentifiers(const Key& key) override { return Find(key)->FactsIdentifiers; }
    bool GetAtlasAvailability(const Key& key) override { return Find(key)->AtlasAvailability; }
    std::string GetValueForKey(const Key& key, const std::string& valueKey, const Astronomy::AstroDate& date,
                               const SkyObject& thisSkyObject, const SkyObject& sun,
                               const INavigator& navigator) override {
        // The value is worked out at each call from the date, the bodies and the observer, so it
        // is not among the things kept.
        return Find(key)->GetValueForKey(valueKey, {date, thisSkyObject, sun, navigator});
    }
    std::string GetCatalogName(const Key& key) override;
    Texts GetCatalogNames(const Key& key) override { return Find(key)->CatalogNames; }
    std::string GetOtherCatalog(const Key& key) override { return Find(key)->OtherCatalog(); }
    // Takes a bare id, since the type is settled. An unknown id gives an empty optional.
    std::optional<DeepSpaceObject::GlobalType> GetGlobalDeepSpaceObjectType(int id) override {
        return Find({SkyObjectType::DeepSpace, id})->GlobalObjectType;
    }
    bool GetIsMoon(const Key& key) override { return Find(key)->IsMoon; }
    std::string GetFullName(const Key& key) override { return Find(key)->FullName; }

protected:
    using Info = std::shared_ptr<const InfoSkyObject>;
    // None for what the catalogue does not have. A host may know about more.
    virtual Info CreateInfoObject(const Key& key);

private:
    // One that says nothing when there is none.
    Info Find(const Key& key);

    const std::shared_ptr<SkyObjectsDataProvider> records_;
    // Whoever also needs the lock of the records takes this one first.
    std::recursive_mutex syncRoot_;
    // Holds only descriptions that could be made; unknown keys are looked up again each time. To
    // be touched under syncRoot_.
    std::map<Key, Info> infos_;
    // Declared last and so destroyed first, while the map and the mutex that its handler uses
    // still exist.
    Engine::Subscription updated_;
};

}  // namespace Tovu::Sky
