/*
 * Feeds a loaded surface's material with light direction, colour and shadow strength, in that
 * order. LoadingComplete makes this pass as soon as a level has arrived, and OnUpdate repeats it
 * while the loader is ready. Each value goes through a virtual setter, so a subclass can change
 * one and keep the rest.
 */
#include "sky/render/surfaces/BaseLoadingSurface.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"

namespace Tovu::Sky {

using Engine::Global;

namespace {

// In pixels of a view that frames the body: from here on its shadows are as strong as they get.
constexpr double kMagicMissionDistance = 7;

}  // namespace

void BaseLoadingSurface::LoadResources() {
    Loader<BaseResourceLoaderObject>().LoadResources();
}

void BaseLoadingSurface::UnloadResources() {
    Loader<BaseResourceLoaderObject>().UnloadResources();
}

bool BaseLoadingSurface::IsReady() const {
    return Loader<BaseResourceLoaderObject>().IsReady();
}

void BaseLoadingSurface::OnUpdate() {
    if (IsReady()) UpdateMaterial();
}

void BaseLoadingSurface::LoadingComplete(int) {
    Body().UpdateTransformation();
    UpdateMaterial();
}

void BaseLoadingSurface::UpdateMaterial() {
    UpdateLightDir(-Solar().GetPosition(Jd(), Vector3D::zero).Normalized());
    UpdateColors(ShownColor());
    UpdateShadowIntensity(Solar());
}

// Measures the body's radius against the view, then maps sizes from 1 to 7 onto 0.2 to 0.5: a size
// of 4 gives a part of 0.5 and a strength of 0.35. The clamp holds smaller and larger bodies at
// the two ends.
void BaseLoadingSurface::UpdateShadowIntensity(const SolarObject& body) {
    const Vector3D place = body.GetPosition(Jd(), *SkyCoreBase::Navigator());
    const double distance = Vector3D::Distance(SkyCoreBase::Viewer()->Position(), place);
    const double size = body.Radius() / distance * InfoState::InfoScreenGap() / SkyCoreBase::Viewer()->UniversalTan();
    const double part = std::clamp((size - 1) / (kMagicMissionDistance - 1), 0.0, 1.0);
    UpdateShadowIntensity(static_cast<float>(part * 0.3 + 0.2));
}

Engine::Color BaseLoadingSurface::ShownColor() const {
    auto& info = Global<InfoState>();
    const double jd = Jd();
    float alpha = mainColor.a * opacity;
    // With a landing mission of the current or the previous object on it, the body skips the
    // animation's fade and keeps the alpha of its colour and opacity.
    const bool carriesProbe =
        Solar().HasLandingMission(info.skyObject.get(), jd) || Solar().HasLandingMission(info.prevSkyObject.get(), jd);
    if (!carriesProbe) alpha *= info.AnimationAlpha(Solar(), jd);
    return mainColor.WithAlpha(alpha);
}

void BaseLoadingSurface::UpdateColors(const Engine::Color& color) {
    Material()->SetColor("_Color", color);
}

void BaseLoadingSurface::UpdateShadowIntensity(float shadow) {
    // The two parts add up to 1: a strength of 0.35 goes in as 0.35 and 0.65.
    Material()->SetVector("_ShadowIntensity", {shadow, 1 - shadow, 0, 0});
}

void BaseLoadingSurface::UpdateLightDir(const Vector3D& light) {
    const Engine::Vector3 local = ToLocal(light);
    Material()->SetVector("_LightDir", {local.x, local.y, local.z, 0});
}

}  // namespace Tovu::Sky
