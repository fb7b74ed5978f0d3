/*
 * Places the Moon by interpolating between hourly results of the series, then turns the place to
 * J2000. ComputePosition decides whether a date continues the current run, and PlaceAt fills a
 * small cache of hours. Hours count from start_, so moving it makes the cached nodes worthless.
 */
#include "astronomy/mechanics/orbits/LunarElp82Orbit.h"

#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"

namespace Tovu::Astronomy::Planets::Theory {

using MathLib::Vector3D;

namespace {

constexpr double kDaysPerCentury = 36525;

// From the ecliptic and equinox of the date to those of J2000, by Laskar's precession as the theory defines it.
Vector3D ToJ2000(const Vector3D& v, double t) {
    const double p =
        t * (1.0180391e-5 + t * (4.7020439e-7 + t * (-5.417367e-10 + t * (-2.507948e-12 + t * 4.63486e-15))));
    const double q =
        t * (-1.13469002e-4 + t * (1.2372674e-7 + t * (1.265417e-9 + t * (-1.371808e-12 - t * 3.20334e-15))));
    const double k = 2 * std::sqrt(std::fmax(0, 1 - p * p - q * q));
    return {v.x * (1 - 2 * p * p) + v.y * (2 * p * q) + v.z * (p * k),
            v.x * (2 * p * q) + v.y * (1 - 2 * q * q) - v.z * (q * k),
            v.z * (1 - 2 * p * p - 2 * q * q) + v.y * (q * k) - v.x * (p * k)};
}

}  // namespace

const LunarPlace& LunarElp82Orbit::PlaceAt(double hour) {
    // The low two bits choose the slot, so neighbouring hours never share one: 3 goes to slot 3, 4
    // to slot 0. An empty node holds NaN, which equals no hour.
    Node& node = nodes_[static_cast<long long>(hour) & 3];
    if (node.hour != hour) node = {hour, series_((start_ + hour / 24 - AstroConstants::J2000) / kDaysPerCentury)};
    return node.place;
}

Vector3D LunarElp82Orbit::ComputePosition(double jd) {
    double hour = (jd - start_) * 24;
    // The first call meets an infinite lastHour_, fails this test and starts a run. Hour 0 has no
    // fraction, so the series answers alone.
    if (!(std::abs(hour - lastHour_) <= 2)) {
        start_ = jd;
        nodes_ = {};
        hour = 0;
    }
    lastHour_ = hour;

    const double before = std::floor(hour), part = hour - before;
    LunarPlace place = PlaceAt(before);
    if (part > 0) {
        const LunarPlace& after = PlaceAt(before + 1);
        // Longitudes are blended as plain numbers, so both must lie on the same turn.
        place = {std::lerp(place.longitude, after.longitude, part), std::lerp(place.latitude, after.latitude, part),
                 std::lerp(place.distance, after.distance, part)};
    }
    const double level = place.distance * std::cos(place.latitude);
    const Vector3D v = ToJ2000({level * std::cos(place.longitude), level * std::sin(place.longitude),
                                place.distance * std::sin(place.latitude)},
                               (jd - AstroConstants::J2000) / kDaysPerCentury);
    return {v.x, v.z, -v.y};
}

}  // namespace Tovu::Astronomy::Planets::Theory
