/*
 * Fetches blocks of settings and the list of applications from the server and keeps the last of
 * each in memory. One query asks for everything; its answer comes back in two parts, which are
 * stored and then announced tag by tag. Questions are sent when the provider is created, when the
 * analytics ask for a refresh and when a day has passed. The initializer at the end builds the
 * provider once the service states exist and passes it to the remote options.
 */
#include "common/services/updates/ConfigDataProvider.h"

#include <algorithm>
#include <stdexcept>

#include "common/foundation/basics/Json.h"
#include "common/foundation/metrics/AppAnalytics.h"
#include "common/services/server/QueryPool.h"
#include "common/services/updates/RemoteConfig.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Service::Configs {
namespace {

using Core::GraphQL::QueryRequest;
using Engine::Log::Error;
using Initializer::ServiceInitializer;

constexpr const char* kApps = "apps";
// The line breaks and tabs are part of the query, so even a new indentation changes its hash.
constexpr const char* kAppsDetail = R"(
			apps(filter: $filter) {
				id
				title
				name
				featureRate
				adcoreId
				bundleId
				icon {
					id
					name
					contentType
					sourceUrl
					sizes
				}
				inApps {
					id
					title
					adcoreId
				}
				marketId
				marketUrl(schema: native)
				platform
				scheme
				baseScheme
			})";

// Reads the list that ships with the application, anew at each call. An absent, empty or
// unreadable list is logged and gives null, so callers must accept null.
Json ReserveData() {
    const std::string path = Engine::Files::Join(Engine::Global<Engine::Folders>().ReadOnlyData(), "reserve_apps.json");
    const std::string text = Engine::Files::ReadText(path).value_or("");
    if (text.empty()) {
        Error("ConfigDataProvider.GetReserveData(): Can't load reserve_apps!");
        return nullptr;
    }
    Json json = ParseJson(text);
    if (!json.is_discarded()) return json;
    Error("ConfigDataProvider.GetReserveData(): Can't parse reserve_apps!");
    return nullptr;
}

}  // namespace

// Both services must already be in the locator, since their events are needed here; otherwise the
// constructor throws. The first question is sent before any subscription.
ConfigDataProvider::ConfigDataProvider(const Core::IBaseServiceStates& states, std::vector<std::string> tags)
    : states_(states), tags_(std::move(tags)) {
    auto* analytics = ServiceInitializer::Instance<Metrics::AppAnalytics>();
    auto* updates = ServiceInitializer::Instance<UpdateManager>();
    if (!analytics || !updates) throw std::logic_error("AppAnalytics and UpdateManager must start before");
    RequestData();
    subscriptions_.push_back(analytics->NeedToRefreshData.Subscribe([this] { RequestData(); }));
    subscriptions_.push_back(updates->Subscribe(UpdateManager::DayPassed, [this] { RequestData(); }));
}

// The tags become fields in the order given, except "apps", which has a part and a variable of its
// own. For "config" alone the text is "query app  { app { id config  }  }", with the double spaces
// belonging to it.
std::string ConfigDataProvider::QueryText(const std::vector<std::string>& tags) {
    const bool hasApps = std::ranges::count(tags, kApps) > 0;
    std::string text = hasApps ? "query app ($filter: AppFilterInput!) { app { id " : "query app  { app { id ";
    for (const std::string& tag : tags) {
        if (tag != kApps) text += tag + " ";
    }
    return text + " } " + (hasApps ? kAppsDetail : "") + " }";
}

void ConfigDataProvider::RequestData() {
    // Without a server address nothing is asked, and Data() goes on with what it has.
    if (states_.ServerUrl().empty()) return;
    QueryRequest request("app", QueryText(tags_));
    request.tags = {"app", kApps};
    // The answer may come after the provider is gone. The weak pointer expires with life_, and is
    // checked before any member is used.
    request.completion = [this, life = std::weak_ptr(life_)](const std::string& tag, QueryRequest::Status status,
                                                             const Json& json) {
        if (!life.expired()) Take(tag, status, json);
    };
    Core::GraphQL::QueryPool::Post(std::move(request), {{"filter", {{"platforms", Json::array({"android"})}}}},
                                   states_);
}

// Stores first and announces afterwards, so that a listener calling Data() gets the new block. A
// failed request is only logged and leaves the earlier data in place.
void ConfigDataProvider::Take(const std::string& tag, QueryRequest::Status status, const Json& json) {
    if (status != QueryRequest::Status::Complete) {
        return Error(std::string("ConfigDataProvider.RequestData(): ") + QueryRequest::Name(status));
    }
    if (json.is_null()) return;  // what is known stays
    Engine::Log::Info("ConfigDataProvider.RequestData(): file loaded!");
    if (tag == kApps) {
        apps_ = json;
        DataFetchCompleted(kApps);
        return;
    }
    // Replaces the whole answer: a block that was in the last one but is not in this one becomes
    // null and is not announced.
    response_ = json;
    for (const std::string& block : tags_) {
        if (!Data(block).is_null() && block != kApps) DataFetchCompleted(block);
    }
}

// Only "apps" falls back on the reserve, and only until a list has arrived. Any other tag gives
// null before the first answer, as find() on a null value meets nothing.
Json ConfigDataProvider::Data(const std::string& tag) const {
    if (tag == kApps) return apps_.is_null() ? ReserveData() : apps_;
    const auto block = response_.find(tag);
    return block == response_.end() ? Json() : *block;
}

}  // namespace Tovu::Service::Configs

namespace Tovu::Initializer {

// The provider keeps a reference to the states, so they must exist first and outlive it. Creating
// it already sends the first question.
ConfigInitializer::ConfigInitializer() {
    const auto* states = ServiceInitializer::Instance<Tovu::Service::Core::IBaseServiceStates>();
    if (!states) throw std::logic_error("BaseServiceStates must start before");
    provider_ = std::make_shared<Tovu::Service::Configs::ConfigDataProvider>(
        *states, std::vector<std::string>{"config", "rateConfig", "timeOfferConfig", "timeOfferLayouts", "apps"});
    // The remote options may be absent; the provider then works without them.
    if (auto* options = Tovu::Service::RemoteConfig::Instance()) options->Init(provider_);
}

ConfigInitializer::~ConfigInitializer() = default;

}  // namespace Tovu::Initializer
