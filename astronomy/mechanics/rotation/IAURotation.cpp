/*
 * Works out a body's pole, prime meridian, spin and period from the elements given to its model.
 * Pole and Meridian evaluate the polynomials and periodic terms in degrees;
 * ComputeEquatorOrientation and ComputeSpin subtract J2000 from the Julian date, call them and
 * turn the result into quaternions. Both must read the sign of meridianPerDay alike, since it
 * flips the axis in one and the direction of the spin in the other.
 */
#include "astronomy/mechanics/rotation/IAURotation.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Planets::Theory {
namespace {

using MathLib::QuaternionD;
using MathLib::MathEx::Deg2Rad;

constexpr double kDaysPerCentury = 36525;

double Radians(const IAUElements::Argument& a, double centuries) {
    return (a.start + centuries * (a.perCentury + centuries * a.perSquareCentury)) * Deg2Rad;
}

}  // namespace

IAURotationModel::Direction IAURotationModel::Pole(double days) const {
    const double t = days / kDaysPerCentury;
    // The even change is a tangent to a slow circle: followed further it would leave the sphere.
    const double even = std::clamp(t, -50.0, 50.0);
    Direction pole{elements_.ra + elements_.raPerCentury * even, elements_.dec + elements_.decPerCentury * even};
    for (const auto& term : elements_.terms) {
        // The periodic terms take the unclamped t, as sines and cosines stay bounded at any date.
        const double angle = Radians(term.argument, t);
        pole.ra += term.ra * std::sin(angle);
        pole.dec += term.dec * std::cos(angle);
    }
    return pole;
}

double IAURotationModel::Meridian(double days) const {
    const double t = days / kDaysPerCentury;
    double meridian = elements_.meridian + elements_.meridianPerDay * days + elements_.meridianPerSquareCentury * t * t;
    for (const auto& term : elements_.terms) {
        const double angle = Radians(term.argument, t);
        meridian += term.meridian * std::sin(angle) + term.meridianCosine * std::cos(angle);
    }
    return meridian;
}

QuaternionD IAURotationModel::ComputeSpin(double tdb) const {
    // Whole turns are dropped while still in degrees: a meridian of 190 gives 370, hence 10. A
    // negative remainder does no harm, as it names the same rotation.
    const double turned = std::fmod(Meridian(tdb - AstroConstants::J2000) + 180, 360);
    return QuaternionD::YRotation((elements_.meridianPerDay < 0 ? turned : -turned) * Deg2Rad);
}

QuaternionD IAURotationModel::ComputeEquatorOrientation(double tdb) const {
    const auto [ra, dec] = Pole(tdb - AstroConstants::J2000);
    const QuaternionD equator =
        QuaternionD::XRotation((dec - 90) * Deg2Rad) * QuaternionD::YRotation(-(ra + 90) * Deg2Rad);
    // Half a turn about x reverses y, which carries the axis to the south pole.
    return elements_.meridianPerDay < 0 ? QuaternionD::XRotation(std::numbers::pi) * equator : equator;
}

double IAURotationModel::Period() const {
    // The rate must not be zero; -36 degrees a day gives 10 days.
    return std::abs(360 / elements_.meridianPerDay);
}

}  // namespace Tovu::Astronomy::Planets::Theory
