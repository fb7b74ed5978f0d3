#pragma once

#include <chrono>
#include <compare>
#include <optional>
#include <string>

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "engine/base/Clock.h"

namespace Tovu::Astronomy {

// A calendar date with the time on the clocks of a zone, and the scales on which the sky's time runs.
//
// Moments are Julian dates on the UTC scale everywhere: days of 86400 seconds since noon of 1 January 4713 BC.
//
//   const AstroDate sunset(jd, place.timeZone);
//   const AstroDate midnight = sunset.Date().AddDays(1);
//   const Vector3D moon = theory.Position(AstroDate::JDtoTDB(midnight.JulianDate()));
//
// The calendar is the Julian one until 4 October 1582 and the Gregorian one from the next day, 15 October. The year 0
// is 1 BC.
struct AstroDate {
    int year = 2000;
    int month = 1;
    int day = 1;
    int hour = 0;
    int minute = 0;
    int seconds = 0;
    int milliseconds = 0;
    AstronomyTimeZoneInfo timeZone;

    AstroDate() = default;
    AstroDate(int year, int month, int day, const AstronomyTimeZoneInfo& timeZone)
        : AstroDate(year, month, day, 0, 0, 0, 0, timeZone) {}
    AstroDate(int year, int month, int day, int hour, int minute, int seconds, const AstronomyTimeZoneInfo& timeZone)
        : AstroDate(year, month, day, hour, minute, seconds, 0, timeZone) {}
    AstroDate(int year, int month, int day, int hour, int minute, int seconds, int milliseconds,
              const AstronomyTimeZoneInfo& timeZone)
        : year(year),
          month(month),
          day(day),
          hour(hour),
          minute(minute),
          seconds(seconds),
          milliseconds(milliseconds),
          timeZone(timeZone) {}
    // To the nearest millisecond.
    AstroDate(double jd, const AstronomyTimeZoneInfo& timeZone);

    double JulianDate() const;
    // What the clocks show, without the milliseconds, and how far it is ahead of UTC.
    std::chrono::local_seconds WallClock() const;
    std::chrono::minutes UtcOffset() const;

    // So many days after 1 January as in a year of 365 days: the same date each year.
    static AstroDate EachYear(int year, int days, const AstronomyTimeZoneInfo& timeZone);

    static AstroDate Convert(Engine::Clock::TimePoint utc);
    // None for the years that a system date cannot hold (below 1, above 9999) and for days that its calendar lacks.
    static std::optional<Engine::Clock::TimePoint> Convert(const AstroDate& date);

    // These move the moment: 24 hours after 9:00 it is 8:00 or 10:00 when the clocks change in between.
    AstroDate AddSeconds(double seconds) const;
    AstroDate AddMinutes(double minutes) const;
    AstroDate AddHours(double hours) const;
    // These move the date and keep the time of day. A day that the new month lacks becomes its last one.
    AstroDate AddDays(int days) const;
    AstroDate AddMonths(int months) const;
    AstroDate AddYears(int years) const;
    // The same day at 0:00.
    AstroDate Date() const { return {year, month, day, timeZone}; }

    // The lengths of months and years follow the Gregorian rule in every year.
    static bool IsLeapYear(int year);
    // Throws std::out_of_range for a month outside 1 to 12.
    static int DaysInMonth(int year, int month);
    int DayOfYear() const;
    // 0 for Sunday.
    int DayOfWeek() const;

    // Moments, hence alike for the same moment in two zones; less than a millisecond apart counts as equal.
    static constexpr double Millisecond = 1.1574074074074074e-8;
    friend bool operator==(const AstroDate& a, const AstroDate& b) { return (a <=> b) == 0; }
    friend std::partial_ordering operator<=>(const AstroDate& a, const AstroDate& b);

    // "2024.03.05 07:08:09:010 Europe/Berlin"
    std::string ToString() const;

    // Julian dates from scale to scale: UTC, atomic time (TAI), terrestrial time (TT) and barycentric dynamical time
    // (TDB), by which the planets move. Before 1972 TAI counts as 10 seconds ahead of UTC.
    static double JDtoTAI(double jd);
    static double UTCtoTAI(Engine::Clock::TimePoint utc) { return JDtoTAI(Convert(utc).JulianDate()); }
    static double TAItoTT(double tai);
    static double TTtoTAI(double tt);
    static double TTtoTDB(double tt);
    static double TDBtoTT(double tdb);
    static double JDtoTDB(double jd);
    static double UTCtoTDB(Engine::Clock::TimePoint utc) { return JDtoTDB(Convert(utc).JulianDate()); }
    static double TDBtoJD(double tdb);
    // A leap second reads as the first second of the day after it.
    static AstroDate TAItoUTC(double tai);
    static AstroDate TDBtoUTC(double tdb);
    // TDB minus TT in seconds.
    static double TDBcorrection(double t);
};

// The clock's moment of a Julian date, to the nearest millisecond.
Engine::Clock::TimePoint TimeOfJulianDate(double jd);

}  // namespace Tovu::Astronomy
