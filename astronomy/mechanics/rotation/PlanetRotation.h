#pragma once

#include "astronomy/mechanics/rotation/RotationModel.h"

namespace Tovu::Astronomy::Planets::Theory {

// An even turn about a pole that stands still, or that circles once in every `precessionPeriod` days. Angles are
// degrees; inclination and node are those of the equator.
class UniformRotationModel : public RotationModel {
public:
    UniformRotationModel(double period, double offset, double epoch, double inclination, double ascendingNode,
                         double precessionPeriod = 0);

    MathLib::QuaternionD ComputeSpin(double t) const override;
    MathLib::QuaternionD ComputeEquatorOrientation(double t) const override;
    double Period() const override { return period_; }

private:
    double period_;
    double offset_;
    double epoch_;
    double inclination_;
    double ascendingNode_;
    double nodeRate_;
};

// Turns Jupiter with its Great Red Spot, which wanders among the clouds. On the map the spot lies at 44.5 degrees west.
class JupiterRotationModel : public UniformRotationModel {
public:
    using UniformRotationModel::UniformRotationModel;
    MathLib::QuaternionD ComputeSpin(double t) const override;
};

// An even turn about a fixed pole, given by its right ascension and declination in degrees; with `ecliptic` these are
// ecliptic longitude and latitude.
class SimpleRotationModel : public RotationModel {
public:
    SimpleRotationModel(double northPoleRA, double northPoleDec, double period, bool ecliptic = false);

    MathLib::QuaternionD ComputeSpin(double t) const override;
    MathLib::QuaternionD ComputeEquatorOrientation(double) const override { return equator_; }
    double Period() const override { return period_; }

private:
    double period_;
    MathLib::QuaternionD equator_;
};

}  // namespace Tovu::Astronomy::Planets::Theory
