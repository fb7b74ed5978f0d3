#pragma once

#include <vector>

#include "engine/math/Rounding.h"
#include "sky/model/SkyParams.h"

// A calculation for one day, repeated over a period.
namespace Tovu::Quenvar::PositionDataCalculatorUtils {

// `covered(result, jd)` says up to which date the result of a day holds; without one it is a whole day. The next begins
// a second later.
template <class Calculate, class Covered>
auto CalculationPeriodLoop(const Sky::SkyParams& param, double period, Calculate calculate, Covered covered) {
    std::vector<decltype(calculate(param))> results;
    Sky::SkyParams day = param;
    const double end = param.Jd + period;
    while (day.Jd <= end) {
        const double until = covered(results.emplace_back(calculate(day)), day.Jd);
        if (until > end) break;
        day.Jd = (until > day.Jd ? until : day.Jd + 1) + Sky::SkyParams::Second;
    }
    return results;
}

template <class Calculate>
auto CalculationPeriodLoop(const Sky::SkyParams& param, double period, Calculate calculate) {
    return CalculationPeriodLoop(param, period, calculate, [](const auto&, double jd) { return jd + 1; });
}

// Each day at the same time; a part of a day counts when it is more than half.
template <class Calculate>
auto CalculationDaysPeriodLoop(const Sky::SkyParams& param, double period, Calculate calculate) {
    std::vector<decltype(calculate(param))> results;
    const int days = Engine::Truncate<int>(Engine::RoundHalfToEven(period));
    for (int i = 0; i < days; ++i) results.push_back(calculate({param.Jd + i, param}));
    return results;
}

}  // namespace Tovu::Quenvar::PositionDataCalculatorUtils
