#pragma once

#include <limits>

#include "astronomy/mechanics/rotation/Precession.h"
#include "astronomy/mechanics/rotation/RotationModel.h"

namespace Tovu::Astronomy::Planets::Theory {

// The Earth's axis moves by an arcsecond a week, and its theory is long: few dates are worked out, the others lie on
// the way between two of them.
class SlowAxis {
public:
    using Theory = MathLib::QuaternionD (*)(double tdb);
    MathLib::QuaternionD At(double tdb, Theory theory);

private:
    double index_ = std::numeric_limits<double>::quiet_NaN();
    MathLib::QuaternionD start_;
    MathLib::QuaternionD change_;
};

// The Earth's axis for a span of a million years; the spin keeps one pace, which is right to seconds for our century.
class EarthRotationModel : public RotationModel {
public:
    MathLib::QuaternionD ComputeSpin(double tdb) const override;
    MathLib::QuaternionD ComputeEquatorOrientation(double tdb) const override;
    double Period() const override;

private:
    mutable SlowAxis axis_;
};

// The Earth by Greenwich mean sidereal time.
class SEarthRotationModel : public RotationModel {
public:
    MathLib::QuaternionD ComputeSpin(double tdb) const override;
    MathLib::QuaternionD ComputeEquatorOrientation(double tdb) const override;
    double Period() const override;

private:
    mutable SlowAxis axis_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
