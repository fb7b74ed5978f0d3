/*
 * Lights the Moon by where the Sun, the Earth and the viewer are. UpdateMaterial works out the
 * size and place of the Earth's shadow, the exposure and the earthlight, and writes them over what
 * SolidSurface has set. What depends on the camera follows in BeforeDraw, which Init subscribes to
 * the renderer. Init also fetches the shadow texture that UpdateMaterial passes on, so it has to
 * come first.
 */
#include "sky/render/surfaces/MoonSurface.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"
#include "sky/render/surfaces/CastShadow.h"

namespace Tovu::Sky {

using Engine::Global;

namespace {

// How a photographer exposes a white surface under the Sun: for the full Moon, for a thin crescent, and for one that is
// dark in the Earth's shadow.
constexpr double kFullExposure = 1.3;
constexpr double kCrescentExposure = 3.1;
constexpr double kEclipseExposure = 5.8;

// A smooth step from 0 to 1.
double Step(double x, double from, double to) {
    // Outside the two limits the result stays at 0 or 1. Step(0.2, 0.1, 0.5) has t = 0.25 and
    // gives 0.0625 * 2.5, about 0.16. The limits must differ, as their difference is the divisor.
    const double t = std::clamp((x - from) / (to - from), 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

float Mix(double a, double b, double part) {
    return static_cast<float>(a + (b - a) * part);
}

Engine::Vector4 ToVector(const Engine::Vector3& v, double w = 0) {
    return {v.x, v.y, v.z, static_cast<float>(w)};
}

}  // namespace

EarthShadow::EarthShadow(double sunRadius, double earthRadius, double moonRadius, double earthToSun,
                         double earthToMoon) {
    // The umbra is a cone whose side leans inward by this angle, so earthRadius / narrowing is
    // nearly its length. What is left of that length at the Moon's near side, times the tangent,
    // is the umbra's radius there. With radii 109.2, 1 and 0.273 and distances 23481 and 60.3, the
    // angle is 0.0046, the length 217, the umbra about 0.72 and the penumbra about 1.28. The Sun
    // must be larger than the Earth: equal radii would make the angle 0.
    const double narrowing = std::asin((sunRadius - earthRadius) / earthToSun);
    umbra = std::tan(narrowing) * std::abs(earthRadius / narrowing - (earthToMoon - moonRadius));
    penumbra = earthToMoon * (sunRadius + earthRadius) / earthToSun + earthRadius;
}

void MoonSurface::Init(BaseBody& body, const std::string& tag) {
    SolidSurface::Init(body, tag);
    earthShadow_ = Global<Engine::Assets>().FindTexture("Textures/Planets/Sprites/Earth-shadow");
    // The callback holds this, so the subscription is kept in a member beside what it uses.
    beforeDraw_ = Renderer().BeforeDraw.Subscribe([this](Engine::Camera& camera) { BeforeDraw(camera); });
}

void MoonSurface::UpdateMaterial() {
    SolidSurface::UpdateMaterial();
    const SolarObject* earth = Solar().Parent(Jd());
    if (!earth) return;
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const INavigator& navigator = *SkyCoreBase::Navigator();
    const Vector3D sunPlace = Body().Provider().LightPosition();
    const Vector3D earthPlace = earth->GetPosition(Jd(), navigator);
    const Vector3D place = Body().Provider().Position();
    const double toEarth = Vector3D::Distance(place, earthPlace);
    const EarthShadow shadow(kSunRadius, earth->Radius(), Solar().Radius(), Vector3D::Distance(sunPlace, earthPlace),
                             toEarth);
    // The point on the shadow's axis that is as far behind the Earth as the Moon is. The nearer
    // the Moon is to it, the deeper it stands in the shadow.
    const Vector3D middle = earthPlace + (earthPlace - sunPlace).Normalized() * toEarth;

    Engine::Material& material = *Material();
    const float level = viewer.LODCoef(Solar(), Jd(), 2, 6);
    material.SetTexture("_ShadowTex", earthShadow_);
    material.SetFloat("_PhaseAlpha", 0.03f);
    material.SetFloat("_SoftShadow", 2 - level);
    material.SetFloat("_ShiftShadow", 0.5f);
    material.SetFloat("_Brightness", 1);
    material.SetFloat("_FakeSize", static_cast<float>(Body().Provider().SurfaceRadius() / Solar().Radius()));
    material.SetVector("_EarthShadowPoint", ToVector(viewer.AstroToScene(middle, true, false)));
    material.SetFloat("_Umbra", static_cast<float>(shadow.umbra));
    material.SetFloat("_Penumbra", static_cast<float>(shadow.penumbra));
    // The umbra's radius times the first factor is 0.6, and the width of the ring of half-shade
    // around it times the second is 0.4, so together they come to 1.
    material.SetFloat("_UmbraK", static_cast<float>(0.6 / shadow.umbra));
    material.SetFloat("_PenumbraK", static_cast<float>(0.4 / (shadow.penumbra - shadow.umbra)));
    material.SetFloat("_BumpIntensity", level * level);

    // As it is exposed from where the viewer stands.
    const Vector3D toSun = (sunPlace - place).Normalized();
    const Vector3D toEye = (viewer.Position() - place).Normalized();
    // The part of the disc that is lit for the viewer: 1 with the Sun behind the eye, 0.5 for a
    // half moon, 0 with the Sun behind the Moon.
    const double lit = (1 + Vector3D::Dot(toSun, toEye)) / 2;
    // How far the Moon's centre is inside the umbra, in Moon radii, and negative outside. From 1
    // on the whole disc is in the dark and gets the full eclipse exposure.
    const double depth = (shadow.umbra - Vector3D::Distance(place, middle)) / Solar().Radius();
    // From a half moon upward this is 1.3, below a tenth lit it is 3.1, and at 0.3 it is midway,
    // 2.2.
    const float byPhase = Mix(kCrescentExposure, kFullExposure, Step(lit, 0.1, 0.5));
    material.SetFloat("_Exposure", Mix(byPhase, kEclipseExposure, Step(depth, 0.2, 1)));

    // The Earth lights the night, bluish: fully around new moon, not at all when the Moon is full. By a measure of our
    // own, some 400 times as strong as it is, or nobody would see it beside the day.
    const Vector3D earthward = (earthPlace - place) / toEarth;
    // At full moon the Sun and the Earth lie the same way and this is 0; at new moon they are
    // opposite and it is 1. At half moon 0.5 to the power 2.4 is about 0.19, so the strength in w
    // is about 0.0097.
    const double litEarth = (1 - Vector3D::Dot(toSun, earthward)) / 2;
    material.SetVector("_Earthlight", ToVector(ToLocal(earthward), 0.051 * std::pow(litEarth, 2.4)));
}

void MoonSurface::BeforeDraw(const Engine::Camera& camera) {
    Engine::Material* material = Material();
    // A camera may draw while there is no material yet.
    if (!material) return;
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const double part = std::clamp(Body().Provider().PixelSize() / camera.PixelViewport().height, 0.0f, 1.0f);
    material->SetFloat("_AAFactor", Mix(3, 6, part));
    // Goes from 0.2 to 0 as the surface fades in; the second value always makes up the rest to 1.
    const float shadow = Mix(0.2, 0, Global<RenderShared>().surfaceFade);
    material->SetVector("_ShadowIntensity", {shadow, 1 - shadow, 0, 0});
    const double distance = Vector3D::Distance(Body().Provider().Position(), viewer.Position());
    // Height above the ground in radii of the drawn globe: 0 on the ground, and held at 1 from one
    // radius upward.
    const double height = distance / Body().Provider().SurfaceRadius() - 1;
    material->SetFloat("_Landing", static_cast<float>(std::clamp(height, 0.0, 1.0)));
}

}  // namespace Tovu::Sky
