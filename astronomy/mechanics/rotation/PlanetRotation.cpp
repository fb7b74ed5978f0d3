/*
 * Builds spin and equator quaternions for bodies that turn at a constant rate. The constructors
 * convert their angles to radians, so that a call for a date has little left to do but drop whole
 * turns and form the rotations. In UniformRotationModel one epoch serves both the spin and the
 * node, while SimpleRotationModel counts from J2000 and keeps a finished equator.
 */
#include "astronomy/mechanics/rotation/PlanetRotation.h"

#include <cmath>
#include <numbers>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;

constexpr double kTurn = 2 * std::numbers::pi;

double Fraction(double x) {
    // Floor rounds down for negative numbers too, so dates before the epoch work: -0.25 gives
    // 0.75.
    return x - std::floor(x);
}

}  // namespace

// A precessionPeriod of 0 stands for a fixed node and must not reach the division; a positive one
// moves the node backwards.
UniformRotationModel::UniformRotationModel(double period, double offset, double epoch, double inclination,
                                           double ascendingNode, double precessionPeriod)
    : period_(period),
      offset_(offset * Deg2Rad),
      epoch_(epoch),
      inclination_(inclination * Deg2Rad),
      ascendingNode_(ascendingNode * Deg2Rad),
      nodeRate_(precessionPeriod == 0 ? 0 : -kTurn / precessionPeriod) {}

QuaternionD UniformRotationModel::ComputeSpin(double t) const {
    // With a period of 10 days and no offset, 12.5 days after the epoch are 1.25 turns; 0.25 + 0.5
    // then gives -270 degrees.
    return QuaternionD::YRotation(-kTurn * (Fraction((t - epoch_) / period_) + 0.5) - offset_);
}

QuaternionD UniformRotationModel::ComputeEquatorOrientation(double t) const {
    const double node = ascendingNode_ + nodeRate_ * (t - epoch_);
    return QuaternionD::XRotation(-inclination_) * QuaternionD::YRotation(-node);
}

QuaternionD JupiterRotationModel::ComputeSpin(double t) const {
    // In September 2021 the spot stood in the middle of the disc. It turns with the IAU's System II, in which it drifts
    // west by a degree a day in 24.
    const double days = t - 2459481.71736;
    // The rate is 870.2283 degrees a day, so after one day 920.8702 is reduced to 200.8702. The
    // period and offset of the base class do not enter here.
    return QuaternionD::YRotation(-std::fmod(50.6419 + (870.270 - 1.0 / 24) * days, 360) * Deg2Rad);
}

SimpleRotationModel::SimpleRotationModel(double northPoleRA, double northPoleDec, double period, bool ecliptic)
    : period_(period) {
    const QuaternionD toPlane =
        QuaternionD::YRotation(northPoleRA * Deg2Rad) * QuaternionD::ZRotation((northPoleDec - 90) * Deg2Rad);
    // The conjugate of a unit quaternion is its inverse, so this leads from the plane to the
    // equator.
    equator_ = QuaternionD::Conjugate(toPlane);
    if (!ecliptic) equator_ = equator_ * AstroConstants::J2000EquatorFrameRotD;
}

QuaternionD SimpleRotationModel::ComputeSpin(double t) const {
    return QuaternionD::YRotation(-kTurn * Fraction((t - AstroConstants::J2000) / period_));
}

}  // namespace Tovu::Astronomy::Planets::Theory
