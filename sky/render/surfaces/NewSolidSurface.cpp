/*
 * Adds coloured light, a glowing edge and the shadows of other bodies to a solid globe. Init turns
 * the two gradients into textures, LoadingComplete gives the light to the loaded material, and
 * UpdateMaterial renews the shadows of whatever Casters returns. Before a draw, listeners of the
 * body learn how the camera sees it.
 */
#include "sky/render/surfaces/NewSolidSurface.h"

#include <cmath>
#include <numbers>

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"

namespace Tovu::Sky {

void NewSolidSurface::Init(BaseBody& body, const std::string& tag) {
    SolidSurface::Init(body, tag);
    // The gradients are read here once, so they must be set before Init.
    lightingLut_ = lightingColor.ToTexture();
    shadowLut_ = shadowColor.ToTexture(true);
    beforeDraw_ = Renderer().BeforeDraw.Subscribe([this](Engine::Camera& camera) { TellHowItIsSeen(camera); });
}

void NewSolidSurface::LoadingComplete(int level) {
    SolidSurface::LoadingComplete(level);
    Engine::Material& material = *Material();
    material.SetTexture("_LightingLut", lightingLut_);
    material.SetFloat("_Power", power);
    material.SetFloat("_Density", density);
    // Told last, so that listeners find the material with its values set.
    Body().MainSurfaceLoadingComplete(level, *this);
}

void NewSolidSurface::UpdateMaterial() {
    SolidSurface::UpdateMaterial();
    WriteShadowsOf(Casters(), shadowLut_);
}

Engine::Color NewSolidSurface::ShownColor() const {
    return mainColor.WithAlpha(mainColor.a * opacity);
}

std::vector<const SolarObject*> NewMoonSurface::Casters() const {
    const SolarObject* planet = Solar().Parent(Jd());
    // An empty list means no shadow: for a moon without a parent, and as soon as it is drawn at
    // all larger.
    if (!planet || Solar().FakeSizeProgress() != 0) return {};
    return {planet};
}

void NewSolidSurface::TellHowItIsSeen(const Engine::Camera& camera) {
    auto& listeners = Body().MainSurfaceWillRender;
    if (listeners.Empty()) return;
    BaseBody::WillRenderInfo info;
    info.camera = &camera;
    info.worldCameraPosition = camera.Object().Position();
    info.localCameraPosition = Object().WorldToLocal().Point(info.worldCameraPosition);
    info.localDistance = Length(info.localCameraPosition);
    info.cameraTan = std::tan(camera.FieldOfView() * std::numbers::pi_v<float> / 360);
    // The field of view is in degrees, and dividing by 360 also halves it. At 60 degrees the
    // tangent is 0.577; from a distance of 10, one local unit then fills 1 / 10 / 0.577, about
    // 0.17 of half the screen's height.
    info.verticalScreenSize = 1 / info.localDistance / info.cameraTan;
    listeners(info);
}

}  // namespace Tovu::Sky
