#pragma once

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Sky {

// The running time, in steps: for what changes so slowly that nobody sees them. Between two of them the whole picture
// may stay as it is.
enum class Pace { Slow = 10, Fluent = 20 };  // steps a second
inline double SteadyTime(Pace pace) {
    const auto steps = static_cast<double>(pace);
    return std::floor(Engine::Global<Engine::Clock>().RunningTime() * steps + 1e-6) / steps;
}

}  // namespace Tovu::Sky
