#pragma once

#include <cstdint>
#include <functional>
#include <memory>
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

// One receiver of all reports.
class IAnalyticsComponent {
public:
    virtual ~IAnalyticsComponent() = default;

    // An event that no filter claims; without a label there is no value either.
    virtual void LogEvent(const std::string& category, const std::string& action, const std::string& label,
                          std::optional<std::int64_t> value) = 0;
    virtual void LogEvent(const AnalyticsEvent& event) = 0;
    virtual void LogEventBegin(const AnalyticsEvent& event) = 0;
    virtual void LogEventEnd(const AnalyticsEvent& event) = 0;
    virtual void LogError(const std::string& message, bool isFatal) = 0;
    virtual void LogScreen(const std::string& name) = 0;
};

// Where everything reports how the application is used:
//
//   Analytics::LogEvent("Share", "Finished", "Mail");
//
// An event that no filter claims is named "Share - Finished". Reports after the application's end are dropped.
class Analytics : public Singleton<Analytics> {
public:
    using Parameters = AnalyticsEvent::Parameters;

    static void LogEvent(const std::string& category, const std::string& action, const std::string& label = {});
    // No filter sees the following ones. Without a label the value is dropped.
    static void LogEvent(const std::string& name, Parameters parameters);
    static void LogEventWithValue(const std::string& category, const std::string& action, const std::string& label,
                                  std::int64_t value);
    // For what takes time.
    static void LogEventBegin(const std::string& name, Parameters parameters = {});
    static void LogEventEnd(const std::string& name, Parameters parameters = {});
    static void LogError(const std::string& message, bool isFatal = false);
    // Later events carry it as "Screen".
    static void LogScreen(const std::string& name);

    // Gets all later reports; the statistics service does from the start.
    void AddAnalytics(std::shared_ptr<IAnalyticsComponent> component);

    // The first filter that claims an event wins.
    void AddFilter(AnalyticsFilter filter) { filters_.push_back(std::move(filter)); }

    // Raised after each event; errors and screens are none.
    Engine::Event<> OnLogEvent;

    void OnCreate() override;

private:
    template <class Report>
    static void ToAll(Report report);

    std::vector<std::shared_ptr<IAnalyticsComponent>> components_;
    std::vector<AnalyticsFilter> filters_;
};

}  // namespace Tovu::Metrics
