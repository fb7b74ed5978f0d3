/*
 * Turns analytics reports into calls on the statistics service's kit and into lines of the log.
 * Both receivers treat a report in three parts alike: the value counts only beside a label. For
 * the service a screen is no report of its own; its name is kept and joined to later events and
 * errors, which all leave through the same LogEvent overload.
 */
#include "common/foundation/metrics/AnalyticsComponents.h"

#include <fmt/format.h>

#include <algorithm>

#include "common/foundation/startup/Identity.h"
#include "common/foundation/startup/Versions.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/ServiceKits.h"

namespace Tovu::Metrics {
namespace {

Engine::ServiceKits& Kits() {
    return Engine::Global<Engine::DeviceServices>().kits;
}

// Parameters are strings, so a flag has to become text.
const char* Name(bool value) {
    return value ? "True" : "False";
}

}  // namespace

// --- The statistics service

FlurryAnalyticsComponent::FlurryAnalyticsComponent() {
    // The service is started here, before a report can reach this component.
    const Version& version = Engine::Global<Versions>().version;
    Kits().StartStatistics(FlurryId(), fmt::format("{}.{}.{}", version.Major(), version.Minor(), version.Build()));
}

// A value without a label is dropped.
void FlurryAnalyticsComponent::LogEvent(const std::string& category, const std::string& action,
                                        const std::string& label, std::optional<std::int64_t> value) {
    // "Share", "Finished", "Mail" and 3 become the event "Share - Finished" with Label "Mail" and
    // Value "3".
    AnalyticsEvent event{category + " - " + action, {}};
    if (!label.empty()) {
        event.parameters.emplace_back("Label", label);
        if (value) event.parameters.emplace_back("Value", std::to_string(*value));
    }
    LogEvent(event);
}

void FlurryAnalyticsComponent::LogEvent(const AnalyticsEvent& event) {
    AnalyticsEvent::Parameters parameters = event.parameters;
    if (!currentScreen_.empty()) {
        // A "Screen" that the event brought along gives way to the current one, so the name occurs
        // once. Until a screen is reported, the event's own stays.
        std::erase_if(parameters, [](const auto& parameter) { return parameter.first == "Screen"; });
        parameters.emplace_back("Screen", currentScreen_);
    }
    Kits().LogEvent(event.name, parameters);
}

void FlurryAnalyticsComponent::LogEventBegin(const AnalyticsEvent& event) {
    Kits().BeginTimedEvent(event.name, event.parameters);
}

void FlurryAnalyticsComponent::LogEventEnd(const AnalyticsEvent& event) {
    Kits().EndTimedEvent(event.name, event.parameters);
}

void FlurryAnalyticsComponent::LogError(const std::string& message, bool isFatal) {
    // Sent as an ordinary event, so an error carries the screen as well.
    LogEvent({"Error", {{"Message", message}, {"IsFatal", Name(isFatal)}}});
}

// --- The log

void DebugAnalyticsComponent::LogEvent(const std::string& category, const std::string& action, const std::string& label,
                                       std::optional<std::int64_t> value) {
    std::string line = fmt::format("Analytics.event: category: {} action: {}", category, action);
    if (!label.empty()) {
        line += " label: " + label;
        if (value) line += " value: " + std::to_string(*value);
    }
    Engine::Log::Info(line);
}

void DebugAnalyticsComponent::LogEvent(const AnalyticsEvent& event) {
    // The whole name stands where the other overload shows the category. Timed events come here at
    // their begin and at their end, and the line does not tell the two apart.
    std::string line = fmt::format("Analytics.event: category: {} params: \n", event.name);
    for (const auto& [key, value] : event.parameters) line += fmt::format("[{} : {}] ", key, value);
    Engine::Log::Info(line);
}

void DebugAnalyticsComponent::LogError(const std::string& message, bool isFatal) {
    Engine::Log::Info(fmt::format("Analytics.error: {} isFatal: {}", message, Name(isFatal)));
}

void DebugAnalyticsComponent::LogScreen(const std::string& name) {
    Engine::Log::Info("Analytics.screen: " + name);
}

}  // namespace Tovu::Metrics
