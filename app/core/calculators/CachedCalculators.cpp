/*
 * Puts caches in front of the day calculations of the Sun and the Milky Way. A single-day method
 * asks its cache and falls back on the base class, and the Sun's period methods walk the days
 * through the same caches, so a period and a single day share results.
 */
#include "app/core/calculators/CachedCalculators.h"

#include "app/core/calculators/PeriodLoop.h"
#include "astronomy/mechanics/time/TimeUtils.h"

namespace Tovu::Quenvar {

using PositionDataCalculatorUtils::CalculationDaysPeriodLoop;

RiseSetData CachedSunDataCalculator::RiseSet(const SkyParams& day) const {
    // The base class is named outright: a plain RiseSet(day) would be the virtual call and come
    // straight back here.
    return riseSets_.GetOrCalc(day, [&] { return BasicSunDataCalculator::RiseSet(day); });
}

std::vector<RiseSetData> CachedSunDataCalculator::RiseSet(const SkyParams& param, double period) const {
    // This loop keeps the clock time from day to day, without the extra second of
    // CalculationPeriodLoop, so a day within a period asks the cache with the same date as that
    // day alone.
    return CalculationDaysPeriodLoop(param, period, [this](const SkyParams& day) { return RiseSet(day); });
}

MorningEveningPeriodData CachedSunDataCalculator::LightPhase(Light light, const SkyParams& day) const {
    // The value of light is the index, so it must stay below 5, the size of the array.
    return lightPhases_[static_cast<std::size_t>(light)].GetOrCalc(
        day, [&] { return BasicSunDataCalculator::LightPhase(light, day); });
}

std::vector<MorningEveningPeriodData> CachedSunDataCalculator::LightPhase(Light light, const SkyParams& param,
                                                                          double period) const {
    return CalculationDaysPeriodLoop(param, period, [&](const SkyParams& day) { return LightPhase(light, day); });
}

std::vector<EventData> CachedSunDataCalculator::ShortEventsData(const SkyParams& param, double period) const {
    const auto calculate = [this](const SkyParams& day) {
        return shortEvents_.GetOrCalc(day, [&] { return BasicSunDataCalculator::ShortEventsData(day, 1); });
    };
    std::vector<EventData> events;
    for (const auto& day : CalculationDaysPeriodLoop(param, period, calculate)) {
        events.insert(events.end(), day.begin(), day.end());
    }
    return events;
}

RiseSetData CachedMilkyWayDataCalculator::Visibility(const SkyParams& param) const {
    // The date is taken back to the start of its local day, so 9:00 and 21:00 lead to the same
    // parts. The base method then calls the virtual VisibilityParts, which is the cached one
    // below.
    return BasicMilkyWayDataCalculator::Visibility({TimeUtils::StartOfDay(param.Jd, param.TimeZone), param});
}

std::vector<BasicMilkyWayDataCalculator::VisibilityPart> CachedMilkyWayDataCalculator::VisibilityParts(
    const SkyParams& day) const {
    return parts_.GetOrCalc(day, [&] { return BasicMilkyWayDataCalculator::VisibilityParts(day); });
}

}  // namespace Tovu::Quenvar
