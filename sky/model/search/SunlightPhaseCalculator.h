#pragma once

#include <vector>

#include "sky/model/bodies/PlanetSolarObject.h"
#include "sky/model/search/SunlightPhase.h"

namespace Tovu::Sky {

// When the light of a day changes: the Sun passes -18, -12, -6, -4, 0 and 6 degrees, and back.
//
//   const double midnight = TimeUtils::StartOfDay(jd, zone);
//   const auto day = SunlightPhaseCalculator::AllSunlightPhasesTimeCalc(sun, midnight, navigator);
//   if (const auto& evening = day[SunlightPhase::GoldenHourEvening]) evening->StartDate;
//
// A day begins at the given date. Its light is that around the Sun's transit: an evening may end after midnight, and a
// morning that is in progress when the day begins has begun before. Where the clocks are far behind the Sun, a phase of
// the morning may even be over by then: it counts among all phases, so that none is lost between two days, but is not
// found alone.
namespace SunlightPhaseCalculator {

SunlightPhasesInfo AllSunlightPhasesTimeCalc(const SunSolarObject& sun, double jd, const INavigator& navigator);
// One entry a day; a part of a day counts when it is more than half.
std::vector<SunlightPhasesInfo> AllSunlightPhasesTimeCalc(const SunSolarObject& sun, double jd, double period,
                                                          const INavigator& navigator);
SunlightPhaseTime GetTodaySunlightPhasesInfo(const SunSolarObject& sun, double jd, const INavigator& navigator,
                                             SunlightPhase phase);

// When the Sun passes the meridian on that day.
double Transit(const SunSolarObject& sun, double jd, const INavigator& navigator);
// How far the Sun is above the bound of a phase, degrees: with its upper edge at the horizon, with its centre
// elsewhere.
double SunlightPhaseAltitude(const SunSolarObject& sun, double jd, const INavigator& navigator, double phaseBound);

}  // namespace SunlightPhaseCalculator
}  // namespace Tovu::Sky
