#pragma once

#include <set>
#include <vector>

#include "sky/catalog/records/CalendarEvent.h"
#include "sky/model/frames/VisualAltitude.h"

namespace Tovu::Sky::SkyCalculator {

using CalendarEventTypes = std::set<CalendarEventType>;

// Turns the altitude of one object, in degrees above what counts as its horizon, into events. Dates are Julian, UTC.
namespace CalendarCalculator {

inline const CalendarEventTypes kTransitTypes = {CalendarEventType::Rise, CalendarEventType::Set,
                                                 CalendarEventType::Culmination};

// Rises, sets and culminations in the order of their time; nothing for what stays up, or down, all the time.
std::vector<CalendarEvent> CalcTransitEvents(double fromJd, double period, const CalendarEventObject& object,
                                             VisualAltitude elevation, const CalendarEventTypes& types = kTransitTypes);
// When it stands highest.
double CalcMaxElevationJd(double fromJd, double period, VisualAltitude elevation);

}  // namespace CalendarCalculator
}  // namespace Tovu::Sky::SkyCalculator
