#pragma once

#include "astronomy/mechanics/orbits/Orbit.h"

namespace Tovu::Astronomy::Planets::Theory {

// The five large moons of Uranus, in the plane of its equator. After the theory GUST86 of Laskar and Jacobson (1987),
// with its largest terms.
class UranusMoonsOrbit : public CachingOrbit {
public:
    enum Moon { Miranda, Ariel, Umbriel, Titania, Oberon };
    explicit UranusMoonsOrbit(Moon moon) : moon_(moon) {}

    double Period() const override;
    double BoundingRadius() const override;

protected:
    MathLib::Vector3D ComputePosition(double jd) override;

private:
    Moon moon_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
