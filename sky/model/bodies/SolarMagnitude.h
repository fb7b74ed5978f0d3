#pragma once

#include <optional>

#include "sky/Sky.h"

namespace Tovu::Sky {

// How bright the Sun, the Moon and the planets look: visual magnitudes for an observer at a Julian date in UTC.
namespace SolarMagnitude {

// None for the Earth and for other moons.
std::optional<double> PlanetApparentMagnitude(const PlanetSolarObject& body, const SkyObject& sun, double jd,
                                              const INavigator& navigator);

double SunApparentMagnitude(const PlanetSolarObject& body, double jd, const INavigator& navigator);
// Faint in the Earth's shadow.
double MoonApparentMagnitude(const PlanetSolarObject& body, const SkyObject& sun, double jd,
                             const INavigator& navigator);

// Two sets for the planets: the Explanatory Supplement of 2013, and Müller's of 1893.
std::optional<double> ExplanatorySupplement2013ApparentMagnitude(const PlanetSolarObject& body, const SkyObject& sun,
                                                                 double jd, const INavigator& navigator);
std::optional<double> Mueller1893ApparentMagnitude(const PlanetSolarObject& body, const SkyObject& sun, double jd,
                                                   const INavigator& navigator);

}  // namespace SolarMagnitude
}  // namespace Tovu::Sky
