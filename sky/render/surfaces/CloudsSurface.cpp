#include "sky/render/surfaces/CloudsSurface.h"

#include <cmath>

#include "sky/render/bodies/Pace.h"

namespace Tovu::Sky {
namespace {

constexpr double kDrift = 0.07 / 20;  // turns a second
constexpr Engine::Color kTint{0.196f, 0.156f, 0.117f, 1};

}  // namespace

void CloudsSurface::SetCloudsColor(const Engine::Color& color) {
    color_ = color * kTint;
}

void CloudsSurface::UpdateMaterial() {
    SolidSurface::UpdateMaterial();
    WriteShadowsOf(Moons());
    const double turns = SteadyTime(Pace::Fluent) * kDrift;
    offset_ = {static_cast<float>(std::remainder(turns, 1)), 0};
    Material()->SetVector("_CloudsGlossLightTexPlace", {1, 1, offset_.x, offset_.y});
}

void CloudsSurface::UpdateColors(const Engine::Color& color) {
    SolidSurface::UpdateColors(color);
    SetCloudsColor(color);
    Material()->SetColor("_CloudsColor", color_);
}

}  // namespace Tovu::Sky
