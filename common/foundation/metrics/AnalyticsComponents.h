#pragma once

#include "common/foundation/metrics/Analytics.h"

// Where the reports of the analytics hub go.
namespace Tovu::Metrics {

// The statistics service. Every event carries the last screen.
class FlurryAnalyticsComponent : public IAnalyticsComponent {
public:
    FlurryAnalyticsComponent();

    void LogEvent(const std::string& category, const std::string& action, const std::string& label,
                  std::optional<std::int64_t> value) override;
    void LogEvent(const AnalyticsEvent& event) override;
    void LogEventBegin(const AnalyticsEvent& event) override;
    void LogEventEnd(const AnalyticsEvent& event) override;
    void LogError(const std::string& message, bool isFatal) override;
    void LogScreen(const std::string& name) override { currentScreen_ = name; }

private:
    std::string currentScreen_;
};

// The log. Add it to the hub to see what is reported.
class DebugAnalyticsComponent : public IAnalyticsComponent {
public:
    void LogEvent(const std::string& category, const std::string& action, const std::string& label,
                  std::optional<std::int64_t> value) override;
    void LogEvent(const AnalyticsEvent& event) override;
    void LogEventBegin(const AnalyticsEvent& event) override { LogEvent(event); }
    void LogEventEnd(const AnalyticsEvent& event) override { LogEvent(event); }
    void LogError(const std::string& message, bool isFatal) override;
    void LogScreen(const std::string& name) override;
};

}  // namespace Tovu::Metrics
