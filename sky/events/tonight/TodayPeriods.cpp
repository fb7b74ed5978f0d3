/*
 * Finds the sunrises and sunsets around one day and turns them into the daylight and the night
 * that matter at the present moment. GetSunTimestamps gives four moments, with 0 for a missing
 * one, and SkyTodayPeriodOfInterest compares the present with them one after another. Where none
 * of them settles it, the height of the Sun decides between day and night.
 */
#include "sky/events/tonight/TodayPeriods.h"

#include <algorithm>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "sky/model/frames/SkyObjectCalculator.h"

namespace Tovu::Sky::SkyCalculator::TodayPeriods {
namespace {

using enum CalendarEventType;

}  // namespace

SunTimestamps GetSunTimestamps(Calculator& calculator, double localNightJd) {
    const double midnight = localNightJd, next = midnight + 1;
    // A day on either side is included, since the set before and the rise after mostly lie outside
    // the day itself.
    const auto events = calculator.CalcCalendarEvents(CalendarEventObject::Sun, midnight - 1, 3, 0, {Rise, Set});
    const auto first = [&](CalendarEventType type, double from, double to) {
        const auto found = std::ranges::find_if(events, [&](const CalendarEvent& event) {
            return event.Type == type && event.StartDate > from && event.StartDate < to;
        });
        return found == events.end() ? 0 : found->StartDate;
    };
    const auto last = [&](CalendarEventType type, double from, double to) {
        double found = 0;
        for (const CalendarEvent& event : events) {
            if (event.Type == type && event.StartDate >= from && event.StartDate < to) found = event.StartDate;
        }
        return found;
    };
    constexpr double kAlways = 1e9;
    // The final match wins in last(), so the events must be in order of time. With midnight at
    // 100, sets at 99.75 and 100.75 and rises at 100.25 and 101.25, the result is 99.75, 100.25,
    // 100.75, 101.25.
    const double rise = last(Rise, midnight, next), set = last(Set, midnight, next);
    if (rise > 0) return {last(Set, 0, rise), rise, first(Set, rise, kAlways), first(Rise, rise, kAlways)};
    if (set > 0) return {last(Set, 0, set), last(Rise, 0, set), set, first(Rise, set, kAlways)};
    // The Sun neither rises nor sets on this day.
    const double setBefore = last(Set, 0, midnight), riseAfter = first(Rise, next, kAlways);
    return {setBefore, first(Rise, setBefore, midnight), riseAfter > 0 ? last(Set, next, riseAfter) : 0, riseAfter};
}

Interest SkyTodayPeriodOfInterest(Calculator& calculator, double localNightJd) {
    const double midnight = localNightJd, far = midnight + 2;
    const auto [setBefore, rise, set, riseAfter] = GetSunTimestamps(calculator, midnight);
    const auto range = [](double from, double to) { return DoubleRange::CreateFromBounds(from, to); };
    const double clock = TimeUtils::GetNowJD();
    // For a day other than the present one the moment just after sunrise stands in, which selects
    // its daylight and the night that follows.
    const double now = clock >= midnight && clock < midnight + 1 ? clock
                       : rise > 0                                ? rise + SkyObjectCalculator::Second
                                                                 : midnight;
    // A missing moment is 0, so its comparison fails and the next one decides.
    if (now <= rise)
        return {range(rise, set >= rise ? set : far), range(setBefore > 0 ? setBefore : midnight - 1, rise)};
    if (now <= set) return {range(rise > 0 ? rise : midnight, set), range(set, riseAfter >= set ? riseAfter : far)};
    if (now <= riseAfter) return {std::nullopt, range(set > 0 ? set : midnight, riseAfter)};
    // An unknown height counts as 0 and so as daylight.
    if (calculator.CalcElevation(CalendarEventObject::Sun, now).value_or(0) < 0)
        return {std::nullopt, range(midnight, far)};
    return {range(midnight, far), std::nullopt};
}

std::optional<DoubleRange> CalcIntersection(const DoubleRange& a, const DoubleRange& b) {
    const double low = std::max(a.low, b.low), high = std::min(a.High(), b.High());
    return low <= high ? std::optional(DoubleRange::CreateFromBounds(low, high)) : std::nullopt;
}

}  // namespace Tovu::Sky::SkyCalculator::TodayPeriods
