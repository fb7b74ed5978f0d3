/*
 * Turns a year and a day count into a Julian date, and a Julian date into sidereal angles; Lmst
 * adds a longitude in radians to what Gmst gives.
 */
#include "astronomy/satellites/elements/SatelliteDate.h"

#include <cmath>
#include <numbers>
#include <stdexcept>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

using MathLib::MathEx::TwoPi;

double JulianDate(int year, double dayOfYear) {
    if (year < 1900 || year > 2100) throw std::out_of_range("year");
    if (!(dayOfYear >= 1 && dayOfYear < 367)) throw std::out_of_range("day of the year");
    const int before = year - 1;
    // The whole divisions count the leap days before this year. For 2000 and day 1.0 it is
    // 1721424.5 + 729635 + 499 - 19 + 4 + 1 = 2451544.5.
    return 1721424.5 + 365 * before + before / 4 - before / 100 + before / 400 + dayOfYear;
}

double Gmst(double jd) {
    constexpr double siderealDay = 86636.555366976;  // the seconds by which it grows in a day
    // Julian days begin at noon, hence the half day.
    const double sinceMidnight = std::fmod(jd + 0.5, 1);
    const double t = (jd - AstroConstants::J2000 - sinceMidnight) / 36525;
    const double seconds =
        24110.54841 + t * (8640184.812866 + t * (0.093104 - 6.2e-6 * t)) + siderealDay * sinceMidnight;
    return MathLib::MathEx::Remainder(seconds, 86400.0) / 86400 * TwoPi;
}

double Lmst(double jd, double longitude) {
    return MathLib::MathEx::Remainder(Gmst(jd) + longitude, TwoPi);
}

}  // namespace Tovu::Astronomy::Satellites
