/*
 * Shows the surface of a sun with two detail textures that drift against each other, and a glow
 * that stands in when the sun's intensity is almost nothing. UpdateTransformation decides whether
 * the glow should show, starts its fade and places it; UpdateColors moves the fade on and writes
 * it into the glow's colour. PlaceObjectBeforeCamera holds the geometry, which NewStarSurface also
 * uses through PlaceGlow.
 */
#include "sky/render/suns/SunSurface.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Quaternion;
using Engine::Vector3;

namespace {

constexpr int kFinestDetail = 2;
constexpr float kGlowTime = 0.5f;

}  // namespace

void SunSurface::Init(BaseBody& body, const std::string& tag) {
    SolidSurface::Init(body, tag);
    gradient_ = Global<Engine::Assets>().FindTexture("Textures/Gradient");
    beforeDraw_ = Renderer().BeforeDraw.Subscribe([this](Engine::Camera& camera) { BeforeDraw(camera); });
}

void SunSurface::ConfigureLoader() {
    SolidSurface::ConfigureLoader();
    Loader().materialTextureNameParams = DetailOf;
}

LodResourceLoaderObject::TextureParams SunSurface::DetailOf(int level) {
    LodResourceLoaderObject::TextureParams params;
    for (const char* slot : {"DetailL", "DetailR"}) {
        const std::string name = LodResourceLoaderHelper::CombineNameWithLOD(std::string("Stars/Detail/Star") + slot,
                                                                             std::min(level, kFinestDetail));
        params[slot].customFullName =
            LodResourceLoaderHelper::GetAssetBundleStreamingAssetsPath(name, ResourceKind::Texture);
    }
    return params;
}

void SunSurface::UpdateMaterial() {
    SolidSurface::UpdateMaterial();
    Engine::Material& material = *Material();
    material.SetTexture("_LightTex", gradient_);
    const double turns = Global<Engine::Clock>().RunningTime() / 20 * speed;
    // Only the part of a turn counts, from -0.5 to 0.5: 1.85 turns give -0.15. Without this the
    // float would grow coarse after a long run and the drift would stutter.
    const auto shift = static_cast<float>(std::remainder(turns, 1));
    material.SetVector("_DetailLTexPlace", {1, 1, shift, 0});
    material.SetVector("_DetailRTexPlace", {1, 1, -shift, 0});
}

// While one flies to it, it stays.
Engine::Color SunSurface::ShownColor() const {
    const bool isSelected = Global<InfoState>().skyObject.get() == &Solar();
    const float fade = isSelected ? 1 : Global<RenderShared>().surfaceFade;
    return mainColor.WithAlpha(mainColor.a * opacity * fade);
}

void SunSurface::UpdateColors(const Engine::Color& color) {
    SolidSurface::UpdateColors(color);
    if (!glow) return;
    // The fade moves on here, so it stands still while nobody updates the colours.
    if (glowVisibility_.Processing()) glowVisibility_.Update(Global<Engine::Clock>().FrameTime());
    glow->OwnMaterial()->SetColor("_Color", color.WithAlpha(color.a * glowVisibility_.Current()));
}

void SunSurface::BeforeDraw(const Engine::Camera& camera) {
    if (!Material()) return;
    // The share of the picture's height that the sun takes, cut off at 1. The factor runs from 1
    // for a tiny sun to 6, with 3.5 at half the height.
    const float part = std::clamp(Body().Provider().PixelSize() / camera.PixelViewport().height, 0.0f, 1.0f);
    Material()->SetFloat("_AAFactor", 1 + 5 * part);
}

// --- The glow

void SunSurface::UpdateTransformation(const Engine::Matrix4x4& mvp1) {
    SolidSurface::UpdateTransformation(mvp1);
    if (!glow) return;
    const float target = SkyHost::Ask(&SkyHost::GetSunIntensity) <= 0.001f ? 1 : 0;
    if (glowVisibility_.Target() != target) {
        // Begins at the current value, so a change of mind halfway does not make the glow jump.
        glowVisibility_.StartAnimation(target, glowVisibility_.Current(), MathLib::Curve::NonLinear, kGlowTime);
    }
    // An invisible glow is not placed. Once its fade has left 0, it is placed anew at each call.
    if (glowVisibility_.Current() > 0) PlaceGlow(glow->Object(), Body().Provider(), Object().Position());
}

void SunSurface::PlaceGlow(Engine::SceneObject& glow, const SolarBodyProvider& star, const Vector3& center) {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const auto radius = static_cast<float>(star.SurfaceRadius());
    const Vector3 camera = viewer.AstroToScene(viewer.Position(), true, false);
    PlaceObjectBeforeCamera(glow, 0.925f * radius, 0.4f * radius, camera, center);
}

void SunSurface::PlaceObjectBeforeCamera(Engine::SceneObject& object, float radius, float shift, const Vector3& camera,
                                         const Vector3& center) {
    const float distance = Length(camera - center);
    if (distance <= 0) return;
    // The edge that the camera sees is a circle, somewhat nearer than the middle.
    const float nearer = radius * radius / distance;
    const float edge = std::sqrt(radius * radius - nearer * nearer);
    // Moved nearer by shift, the object must shrink to cover the same circle. In the example with
    // a shift of 1.2, it stands 2 instead of 3.2 from the camera, and the scale is 2 * 2.4 / 3.2 /
    // 3 = 0.5.
    const float scale = (distance - nearer - shift) * edge / (distance - nearer) / radius;
    // A camera on or inside the sphere sees no edge: the root is of a negative number, or zero is
    // divided by zero. The object then keeps its old place.
    if (std::isnan(scale)) {
        return Engine::Log::Error("PlaceObjectBeforeCamera error (" + object.Name() + ")");
    }
    const Vector3 toCamera = (camera - center) / distance;
    object.SetLocalScale({scale, scale, scale});
    object.SetPosition(center + toCamera * (nearer + shift));
    // The quarter turn about x acts first and brings the object's y axis onto the line of sight,
    // so a model that lies flat stands across the view.
    object.SetRotation(Quaternion(MathLib::QuaternionD::LookRotation(Vector3D(-toCamera))) *
                       Quaternion::AngleAxis(90, {1, 0, 0}));
}

}  // namespace Tovu::Sky
