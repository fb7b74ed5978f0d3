/*
 * Turns a date into two rotations for a planet: the spin about its pole and the orientation of its
 * equator. The models differ in how they get them: from a period and a node that may drift, from a
 * meridian formula, or from a fixed pole.
 */
#include "astronomy/mechanics/PlanetRotation.h"

#include <cmath>
#include <numbers>

#include "astronomy/mechanics/AstroConstants.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;

constexpr double kTurn = 2 * std::numbers::pi;

// Floor keeps dates before the epoch in step: -0.25 gives 0.75, where cutting off the decimals
// would give -0.25.
double Fraction(double x) {
    return x - std::floor(x);
}

}  // namespace

UniformRotationModel::UniformRotationModel(double period, double offset, double epoch, double inclination,
                                           double ascendingNode, double precessionPeriod)
    : period_(period),
      offset_(offset * Deg2Rad),
      epoch_(epoch),
      inclination_(inclination * Deg2Rad),
      ascendingNode_(ascendingNode * Deg2Rad),
      nodeRate_(precessionPeriod == 0 ? 0 : -kTurn / precessionPeriod) {}

// Whole turns are dropped before the angle is formed, so it stays small however far t is from the
// epoch.
QuaternionD UniformRotationModel::ComputeSpin(double t) const {
    return QuaternionD::YRotation(-kTurn * (Fraction((t - epoch_) / period_) + 0.5) - offset_);
}

QuaternionD UniformRotationModel::ComputeEquatorOrientation(double t) const {
    const double node = ascendingNode_ + nodeRate_ * (t - epoch_);
    return QuaternionD::XRotation(-inclination_) * QuaternionD::YRotation(-node);
}

QuaternionD JupiterRotationModel::ComputeSpin(double t) const {
    // Degrees: the meridian that faces the equinox in the system of the fast clouds, and the spot's place there.
    const double meridian = MathLib::MathEx::Remainder(870.1869147 * t + 181.62 + 26.146929507460747, 360.0);
    // The spot drifts by one degree in 24 days: 96 at the date given here, 97 after 24 days.
    const double spot = 96 + (t - 2459481.71736) / 24;
    return QuaternionD::YRotation(-(meridian - spot + 131.484375) * Deg2Rad);
}

SimpleRotationModel::SimpleRotationModel(double northPoleRA, double northPoleDec, double period, bool ecliptic)
    : period_(period) {
    const QuaternionD toPlane =
        QuaternionD::YRotation(northPoleRA * Deg2Rad) * QuaternionD::ZRotation((northPoleDec - 90) * Deg2Rad);
    equator_ = QuaternionD::Conjugate(toPlane);
    // The right factor acts first: a pole given in the equator of J2000 needs the step from the
    // ecliptic before its own turn.
    if (!ecliptic) equator_ = equator_ * AstroConstants::J2000EquatorFrameRotD;
}

QuaternionD SimpleRotationModel::ComputeSpin(double t) const {
    return QuaternionD::YRotation(-kTurn * Fraction((t - AstroConstants::J2000) / period_));
}

}  // namespace Tovu::Astronomy::Planets::Theory
