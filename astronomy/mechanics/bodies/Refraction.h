#pragma once

// How far the air lifts what stands low in the sky. Altitudes are degrees, the pressure is in hectopascals, the
// temperature in degrees Celsius.
namespace Tovu::Astronomy::Refraction {

// Refraction under these conditions against that at 1010 hPa and 10 °C, from arcminutes to degrees: Meeus,
// Astronomical Algorithms, chapter 16.
double Correction(double pressure, double temperature);
// What to add to a true altitude.
double ForwardCorrection(double altitude, double pressure, double temperature);
// The true altitude of what is seen at an apparent one.
double BackwardCorrection(double altitude, double pressure, double temperature);

}  // namespace Tovu::Astronomy::Refraction
