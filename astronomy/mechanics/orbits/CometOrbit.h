#pragma once

#include "astronomy/mechanics/orbits/Orbit.h"
#include "mathlib/QuaternionD.h"

namespace Tovu::Astronomy::Planets::Theory {

// A comet by its perihelion: ellipse, parabola or hyperbola.
class CometOrbit : public Orbit {
public:
    // Astronomical units, degrees, the Julian date of the perihelion, degrees per day.
    CometOrbit(double pericenterDistance, double eccentricity, double inclination, double ascendingNode,
               double argOfPerihelion, double timeAtPerihelion, double meanMotion);

    MathLib::Vector3D PositionAtTime(double jd) override;
    // Both infinite for a comet that does not return.
    double Period() const override;
    double BoundingRadius() const override;
    bool IsPeriodic() const override { return eccentricity_ < 1; }

private:
    double pericenterDistance_;  // km
    double eccentricity_;
    double timeAtPerihelion_;
    double meanMotion_;  // radians per day
    MathLib::QuaternionD planeRotation_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
