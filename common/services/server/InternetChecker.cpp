/*
 * Adds up frame time and, past the limit, sends a HEAD request that later updates poll. Any HTTP
 * status counts as an answer, even 404; a failure without one stays silent.
 */
#include "common/services/server/InternetChecker.h"

#include "common/foundation/startup/Settings.h"
#include "engine/base/Clock.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/Network.h"

namespace Tovu {
namespace {

using Engine::Global;

constexpr double kWaitingTime = 2;

}  // namespace

bool InternetChecker::IsReachable() {
    return Global<Engine::DeviceServices>().network.GetReachability() != Engine::Reachability::None;
}

void InternetChecker::OnUpdate() {
    const Engine::Clock& clock = Global<Engine::Clock>();
    lastTimeCheck_ += clock.FrameTime();
    if (!ping_) {
        // The count starts at the limit, so the first frame that takes any time may ask.
        if (lastTimeCheck_ <= kTimeLimit) return;
        const Settings& settings = Global<Settings>();
        const std::string address = settings.Text("pingAddress", settings.Text("apiUrl"));
        // The count is not reset here, so each later frame tries again until there is a network.
        if (address.empty() || !IsReachable()) return;
        pingStartTime_ = clock.RealTime();
        ping_ = Global<Engine::HttpClient>().Send({.address = address, .method = "HEAD"});
        return;
    }
    const bool isOver = ping_->IsDone();
    // After two seconds of real time the ping is given up.
    if (!isOver && clock.RealTime() - pingStartTime_ < kWaitingTime) return;
    const bool hasAnswered = isOver && ping_->Answer().status > 0;
    ping_.reset();
    lastTimeCheck_ = 0;
    if (hasAnswered) InternetAvailable();
}

void InternetChecker::OnPause(bool paused) {
    if (!paused) ForceCheck();
}

}  // namespace Tovu
