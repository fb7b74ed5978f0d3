#pragma once

#include "sky/Sky.h"
#include "sky/model/frames/MoonPhase.h"

namespace Tovu::Sky {

// Where the Sun and the Moon stand along the ecliptic of the date, as seen from the middle of the Earth: by that,
// almanacs count the seasons and the phases of the Moon. From the full theories, good to some seconds. Degrees, and
// Julian dates in UTC.
namespace EclipticCalculator {

// 0 at the equinox of March, 90 at the solstice of June.
double SunLongitude(const SolarObject& earth, double jd);
// How far the Moon is ahead of the Sun: 0 when new, 180 when full.
double MoonElongation(const SolarObject& earth, const SolarObject& moon, double jd);
// When it is so far ahead, nearest to a date.
double NearestElongation(const SolarObject& earth, const SolarObject& moon, double degrees, double jd);
// The last new moon up to a date.
double NewMoonBefore(const SolarObject& earth, const SolarObject& moon, double jd);
// Of a day that ends at `nextJd`: new, full and the quarters are the names of the day on which they come.
MoonPhase Phase(const SolarObject& earth, const SolarObject& moon, double jd, double nextJd);

}  // namespace EclipticCalculator
}  // namespace Tovu::Sky
