/*
 * Turns calendar dates into day numbers and back, and builds the conversions, shifts and
 * comparisons of AstroDate on that. A moment arrives as a Julian date or clock time, gets the
 * zone's offset and is split into a day number and milliseconds, from which the fields are read.
 * The way back numbers the day, adds the time of day and subtracts the offset found for the wall
 * clock. Seconds, minutes and hours are added to the Julian date, whereas days, months and years
 * change the fields and leave the offset to be looked up anew.
 */
#include "astronomy/mechanics/time/AstroDate.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdint>
#include <stdexcept>

#include "engine/math/Rounding.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy {

using TimePoint = Engine::Clock::TimePoint;

namespace {

using std::chrono::floor;
using Milliseconds = std::chrono::milliseconds;
using Seconds = std::chrono::seconds;

constexpr std::int64_t kMillisecondsPerDay = 86400000;
// Numbers of days: the Julian date at their noon.
constexpr std::int64_t kDay1970 = 2440588;
constexpr std::int64_t kFirstGregorianDay = 2299161;

// Entry month - 1 holds the days before that month in a common year; the thirteenth entry lets
// December's length be a difference too.
constexpr int kDaysBeforeMonth[13] = {0, 31, 59, 90, 120, 151, 181, 212, 243, 273, 304, 334, 365};

// Rounds down for a positive b, where plain division rounds towards zero: -1 by 4 gives -1. Dates
// before 1970 and negative years need this.
constexpr std::int64_t FloorDivide(std::int64_t a, std::int64_t b) {
    return a / b - (a % b < 0 ? 1 : 0);
}

// Both calendars count years from March, so that the leap day comes last: the months then begin 30.6001 days apart.
std::int64_t DayNumber(int year, int month, int day) {
    const std::int64_t y = month < 3 ? std::int64_t{year} - 1 : year;
    const std::int64_t m = month < 3 ? month + 12 : month;
    // 4 October 1582 gets 2299160 and 15 October 2299161, so the numbers run on without a gap. The
    // month must be 1 to 12, but a day past the end of its month runs on into the next.
    const bool gregorian = year > 1582 || (year == 1582 && (month > 10 || (month == 10 && day >= 15)));
    const std::int64_t correction = gregorian ? y / 400 - y / 100 : -2;
    return FloorDivide(1461 * y, 4) + 306001 * (m + 1) / 10000 + correction + 1720997 + day;
}

struct Day {
    int year;
    int month;
    int day;
};

// Undoes DayNumber. For 2440588, b becomes 2442125, c 6685, rest 429 and e 14, which is 1 January
// 1970.
Day DayOfNumber(std::int64_t number) {
    std::int64_t b = number + 1524;
    if (number >= kFirstGregorianDay) {
        const std::int64_t century = (4 * number - 7468865) / 146097;
        b += 1 + century - century / 4;
    }
    const std::int64_t c = FloorDivide(20 * b - 2442, 7305);
    const std::int64_t rest = b - FloorDivide(1461 * c, 4);
    const std::int64_t e = rest * 10000 / 306001;
    const int month = static_cast<int>(e < 14 ? e - 1 : e - 13);
    return {static_cast<int>(c) - (month > 2 ? 4716 : 4715), month, static_cast<int>(rest - 306001 * e / 10000)};
}

std::int64_t TimeOfDay(const AstroDate& date) {
    return ((std::int64_t{date.hour} * 60 + date.minute) * 60 + date.seconds) * 1000 + date.milliseconds;
}

AstroDate DateOf(TimePoint utc, const AstronomyTimeZoneInfo& zone) {
    // The offset is added first, so that the split below falls on local midnight. In UTC, 500 ms
    // before 1970 gives day -1 and 86399500 ms, which is 23:59:59.500 on 31 December.
    const std::int64_t local =
        floor<Milliseconds>(utc + zone.GetUtcOffset(floor<Seconds>(utc))).time_since_epoch().count();
    const std::int64_t days = FloorDivide(local, kMillisecondsPerDay);
    const Day date = DayOfNumber(days + kDay1970);
    const int time = static_cast<int>(local - days * kMillisecondsPerDay);
    return {date.year, date.month, date.day, time / 3600000, time / 60000 % 60, time / 1000 % 60, time % 1000, zone};
}

}  // namespace

TimePoint TimeOfJulianDate(double jd) {
    constexpr double Range = 1e8;  // as far as the clock's numbers reach
    // The half day moves the turn of the day from noon to midnight. Dates beyond the range are
    // held at its ends.
    const double days = std::clamp(jd, -Range, Range) + 0.5;
    const double day = std::floor(days);
    // Only the fraction is scaled and rounded. If it rounds up to a full day, the sum below simply
    // lands on the next midnight.
    const double time = Engine::RoundHalfUp((days - day) * kMillisecondsPerDay);
    return TimePoint(Milliseconds((Engine::Truncate<std::int64_t>(day) - kDay1970) * kMillisecondsPerDay +
                                  Engine::Truncate<std::int64_t>(time)));
}

AstroDate::AstroDate(double jd, const AstronomyTimeZoneInfo& timeZone)
    : AstroDate(DateOf(TimeOfJulianDate(jd), timeZone)) {}

double AstroDate::JulianDate() const {
    // May be negative or exceed a day: 23:30 in Bogota is 28.5 hours of UTC, which carries into
    // the next date.
    const Milliseconds utc = Milliseconds(TimeOfDay(*this)) - UtcOffset();
    return static_cast<double>(DayNumber(year, month, day)) - 0.5 +
           static_cast<double>(utc.count()) / kMillisecondsPerDay;
}

std::chrono::minutes AstroDate::UtcOffset() const {
    return timeZone.GetUtcOffset(WallClock());
}

std::chrono::local_seconds AstroDate::WallClock() const {
    const std::int64_t days = DayNumber(year, month, day) - kDay1970;
    return std::chrono::local_seconds(Seconds(days * 86400 + FloorDivide(TimeOfDay(*this), 1000)));
}

AstroDate AstroDate::EachYear(int year, int days, const AstronomyTimeZoneInfo& timeZone) {
    // From day 59 on the count starts at 1 March, which steps over a leap day: 58 is 28 February
    // and 59 is 1 March in every year.
    const int month = days < kDaysBeforeMonth[2] ? 1 : 3;
    return AstroDate(year, month, 1, timeZone).AddDays(days - kDaysBeforeMonth[month - 1]);
}

AstroDate AstroDate::Convert(TimePoint utc) {
    return DateOf(utc, AstronomyTimeZoneInfo::Utc());
}

std::optional<TimePoint> AstroDate::Convert(const AstroDate& date) {
    if (date.year < 1 || date.year > 9999) return std::nullopt;
    // A day the calendar lacks comes back as another: 5 October 1582 returns as the 15th, 31 April
    // as 1 May.
    const Day real = DayOfNumber(DayNumber(date.year, date.month, date.day));
    const std::int64_t time = TimeOfDay(date);
    if (real.month != date.month || real.day != date.day || time < 0 || time >= kMillisecondsPerDay)
        return std::nullopt;
    // WallClock drops the milliseconds, so they are added again here.
    return TimePoint(date.WallClock().time_since_epoch() - date.UtcOffset() + Milliseconds(date.milliseconds));
}

AstroDate AstroDate::AddSeconds(double seconds) const {
    return {JulianDate() + seconds / 86400, timeZone};
}

AstroDate AstroDate::AddMinutes(double minutes) const {
    return {JulianDate() + minutes / 1440, timeZone};
}

AstroDate AstroDate::AddHours(double hours) const {
    return {JulianDate() + hours / 24, timeZone};
}

AstroDate AstroDate::AddDays(int days) const {
    // Moving the number and not the day field carries over months and the change of calendar: one
    // day after 4 October 1582 is the 15th.
    const Day moved = DayOfNumber(DayNumber(year, month, day) + days);
    return {moved.year, moved.month, moved.day, hour, minute, seconds, milliseconds, timeZone};
}

AstroDate AstroDate::AddMonths(int months) const {
    // Months counted from 0. One month before January gives -1, hence December, and the exact
    // division below takes one year off.
    const int sum = months + month - 1;
    AstroDate date = *this;
    date.month = MathLib::MathEx::Remainder(sum, 12) + 1;
    date.year += (sum - date.month + 1) / 12;
    date.day = std::min(day, DaysInMonth(date.year, date.month));
    return date;
}

AstroDate AstroDate::AddYears(int years) const {
    AstroDate date = *this;
    date.year += years;
    if (month == 2 && day == 29 && !IsLeapYear(date.year)) date.day = 28;
    return date;
}

bool AstroDate::IsLeapYear(int year) {
    return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
}

int AstroDate::DaysInMonth(int year, int month) {
    if (month < 1 || month > 12) throw std::out_of_range("Month must be between one and twelve.");
    return kDaysBeforeMonth[month] - kDaysBeforeMonth[month - 1] + (month == 2 && IsLeapYear(year) ? 1 : 0);
}

int AstroDate::DayOfYear() const {
    return kDaysBeforeMonth[month - 1] + (month > 2 && IsLeapYear(year) ? 1 : 0) + day;
}

int AstroDate::DayOfWeek() const {
    // Day number 0 was a Monday, so one is added to make Sunday 0. For 1 January 1970 this gives
    // 4, a Thursday.
    return MathLib::MathEx::Remainder(static_cast<int>(DayNumber(year, month, day) + 1), 7);
}

std::partial_ordering operator<=>(const AstroDate& a, const AstroDate& b) {
    const double difference = a.JulianDate() - b.JulianDate();
    // Equality within a tolerance does not carry over: of three moments 0.6 ms apart, the
    // neighbours are equal but the outer two are not. Sorted containers need an order without
    // this.
    return std::abs(difference) < AstroDate::Millisecond ? std::partial_ordering::equivalent : difference <=> 0;
}

std::string AstroDate::ToString() const {
    return fmt::format("{}.{:02}.{:02} {:02}:{:02}:{:02}:{:03} {}", year, month, day, hour, minute, seconds,
                       milliseconds, timeZone.ToString());
}

}  // namespace Tovu::Astronomy
