#pragma once

#include <limits>

#include "mathlib/Vector3D.h"

namespace Tovu::Astronomy::Planets::Theory {

// A theory of motion: where a body stands relative to the one that it circles.
//
// Dates are Julian dates in TDB, positions kilometres, velocities kilometres per day. Axes are orbit axes: with X
// toward the equinox and Z toward the north pole of the theory's reference plane, a position is (X, Z, -Y).
//
// Theories may remember their last answer, so each object serves one thread.
class Orbit {
public:
    virtual ~Orbit() = default;

    virtual MathLib::Vector3D PositionAtTime(double jd) = 0;
    // The way of the next minute, unless a theory knows better.
    virtual MathLib::Vector3D VelocityAtTime(double jd);
    // Days; 0 for a body that does not circle.
    virtual double Period() const = 0;
    // Of a sphere about the other body that holds the whole orbit.
    virtual double BoundingRadius() const = 0;
    virtual bool IsPeriodic() const { return true; }
};

// For theories that take long: several questions about one date cost one computation.
class CachingOrbit : public Orbit {
public:
    MathLib::Vector3D PositionAtTime(double jd) final;
    MathLib::Vector3D VelocityAtTime(double jd) final;

protected:
    virtual MathLib::Vector3D ComputePosition(double jd) = 0;

private:
    struct Answer {
        double jd = std::numeric_limits<double>::quiet_NaN();
        MathLib::Vector3D value;
    };
    Answer position_;
    Answer velocity_;
};

// The Sun where it is the origin.
class SunOrbit : public Orbit {
public:
    MathLib::Vector3D PositionAtTime(double) override { return {}; }
    double Period() const override { return 0; }
    double BoundingRadius() const override { return 0; }
};

}  // namespace Tovu::Astronomy::Planets::Theory
