#pragma once

#include <optional>

#include "common/foundation/basics/Range.h"
#include "sky/events/calendar/Calculator.h"

// Which part of a day, and which night, somebody who asks about today means. A day begins at a local midnight, a Julian
// date in UTC.
namespace Tovu::Sky::SkyCalculator::TodayPeriods {

// Around the sunrise of the day; 0 for what doesn't come.
struct SunTimestamps {
    double setBefore = 0;
    double rise = 0;
    double set = 0;
    double riseAfter = 0;
};
SunTimestamps GetSunTimestamps(Calculator& calculator, double localNightJd);

// The daylight that is left or comes, and the night that is under way or comes next.
struct Interest {
    std::optional<DoubleRange> day;
    std::optional<DoubleRange> night;
};
Interest SkyTodayPeriodOfInterest(Calculator& calculator, double localNightJd);

// Touching periods have a moment in common.
std::optional<DoubleRange> CalcIntersection(const DoubleRange& a, const DoubleRange& b);

}  // namespace Tovu::Sky::SkyCalculator::TodayPeriods
