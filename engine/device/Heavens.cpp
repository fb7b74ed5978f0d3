/*
 * Works out where the Sun and the Moon stand in an observer's sky. The constructor turns the
 * Julian date into days and centuries, sums a few periodic terms to ecliptic longitudes and
 * latitudes, and gives them to Direction, which turns them to the equator, then to the horizon,
 * and corrects the altitude. Angles stay in degrees up to Sin and Cos; siderealTime alone is
 * stored in radians.
 */
#include "engine/device/Heavens.h"

#include <cmath>
#include <numbers>

#include "engine/device/LocationSensor.h"

namespace Engine {
namespace {

constexpr double kDegree = std::numbers::pi / 180;

double Sin(double degrees) {
    return std::sin(degrees * kDegree);
}
double Cos(double degrees) {
    return std::cos(degrees * kDegree);
}

// By ecliptic longitude and latitude. The parallax, for an observer who does not stand in the middle of the Earth,
// lowers what is near; the air lifts all.
Vector3 Direction(double longitude, double latitude, double tilt, double parallax, double sidereal,
                  double observerLatitude) {
    const double x = Cos(latitude) * Cos(longitude);
    const double y = Cos(latitude) * Sin(longitude) * Cos(tilt) - Sin(latitude) * Sin(tilt);
    const double z = Cos(latitude) * Sin(longitude) * Sin(tilt) + Sin(latitude) * Cos(tilt);
    const double south = x * Cos(sidereal) + y * Sin(sidereal);  // on the equator
    const double east = y * Cos(sidereal) - x * Sin(sidereal);
    // The observer's latitude tips the equator's axes to the horizon: at latitude 90, up is z
    // alone.
    const double north = z * Cos(observerLatitude) - south * Sin(observerLatitude);
    const double up = z * Sin(observerLatitude) + south * Cos(observerLatitude);

    double altitude = std::asin(up) / kDegree;
    // Parallax is strongest at the horizon and vanishes overhead: with 0.95, a body at altitude 0
    // drops by 0.95 degrees, one at 90 by nothing.
    altitude -= parallax * Cos(altitude);
    // Altitude 0 is lifted by about 0.48 degrees. The limit of -1 keeps the formula away from its
    // division by zero at -5.11.
    if (altitude > -1) altitude += 0.017 / std::tan((altitude + 10.3 / (altitude + 5.11)) * kDegree);
    // Clockwise from north: east 1 and north 0 give 90.
    const double azimuth = std::atan2(east, north) / kDegree;
    return {static_cast<float>(Cos(altitude) * Sin(azimuth)), static_cast<float>(Cos(altitude) * Cos(azimuth)),
            static_cast<float>(Sin(altitude))};
}

}  // namespace

Heavens::Heavens(const LocationFix& place, double julianDate) {
    const double days = julianDate - 2451545;
    const double t = days / 36525;  // centuries
    const double tilt = 23.439 - 0.013 * t;
    const double sidereal = 280.46062 + 360.98564737 * days + place.longitude;
    // Reduced while still a double: after thousands of days the angle runs to millions of degrees,
    // too many for a float to keep its fractions. The result lies between -pi and pi.
    siderealTime = static_cast<float>(std::remainder(sidereal, 360) * kDegree);

    const double anomaly = 357.528 + 0.9856003 * days;
    const double sunLongitude = 280.460 + 0.9856474 * days + 1.915 * Sin(anomaly) + 0.020 * Sin(2 * anomaly);
    sun = Direction(sunLongitude, 0, tilt, 0.0024, sidereal, place.latitude);

    const double moonAnomaly = 135.0 + 477198.87 * t;
    const double evection = 259.3 - 413335.36 * t;
    const double variation = 235.7 + 890534.22 * t;
    const double moonLongitude = 218.32 + 481267.881 * t + 6.29 * Sin(moonAnomaly) - 1.27 * Sin(evection) +
                                 0.66 * Sin(variation) + 0.21 * Sin(269.9 + 954397.74 * t) -
                                 0.19 * Sin(357.5 + 35999.05 * t) - 0.11 * Sin(186.5 + 966404.03 * t);
    const double moonLatitude = 5.13 * Sin(93.3 + 483202.02 * t) + 0.28 * Sin(228.2 + 960400.89 * t) -
                                0.28 * Sin(318.3 + 6003.15 * t) - 0.17 * Sin(217.6 - 407332.21 * t);
    const double parallax = 0.9508 + 0.0518 * Cos(moonAnomaly) + 0.0095 * Cos(evection) + 0.0078 * Cos(variation);
    moon = Direction(moonLongitude, moonLatitude, tilt, parallax, sidereal, place.latitude);
}

}  // namespace Engine
