/*
 * Estimates how large a comet's coma and tail are, and how bright it looks, from its distances to
 * the Sun and the observer. The constructor fills gaps in the record, compares one estimate with
 * the size that the observation gives, and keeps the ratio as a coefficient. Later calls multiply
 * a fresh estimate by it and cap the result for drawing. Lengths are in Earth radii, and positions
 * taken against zero are measured from the Sun.
 */
#include "sky/model/bodies/CometSolarObject.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "engine/base/Log.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"

namespace Tovu::Sky {

using Astronomy::AstroConstants::AU;
using Astronomy::AstroConstants::EarthRadiusKMInverse;
using MathLib::Vector3D;

namespace {

constexpr double kUsualAlbedo = 0.04, kUsualRadius = 8;  // km
constexpr double kUsualMagnitude = 8.5, kUsualSlope = 4, kSteepestSlope = 20;

// Changes the constructor's own copy in place, so the base class and the fields after it read the
// same filled record. A missing slope, a NaN or a 25 fails the range test and becomes 4, so the
// constructor may dereference Slope unchecked.
const Data::Comet& Complete(Data::Comet& comet) {
    if (comet.Albedo.value_or(0) == 0) comet.Albedo = kUsualAlbedo;
    if (comet.Radius.value_or(0) == 0) comet.Radius = kUsualRadius;
    if (!(comet.Slope >= 0.0 && comet.Slope <= kSteepestSlope)) comet.Slope = kUsualSlope;
    return comet;
}

// That fills a degree of the sky.
double MaxDiameter(double distance) {
    return distance * 0.017455064928217585;
}

}  // namespace

// ComaSize reads the orbit and the other four fields, so comaSizeCoefficient_ has to stay the last
// member declared.
CometSolarObject::CometSolarObject(Data::Comet comet, SolarOrbit orbit, const SolarObject& earth)
    : SmallSolarObject(Complete(comet), comet.Type, std::move(orbit)),
      observationJD_(comet.ObservationJd.value_or(0)),
      observationMagnitude_(static_cast<float>(comet.ComaMagnitude.value_or(0))),
      absoluteMagnitude_(static_cast<float>(comet.AbsoluteMagnitude.value_or(kUsualMagnitude))),
      slope_(static_cast<float>(*comet.Slope)),
      comaSizeCoefficient_(ComaSize(earth)) {
    if (!IsValid()) Engine::Log::Warning("<color=red>Comet " + name + " has invalid data</color>");
}

// A rule of thumb, no theory: a comet of magnitude 5 that is as far from the Sun as we are gets a coma of 0.6 million
// kilometres and a tail of 9 million.
CometSolarObject::Coma CometSolarObject::EstimateComaParameters(double sunDistance) const {
    const double r = sunDistance / AU;
    const double m = std::log10(r) * slope_ + absoluteMagnitude_;
    // Falls to 0 at the Sun and nears 1 far out: for a power of 1 it is 0.9 at 1 AU and about 0.21
    // at 0.1 AU.
    const auto warmth = [r](double power) { return 1 - std::pow(10, -power * r); };
    const double diameter = std::pow(10, m * (m * -0.0033 - 0.07) + 3.25) * warmth(2) * warmth(1);  // 1000 km
    const double tail = std::pow(10, m * (m * -0.0075 - 0.19) + 2.1) * warmth(4) * warmth(2);       // million km
    return {diameter * 1e3 * EarthRadiusKMInverse, tail * 1e6 * EarthRadiusKMInverse};
}

double CometSolarObject::ComaSize(const SolarObject& earth) const {
    const double jd = observationJD_ > 0 ? observationJD_ : TimeUtils::GetNowJD();
    const Vector3D comet = GetPosition(jd, Vector3D::zero);
    const double distance = Vector3D::Distance(comet, earth.GetPosition(jd, Vector3D::zero));
    // Magnitude 10 gives 0.001, and so a coma of a hundredth of the distance; brighter than about
    // 8.8 the cap of one degree takes over.
    const double part = observationMagnitude_ != 0 ? std::pow(10, observationMagnitude_ / -5 - 1) : 1e-5;
    return std::min(distance * part * 10, MaxDiameter(distance)) / EstimateComaParameters(comet.Magnitude()).diameter;
}

CometSolarObject::DrawnComa CometSolarObject::GetComaParameters(double jd, const INavigator& navigator,
                                                                double sunDistance) const {
    const Vector3D place = GetPosition(jd, navigator);
    const Coma estimate = EstimateComaParameters(sunDistance);
    const double whole = estimate.diameter * comaSizeCoefficient_;
    // Coma and tail shrink together: a coma twice too wide for the degree halves both.
    const double scale = comaSizeCoefficient_ * std::min(1.0, MaxDiameter(place.Magnitude()) / whole);
    DrawnComa drawn{{estimate.diameter * scale, estimate.tailLength * scale}, 1};
    if (const IViewer* viewer = SkyCoreBase::Viewer()) {
        const double largest = viewer->UniversalTan() * 0.1 * Vector3D::Distance(place, viewer->Position());
        // Has to come before the diameter is cut, or the scale would stay 1. The tail keeps its
        // length here.
        drawn.scale = std::min(1.0, largest / drawn.diameter);
        drawn.diameter = std::min(drawn.diameter, largest);
    }
    return drawn;
}

bool CometSolarObject::MayTailBeVisible(double jd) const {
    return GetPosition(jd, Vector3D::zero).Magnitude() < 2 * MaxCometTailDistance;
}

double CometSolarObject::EstimatedTailSize(double jd, const INavigator& navigator) const {
    if (!MayTailBeVisible(jd)) return 0;
    const Coma coma = GetComaParameters(jd, navigator, GetPosition(jd, Vector3D::zero).Magnitude());
    return std::max(coma.diameter, coma.tailLength);
}

float CometSolarObject::GetMagnitude(const SkyObject&, double jd, const INavigator& navigator) const {
    const double fromSun = GetPosition(jd, Vector3D::zero).Magnitude() / AU;
    const double fromEarth = GetPosition(jd, navigator).Magnitude() / AU;
    // With a slope of 4, a comet 2 AU from the Sun is about 3 magnitudes fainter than at 1 AU, for
    // the same distance to the observer.
    return static_cast<float>(5 * std::log10(fromEarth) + absoluteMagnitude_ + 2.5 * slope_ * std::log10(fromSun));
}

}  // namespace Tovu::Sky
