#include "common/foundation/metrics/Analytics.h"

#include <fmt/format.h>

#include <algorithm>

#include "common/foundation/metrics/AnalyticsFilters.h"
#include "common/foundation/startup/Identity.h"
#include "common/foundation/startup/Versions.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/ServiceKits.h"

namespace Tovu::Metrics {
namespace {

Engine::ServiceKits& Kits() {
    return Engine::Global<Engine::DeviceServices>().kits;
}

}  // namespace

void Analytics::OnCreate() {
    AddFilter(NetworkFilter);
    const Version& version = Engine::Global<Versions>().version;
    Kits().StartStatistics(FlurryId(), fmt::format("{}.{}.{}", version.Major(), version.Minor(), version.Build()));
}

void Analytics::LogEvent(const std::string& category, const std::string& action, const std::string& label) {
    if (IsDestroyed()) return;
    Analytics& analytics = *Instance();
    for (const AnalyticsFilter& filter : analytics.filters_) {
        if (auto event = filter(category, action, label)) return analytics.Send(std::move(*event));
    }
    analytics.Send({category + " - " + action, label.empty() ? Parameters() : Parameters{{"Label", label}}});
}

void Analytics::LogEvent(const std::string& name, Parameters parameters) {
    if (!IsDestroyed()) Instance()->Send({name, std::move(parameters)});
}

void Analytics::LogEventWithValue(const std::string& category, const std::string& action, const std::string& label,
                                  std::int64_t value) {
    Parameters parameters;
    if (!label.empty()) parameters = {{"Label", label}, {"Value", std::to_string(value)}};
    LogEvent(category + " - " + action, std::move(parameters));
}

void Analytics::LogScreen(const std::string& name) {
    if (!IsDestroyed()) Instance()->screen_ = name;
}

void Analytics::Send(AnalyticsEvent event) {
    if (!screen_.empty()) {
        std::erase_if(event.parameters, [](const auto& parameter) { return parameter.first == "Screen"; });
        event.parameters.emplace_back("Screen", screen_);
    }
    Kits().LogEvent(event.name, event.parameters);
    OnLogEvent();
}

}  // namespace Tovu::Metrics
