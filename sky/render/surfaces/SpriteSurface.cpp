/*
 * Shows a body as a point of light whose size is set in pixels and whose strength follows from its
 * visual magnitude. An update writes size, colour and light to the material, while a new
 * transformation decides whether the point is near enough to the screen to be drawn. Light turns
 * the magnitude into brightness, and the magnitude comes from the places of body, light and viewer
 * at that moment.
 */
#include "sky/render/surfaces/SpriteSurface.h"

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "common/foundation/device/PixelScale.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Graphics.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/bodies/SolarObjectExtensions.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"

namespace Tovu::Sky {
namespace {

constexpr double kSunMagnitude = -26.73;  // one astronomical unit away
constexpr double kBrightestSun = 600;
constexpr float kReach = 62;  // of the shader "Space/Point", at most

}  // namespace

// While the scene opens, for it may come into sight in the middle of a flight.
void SpriteSurface::OnStart() {
    Engine::Global<Engine::Graphics>().Prepare(*Material());
}

void SpriteSurface::UpdateTransformation(const Engine::Matrix4x4& mvp1) {
    BaseSurface::UpdateTransformation(mvp1);
    HideBeyondScreen(mvp1, kReach);
}

void SpriteSurface::HideBeyondScreen(const Engine::Matrix4x4& mvp1, float reach) const {
    const auto& screen = Engine::Global<Engine::Screen>();
    const float pixels = 2 * reach * PixelScale(1);
    const auto isWithin = [&](float place, int size) {
        // The last column of the matrix is the clip position of the object's middle, and m[3][3]
        // its w. The screen is 2 wide in these units, hence the doubled reach: 62 points at a
        // pixel scale of 1 on 1000 pixels add 0.124, so the middle may lie up to 1.124 w out.
        // Behind the viewer w is negative, so the test fails and the point is hidden.
        return std::abs(place) < mvp1.m[3][3] * (1 + pixels / static_cast<float>(size));
    };
    Renderer().SetEnabled(isWithin(mvp1.m[0][3], screen.Width()) && isWithin(mvp1.m[1][3], screen.Height()));
}

void SpriteSurface::UpdateMaterial() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const bool isSelected = &Solar() == SkyCoreBase::SelectedObject();
    // A selected body takes the least size allowed for it in place of the provider's size.
    const float size =
        isSelected ? SolarObjectExtensions::MinAllowablePixelSize(Solar()) : Body().Provider().PixelSize();
    const float alpha = opacity * Engine::Global<InfoState>().AnimationAlpha(Solar(), Jd());
    Engine::Material& material = *Material();
    material.SetFloat("_Scale", size / viewer.Height());
    material.SetColor("_Color", mainColor.WithAlpha(mainColor.a * alpha));
    material.SetFloat("_Light", static_cast<float>(Light()));
    material.SetFloat("_Point", PixelScale(1));
}

double SpriteSurface::Light() const {
    const double most = Solar().IsSun() ? kBrightestSun : exposure.most;
    // With the default exposure, magnitude 5 gives 4.6 * 10^-1.5, about 0.15. Bodies brighter than
    // about magnitude 0.88 reach the limit of 2.5; the Sun has a higher limit of its own.
    return std::min(exposure.ofZero * std::pow(10, -exposure.fall * Magnitude()), most);
}

double SpriteSurface::Magnitude() const {
    constexpr double au = Astronomy::AstroConstants::AU;
    const Vector3D place = Body().Provider().Position();
    const Vector3D toSun = Body().Provider().LightPosition() - place;
    const Vector3D toEye = SkyCoreBase::Viewer()->Position() - place;
    // Ten times the distance adds 5 magnitudes. The Sun leaves here, before the phase, which needs
    // a direction from the body to its light.
    if (Solar().IsSun()) return kSunMagnitude + 5 * std::log10(toEye.Magnitude() / au);
    // The angle is in radians. Seen fully lit, at 0, lit is 1; at a right angle it is 1/pi, about
    // 0.32; seen from behind, at pi, it falls to 0.
    const double phase = Vector3D::Angle(toSun, toEye);
    // The phases of a ball under Lambert's law.
    const double lit = (std::sin(phase) + (std::numbers::pi - phase) * std::cos(phase)) / std::numbers::pi;
    // Squared below, this makes the light fall with the square of both distances, from the Sun and
    // from the viewer.
    const double width = Solar().Radius() / toEye.Magnitude() * au / toSun.Magnitude();
    // An albedo of zero or less counts as not known.
    const double albedo = Solar().Albedo > 0 ? Solar().Albedo : 0.3;
    // The floor keeps the logarithm finite for a body seen from its dark side; the magnitude then
    // ends at about 48.
    return kSunMagnitude - 2.5 * std::log10(std::max(albedo * width * width * lit, 1e-30));
}

}  // namespace Tovu::Sky
