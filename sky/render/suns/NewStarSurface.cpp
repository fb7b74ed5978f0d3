/*
 * Shows the globe of a star and is the source of MainSurfaceWillRender. Before a camera draws the
 * globe, BeforeDraw measures how large the star appears there and passes it on to the layers and
 * flares that listen. The loader brings the material, after which the star's colours are written
 * to it; UpdateMaterial then drives the movement and the optional glow.
 */
#include "sky/render/suns/NewStarSurface.h"

#include <cmath>

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/MathEx.h"
#include "sky/render/bodies/BaseBody.h"
#include "sky/render/bodies/Pace.h"
#include "sky/render/suns/StarLayer.h"
#include "sky/render/suns/SunSurface.h"

namespace Tovu::Sky {

using Engine::Vector4;

namespace {

Vector4 ToVector(const Engine::Vector3& color) {
    return {color.x, color.y, color.z, 0};
}

}  // namespace

void NewStarSurface::Init(BaseBody& body, const std::string& tag) {
    BaseLoadingSurface::Init(body, tag);
    beforeDraw_ = Renderer().BeforeDraw.Subscribe([this](Engine::Camera& camera) { BeforeDraw(camera); });
    sort_ = body.TransparentSort.Subscribe([this](const TransparentOrderInfo& info) {
        // Steps of ten leave room for the layers of one star: at order 3 the globe is at 2030 plus
        // its offset, and a halo with 1999 comes just before, at 2029.
        if (Material()) Material()->SetQueue(10 * info.order + 2000 + renderQueueOffset);
    });
}

void NewStarSurface::ConfigureLoader() {
    LodResourceLoaderObject& loader = Loader();
    loader.NeededLOD = [this] { return Body().Provider().LODNumber(); };
    loader.MaterialLoaded = [this](int level) { LoadingComplete(level); };
    loader.meshPath = "Planets/Default";
    loader.meshAndMaterialAreNotSynced = true;
}

void NewStarSurface::LoadingComplete(int level) {
    BaseLoadingSurface::LoadingComplete(level);
    // The colours live in the material, so they are written again after each load. This also
    // covers colours that were set while there was no material.
    UpdateStarColors();
}

void NewStarSurface::UpdateStarColors() {
    Engine::Material* material = Material();
    if (!material) return;
    material->SetFloat("_Power", power);
    material->SetVector("_DetailColor", ToVector(detailColor));
    material->SetVector("_Detail2Color", ToVector(detail2Color));
    material->SetVector("_ActivityColor", ToVector(activityColor));
}

Vector4 NewStarSurface::AnimationPhase(double turns) {
    // For 3.7 turns the phase is 0.2, the later time 0.7 and its share 0.6. Towards 0.5 the
    // earlier time takes over fully; then the phase drops to 0 and the later time, now 0.5, shows
    // fully, so the wrap is not seen. The whole part goes while still a double, which keeps the
    // float exact.
    const auto phase = static_cast<float>(turns - std::floor(turns * 2) / 2);
    return {phase, phase + 0.5f, 1 - 2 * phase, 0};
}

void NewStarSurface::UpdateMaterial() {
    Material()->SetFloat("_Density", opacity * density);
    Material()->SetColor("_Color", mainColor);
    // animationSpeed is the length of a turn, so a larger value moves the surface more slowly.
    const double turns = SteadyTime(Pace::Slow) / animationSpeed;
    Material()->SetVector("_AnimPhase", AnimationPhase(turns));
    if (!eclipseGlow) return;
    const float alpha = mainColor.a * opacity * eclipseGlowAlpha;
    eclipseGlow->OwnMaterial()->SetColor("_Color", mainColor.WithAlpha(alpha));
}

void NewStarSurface::UpdateTransformation(const Engine::Matrix4x4& mvp1) {
    BaseLoadingSurface::UpdateTransformation(mvp1);
    if (eclipseGlow && eclipseGlowAlpha > 0) {
        SunSurface::PlaceGlow(eclipseGlow->Object(), Body().Provider(), Object().Position());
    }
}

void NewStarSurface::BeforeDraw(const Engine::Camera& camera) {
    if (!Object().IsActiveInHierarchy()) return;
    BaseBody::WillRenderInfo info;
    info.camera = &camera;
    info.worldCameraPosition = camera.Object().Position();
    info.localCameraPosition = Object().LocalToWorld().Inverse().Point(info.worldCameraPosition);
    info.localDistance = Length(info.localCameraPosition);
    info.cameraTan = std::tan(camera.FieldOfView() / 2 * static_cast<float>(MathLib::MathEx::Deg2Rad));
    // In local space the globe's radius is 1, so this is its part of half the screen: at distance
    // 10 and 60 degrees, about 0.17.
    info.verticalScreenSize = 1 / info.localDistance / info.cameraTan;
    if (Material() && Body().Provider().UseFakeDistance()) {
        StarLayer::WriteFakeDistance(info.verticalScreenSize, *Material());
    }
    Body().MainSurfaceWillRender(info);
}

}  // namespace Tovu::Sky
