#pragma once

#include "astronomy/mechanics/orbits/Orbit.h"

namespace Tovu::Astronomy::Planets::Theory {

// The Moon by a short series, after Meeus, Astronomical Formulae for Calculators. Referred to the equator and equinox
// of J2000. It leans the ecliptic as in 1900: about ten arcseconds off then, it is ninety off in 2100.
class LunarOrbit : public CachingOrbit {
public:
    double Period() const override { return 27.321661; }
    double BoundingRadius() const override { return 486604.8; }

protected:
    MathLib::Vector3D ComputePosition(double jd) override;
};

}  // namespace Tovu::Astronomy::Planets::Theory
