#include "common/services/updates/UpdateManager.h"

#include "common/foundation/basics/Ticks.h"
#include "common/services/server/InternetChecker.h"
#include "engine/base/Global.h"

namespace Tovu::Service {
namespace {

using Engine::Clock;
using Engine::Global;

constexpr double kHour = 3600;
constexpr double kNetworkPause = 600;

}  // namespace

int UpdateManager::Today() {
    const Clock& clock = Global<Clock>();
    return DayNumber(clock.Utc() + clock.UtcOffset());
}

void UpdateManager::OnCreate() {
    lastHour_ = Global<Clock>().RealTime();
    lastDay_ = Today();
    network_ = InternetChecker::Instance()->InternetAvailable.Subscribe([this] {
        const double now = Global<Clock>().RealTime();
        if (lastNetwork_ && now - *lastNetwork_ < kNetworkPause) return;
        lastNetwork_ = now;
        news_.updates |= NetworkAvailable;
    });
}

Engine::Subscription UpdateManager::Subscribe(unsigned updates, std::function<void()> handler) {
    return happened_.Subscribe([updates, handler = std::move(handler)](const News& news) {
        if (news.updates & updates) handler();
    });
}

Engine::Subscription UpdateManager::SubscribeToReturn(std::chrono::seconds away, std::function<void()> handler) {
    const auto least = static_cast<double>(away.count());
    return happened_.Subscribe([least, handler = std::move(handler)](const News& news) {
        if (news.secondsAway >= least) handler();
    });
}

void UpdateManager::OnPause(bool paused) {
    const double now = Global<Clock>().RealTime();
    if (paused) {
        pauseTime_ = now;
        news_.updates |= BackgroundEntered;
    } else {
        news_.updates |= ForegroundEntered;
        news_.secondsAway = now - pauseTime_;
    }
}

void UpdateManager::OnLateUpdate() {
    const double now = Global<Clock>().RealTime();
    if (now - lastHour_ >= kHour) {
        lastHour_ = now;
        news_.updates |= HourPassed;
    }
    if (const int today = Today(); today != lastDay_) {
        lastDay_ = today;
        news_.updates |= DayPassed;
    }
    if (news_.updates != 0) happened_(std::exchange(news_, {}));
}

}  // namespace Tovu::Service
