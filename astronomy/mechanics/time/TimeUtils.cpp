/*
 * Translates between moments and what the clocks of a zone show. Most functions unfold a Julian
 * date into an AstroDate of the zone, change its fields and read the Julian date back, so changes
 * of the clocks come in through the zone and no day is taken to have 24 hours. The present comes
 * from the global Clock, and the first day of the week from ICU.
 */
#include "astronomy/mechanics/time/TimeUtils.h"

#include <unicode/ucal.h>

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/math/Rounding.h"

namespace Tovu::TimeUtils {

using Astronomy::AstroDate;
using std::chrono::floor;

namespace {

// Divides as floating point, so 345 minutes are 5.75 hours and not 5.
double Hours(std::chrono::minutes offset) {
    return static_cast<double>(offset.count()) / 60;
}

// By its fields a date in a repeated hour is in its first pass. What lies in the second has begun there too.
double StartOfUnit(double jd, const AstroDate& date, const AstroDate& start) {
    const auto elapsed = std::chrono::minutes(date.minute - start.minute) + std::chrono::seconds(date.seconds) +
                         std::chrono::milliseconds(date.milliseconds);
    // When clocks go back from 3:00 to 2:00, the fields of the second 2:20 lead to the first 2:00,
    // 80 minutes ago; 20 minutes before `jd` is later and right. The start wins where the
    // beginning of the hour was skipped, since counting back would then pass the jump.
    return std::max(start.JulianDate(), jd - static_cast<double>(elapsed.count()) / 86400000);
}

}  // namespace

double GetNowJD() {
    return Engine::Global<Engine::Clock>().JulianDate();
}

double LocalZoneHour(double jd, const AstronomyTimeZoneInfo& zone) {
    // Rounding down keeps a moment just before a change of the clocks on the old offset, before
    // 1970 too.
    return Hours(zone.GetUtcOffset(floor<std::chrono::seconds>(Astronomy::TimeOfJulianDate(jd))));
}

double LocalZoneHour(const AstroDate& date) {
    return Hours(date.UtcOffset());
}

double StartOfMinute(double jd, const AstronomyTimeZoneInfo& zone) {
    const AstroDate date(jd, zone);
    return StartOfUnit(jd, date, {date.year, date.month, date.day, date.hour, date.minute, 0, zone});
}

double StartOfHour(double jd, const AstronomyTimeZoneInfo& zone) {
    const AstroDate date(jd, zone);
    return StartOfUnit(jd, date, {date.year, date.month, date.day, date.hour, 0, 0, zone});
}

double StartOfDay(double jd, const AstronomyTimeZoneInfo& zone) {
    return AstroDate(jd, zone).Date().JulianDate();
}

double StartOfDay(int year, int month, int day, const AstronomyTimeZoneInfo& zone) {
    return AstroDate(year, month, day, zone).JulianDate();
}

double StartOfNextDay(double jd, const AstronomyTimeZoneInfo& zone) {
    return AstroDate(jd, zone).Date().AddDays(1).JulianDate();
}

// Half a day back from midnight lands within the day before, whether that had 23, 24 or 25 hours.
double StartOfPreviousDay(double jd, const AstronomyTimeZoneInfo& zone) {
    return StartOfDay(StartOfDay(jd, zone) - 0.5, zone);  // the date before may have been left out
}

double AddDays(double jd, int days, const AstronomyTimeZoneInfo& zone) {
    const AstroDate date(jd, zone);
    const double moved = date.AddDays(days).JulianDate();
    // Where the 30th was left out, one day back from the 31st names a date without a moment of its
    // own, and it comes out no earlier than `jd`. One more day back reaches the 29th.
    const bool isLeftOut = days < 0 && moved >= jd;  // as the date before, where a place crossed the date line
    return isLeftOut ? date.AddDays(days - 1).JulianDate() : moved;
}

double StartOfMonth(double jd, const AstronomyTimeZoneInfo& zone) {
    // The month on the zone's calendar: at 23:00 UTC on 31 January it is February where the offset
    // is +2.
    const AstroDate date(jd, zone);
    return StartOfDay(date.year, date.month, 1, zone);
}

double StartOfYear(double jd, const AstronomyTimeZoneInfo& zone) {
    return StartOfDay(AstroDate(jd, zone).year, 1, 1, zone);
}

double StartOfToday(const AstronomyTimeZoneInfo& zone) {
    return StartOfDay(GetNowJD(), zone);
}

int GetNowHour(const AstronomyTimeZoneInfo& zone) {
    // Read once, so that midnight cannot pass between the two uses. On a day of 25 hours the
    // result can reach 24.
    const double now = GetNowJD();
    const auto elapsed = Astronomy::TimeOfJulianDate(now) - Astronomy::TimeOfJulianDate(StartOfDay(now, zone));
    return static_cast<int>(floor<std::chrono::hours>(elapsed).count());
}

std::optional<std::chrono::local_seconds> LocalDate(double jd, const AstronomyTimeZoneInfo& zone) {
    return LocalDate(AstroDate(jd, zone));
}

std::optional<std::chrono::local_seconds> LocalDate(const AstroDate& date) {
    if (!AstroDate::Convert(date)) return std::nullopt;
    return date.WallClock();
}

Engine::Clock::TimePoint ConvertFromUnixTimestamp(double timestamp) {
    // Scaled before it becomes an integer, so the fraction survives: 1.25 gives 1250000
    // microseconds.
    return Engine::Clock::TimePoint(std::chrono::microseconds(Engine::Truncate<std::int64_t>(timestamp * 1e6)));
}

std::int64_t ConvertToUnixTimestamp(Engine::Clock::TimePoint utc) {
    // Half a second before 1970 is -1, not 0.
    return floor<std::chrono::seconds>(utc).time_since_epoch().count();
}

std::string CurrentTimeZoneName() {
    return Engine::Global<Engine::Clock>().TimeZone();
}

int FirstDayOfWeek(const char* locale) {
    UErrorCode status = U_ZERO_ERROR;
    UCalendar* calendar = ucal_open(nullptr, 0, locale, UCAL_GREGORIAN, &status);
    // Warnings, as for a locale that falls back to another, are no failure and go on. A failure
    // counts as Sunday.
    if (U_FAILURE(status)) return 0;
    // ICU counts Sunday as 1, so Monday, its 2, becomes 1.
    const int day = ucal_getAttribute(calendar, UCAL_FIRST_DAY_OF_WEEK) - UCAL_SUNDAY;
    ucal_close(calendar);
    return day;
}

}  // namespace Tovu::TimeUtils
