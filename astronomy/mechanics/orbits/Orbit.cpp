#include "astronomy/mechanics/orbits/Orbit.h"

namespace Tovu::Astronomy::Planets::Theory {

using MathLib::Vector3D;

namespace {
constexpr double MinutesPerDay = 1440;
}

Vector3D Orbit::velocityAtTime(double jd) {
    const Vector3D now = positionAtTime(jd);
    return (positionAtTime(jd + 1 / MinutesPerDay) - now) * MinutesPerDay;
}

Vector3D CachingOrbit::positionAtTime(double jd) {
    if (position_.jd != jd) position_ = {jd, computePosition(jd)};
    return position_.value;
}

Vector3D CachingOrbit::velocityAtTime(double jd) {
    if (velocity_.jd != jd) {
        const Vector3D now = positionAtTime(jd);
        velocity_ = {jd, (computePosition(jd + 1 / MinutesPerDay) - now) * MinutesPerDay};
    }
    return velocity_.value;
}

}  // namespace Tovu::Astronomy::Planets::Theory
