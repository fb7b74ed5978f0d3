#pragma once

#include "astronomy/mechanics/orbits/Orbit.h"

namespace Tovu::Astronomy::Planets::Theory {

// The moons of Mars on ellipses that turn with the years, in the plane of its equator: by the mean elements of 1950
// that the Jet Propulsion Laboratory publishes. Judged by the side that each turns to Mars, Phobos is up to 9 degrees
// off until 2060, Deimos 3.
class MarsMoonsOrbit : public CachingOrbit {
public:
    enum Moon { Phobos, Deimos };
    explicit MarsMoonsOrbit(Moon moon) : moon_(moon) {}

    double Period() const override;
    double BoundingRadius() const override;

protected:
    MathLib::Vector3D ComputePosition(double jd) override;

private:
    Moon moon_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
