/*
 * Hands each report to all registered components through one static front. Events, but neither
 * errors nor screens, also raise OnLogEvent once the components have them. Only an event of three
 * texts without a value passes the filters, which may turn it into a named event with parameters.
 * Once the instance is destroyed, reports are dropped silently.
 */
#include "common/foundation/metrics/Analytics.h"

#include <algorithm>

#include "common/foundation/metrics/AnalyticsComponents.h"
#include "common/foundation/metrics/AnalyticsFilters.h"

namespace Tovu::Metrics {

void Analytics::OnCreate() {
    // The order counts: the first filter that answers decides, and later ones are not asked.
    AddFilter(NetworkFilter);
    AddFilter(TextExperimentFilter);
    AddAnalytics(std::make_shared<FlurryAnalyticsComponent>());
}

void Analytics::AddAnalytics(std::shared_ptr<IAnalyticsComponent> component) {
    // Compares pointers: the same object is added once, while two objects of one kind both stay.
    if (std::ranges::count(components_, component) == 0) components_.push_back(std::move(component));
}

template <class Report>
void Analytics::ToAll(Report report) {
    // Errors and screens rely on this check; the events make their own, since they use the
    // instance again afterwards.
    if (IsDestroyed()) return;
    for (const auto& component : Instance()->components_) report(*component);
}

void Analytics::LogEvent(const std::string& category, const std::string& action, const std::string& label) {
    if (IsDestroyed()) return;
    for (const AnalyticsFilter& filter : Instance()->filters_) {
        // The other overload raises OnLogEvent itself, so returning here keeps it to one
        // notification.
        if (auto event = filter(category, action, label)) return LogEvent(event->name, std::move(event->parameters));
    }
    ToAll([&](IAnalyticsComponent& to) { to.LogEvent(category, action, label, std::nullopt); });
    Instance()->OnLogEvent();
}

void Analytics::LogEvent(const std::string& name, Parameters parameters) {
    if (IsDestroyed()) return;
    const AnalyticsEvent event{name, std::move(parameters)};
    ToAll([&](IAnalyticsComponent& to) { to.LogEvent(event); });
    Instance()->OnLogEvent();
}

void Analytics::LogEventWithValue(const std::string& category, const std::string& action, const std::string& label,
                                  std::int64_t value) {
    if (IsDestroyed()) return;
    ToAll([&](IAnalyticsComponent& to) { to.LogEvent(category, action, label, value); });
    Instance()->OnLogEvent();
}

void Analytics::LogEventBegin(const std::string& name, Parameters parameters) {
    if (IsDestroyed()) return;
    const AnalyticsEvent event{name, std::move(parameters)};
    ToAll([&](IAnalyticsComponent& to) { to.LogEventBegin(event); });
    Instance()->OnLogEvent();
}

void Analytics::LogEventEnd(const std::string& name, Parameters parameters) {
    if (IsDestroyed()) return;
    const AnalyticsEvent event{name, std::move(parameters)};
    ToAll([&](IAnalyticsComponent& to) { to.LogEventEnd(event); });
    Instance()->OnLogEvent();
}

void Analytics::LogError(const std::string& message, bool isFatal) {
    ToAll([&](IAnalyticsComponent& to) { to.LogError(message, isFatal); });
}

void Analytics::LogScreen(const std::string& name) {
    ToAll([&](IAnalyticsComponent& to) { to.LogScreen(name); });
}

}  // namespace Tovu::Metrics
