#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Singleton.h"
#include "common/services/updates/ConfigDataProvider.h"
#include "engine/math/Random.h"

namespace Tovu::Service {

// Options that the maker changes on the server without a new release:
//
//   const int days = RemoteConfig::Instance()->GetValue<int>("daysOfForecast");
//
// An option may have several variants. Each installation draws one of them by their weights and keeps it. For tests, a
// link that opens the application forces a variant, ".../abtest/daysOfForecast=1", or a value,
// ".../config/daysOfForecast=7", until the application ends.
class RemoteConfig : public Singleton<RemoteConfig> {
public:
    void Init(std::shared_ptr<Configs::ConfigDataProvider> provider);
    bool IsLoaded() const { return options_.has_value(); }

    // As bool, int, float, double, std::string or Json. 0, false, empty or null when there is no such option.
    template <class T>
    T GetValue(const std::string& key);

    // The options are others now.
    Engine::Event<> OnFetchComplete;

    void OnCreate() override;

private:
    bool OpenedByURL(const std::string& link);
    void LoadConfig();
    void ParseConfig();
    std::optional<Json> Find(const std::string& key);
    static std::string Version(const Json& option);
    // Of this installation, which keeps it under that preference.
    std::size_t Choose(const std::string& preference, const std::string& key, const Json& variants);
    std::size_t Draw(const Json& variants);

    std::shared_ptr<Configs::ConfigDataProvider> provider_;
    std::optional<Json> options_;
    std::map<std::string, std::string> forcedVariants_;
    std::map<std::string, std::string> forcedValues_;
    Engine::Random random_;
    Engine::Subscription links_;
    Engine::Subscription fetched_;
};

}  // namespace Tovu::Service
