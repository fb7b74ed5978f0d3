#pragma once

#include "astronomy/mechanics/orbits/Orbit.h"

namespace Tovu::Astronomy::Planets::Theory {

// Neptune's large moon on a circle whose node wanders. Referred to the equator of J2000. Judged by the side that it
// turns to Neptune, it is 2 degrees off in 1900 and 4 in 2100.
class TritonOrbit : public CachingOrbit {
public:
    double Period() const override { return 5.877; }
    double BoundingRadius() const override { return 425760; }

protected:
    MathLib::Vector3D ComputePosition(double jd) override;
};

}  // namespace Tovu::Astronomy::Planets::Theory
