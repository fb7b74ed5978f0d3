#pragma once

#include "astronomy/mechanics/orbits/Orbit.h"

namespace Tovu::Astronomy::Planets::Theory {

// The small moons that share a way around Saturn with a large one: Helene runs ahead of Dione, Telesto ahead of Tethys,
// and Calypso behind it. They stand where the Earth sees them, 69 minutes late. Referred to the ecliptic of J2000.
//
// Frequencies, phases and the first terms are those of the theory HTC2.0 (Oberti and Vienne 2003). The smaller terms
// come from an integration of the same motion: with them a moon is some hundred kilometres from it.
class HTC20Orbit : public CachingOrbit {
public:
    enum Moon { Helene, Telesto, Calypso };
    explicit HTC20Orbit(Moon moon) : moon_(moon) {}

    double Period() const override;
    double BoundingRadius() const override { return 425760; }

protected:
    MathLib::Vector3D ComputePosition(double jd) override;

private:
    Moon moon_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
