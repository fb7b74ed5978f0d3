#pragma once

#include <map>
#include <mutex>
#include <set>

#include "common/services/server/ServiceStates.h"
#include "sky/catalog/feeds/SatelliteRequest.h"
#include "sky/model/satellites/ISatellitesLoader.h"

namespace Tovu::Sky::Satellites {

// The satellites that the server knows. Whoever owns one hands it to the registry of the sky's objects.
class SatelliteLoader : public ISatellitesLoader, public std::enable_shared_from_this<SatelliteLoader> {
public:
    // The states outlive it.
    explicit SatelliteLoader(const Service::Core::IBaseServiceStates& states) : states_(states) {}

    std::shared_ptr<SkyObjectMap> Satellites() const override { return satellites_; }
    void SetSatellites(std::shared_ptr<SkyObjectMap> satellites) override { satellites_ = std::move(satellites); }
    std::shared_ptr<const SolarObject> ParentObject() const override { return earth_; }
    void SetParentObject(std::shared_ptr<const SolarObject> earth) override { earth_ = std::move(earth); }
    double ValidPeriod() const override { return 10; }

    const std::vector<CategoryPtr>& Categories() const override { return categories_; }
    CategoryPtr Category(const std::string& identifier) const override;
    std::optional<Satellites::RawData> RawData(int id) const override;

    void InitialLoad() override {}
    // At once from the cache, then from the server.
    void LoadCategories() override;
    void LoadCategory(const CategoryPtr& category, CategoryUpdatedCompletionHandler completion) override;
    void LoadSatellite(int id, SatelliteLoadedCompletionHandler completion) override;

    void Search(const std::string& key, SearchEndedCompletionHandler completion) override;
    void CancelSearch() override;
    bool IsSearchEnded() const override { return isSearchEnded_; }

    SatellitePtr MergeSatellite(const SatellitePtr& newSatellite) override;

private:
    Request Ask() const { return Request(states_, earth_, ValidPeriod()); }
    void OnSearchEnded(const std::string& key, const std::string& bookmark, const Request::SatelliteList& satellites,
                       const SearchEndedCompletionHandler& completion);

    const Service::Core::IBaseServiceStates& states_;
    std::shared_ptr<const SolarObject> earth_;
    std::shared_ptr<SkyObjectMap> satellites_;
    std::vector<CategoryPtr> categories_;

    int question_ = 0;       // of the search: the answer to an earlier one changes nothing
    std::string searchKey_;  // empty when nothing is searched for
    std::string searchBookmark_;
    std::set<int> searchFound_;  // known before or not
    bool isSearchEnded_ = false;

    mutable std::mutex rawDataMutex_;
    std::map<int, Satellites::RawData> rawData_;
};

}  // namespace Tovu::Sky::Satellites
