/*
 * Works out where a figure's picture lies, how much of the view it fills and how strongly it
 * shows. The scale sets the radius in the scene, the radius sets the field of view, and the fading
 * is measured against that.
 */
#include "sky/model/fixed/Constellation.h"

#include <cmath>

#include "mathlib/MathEx.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {

// Image fields that the record lacks become 0.
Constellation::Constellation(const Data::Constellation& record)
    : StaticObject(record, 1),
      LatinName(record.LatinName),
      NumberOfStars(record.NumberOfStars),
      Type(record.ConstellationType),
      StarIds(record.StarIds),
      StarPairs(record.StarPairs),
      Model(record.Model),
      Scale(static_cast<float>(record.ImageScale.value_or(0))),
      ImageRa(static_cast<float>(record.ImageRa.value_or(0))),
      ImageDec(static_cast<float>(record.ImageDec.value_or(0))),
      Angle(static_cast<float>(record.ImageAngle.value_or(0))) {}

MathLib::Vector3D Constellation::ImageDirection() const {
    return SkyUtils::RaDecToWorld(ImageRa, ImageDec);
}

double Constellation::RadiusInScene() const {
    return Scale * RenderShared::MagicScaleMultiplier;
}

double Constellation::TargetFov() const {
    return 2 * std::atan2(RadiusInScene() * SkyUtils::FramingRatio(), MagicDistance) * MathLib::MathEx::Rad2Deg;
}

float Constellation::ScaleBrightness(double currentUniversalFov) const {
    // It is whole down to one part of the view that it fills, and gone at another.
    constexpr double whole = 1.5, gone = 3, largestView = 90;
    const double part = Type == ConstellationType::Valdrin ? Scale : 1;
    // A target of 30 degrees gives an upper bound of 20 and a lower one of 10, so a view of 15
    // shows the figure at 0.5. The cap keeps the upper bound at 90 and the lower at 45 for very
    // large figures.
    const double upper = std::min(TargetFov() / whole * part, largestView);
    const double lower = upper * whole / gone;
    return MathLib::MathEx::Clamp01(static_cast<float>((currentUniversalFov - lower) / (upper - lower)));
}

}  // namespace Tovu::Sky
