#pragma once

#include <chrono>

#include "engine/base/Clock.h"

namespace Tovu {

// What calendars and clocks show, of whatever zone. The year 0 is 1 BC.
struct CalendarTime {
    int year = 1;
    int month = 1;
    int day = 1;
    int hour = 0;
    int minute = 0;
    int second = 0;
    int dayOfWeek = 1;  // 0 for Sunday

    CalendarTime() = default;
    explicit CalendarTime(std::chrono::local_seconds wallClock);
    // A moment as the device's clock shows it.
    static CalendarTime Local(Engine::Clock::TimePoint utc);
};

}  // namespace Tovu
