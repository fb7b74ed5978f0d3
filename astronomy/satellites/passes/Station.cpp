/*
 * Tells whether a station sees a direction: it has to be above the horizon and outside all masks.
 * Directions come in radians, masks are kept in degrees.
 */
#include "astronomy/satellites/passes/Station.h"

#include <algorithm>

#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

using MathLib::MathEx::Deg2Rad;
using MathLib::MathEx::Rad2Deg;

HorizonMask::HorizonMask(double lowAzimuth, double highAzimuth, double elevation)
    : lowAzimuth_(lowAzimuth), highAzimuth_(highAzimuth), elevation_(elevation) {
    // Asked as a negated whole, so that NaN is refused too. A mask cannot cross north: 350 to 10
    // throws, and takes two masks, 350 to 360 and 0 to 10.
    if (!(lowAzimuth >= 0 && highAzimuth <= 360 && lowAzimuth < highAzimuth && elevation >= 0 && elevation <= 90)) {
        throw std::out_of_range("HorizonMask: no part of the sky");
    }
}

bool HorizonMask::IsMasked(double azimuth, double elevation) const {
    const double degrees = azimuth * Rad2Deg;
    return lowAzimuth_ <= degrees && degrees <= highAzimuth_ && elevation * Rad2Deg <= elevation_;
}

bool Station::IsVisible(double azimuth, double elevation) const {
    constexpr double horizon = -0.05 * Deg2Rad;  // the ends of a pass are on it
    return elevation > horizon &&
           std::ranges::none_of(HorizonMasks, [&](const auto& mask) { return mask.IsMasked(azimuth, elevation); });
}

}  // namespace Tovu::Astronomy::Satellites
