#pragma once

#include "mathlib/QuaternionD.h"

namespace Tovu::Astronomy::Planets::Theory {

// How a body turns. Dates are Julian dates in TDB; rotations act in orbit axes, whose y points to the north pole of
// the reference plane.
class RotationModel {
public:
    virtual ~RotationModel() = default;

    // From the body's equator to the body itself: a turn about y.
    virtual MathLib::QuaternionD ComputeSpin(double t) const = 0;
    // From the reference plane to the body's equator.
    virtual MathLib::QuaternionD ComputeEquatorOrientation(double t) const = 0;
    // Days of one turn.
    virtual double Period() const = 0;
};

}  // namespace Tovu::Astronomy::Planets::Theory
