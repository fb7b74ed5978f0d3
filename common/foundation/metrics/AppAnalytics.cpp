/*
 * Keeps launch counts and the days of installation and last update in named states, and tells when
 * a return to the foreground comes late enough to fetch fresh data. OnCreate settles the days and
 * counts the launch, so the figures hold for the present run only after it.
 */
#include "common/foundation/metrics/AppAnalytics.h"

#include "common/foundation/basics/Ticks.h"
#include "common/foundation/startup/Versions.h"
#include "engine/base/Global.h"
#include "engine/files/Preferences.h"

namespace Tovu::Metrics {
namespace {

using Engine::Clock;
using Engine::Global;

constexpr std::chrono::hours kMaxRefreshPeriod(1);

int Today() {
    return DayNumber(Global<Clock>().Utc());
}

}  // namespace

AppAnalytics::AppAnalytics()
    : installDay_(Today(), "InstallDay"),
      launchesAfterInstall_(0, "LaunchesAfterInstall"),
      lastUpdateDay_(Today(), "LastUpdateDay"),
      launchesAfterLastUpdate_(0, "LaunchesAfterLastUpdate"),
      lastReturn_(Global<Clock>().Utc()) {}

void AppAnalytics::OnCreate() {
    // The state's default is the day of the present run; storing it once pins the day of the
    // first.
    if (!Global<Engine::Preferences>().HasKey("InstallDay")) installDay_.SetValue(Today());
    if (Global<Versions>().IsNewVersionLaunch()) {
        lastUpdateDay_.SetValue(Today());
        // Zero, because the increment below still counts this launch: a new version starts at 1.
        launchesAfterLastUpdate_.SetValue(0);
    }
    launchesAfterInstall_.SetValue(launchesAfterInstall_.Value() + 1);
    launchesAfterLastUpdate_.SetValue(launchesAfterLastUpdate_.Value() + 1);
}

int AppAnalytics::DaysAfterInstall() {
    return Today() - installDay_.Value();
}

int AppAnalytics::DaysAfterLastUpdate() {
    return Today() - lastUpdateDay_.Value();
}

float AppAnalytics::TimeSinceStartup() const {
    return static_cast<float>(Global<Clock>().RealTime());
}

void AppAnalytics::OnPause(bool paused) {
    if (paused) return;
    const Clock::TimePoint now = Global<Clock>().Utc();
    const bool isLong = now - lastReturn_ > kMaxRefreshPeriod;
    // Moves on at short returns too, so pauses do not add up: returns 40 and 80 minutes after the
    // start raise nothing.
    lastReturn_ = now;
    if (isLong) NeedToRefreshData();
}

}  // namespace Tovu::Metrics
