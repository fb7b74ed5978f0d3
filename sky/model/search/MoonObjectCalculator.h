#pragma once

#include "sky/Sky.h"

namespace Tovu::Sky {

// The Moon's age from a short theory of its own, good to a quarter of an hour or so, that needs neither place nor
// caches: Duffett-Smith, Practical Astronomy with Your Calculator. Dates are Julian dates in UTC.
namespace MoonObjectCalculator {

constexpr double SynodicMonth = 29.53058868;  // days

// How far the Moon is ahead of the Sun, in degrees: 0 when new, 180 when full, not reduced to one turn.
double AgeDegrees(double jd);
// Days since the new moon.
double Age(double jd);
// How the Moon's axis leans against the observer's vertical, radians.
double Angle(const SolarObject& moon, double jd, const INavigator& navigator);
// The eccentric anomaly, radians.
double Kepler(double meanAnomaly, double eccentricity);

}  // namespace MoonObjectCalculator
}  // namespace Tovu::Sky
