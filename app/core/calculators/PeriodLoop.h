#pragma once

#include <vector>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "engine/math/Rounding.h"
#include "sky/model/search/SkyParams.h"

// A calculation for one day, repeated over a period.
namespace Tovu::Quenvar::PositionDataCalculatorUtils {

// When the clocks show the same time again. Where they are changed, a day has 23 or 25 hours.
inline double NextDay(const Sky::SkyParams& day) {
    // Some clocks skip midnight: that day begins at 1:00, the next one at 0:00 again.
    const double sinceMidnight = day.Jd - TimeUtils::StartOfDay(day.Jd, day.TimeZone);
    if (sinceMidnight < 1.0 / 24) return TimeUtils::StartOfNextDay(day.Jd, day.TimeZone) + sinceMidnight;
    return TimeUtils::AddDays(day.Jd, 1, day.TimeZone);
}

// Each day begins a second after the one before has ended.
template <class Calculate>
auto CalculationPeriodLoop(const Sky::SkyParams& param, double period, Calculate calculate) {
    std::vector<decltype(calculate(param))> results;
    Sky::SkyParams day = param;
    for (int i = 0; i < period; ++i) {
        results.push_back(calculate(day));
        day.Jd = NextDay(day) + Sky::SkyParams::Second;
    }
    return results;
}

// Where `covered(result)` says up to which date the result of a day holds; 0 stands for a whole day.
template <class Calculate, class Covered>
auto CalculationPeriodLoop(const Sky::SkyParams& param, double period, Calculate calculate, Covered covered) {
    std::vector<decltype(calculate(param))> results;
    Sky::SkyParams day = param;
    const double end = param.Jd + period;
    while (day.Jd <= end) {
        const double until = covered(results.emplace_back(calculate(day)));
        if (until > end) break;
        day.Jd = (until > day.Jd ? until : day.Jd + 1) + Sky::SkyParams::Second;
    }
    return results;
}

// Each day at the same time; a part of a day counts when it is more than half.
template <class Calculate>
auto CalculationDaysPeriodLoop(const Sky::SkyParams& param, double period, Calculate calculate) {
    std::vector<decltype(calculate(param))> results;
    Sky::SkyParams day = param;
    const int days = Engine::Truncate<int>(Engine::RoundHalfToEven(period));
    for (int i = 0; i < days; ++i) {
        results.push_back(calculate(day));
        day.Jd = NextDay(day);
    }
    return results;
}

}  // namespace Tovu::Quenvar::PositionDataCalculatorUtils
