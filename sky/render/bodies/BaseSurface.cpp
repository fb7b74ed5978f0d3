/*
 * Shows, hides and places one layer of a body. The body calls Init first, then Launch for each
 * change of visibility and UpdateTransformation to bring the matrix to the material. Each show or
 * hide ends in OnShowDone, which calls VisibilityChangeFinished. The fade colour is stored here
 * and reaches the material with the next UpdateTransformation.
 */
#include "sky/render/bodies/BaseSurface.h"

#include "engine/scene/SceneObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"

namespace Tovu::Sky {

using Engine::Vector3;
using Engine::Vector4;

namespace {

constexpr const char* kFade = "COLOR_POST_EFFECT_ON";

}  // namespace

void BaseSurface::Init(BaseBody& body, const std::string& tag) {
    body_ = &body;
    tag_ = tag;
    ConfigureLoader();
}

const SolarObject& BaseSurface::Solar() const {
    return body_->Provider().Object();
}

double BaseSurface::Jd() const {
    return body_->Provider().Jd();
}

Engine::MeshRenderer& BaseSurface::Renderer() const {
    // Found or added at the first use and then kept, so a surface that never draws gets no
    // renderer from here.
    if (!renderer_) renderer_ = &Object().GetOrAdd<Engine::MeshRenderer>();
    return *renderer_;
}

Engine::Material* BaseSurface::Material() const {
    return Renderer().SharedMaterial().get();
}

// --- Visibility

void BaseSurface::Launch(bool open) {
    if (open) {
        OnEnableSurface();
        Show();
    } else {
        OnDisableSurface();
        Hide();
    }
}

void BaseSurface::Show() {
    Object().SetActive(true);
    OnShowDone();
}

void BaseSurface::Hide() {
    OnHideDone();
}

void BaseSurface::OnShowDone() const {
    // Whoever is told may remove this surface.
    const auto finished = VisibilityChangeFinished;
    if (finished) finished();
}

void BaseSurface::OnHideDone() {
    // Inactive before the report, so that the listener already finds the surface hidden.
    Object().SetActive(false);
    OnShowDone();
}

// --- Material

void BaseSurface::UpdateTransformation(const Engine::Matrix4x4& mvp1) {
    // Comes before the check below, because the matrices are needed with or without a fade.
    PlaceMesh(Renderer(), mvp1);
    Engine::Material* material = Material();
    if (!material || !fades_) return;
    material->EnableKeyword(kFade);
    material->SetColor("_FadeColor", fadeColor_);
}

void BaseSurface::PlaceMesh(const Engine::MeshRenderer& renderer, const Engine::Matrix4x4& mvp1) {
    // The viewer stands at the origin of the scene.
    const Engine::Matrix4x4& place = renderer.Object().LocalToWorld();
    const Vector3 toEye = -place.Translation();
    const auto axis = [&](int i) { return Vector3{place.m[0][i], place.m[1][i], place.m[2][i]}; };
    // Divided by the squared length of the axis, which gives units of the mesh. With an axis of
    // length 2 and the eye 6 away along it, this is 12 / 4 = 3.
    const auto along = [&](int i) { return Dot(axis(i), toEye) / Dot(axis(i), axis(i)); };
    for (const auto& material : renderer.SharedMaterials()) {
        material->SetMatrix("mvp1", mvp1);
        material->SetVector("_LocalEye", {along(0), along(1), along(2), 0});
        // Height against width: 0.9 for a globe whose y axis is scaled to nine tenths of its x
        // axis.
        material->SetFloat("_Polar", Length(axis(1)) / Length(axis(0)));
    }
}

Vector3 BaseSurface::ToLocal(const Vector3D& direction) const {
    return Object().Rotation().Inverse() * SkyCoreBase::Viewer()->AstroToScene(direction, true, true);
}

void BaseSurface::UpdateFadeColor(const Engine::Color& color) {
    fadeColor_ = color;
}

bool BaseSurface::EnabledFadeColor() const {
    return fades_;
}

void BaseSurface::SetEnabledFadeColor(bool enabled) {
    fades_ = enabled;
    Engine::Material* material = Material();
    // Switching off takes effect at once, while switching on waits for UpdateTransformation.
    if (material && !enabled) material->DisableKeyword(kFade);
}

}  // namespace Tovu::Sky
