#pragma once

#include "mathlib/QuaternionD.h"
#include "mathlib/Vector3D.h"

namespace Tovu::Sky {

// Where an observer stands and how he is turned, at any moment (a Julian date in UTC). Lengths are Earth radii; the
// axes are those of the ecliptic of J2000, with y to its north pole.
class INavigator {
public:
    virtual ~INavigator() = default;

    // Of the observer, from the centre of his planet.
    virtual MathLib::Vector3D Position(double jd) const = 0;
    // Of that centre, from the Sun.
    virtual MathLib::Vector3D Center(double jd) const = 0;
    // To local north and to the zenith.
    virtual MathLib::Vector3D Forward(double jd) const = 0;
    virtual MathLib::Vector3D Up(double jd) const = 0;
    // From local axes: z to the north, y to the zenith, x to the east.
    virtual MathLib::QuaternionD LookRotation(double jd) const = 0;
    // From the planet's own axes: y to its north pole, x to longitude 0, z to 90 degrees east.
    virtual MathLib::QuaternionD PlanetLocalRotation(double jd) const = 0;
    // Whether bodies stand where they were when their light left them.
    virtual bool SimulatesLightSpeed() const { return false; }
};

}  // namespace Tovu::Sky
