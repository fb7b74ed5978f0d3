/*
 * Places Triton by an even motion on a circle, tilts the circle to Neptune's equator and then to
 * the Earth's, and returns km with y to the north.
 */
#include "astronomy/mechanics/orbits/TritonOrbit.h"

#include <cmath>

#include "mathlib/MathEx.h"
#include "mathlib/QuaternionD.h"

namespace Tovu::Astronomy::Planets::Theory {

using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Deg2Rad;

Vector3D TritonOrbit::ComputePosition(double jd) {
    const double days = jd - 2433282.5;
    const double longitude = (200.913 + 61.2588532 * days) * Deg2Rad;
    const Vector3D onCircle{354800 * std::cos(longitude), 354800 * std::sin(longitude), 0};
    // The rightmost turn acts first: the tilt by 158.996 degrees, then the node.
    const QuaternionD toEquator = QuaternionD::ZRotation((151.401 + 0.57806 * days / 365.25) * Deg2Rad) *
                                  QuaternionD::XRotation(158.996 * Deg2Rad);

    // Neptune's pole, which nods with Triton's node.
    const double N = (359.28 + 54.308 * (jd - 2451545) / 36525) * Deg2Rad;
    // At J2000 N is 359.28 degrees, which gives a right ascension of 298.69 and a declination of
    // 40.72.
    const double ra = 298.72 + 2.58 * std::sin(N) - 0.04 * std::sin(2 * N);
    const double dec = 42.63 - 1.9 * std::cos(N) - 0.01 * std::cos(2 * N);
    const QuaternionD toEarthsEquator =
        QuaternionD::ZRotation((ra + 90) * Deg2Rad) * QuaternionD::XRotation((90 - dec) * Deg2Rad);

    const Vector3D v = toEarthsEquator * toEquator * onCircle;
    return {v.x, v.z, -v.y};
}

}  // namespace Tovu::Astronomy::Planets::Theory
