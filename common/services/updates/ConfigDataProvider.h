#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/services/links/AppIds.h"
#include "common/services/server/QueryRequest.h"
#include "common/services/server/ServiceStates.h"

namespace Tovu::Service::Configs {

// Blocks of settings that the maker changes on the server without a new release. They are asked for at the start, every
// day, and after a long time in the background.
class ConfigDataProvider {
public:
    ConfigDataProvider(const Core::IBaseServiceStates& states, std::vector<std::string> tags);

    // The last block with this tag, null for none. The list of applications, "apps", has one that ships in reserve.
    Json Data(const std::string& tag) const;
    // Each block that has arrived, by its tag.
    Engine::Event<const std::string&> DataFetchCompleted;

    // The text of the question: servers know it by its hash, so that every character counts.
    static std::string QueryText(const std::vector<std::string>& tags);

private:
    void RequestData();
    void Take(const std::string& tag, Core::GraphQL::QueryRequest::Status status, const Json& json);

    const Core::IBaseServiceStates& states_;
    std::vector<std::string> tags_;
    Json response_;
    Json apps_;
    std::shared_ptr<int> life_ = std::make_shared<int>();
    std::vector<Engine::Subscription> subscriptions_;
};

}  // namespace Tovu::Service::Configs

namespace Tovu::Initializer {

// Starts the provider of the application's settings and hands it to the remote options; a service of the locator.
class ConfigInitializer : public Service, public Tovu::Service::Apps::IAppListSource {
public:
    ConfigInitializer();
    ~ConfigInitializer() override;

    Tovu::Service::Configs::ConfigDataProvider& ConfigDataProvider() const { return *provider_; }
    Json AppList() const override { return provider_->Data("apps"); }
    Engine::Event<const std::string&>& SettingsArrived() const override { return provider_->DataFetchCompleted; }

private:
    std::shared_ptr<Tovu::Service::Configs::ConfigDataProvider> provider_;
};

}  // namespace Tovu::Initializer
