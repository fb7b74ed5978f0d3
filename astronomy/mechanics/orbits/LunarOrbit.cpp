/*
 * Sums short trigonometric series for the Moon's longitude, latitude and parallax, and turns them
 * into kilometres on J2000 axes. Arguments first works out the mean angles of the date with their
 * slow corrections, and Sum then runs each table over them. ComputePosition leans the result from
 * the ecliptic to the equator, passes it through ToJ2000 and scales it by the distance that
 * follows from the parallax.
 */
#include "astronomy/mechanics/orbits/LunarOrbit.h"

#include <cmath>
#include <cstdlib>
#include <numbers>
#include <span>

#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;
using std::cos;
using std::sin;

struct Term {
    int amplitude;  // 1e-6 degree
    // Multiples of the Moon's elongation, the Sun's and the Moon's mean anomaly, the distance from the node.
    signed char D, M, m, F;
};

// Summed with the sine. The second entry, for example, stands for 1.27402 degrees times sin(2D -
// m).
constexpr Term kLongitude[] = {
    {6288750, 0, 0, 1, 0}, {1274020, 2, 0, -1, 0}, {658309, 2, 0, 0, 0},  {213616, 0, 0, 2, 0}, {-185596, 0, 1, 0, 0},
    {-114336, 0, 0, 0, 2}, {58793, 2, 0, -2, 0},   {57212, 2, -1, -1, 0}, {53320, 2, 0, 1, 0},  {45874, 2, -1, 0, 0},
    {41024, 0, -1, 1, 0},  {-34718, 1, 0, 0, 0},   {-30465, 0, 1, 1, 0},  {15326, 2, 0, 0, -2}, {-12528, 0, 0, 1, 2},
    {-10980, 0, 0, -1, 2}, {10674, 4, 0, -1, 0},   {10034, 0, 0, 3, 0},   {8548, 4, 0, -2, 0},  {-7910, 2, 1, -1, 0},
    {-6783, 2, 1, 0, 0},   {5162, -1, 0, 1, 0},    {5000, 1, 1, 0, 0},    {4049, 2, -1, 1, 0},  {3996, 2, 0, 2, 0},
    {3862, 4, 0, 0, 0},    {3665, 2, 0, -3, 0},    {2695, 0, -1, 2, 0},   {2602, -2, 0, 1, -2}, {2396, 2, -1, -2, 0},
    {-2349, 1, 0, 1, 0},   {2249, 2, -2, 0, 0},    {-2125, 0, 1, 2, 0},   {-2079, 0, 2, 0, 0},  {2059, 2, -2, -1, 0},
    {-1773, 2, 0, 1, -2},  {-1595, 2, 0, 0, 2},    {1220, 4, -1, -1, 0},  {-1110, 0, 0, 2, 2},  {892, -3, 0, 1, 0},
    {-811, 2, 1, 1, 0},    {761, 4, -1, -2, 0},    {717, 0, -2, 1, 0},    {704, -2, -2, 1, 0},  {693, 2, 1, -2, 0},
    {598, 2, -1, 0, -2},   {550, 4, 0, 1, 0},      {538, 0, 0, 4, 0},     {521, 4, -1, 0, 0},   {486, -1, 0, 2, 0}};
// Summed with the sine. F has an odd multiple in every entry, so the latitude changes its sign
// when the Moon is mirrored across the plane of the ecliptic.
constexpr Term kLatitude[] = {
    {5128190, 0, 0, 0, 1}, {280606, 0, 0, 1, 1},  {277693, 0, 0, 1, -1}, {173238, 2, 0, 0, -1}, {55413, 2, 0, -1, 1},
    {46272, 2, 0, -1, -1}, {32573, 2, 0, 0, 1},   {17198, 0, 0, 2, 1},   {9267, 2, 0, 1, -1},   {8823, 0, 0, 2, -1},
    {8247, 2, -1, 0, -1},  {4323, 2, 0, -2, -1},  {4200, 2, 0, 1, 1},    {3372, -2, -1, 0, 1},  {2472, 2, -1, -1, 1},
    {2222, 2, -1, 0, 1},   {2072, 2, -1, -1, -1}, {1877, 0, -1, 1, 1},   {1828, 4, 0, -1, -1},  {-1803, 0, 1, 0, 1},
    {-1750, 0, 0, 0, 3},   {1570, 0, -1, 1, -1},  {-1487, 1, 0, 0, 1},   {-1481, 0, 1, 1, 1},   {1417, 0, -1, -1, 1},
    {1350, 0, -1, 0, 1},   {1330, -1, 0, 0, 1},   {1106, 0, 0, 3, 1},    {1020, 4, 0, 0, -1},   {833, 4, 0, -1, 1},
    {781, 0, 0, 1, -3},    {670, 4, 0, -2, 1},    {606, 2, 0, 0, -3},    {597, 2, 0, 2, -1},    {492, 2, -1, 1, -1},
    {450, -2, 0, 2, -1},   {439, 0, 0, 3, -1},    {423, 2, 0, 2, 1},     {422, 2, 0, -3, -1},   {-367, 2, 1, -1, 1},
    {-353, 2, 1, 0, 1},    {331, 4, 0, 0, 1},     {317, 2, -1, 1, 1},    {306, 2, -2, 0, -1},   {-283, 0, 0, 1, 3}};
// Summed with the cosine, and added to the mean parallax in ComputePosition.
constexpr Term kParallax[] = {
    {51818, 0, 0, 1, 0}, {9531, 2, 0, -1, 0}, {7843, 2, 0, 0, 0}, {2824, 0, 0, 2, 0}, {857, 2, 0, 1, 0},
    {533, 2, -1, 0, 0},  {401, 2, -1, -1, 0}, {320, 0, -1, 1, 0}, {-271, 1, 0, 0, 0}, {-264, 0, 1, 1, 0},
    {-198, 0, 0, -1, 2}, {173, 0, 0, 3, 0},   {167, 4, 0, -1, 0}, {-111, 0, 1, 0, 0}, {103, 4, 0, -2, 0},
    {-84, -2, 0, 2, 0},  {-83, 2, 1, 0, 0},   {79, 2, 0, 2, 0},   {72, 4, 0, 0, 0},   {64, 2, -1, 1, 0},
    {-63, 2, 1, -1, 0},  {41, 1, 1, 0, 0},    {35, 0, -1, 2, 0},  {-33, -2, 0, 3, 0}, {-30, 1, 0, 1, 0},
    {-29, -2, 0, 0, 2},  {-26, 0, 1, 2, 0},   {23, 2, -2, 0, 0},  {19, 4, -1, -1, 0}};

// In degrees.
struct Arguments {
    double L, M, m, D, F, node;
    double eccentricity;  // of the Earth's orbit, as a part of that of 1900

    // Takes days from Julian date 2415020.0; t is the same span in centuries. The mean angles must
    // be complete before the corrections below, which read the node and then change the others in
    // place.
    explicit Arguments(double days) {
        const double t = days / 36525;
        // Whole revolutions go before the scaling to degrees, which keeps the angles small: 41
        // days at a period of 27.32158213 are 1.500645 turns, hence about 180.23 degrees. Before
        // the epoch the result is negative, which the sines and cosines accept.
        const auto turns = [days](double period) { return std::fmod(days / period, 1) * 360; };
        L = 270.434164 + turns(27.32158213) - (0.001133 - 1.9e-6 * t) * t * t;
        M = 358.475833 + turns(365.2596407) - (0.00015 + 3.3e-6 * t) * t * t;
        m = 296.104608 + turns(27.55455094) + (0.009192 + 1.44e-5 * t) * t * t;
        D = 350.737486 + turns(29.53058868) - (0.001436 - 1.9e-6 * t) * t * t;
        F = 11.250889 + turns(27.21222039) - (0.003211 + 3e-7 * t) * t * t;
        // The turns are subtracted because the node moves backward along the ecliptic.
        node = 259.183275 - turns(6798.363307) + (0.002078 + 2.2e-5 * t) * t * t;
        eccentricity = 1 - (0.002495 + 7.52e-6 * t) * t;

        const double s1 = sin((51.2 + 20.2 * t) * Deg2Rad);
        // Unlike s1 and s3, this already contains its amplitude in degrees, so it is added below
        // without a factor.
        const double s2 = 0.003964 * sin((346.56 + (132.87 - 0.0091731 * t) * t) * Deg2Rad);
        const double s3 = sin(node * Deg2Rad);
        L += 0.000233 * s1 + s2 + 0.001964 * s3;
        M -= 0.001778 * s1;
        m += 0.000817 * s1 + s2 + 0.002541 * s3;
        D += 0.002011 * s1 + s2 + 0.001964 * s3;
        F += s2 - 0.024691 * s3 - 0.004328 * sin((node + 275.05 - 2.3 * t) * Deg2Rad);
    }
};

// Degrees.
double Sum(std::span<const Term> terms, const Arguments& a, double (*wave)(double)) {
    double sum = 0;
    for (const Term& term : terms) {
        const double angle = (term.D * a.D + term.M * a.M + term.m * a.m + term.F * a.F) * Deg2Rad;
        // Terms with the Sun's anomaly shrink with the eccentricity of the Earth's orbit, once for
        // each multiple whatever its sign. A century after the epoch the factor is 0.997497, so
        // -185596 becomes about -185132; where M is 0 the power is 1.
        sum += term.amplitude * std::pow(a.eccentricity, std::abs(term.M)) * wave(angle);
    }
    return sum * 1e-6;
}

struct Direction {
    double ra;
    double dec;
};

// From the equator and equinox of the date to those of J2000, by the IAU's precession of 1976.
Direction ToJ2000(double jd, Direction from) {
    const double T = (jd - 2451545) / 36525;
    const double t = -T;
    const double linear = (2306.2181 + (1.39656 - 0.000139 * T) * T) * t;
    const double zeta = linear + ((0.30188 - 0.000344 * T) + 0.017998 * t) * t * t;
    const double z = linear + ((1.09468 + 0.000066 * T) + 0.018203 * t) * t * t;
    const double theta =
        (2004.3109 - (0.8533 + 0.000217 * T) * T) * t - ((0.42665 + 0.000217 * T) + 0.041833 * t) * t * t;
    const double second = Deg2Rad / 3600;
    // Three rotations follow one another: by zeta about the old pole, by theta from the old
    // equator to the new, and by z about the new pole. Their order cannot be changed.
    const double a = from.ra + zeta * second;
    const double tilt = theta * second;
    return {
        z * second + std::atan2(cos(from.dec) * sin(a), cos(tilt) * cos(from.dec) * cos(a) - sin(tilt) * sin(from.dec)),
        std::asin(sin(tilt) * cos(from.dec) * cos(a) + cos(tilt) * sin(from.dec))};
}

}  // namespace

Vector3D LunarOrbit::ComputePosition(double jd) {
    const double days = jd - 2415020.0;
    const Arguments a(days);
    const double longitude = (a.L + Sum(kLongitude, a, std::sin)) * Deg2Rad;
    const double node = a.node * Deg2Rad;
    // The factor in brackets follows the node and changes the latitude by about a twentieth of a
    // percent at most.
    const double latitude =
        Sum(kLatitude, a, std::sin) * Deg2Rad *
        (1 - 0.0004664 * cos(node) - 0.0000754 * cos(node + (275.05 - 2.3 * days / 36525) * Deg2Rad));
    const double parallax = (0.950724 + Sum(kParallax, a, std::cos)) * Deg2Rad;

    // The obliquity of 1900, for every date.
    const double obliquity = 23.4516638 * Deg2Rad;
    // A unit vector turned about the x axis, which points to the equinox and is shared by ecliptic
    // and equator. Its length of 1 is what lets asin(z) give the declination.
    const double x = cos(latitude) * cos(longitude);
    const double y = cos(latitude) * sin(longitude) * cos(obliquity) - sin(latitude) * sin(obliquity);
    const double z = cos(latitude) * sin(longitude) * sin(obliquity) + sin(latitude) * cos(obliquity);
    const auto [ra, dec] = ToJ2000(jd, {std::atan2(y, x), std::asin(z)});
    // The parallax is the angle that the Earth's equatorial radius fills as seen from the Moon.
    // The mean value of 0.950724 degrees gives about 384400 km.
    const double R = 6378.14 / sin(parallax);
    return {R * cos(dec) * cos(ra), R * sin(dec), -R * cos(dec) * sin(ra)};
}

}  // namespace Tovu::Astronomy::Planets::Theory
