#include "astronomy/mechanics/bodies/Refraction.h"

#include <cmath>

#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Refraction {

namespace {

// Below these altitudes the formulas give way to a straight line that ends at -5 degrees.
constexpr double kMinGeoAltitude = -3.54;
constexpr double kTransitionWidthGeo = 1.46;
constexpr double kMinAppAltitude = -3.21783;
constexpr double kTransitionWidthApp = 1.782170057296753;

double Cotangent(double degrees) {
    return 1 / std::tan(degrees * MathLib::MathEx::Deg2Rad);
}

// Arcminutes for a true altitude, after Sæmundsson (1986).
double FromTrue(double h) {
    return 1.02 * Cotangent(h + 10.3 / (h + 5.11)) + 0.0019279;
}

// Arcminutes for an apparent altitude, after Bennett (1982). Near the horizon a polynomial undoes the formula above, to
// 0.13 arcminutes; where it begins, 0.6 are left.
double FromApparent(double h) {
    if (h > 0.22879) return Cotangent(h + 7.31f / (h + 4.4f)) + 0.0013515f;
    return (((((0.0444f * h + 0.7662f) * h + 4.9746f) * h + 13.599f) * h + 8.052f) * h - 11.308f) * h + 34.341f;
}

}  // namespace

double Correction(double pressure, double temperature) {
    return pressure / 1010 * 283 / (temperature + 273) / 60;
}

double ForwardCorrection(double altitude, double pressure, double temperature) {
    const double above = (altitude - kMinGeoAltitude) / kTransitionWidthGeo + 1;
    if (!(above > 0)) return 0;
    const double scale = Correction(pressure, temperature);
    return above > 1 ? scale * FromTrue(altitude) : scale * above * FromTrue(kMinGeoAltitude);
}

double BackwardCorrection(double altitude, double pressure, double temperature) {
    const double above = (altitude - kMinAppAltitude) / kTransitionWidthApp + 1;
    if (!(above > 0)) return altitude;
    const double scale = Correction(pressure, temperature);
    return altitude - (above > 1 ? scale * FromApparent(altitude) : scale * above * FromApparent(kMinAppAltitude));
}

}  // namespace Tovu::Astronomy::Refraction
