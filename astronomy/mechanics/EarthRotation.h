#pragma once

#include <optional>

#include "astronomy/mechanics/Precession.h"
#include "astronomy/mechanics/RotationModel.h"

namespace Tovu::Astronomy::Planets::Theory {

// The Earth's axis for a span of a million years; the spin keeps one pace, which is right to seconds for our century.
class EarthRotationModel : public RotationModel {
public:
    MathLib::QuaternionD ComputeSpin(double tdb) const override;
    MathLib::QuaternionD ComputeEquatorOrientation(double tdb) const override;
    double Period() const override;
};

// The Earth by Greenwich mean sidereal time. The axis is worked out anew once a day.
class SEarthRotationModel : public RotationModel {
public:
    MathLib::QuaternionD ComputeSpin(double tdb) const override;
    MathLib::QuaternionD ComputeEquatorOrientation(double tdb) const override;
    double Period() const override;

private:
    struct Axis {
        double tdb;
        MathLib::QuaternionD orientation;
    };
    mutable std::optional<Axis> last_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
