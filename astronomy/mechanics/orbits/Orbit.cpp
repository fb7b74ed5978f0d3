/*
 * Estimates velocity from the way of one minute, and keeps CachingOrbit's last position and last
 * velocity under their dates.
 */
#include "astronomy/mechanics/orbits/Orbit.h"

namespace Tovu::Astronomy::Planets::Theory {

using MathLib::Vector3D;

namespace {
constexpr double kMinutesPerDay = 1440;
}

Vector3D Orbit::VelocityAtTime(double jd) {
    const Vector3D now = PositionAtTime(jd);
    return (PositionAtTime(jd + 1 / kMinutesPerDay) - now) * kMinutesPerDay;
}

Vector3D CachingOrbit::PositionAtTime(double jd) {
    if (position_.jd != jd) position_ = {jd, ComputePosition(jd)};
    return position_.value;
}

Vector3D CachingOrbit::VelocityAtTime(double jd) {
    if (velocity_.jd != jd) {
        const Vector3D now = PositionAtTime(jd);
        // Asks ComputePosition directly for the later minute, so that the position kept for jd is
        // not overwritten.
        velocity_ = {jd, (ComputePosition(jd + 1 / kMinutesPerDay) - now) * kMinutesPerDay};
    }
    return velocity_.value;
}

}  // namespace Tovu::Astronomy::Planets::Theory
