#pragma once

#include "astronomy/mechanics/orbits/Orbit.h"

namespace Tovu::Astronomy::Planets::Theory {

// The four moons that Galileo saw, in the plane of Jupiter's equator. After the long method of Meeus, Astronomical
// Algorithms, chapter 44, which shortens Lieske's theory E5.
class JupiterMoonsOrbit : public CachingOrbit {
public:
    enum Moon { Io, Europa, Ganymede, Callisto };
    explicit JupiterMoonsOrbit(Moon moon) : moon_(moon) {}

    double Period() const override;
    double BoundingRadius() const override;

protected:
    MathLib::Vector3D ComputePosition(double jd) override;

private:
    Moon moon_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
