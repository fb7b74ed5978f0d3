#pragma once

#include <vector>

#include "app/core/calculators/PositionDataCalculator.h"
#include "common/foundation/basics/Range.h"

// When something stands at a chosen place in the sky: the times within a period, in order, as Julian dates.
//
//   const auto shots = AzimuthAltitudeInverseCalculator::JdByAzimuthAltitude(*moon, now, 30, 120, 1, 5, 0.5);
//
// Angles are degrees. Without a tolerance the times are moments, of length 0.
namespace Tovu::Quenvar::AzimuthAltitudeInverseCalculator {

// By the altitude that decides about rise and set.
std::vector<DoubleRange> JdByAltitude(const BasicPositionDataCalculator& calculator, const SkyParams& param,
                                      double period, double targetAltitude, double tolerance);
std::vector<DoubleRange> JdByAzimuth(const BasicPositionDataCalculator& calculator, const SkyParams& param,
                                     double period, double targetAzimuth, double tolerance);
std::vector<DoubleRange> JdByAzimuthAltitude(const BasicPositionDataCalculator& calculator, const SkyParams& param,
                                             double period, double targetAzimuth, double azimuthTolerance,
                                             double targetAltitude, double altitudeTolerance);

}  // namespace Tovu::Quenvar::AzimuthAltitudeInverseCalculator
