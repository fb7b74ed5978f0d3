/*
 * Gives the Earth's spin and the direction of its axis as quaternions in a frame with y as the
 * pole. One model keeps an even pace and takes its axis from a precession theory for long spans;
 * the other follows sidereal time and the angles of Vondrak. Both pass their theory to a SlowAxis
 * of their own, which works it out at dates 16 days apart and blends between them.
 */
#include "astronomy/mechanics/rotation/EarthRotation.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::QuaternionD;
using MathLib::MathEx::Deg2Rad;

constexpr double kSiderealDay = 23.9344694 / 24;
constexpr double kArcSecond = Deg2Rad / 3600;

QuaternionD LongTermAxis(double tdb) {
    const double limit = AstroConstants::P03LpValidCenturies;
    // Beyond the theory's range the axis stays as it is at the limit.
    const double centuries = std::clamp((tdb - AstroConstants::J2000) / 36525, -limit, limit);
    const PrecessionAngles equator = PrecessionAngles::PrecObliquity_P03LP(centuries);
    const EclipticPole pole = EclipticPole::EclipticPrecession_P03LP(centuries);

    // From the ecliptic of J2000 to that of the date, and on to the equator, with z to the poles.
    const double x = pole.QA * kArcSecond;
    const double y = pole.PA * kArcSecond;
    const QuaternionD toNode = QuaternionD::ZRotation(std::atan2(y, x));
    const QuaternionD ecliptic =
        QuaternionD::Conjugate(toNode) * QuaternionD::XRotation(std::asin(std::hypot(x, y))) * toNode;
    const QuaternionD toEquator = QuaternionD::XRotation(equator.epsA * kArcSecond) *
                                  QuaternionD::ZRotation(-equator.pA * kArcSecond) * QuaternionD::Conjugate(ecliptic);

    // The steps above have z as the pole; this carries the whole turn over to y.
    const QuaternionD zToY = QuaternionD::XRotation(std::numbers::pi / 2);
    return zToY * toEquator * QuaternionD::Conjugate(zToY);
}

QuaternionD Axis(double tdb) {
    const VondrakPrecessionAngles angles = VondrakPrecessionAngles::Calculate(tdb);
    return QuaternionD::YRotation(-angles.chi) * QuaternionD::XRotation(angles.omega) *
           QuaternionD::YRotation(angles.psi);
}

}  // namespace

QuaternionD SlowAxis::At(double tdb, Theory theory) {
    constexpr double step = 16;  // days
    const double index = std::floor(tdb / step);
    // The first index is NaN, unequal to any number, so the first call fills the cache. The date
    // 2451545 gives index 153221 and blends 0.5625 of the way from 2451536 to 2451552. The theory
    // is not compared: one SlowAxis must always get the same one.
    if (index != index_) {
        start_ = theory(index * step);
        change_ = theory((index + 1) * step) - start_;
        index_ = index;
    }
    return start_ + change_ * (tdb / step - index);
}

double EarthRotationModel::Period() const {
    return kSiderealDay;
}

QuaternionD EarthRotationModel::ComputeSpin(double tdb) const {
    const double turns = (tdb - AstroConstants::J2000) / kSiderealDay - 259.853 / 360;
    return QuaternionD::YRotation(-MathLib::MathEx::CircleRemainder(turns * 2 * std::numbers::pi));
}

QuaternionD EarthRotationModel::ComputeEquatorOrientation(double tdb) const {
    return axis_.At(tdb, LongTermAxis);
}

double SEarthRotationModel::Period() const {
    return kSiderealDay;
}

QuaternionD SEarthRotationModel::ComputeSpin(double tdb) const {
    const double utc = AstroDate::TDBtoJD(tdb);
    const double tu = (utc - AstroConstants::J2000) / 36525;
    const double t = (tdb - AstroConstants::J2000) / 36525;
    // Greenwich mean sidereal time of the IAU 2000 resolutions, in seconds.
    const double sidereal = (utc - std::floor(utc) + 0.5) * 86400 + 24110.5493771 + 8640184.79447825 * tu +
                            307.4771013 * (t - tu) +
                            t * t * (0.09277211 + t * (-2.926e-7 + t * (-1.99708e-6 - t * 2.454e-9)));
    return QuaternionD::YRotation(std::numbers::pi - MathLib::MathEx::CircleRemainder(sidereal / 240 * Deg2Rad));
}

QuaternionD SEarthRotationModel::ComputeEquatorOrientation(double tdb) const {
    return axis_.At(tdb, Axis);
}

}  // namespace Tovu::Astronomy::Planets::Theory
