/*
 * Splits a wall-clock time into calendar fields, and gets that wall-clock time from a UTC moment
 * by adding the device's offset.
 */
#include "common/foundation/texts/CalendarTime.h"

#include "engine/base/Global.h"

namespace Tovu {

CalendarTime::CalendarTime(std::chrono::local_seconds wallClock) {
    // Rounds towards the past, so the rest is never negative: one second before 1970 is 31
    // December 1969, 23:59:59.
    const auto date = std::chrono::floor<std::chrono::days>(wallClock);
    const std::chrono::year_month_day fields(date);
    const std::chrono::hh_mm_ss time(wallClock - date);
    year = static_cast<int>(fields.year());
    month = static_cast<int>(static_cast<unsigned>(fields.month()));
    day = static_cast<int>(static_cast<unsigned>(fields.day()));
    hour = static_cast<int>(time.hours().count());
    minute = static_cast<int>(time.minutes().count());
    second = static_cast<int>(time.seconds().count());
    dayOfWeek = static_cast<int>(std::chrono::weekday(date).c_encoding());
}

CalendarTime CalendarTime::Local(Engine::Clock::TimePoint utc) {
    // The offset is asked for the moment itself, since it may differ between summer and winter.
    const auto local = utc + Engine::Global<Engine::Clock>().UtcOffset(utc);
    return CalendarTime(std::chrono::local_seconds(std::chrono::floor<std::chrono::seconds>(local.time_since_epoch())));
}

}  // namespace Tovu
