#pragma once

#include <chrono>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Engine {

// What the host does for the scene, without a window and its input.
inline void RunFrames(int count) {
    for (int i = 0; i < count; ++i) {
        Global<Clock>().NextFrame();
        Global<Scene>().BeginFrame();
        Global<Scene>().Update();
        Global<Scene>().EndFrame();
    }
}

inline void RunFrame() {
    RunFrames(1);
}

// Turns frames until it is so, or for as long as the busiest machine may need. Says whether it is.
template <class Condition>
bool WaitFor(Condition condition, void (*frame)() = RunFrame) {
    using std::chrono::steady_clock;
    for (const auto end = steady_clock::now() + std::chrono::minutes(3); !condition() && steady_clock::now() < end;) {
        frame();
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return condition();
}

// For what must not come: WaitFor(Frames(500)).
inline auto Frames(int count) {
    return [count]() mutable { return --count < 0; };
}

}  // namespace Engine
