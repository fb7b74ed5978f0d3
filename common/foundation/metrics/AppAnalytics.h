#pragma once

#include "common/foundation/startup/States.h"
#include "engine/scene/Component.h"

namespace Tovu::Metrics {

// Counts launches, the present one included, and days.
class AppAnalytics : public Engine::Component {
public:
    AppAnalytics();

    int DaysAfterInstall();
    int LaunchesAfterInstall() { return launchesAfterInstall_.Value(); }
    int DaysAfterLastUpdate();
    int LaunchesAfterLastUpdate() { return launchesAfterLastUpdate_.Value(); }
    // Seconds of real time.
    float TimeSinceStartup() const;

    // The application came back to the foreground, more than an hour after its start or the last return.
    Engine::Event<> NeedToRefreshData;

    void OnCreate() override;
    void OnPause(bool paused) override;

private:
    States::IntState installDay_;
    States::IntState launchesAfterInstall_;
    States::IntState lastUpdateDay_;
    States::IntState launchesAfterLastUpdate_;
    Engine::Clock::TimePoint lastReturn_;
};

}  // namespace Tovu::Metrics
