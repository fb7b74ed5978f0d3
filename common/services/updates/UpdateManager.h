#pragma once

#include <chrono>
#include <functional>
#include <optional>

#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Tovu::Service {

// Tells the services when it is time to refresh what they know:
//
//   using Manager = Service::UpdateManager;
//   token_ = manager.Subscribe(Manager::HourPassed | Manager::NetworkAvailable, [this] { Load(); });
//
// Whatever happens in one frame is told at its end, once to each subscriber.
class UpdateManager : public Engine::Component {
public:
    enum Update : unsigned {
        NetworkAvailable = 1,  // at most once in 10 minutes
        HourPassed = 2,        // of real time since the last one
        DayPassed = 4,         // a midnight of the device
        BackgroundEntered = 8,
        ForegroundEntered = 16,
    };
    [[nodiscard]] Engine::Subscription Subscribe(unsigned updates, std::function<void()> handler);
    // The application came back after such a time or a longer one.
    [[nodiscard]] Engine::Subscription SubscribeToReturn(std::chrono::seconds away, std::function<void()> handler);

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnPause(bool paused) override;

private:
    static int Today();

    struct News {
        unsigned updates = 0;
        std::optional<Engine::Clock::TimePoint::duration> away;  // when it came back just now
    };
    Engine::Event<const News&> happened_;
    News news_;
    // By the device's clock: the other one stands still while the device sleeps.
    Engine::Clock::TimePoint lastHour_;
    int lastDay_ = 0;
    Engine::Clock::TimePoint pauseTime_;
    std::optional<Engine::Clock::TimePoint> lastNetwork_;
    Engine::Subscription network_;
};

}  // namespace Tovu::Service
