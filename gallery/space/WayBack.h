#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "common/interface/control/HardwareInputManager.h"
#include "engine/base/Global.h"

namespace Tovu::Sky {

// Where somebody came from: the key "back" returns there, one step after the other.
class WayBack {
public:
    void Add(std::function<void()> step) {
        steps_.push_back(std::move(step));
        if (pressed_) return;
        auto& keys = Engine::Global<Interface::HardwareInputManager>();
        pressed_ = keys.BackPressed.Subscribe([this] { Return(); });
    }

    void Return() {
        if (steps_.empty()) return;
        const auto step = std::move(steps_.back());
        steps_.pop_back();
        // Without a listener the key leaves the application.
        if (steps_.empty()) pressed_.Cancel();
        step();
    }

private:
    std::vector<std::function<void()>> steps_;
    Engine::Subscription pressed_;
};

}  // namespace Tovu::Sky
