/*
 * Works out where the Sun stands at a date and answers from that what is lit. PositionEci gives a
 * vector from the Earth's centre in kilometres, and the other functions start from it: Subpoint
 * turns it into a place on the ground, and the two InSunlight compare it with a satellite or a
 * site. Nothing is kept between calls, so each call computes the series anew.
 */
#include "astronomy/satellites/tracks/Sun.h"

#include <cmath>

#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites::Solar {

using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;

// A cubic that keeps within a second of what was measured from 1970 to 2010. In 2024 it is almost 4 seconds off, in
// which the Sun moves by 0.15 arcseconds.
double DeltaT(double year) {
    // u is 0 in the middle of 1998, which gives 62.224 seconds.
    const double u = (year - 1998.5) / 11.113;
    return 62.224 + u * (5.1914 + u * (-0.80117 + u * 0.24137));
}

EciTime PositionEci(double jd) {
    const double days = jd - 2415020;
    // Centuries since 1900 in dynamical time, hence the added DeltaT. For jd 2451545, days is
    // 36525, the year 2000 and t just over 1.
    const double t = (days + DeltaT(1900 + days / 365.25) / 86400) / 36525;
    const auto sine = [](double degrees) { return std::sin(degrees * Deg2Rad); };
    const double anomaly = 358.47583 + t * (35999.04975 + t * (-1.5e-4 - 3.3e-6 * t));
    const double center = (1.91946 + t * (-0.004789 - 1.4e-5 * t)) * sine(anomaly) +
                          (0.020094 - 1e-4 * t) * sine(2 * anomaly) + 2.93e-4 * sine(3 * anomaly);
    const double node = 259.18 - 1934.142 * t;  // of the Moon's orbit
    const double longitude =
        (279.69668 + t * (36000.76892 + 3.025e-4 * t) + center - 0.00569 + 0.00479 * sine(node)) * Deg2Rad;
    const double obliquity =
        (23.452294 + t * (-0.0130125 + t * (-1.64e-6 + 5.03e-7 * t)) + 0.00256 * std::cos(node * Deg2Rad)) * Deg2Rad;
    const double e = 0.01675104 + t * (-4.18e-5 - 1.26e-7 * t);
    const double distance = 1.0000002 * (1 - e * e) / (1 + e * std::cos((anomaly + center) * Deg2Rad)) * 149597870;
    // No velocity is worked out, and the date handed back is the UTC one that came in.
    return {Vector3D{std::cos(longitude), std::sin(longitude) * std::cos(obliquity),
                     std::sin(longitude) * std::sin(obliquity)} *
                distance,
            {},
            jd};
}

Geo Subpoint(double jd, const WgsModel& model) {
    Geo geo = ToGeo(PositionEci(jd), model);
    geo.altitude = 0;
    return geo;
}

// Seen from the satellite, the Earth is a disc around the direction to its centre. At two Earth
// radii earthSize is 30 degrees and sunSize about 0.27, so light begins at some 29.73 degrees
// between the centres.
bool InSunlight(const EciTime& satellite, const WgsModel& model) {
    constexpr double solarRadius = 6.96e5;
    const Vector3D sun = PositionEci(satellite.jd).position;
    const double earthSize = std::asin(model.xkmper / satellite.position.Magnitude());
    const double sunSize = std::asin(solarRadius / Vector3D::Distance(sun, satellite.position));
    return Vector3D::Angle(-satellite.position, sun) > earthSize - sunSize;
}

bool InSunlight(const Site& site, double jd, double degTwilight) {
    return site.GetLookAngleElevation(PositionEci(jd).position, jd) * Rad2Deg > degTwilight;
}

}  // namespace Tovu::Astronomy::Satellites::Solar
