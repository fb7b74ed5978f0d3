#pragma once

#include <optional>

#include "sky/Sky.h"
#include "sky/model/frames/Appearance.h"
#include "sky/model/search/SkyParams.h"
#include "sky/model/search/SunlightPhase.h"

namespace Tovu::Sky {

// What the Sun does on one local day at one place. The parameters hold the day's start, and the navigator stands at
// their place.
//
//   const SkyParams day(TimeUtils::StartOfDay(jd, zone), location, zone);
//   const MorningEveningPeriodData golden = SunObjectCalculator::GoldenHour(sun, day, navigator);
//   if (golden.EveningStart.Jd != 0) golden.EveningStart.Azimuth;
namespace SunObjectCalculator {

// A golden or blue hour that lasts from the morning into the evening stands in the morning's place.
MorningEveningPeriodData BlueHour(const SunSolarObject& sun, const SkyParams& day, const INavigator& navigator);
MorningEveningPeriodData GoldenHour(const SunSolarObject& sun, const SkyParams& day, const INavigator& navigator);
MorningEveningPeriodData CivilTwilight(const SunSolarObject& sun, const SkyParams& day, const INavigator& navigator);
MorningEveningPeriodData NauticalTwilight(const SunSolarObject& sun, const SkyParams& day, const INavigator& navigator);
MorningEveningPeriodData AstronomicalTwilight(const SunSolarObject& sun, const SkyParams& day,
                                              const INavigator& navigator);
// The times alone.
MorningEveningPeriodTime CivilTwilightTimePeriod(const SunSolarObject& sun, const SkyParams& day,
                                                 const INavigator& navigator);
MorningEveningPeriodTime NauticalTwilightTimePeriod(const SunSolarObject& sun, const SkyParams& day,
                                                    const INavigator& navigator);
MorningEveningPeriodTime AstronomicalTwilightTimePeriod(const SunSolarObject& sun, const SkyParams& day,
                                                        const INavigator& navigator);

// Around the day's highest point, which always comes; the set may fall into the next date.
RiseSetData RiseSet(const SunSolarObject& sun, const SkyParams& day, const INavigator& navigator);

// The part of the astronomical night without the Moon, for the night of a moment; none when the Moon rose before.
std::optional<TimePeriodInterval> TotalDarknessTimePeriod(const SunSolarObject& sun, const SolarObject& moon,
                                                          const SkyParams& now, const INavigator& navigator);
std::optional<DataPeriodInterval> TotalDarkness(const SunSolarObject& sun, const SolarObject& moon,
                                                const SkyParams& now, const INavigator& navigator);

}  // namespace SunObjectCalculator
}  // namespace Tovu::Sky
