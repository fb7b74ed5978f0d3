/*
 * Turns the zero crossings of an altitude curve into events of one object. The search alternates:
 * from a moment when the object is down, the next crossing is a rise, and from one when it is up,
 * a set, so the order of the calls alone tells which is which. The highest point is then sought
 * between the two.
 */
#include "sky/events/calendar/CalendarCalculator.h"

#include "sky/model/frames/SkyObjectCalculator.h"

namespace Tovu::Sky::SkyCalculator::CalendarCalculator {

using SkyObjectCalculator::Second;

double CalcMaxElevationJd(double fromJd, double period, VisualAltitude elevation) {
    return SkyObjectCalculator::GetCulminationTime(elevation, fromJd, fromJd + period, 1);
}

std::vector<CalendarEvent> CalcTransitEvents(double fromJd, double period, const CalendarEventObject& object,
                                             VisualAltitude elevation, const CalendarEventTypes& types) {
    const double end = fromJd + period;
    const auto next = [&](double from) { return SkyObjectCalculator::NextCrossZeroTime(elevation, from, end, false); };
    std::vector<CalendarEvent> events;
    const auto add = [&](CalendarEventType type, double jd) {
        if (types.contains(type)) events.push_back({.Type = type, .StartDate = jd, .EndDate = jd, .Objects = {object}});
    };
    double from = fromJd;
    if (elevation(from) > 0) {
        const double set = next(from);
        if (set <= 0) return events;
        add(CalendarEventType::Set, set);
        // One second past the crossing, so that the next search doesn't find the same one again.
        from = set + Second;
    }
    while (true) {
        const double rise = next(from);
        if (rise <= 0) return events;
        add(CalendarEventType::Rise, rise);
        const double set = next(rise + Second);
        // A rise whose set lies beyond the end stays alone, without a culmination.
        if (set <= 0) return events;
        if (types.contains(CalendarEventType::Culmination))
            add(CalendarEventType::Culmination, CalcMaxElevationJd(rise, set - rise, elevation));
        add(CalendarEventType::Set, set);
        from = set + Second;
    }
}

}  // namespace Tovu::Sky::SkyCalculator::CalendarCalculator
