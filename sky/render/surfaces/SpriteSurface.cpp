#include "sky/render/surfaces/SpriteSurface.h"

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "common/foundation/device/PixelScale.h"
#include "engine/base/Global.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/bodies/SolarObjectExtensions.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"

namespace Tovu::Sky {
namespace {

constexpr double kSunMagnitude = -26.73;  // one astronomical unit away
// Beside a lit globe, which nothing but the Sun outshines.
constexpr double kLight = 4.6;
constexpr double kBrightest = 2.5;
constexpr double kBrightestSun = 600;

}  // namespace

void SpriteSurface::UpdateMaterial() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const bool isSelected = &Solar() == SkyCoreBase::SelectedObject();
    const float size =
        isSelected ? SolarObjectExtensions::MinAllowablePixelSize(Solar()) : Body().Provider().PixelSize();
    const float alpha = opacity * Engine::Global<InfoState>().AnimationAlpha(Solar(), Jd());
    Engine::Material& material = *Material();
    material.SetFloat("_Scale", size / viewer.Height());
    material.SetColor("_Color", mainColor.WithAlpha(mainColor.a * alpha));
    const double most = Solar().IsSun() ? kBrightestSun : kBrightest;
    material.SetFloat("_Light", static_cast<float>(std::min(kLight * std::pow(10, -0.3 * Magnitude()), most)));
    material.SetFloat("_Point", PixelScale(1));
}

double SpriteSurface::Magnitude() const {
    constexpr double au = Astronomy::AstroConstants::AU;
    const Vector3D place = Body().Provider().Position();
    const Vector3D toSun = Body().Provider().LightPosition() - place;
    const Vector3D toEye = SkyCoreBase::Viewer()->Position() - place;
    if (Solar().IsSun()) return kSunMagnitude + 5 * std::log10(toEye.Magnitude() / au);
    const double phase = Vector3D::Angle(toSun, toEye);
    // The phases of a ball under Lambert's law.
    const double lit = (std::sin(phase) + (std::numbers::pi - phase) * std::cos(phase)) / std::numbers::pi;
    const double width = Solar().Radius() / toEye.Magnitude() * au / toSun.Magnitude();
    const double albedo = Solar().Albedo > 0 ? Solar().Albedo : 0.3;
    return kSunMagnitude - 2.5 * std::log10(std::max(albedo * width * width * lit, 1e-30));
}

}  // namespace Tovu::Sky
