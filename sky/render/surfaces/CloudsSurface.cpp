/*
 * Moves the cloud texture around the globe with time, after the usual material update and the
 * shadows of the moons.
 */
#include "sky/render/surfaces/CloudsSurface.h"

#include <cmath>

#include "sky/render/bodies/Pace.h"

namespace Tovu::Sky {
namespace {

constexpr double kDrift = 0.07 / 20;  // turns a second

}  // namespace

void CloudsSurface::UpdateMaterial() {
    SolidSurface::UpdateMaterial();
    WriteShadowsOf(Moons());
    const double turns = SteadyTime(Pace::Fluent) * kDrift;
    // Whole turns drop out, so 0.7 of a turn becomes -0.3.
    offset_ = {static_cast<float>(std::remainder(turns, 1)), 0};
    Material()->SetVector("_CloudsGlossLightTexPlace", {1, 1, offset_.x, offset_.y});
}

}  // namespace Tovu::Sky
