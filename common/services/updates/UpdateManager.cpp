/*
 * Collects what happens during a frame as bits in news_ and tells it in OnLateUpdate, which also
 * compares the clock with the last hour and day. Network and pause signals only set bits, so
 * handlers are called from one place, and each subscription filters the news for itself. OnCreate
 * sets the starting marks for both comparisons.
 */
#include "common/services/updates/UpdateManager.h"

#include "common/foundation/basics/Ticks.h"
#include "common/services/server/InternetChecker.h"
#include "engine/base/Global.h"

namespace Tovu::Service {
namespace {

using Engine::Clock;
using Engine::Global;

constexpr std::chrono::hours kHour(1);
constexpr std::chrono::minutes kNetworkPause(10);

}  // namespace

// With the offset added, the day changes at local midnight: 23:30 UTC at an offset of one hour is
// already tomorrow.
int UpdateManager::Today() {
    const Clock& clock = Global<Clock>();
    return DayNumber(clock.Utc() + clock.UtcOffset());
}

void UpdateManager::OnCreate() {
    lastHour_ = Global<Clock>().Utc();
    lastDay_ = Today();
    network_ = InternetChecker::Instance()->InternetAvailable.Subscribe([this] {
        const Clock& clock = Global<Clock>();
        // An ignored signal leaves lastNetwork_ as it is, so frequent signals can't postpone the
        // next one forever.
        if (lastNetwork_ && clock.IsRecent(*lastNetwork_, kNetworkPause)) return;
        lastNetwork_ = clock.Utc();
        news_.updates |= NetworkAvailable;
    });
}

Engine::Subscription UpdateManager::Subscribe(unsigned updates, std::function<void()> handler) {
    return happened_.Subscribe([updates, handler = std::move(handler)](const News& news) {
        if (news.updates & updates) handler();
    });
}

Engine::Subscription UpdateManager::SubscribeToReturn(std::chrono::seconds away, std::function<void()> handler) {
    return happened_.Subscribe([away, handler = std::move(handler)](const News& news) {
        if (news.away && *news.away >= away) handler();
    });
}

void UpdateManager::OnPause(bool paused) {
    const Clock::TimePoint now = Global<Clock>().Utc();
    if (paused) {
        pauseTime_ = now;
        news_.updates |= BackgroundEntered;
    } else {
        news_.updates |= ForegroundEntered;
        news_.away = now - pauseTime_;
    }
}

void UpdateManager::OnLateUpdate() {
    const Clock& clock = Global<Clock>();
    if (!clock.IsRecent(lastHour_, kHour)) {
        lastHour_ = clock.Utc();
        news_.updates |= HourPassed;
    }
    if (const int today = Today(); today != lastDay_) {
        lastDay_ = today;
        news_.updates |= DayPassed;
    }
    // Emptied before the handlers run: what they cause is kept for the next frame.
    if (news_.updates != 0) happened_(std::exchange(news_, {}));
}

}  // namespace Tovu::Service
