#pragma once

#include <functional>
#include <memory>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/services/server/QueryRequest.h"
#include "common/services/server/ServiceStates.h"
#include "sky/catalog/records/Records.h"
#include "sky/model/satellites/Category.h"

namespace Tovu::Sky::Satellites {

// One question to the catalogue of satellites, of one part or several:
//
//   Request(states, earth, 10).Categories(show).Satellite(25544, follow).Post();
//
// Each part answers once on the main thread. Only the categories don't when the server is out of reach.
class Request {
public:
    using CategoryPtr = std::shared_ptr<Satellites::Category>;
    using SatellitePtr = std::shared_ptr<Sky::Satellite>;
    // Missing after a failure.
    using SatelliteList = std::optional<std::vector<SatellitePtr>>;

    using CategoriesLoadedCompletionHandler = std::function<void(std::vector<CategoryPtr> categories)>;
    using CategoryLoadedCompletionHandler = std::function<void(CategoryPtr category, SatelliteList satellites)>;
    using SatelliteLoadedCompletionHandler = std::function<void(SatellitePtr satellite)>;
    using SatellitesLoadedCompletionHandler = std::function<void(SatelliteList satellites)>;
    using SearchEndedCompletionHandler =
        std::function<void(const std::string& key, const std::string& bookmark, SatelliteList satellites)>;

    // The elements of each satellite hold for so many days.
    Request(const Service::Core::IBaseServiceStates& states, std::shared_ptr<const SolarObject> earth,
            double validPeriod)
        : states_(&states), earth_(std::move(earth)), validPeriod_(validPeriod) {}

    Request& Categories(CategoriesLoadedCompletionHandler completion);
    Request& Satellite(int id, SatelliteLoadedCompletionHandler completion);
    Request& Satellites(const std::vector<int>& ids, SatellitesLoadedCompletionHandler completion);
    // A page of a category, after the cursor of the one before; the first one without.
    Request& CategorySatellites(const std::string& categoryId, const std::string& cursor,
                                CategoryLoadedCompletionHandler completion);
    Request& Search(const std::string& key, const std::string& bookmark, SearchEndedCompletionHandler completion);

    enum class Cache { Ignore, Save };
    void Post(Cache cache = Cache::Ignore);
    // Answers at once with what was saved of earlier answers. What is not there does not answer.
    void Local();

    // The text of the operation.
    std::string Schema() const;

private:
    using Status = Service::Core::GraphQL::QueryRequest::Status;

    Request& Add(const std::string& tag, std::initializer_list<std::pair<const char*, Json>> variables);
    // When the question as a whole did.
    void Fail() const;
    // Null for a failure.
    void Answer(const std::string& tag, const Json* node) const;
    void AnswerCategories(const Json* node) const;
    void AnswerCategory(const Json* node) const;
    // Reads them, and lets the catalogue know them too.
    SatelliteList TakeSatellites(const Json& list) const;
    void Save(const std::string& file, const Json& node) const;

    const Service::Core::IBaseServiceStates* states_;
    std::shared_ptr<const SolarObject> earth_;
    double validPeriod_;
    std::vector<std::string> tags_;
    Json variables_ = Json::object();
    Cache cache_ = Cache::Ignore;

    CategoriesLoadedCompletionHandler categoriesLoaded_;
    SatelliteLoadedCompletionHandler satelliteLoaded_;
    SatellitesLoadedCompletionHandler satellitesLoaded_;
    CategoryLoadedCompletionHandler categoryLoaded_;
    SearchEndedCompletionHandler searchEnded_;
};

}  // namespace Tovu::Sky::Satellites
