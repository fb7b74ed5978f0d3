#pragma once

#include <vector>

#include "common/foundation/basics/Range.h"
#include "sky/model/frames/VisualAltitude.h"

// When something stands at a chosen place in the sky: the times between `jd` and `period` days later, in order, as
// Julian dates. It is given by its altitude and azimuth, which may be any functions of the date in degrees.
//
// The ends are good to a second, and what lasts for less than half an hour may be missed. Without a tolerance the
// times are moments, of length 0.
namespace Tovu::Sky::AzimuthAltitudeInverseCalculator {

std::vector<DoubleRange> JdByAltitude(VisualAltitude altitude, double jd, double period, double targetAltitude,
                                      double tolerance);
std::vector<DoubleRange> JdByAzimuth(VisualAltitude azimuth, double jd, double period, double targetAzimuth,
                                     double tolerance);
std::vector<DoubleRange> JdByAzimuthAltitude(VisualAltitude azimuth, VisualAltitude altitude, double jd, double period,
                                             double targetAzimuth, double azimuthTolerance, double targetAltitude,
                                             double altitudeTolerance);

}  // namespace Tovu::Sky::AzimuthAltitudeInverseCalculator
