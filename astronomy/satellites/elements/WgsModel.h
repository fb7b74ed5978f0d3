#pragma once

#include <cmath>

namespace Tovu::Astronomy::Satellites {

// The size, shape and pull of the Earth, as satellites are propagated and placed by them.
struct WgsModel {
    double ge;      // km³/s²
    double xkmper;  // the radius at the equator, km
    double j2, j3, j4;
    double flattening;
    // The pull in Earth radii and minutes.
    double xke = std::sqrt(3600 * ge / (xkmper * xkmper * xkmper));

    double Ck2() const { return j2 / 2; }
    double Ck4() const { return -3 * j4 / 8; }
    // The square of the ellipse's eccentricity.
    double SqrEccentricity() const { return flattening * (2 - flattening); }
};

inline const WgsModel Wgs72{398600.8, 6378.135, 0.0010826158, -2.53881e-6, -1.65597e-6, 1 / 298.26};
inline const WgsModel Wgs84{398600.5, 6378.137, 0.00108262998905, -2.53215306e-6, -1.61098761e-6, 1 / 298.257223563};

}  // namespace Tovu::Astronomy::Satellites
