/*
 * Answers when a body reaches an altitude, an azimuth or both, by turning the calculator's body
 * and navigator into functions of the Julian date and handing them to the search in Sky. The
 * search gets param.Jd, the period, the targets and the tolerances unchanged. Both functions read
 * the calculator's one navigator, which Navigator(param) first moves to the place of param.
 */
#include "app/core/calculators/AzimuthAltitudeInverseCalculator.h"

#include "sky/model/search/AzimuthAltitudeInverseCalculator.h"

namespace Tovu::Quenvar::AzimuthAltitudeInverseCalculator {

namespace Search = Sky::AzimuthAltitudeInverseCalculator;

namespace {

// Captures references into the calculator, so the function must not outlive it. The place is set
// once, here: a later Navigator call with another location would move the observer under this
// function too.
auto Altitude(const BasicPositionDataCalculator& calculator, const SkyParams& param) {
    return [&object = calculator.SkyObject(), &navigator = calculator.Navigator(param)](double jd) {
        return object.GetCorrectedAltitude(jd, navigator);
    };
}

auto Azimuth(const BasicPositionDataCalculator& calculator, const SkyParams& param) {
    return [&object = calculator.SkyObject(), &navigator = calculator.Navigator(param)](double jd) {
        return object.GetAzimuth(jd, navigator);
    };
}

}  // namespace

std::vector<DoubleRange> JdByAltitude(const BasicPositionDataCalculator& calculator, const SkyParams& param,
                                      double period, double targetAltitude, double tolerance) {
    return Search::JdByAltitude(Altitude(calculator, param), param.Jd, period, targetAltitude, tolerance);
}

std::vector<DoubleRange> JdByAzimuth(const BasicPositionDataCalculator& calculator, const SkyParams& param,
                                     double period, double targetAzimuth, double tolerance) {
    return Search::JdByAzimuth(Azimuth(calculator, param), param.Jd, period, targetAzimuth, tolerance);
}

std::vector<DoubleRange> JdByAzimuthAltitude(const BasicPositionDataCalculator& calculator, const SkyParams& param,
                                             double period, double targetAzimuth, double azimuthTolerance,
                                             double targetAltitude, double altitudeTolerance) {
    // Both functions look through the same navigator. They agree because both are made from the
    // same param, whichever argument is evaluated first.
    return Search::JdByAzimuthAltitude(Azimuth(calculator, param), Altitude(calculator, param), param.Jd, period,
                                       targetAzimuth, azimuthTolerance, targetAltitude, altitudeTolerance);
}

}  // namespace Tovu::Quenvar::AzimuthAltitudeInverseCalculator
