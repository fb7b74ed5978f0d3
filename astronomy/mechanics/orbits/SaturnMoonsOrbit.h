#pragma once

#include "astronomy/mechanics/orbits/Orbit.h"

namespace Tovu::Astronomy::Planets::Theory {

// The large moons of Saturn and Phoebe, in the plane of Saturn's equator. After Meeus, Astronomical Algorithms,
// chapter 46; Phoebe moves on a slowly turning ellipse, whose size and pace fit Saturn's mass.
class SaturnMoonsOrbit : public CachingOrbit {
public:
    enum Moon { Mimas, Enceladus, Tethys, Dione, Rhea, Titan, Hyperion, Iapetus, Phoebe };
    explicit SaturnMoonsOrbit(Moon moon) : moon_(moon) {}

    double Period() const override;
    double BoundingRadius() const override;

protected:
    MathLib::Vector3D ComputePosition(double jd) override;

private:
    Moon moon_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
