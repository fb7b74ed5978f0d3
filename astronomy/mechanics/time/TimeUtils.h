#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>

#include "astronomy/mechanics/time/AstroDate.h"

// Time as the observer's clocks show it. Moments are UTC Julian dates.
namespace Tovu::TimeUtils {

double GetNowJD();

// Local time minus UTC, in hours; for a date, at the moment that it means.
double LocalZoneHour(double jd, const AstronomyTimeZoneInfo& zone);
double LocalZoneHour(const Astronomy::AstroDate& date);

// When the hour, the day and so on that contain a moment began.
double StartOfMinute(double jd, const AstronomyTimeZoneInfo& zone);
double StartOfHour(double jd, const AstronomyTimeZoneInfo& zone);
double StartOfDay(double jd, const AstronomyTimeZoneInfo& zone);
double StartOfDay(int year, int month, int day, const AstronomyTimeZoneInfo& zone);
// Where the clocks are changed, a day has 23 or 25 hours.
double StartOfNextDay(double jd, const AstronomyTimeZoneInfo& zone);
double StartOfPreviousDay(double jd, const AstronomyTimeZoneInfo& zone);
// So many dates later, when the clocks show the same time.
double AddDays(double jd, int days, const AstronomyTimeZoneInfo& zone);
double StartOfMonth(double jd, const AstronomyTimeZoneInfo& zone);
double StartOfYear(double jd, const AstronomyTimeZoneInfo& zone);
double StartOfToday(const AstronomyTimeZoneInfo& zone);
// Whole hours since the day began: at 10:00 only 9 when the clocks were put forward in the night.
int GetNowHour(const AstronomyTimeZoneInfo& zone);

// What the clocks show, without the zone and without milliseconds. None where AstroDate::Convert has none.
std::optional<std::chrono::local_seconds> LocalDate(double jd, const AstronomyTimeZoneInfo& zone);
std::optional<std::chrono::local_seconds> LocalDate(const Astronomy::AstroDate& date);

// Seconds since 1970.
Engine::Clock::TimePoint ConvertFromUnixTimestamp(double timestamp);
std::int64_t ConvertToUnixTimestamp(Engine::Clock::TimePoint utc);

// The identifier of the device's zone, empty when nobody knows.
std::string CurrentTimeZoneName();
// With which day weeks begin, 0 for Sunday: in the device's region, or in that of a locale such as "de_DE".
int FirstDayOfWeek(const char* locale = nullptr);

}  // namespace Tovu::TimeUtils
