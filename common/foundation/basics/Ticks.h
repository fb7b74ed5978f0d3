#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Clock.h"

namespace Tovu {

// Moments as stored data counts them: in steps of 100 ns since the beginning of the year 1.
constexpr std::int64_t kTicksPerMicrosecond = 10;
constexpr std::int64_t kTicksOf1970 = 621355968000000000;

inline std::int64_t ToTicks(Engine::Clock::TimePoint time) {
    return time.time_since_epoch().count() * kTicksPerMicrosecond + kTicksOf1970;
}
// Nothing outside the years 1 to 9999.
inline std::optional<Engine::Clock::TimePoint> FromTicks(std::int64_t ticks) {
    constexpr std::int64_t kTicksOf10000 = 3155378976000000000;
    if (ticks < 0 || ticks >= kTicksOf10000) return std::nullopt;
    return Engine::Clock::TimePoint(std::chrono::microseconds((ticks - kTicksOf1970) / kTicksPerMicrosecond));
}
// Whole days since the beginning of the year 1.
inline int DayNumber(Engine::Clock::TimePoint time) {
    constexpr std::int64_t kTicksPerDay = std::int64_t{86400} * 1000000 * kTicksPerMicrosecond;
    return static_cast<int>(ToTicks(time) / kTicksPerDay);
}

}  // namespace Tovu
