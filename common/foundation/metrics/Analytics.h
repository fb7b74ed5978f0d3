#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "common/foundation/startup/Singleton.h"

namespace Tovu::Metrics {

// An event as the statistics service gets it.
struct AnalyticsEvent {
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    std::string name;
    Parameters parameters;

    friend bool operator==(const AnalyticsEvent&, const AnalyticsEvent&) = default;
};

// Gives an event of a category, an action and a label its own form, or nothing when the event is none of its own.
using AnalyticsFilter = std::function<std::optional<AnalyticsEvent>(
    const std::string& category, const std::string& action, const std::string& label)>;

// Where everything reports how the application is used:
//
//   Analytics::LogEvent("Share", "Finished", "Mail");
//
// An event that no filter claims is named "Share - Finished". Reports after the application's end are dropped.
class Analytics : public Singleton<Analytics> {
public:
    using Parameters = AnalyticsEvent::Parameters;

    static void LogEvent(const std::string& category, const std::string& action, const std::string& label = {});
    // No filter sees these two. Without a label the value is dropped.
    static void LogEvent(const std::string& name, Parameters parameters);
    static void LogEventWithValue(const std::string& category, const std::string& action, const std::string& label,
                                  std::int64_t value);
    // Later events carry it as "Screen".
    static void LogScreen(const std::string& name);

    // The first filter that claims an event wins.
    void AddFilter(AnalyticsFilter filter) { filters_.push_back(std::move(filter)); }

    // Raised after each event.
    Engine::Event<> OnLogEvent;

    void OnCreate() override;

private:
    void Send(AnalyticsEvent event);

    std::vector<AnalyticsFilter> filters_;
    std::string screen_;
};

}  // namespace Tovu::Metrics
