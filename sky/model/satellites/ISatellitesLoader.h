#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "sky/model/frames/IObjects.h"
#include "sky/model/satellites/Category.h"
#include "sky/model/satellites/RawData.h"

namespace Tovu::Sky {

// The catalogue of satellites that a server keeps. The registry of the sky's objects may have one: then both look into
// the same table, and there is one object for each satellite.
//
// Everything is called on the main thread, but RawData by any.
class ISatellitesLoader {
public:
    using CategoryPtr = std::shared_ptr<Satellites::Category>;
    using SatellitePtr = std::shared_ptr<Satellite>;
    using CategoryUpdatedCompletionHandler = std::function<void(const CategoryPtr& category)>;
    using SatelliteLoadedCompletionHandler = std::function<void(const SatellitePtr& satellite)>;
    using SearchEndedCompletionHandler =
        std::function<void(const std::string& key, const std::string& bookmark, const std::vector<SatellitePtr>&)>;

    virtual ~ISatellitesLoader() = default;

    // The registry sets both before anything is loaded.
    virtual std::shared_ptr<SkyObjectMap> Satellites() const = 0;
    virtual void SetSatellites(std::shared_ptr<SkyObjectMap> satellites) = 0;
    virtual std::shared_ptr<const SolarObject> ParentObject() const = 0;
    virtual void SetParentObject(std::shared_ptr<const SolarObject> earth) = 0;
    // How many days an element set holds.
    virtual double ValidPeriod() const = 0;

    Engine::Event<const std::vector<CategoryPtr>&> CategoriesUpdated;
    Engine::Event<const CategoryPtr&> CategoryUpdated;

    virtual const std::vector<CategoryPtr>& Categories() const = 0;
    // Also one within another; none for an unknown name.
    virtual CategoryPtr Category(const std::string& identifier) const = 0;
    virtual std::optional<Satellites::RawData> RawData(int id) const = 0;

    virtual void InitialLoad() = 0;
    virtual void LoadCategories() = 0;
    // Its next page.
    virtual void LoadCategory(const CategoryPtr& category, CategoryUpdatedCompletionHandler completion) = 0;
    // None when nobody knows it.
    virtual void LoadSatellite(int id, SatelliteLoadedCompletionHandler completion) = 0;

    // The next page of a search: the satellites that are new to the registry.
    virtual void Search(const std::string& key, SearchEndedCompletionHandler completion) = 0;
    virtual void CancelSearch() = 0;
    virtual bool IsSearchEnded() const = 0;

    // Brings the satellite that is held up to date, or takes this one. The answer is the one that is held now.
    virtual SatellitePtr MergeSatellite(const SatellitePtr& newSatellite) = 0;
};

}  // namespace Tovu::Sky
