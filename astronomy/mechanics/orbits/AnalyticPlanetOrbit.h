#pragma once

#include "astronomy/mechanics/orbits/Orbit.h"

namespace Tovu::Astronomy::Planets::Theory {

// A planet to about an arcminute by short formulas: mean elements and the largest perturbations, after Meeus,
// Astronomical Formulae for Calculators. Referred to the ecliptic and equinox of the date.
class AnalyticPlanetOrbit : public CachingOrbit {
public:
    enum Planet { Mercury, Venus, Earth, Mars, Jupiter, Saturn, Uranus, Neptune, Pluto };
    explicit AnalyticPlanetOrbit(Planet planet) : planet_(planet) {}

    double Period() const override;
    double BoundingRadius() const override;

protected:
    MathLib::Vector3D ComputePosition(double jd) override;

private:
    Planet planet_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
