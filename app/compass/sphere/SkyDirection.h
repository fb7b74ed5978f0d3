#pragma once

#include <algorithm>
#include <cmath>

#include "mathlib/MathEx.h"
#include "mathlib/Vector3D.h"

// The sphere around the observer has radius 1: y points to the zenith, z to the north and x to the east. Angles are
// degrees, the azimuth from north by east.
namespace Tovu::Quenvar {

struct AzimuthAltitude {
    float azimuth = 0;  // from 0 to 360
    float altitude = 0;
};

inline MathLib::Vector3D AzimuthAltitudeToDecart(double azimuth, double altitude) {
    const double a = azimuth * MathLib::MathEx::Deg2Rad;
    const double h = altitude * MathLib::MathEx::Deg2Rad;
    return {std::cos(h) * std::sin(a), std::sin(h), std::cos(h) * std::cos(a)};
}

// The way back, for a direction of length 1.
inline AzimuthAltitude DecartToAzimuthAltitude(const MathLib::Vector3D& direction) {
    const double azimuth = std::atan2(direction.x, direction.z) * MathLib::MathEx::Rad2Deg;
    const double altitude = std::asin(std::clamp(direction.y, -1.0, 1.0)) * MathLib::MathEx::Rad2Deg;
    return {static_cast<float>(azimuth < 0 ? azimuth + 360 : azimuth), static_cast<float>(altitude)};
}

}  // namespace Tovu::Quenvar
