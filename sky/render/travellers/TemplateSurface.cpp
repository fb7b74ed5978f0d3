/*
 * Fits a loaded model of many parts into the drawing of a body. The loader is first given its path
 * and a callback; once the model is there, matrices, tints, shadow and light are written straight
 * into the materials of its renderers. Until then these updates return without doing anything.
 * Each part gets its matrix by a walk down the tree, and its directions by undoing its rotation.
 */
#include "sky/render/travellers/TemplateSurface.h"

#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"
#include "sky/render/surfaces/PathManager.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Matrix4x4;
using Engine::MeshRenderer;
using Engine::SceneObject;

namespace {

Matrix4x4 LocalPlace(const SceneObject& object) {
    return Matrix4x4::TRS(object.LocalPosition(), object.LocalRotation(), object.LocalScale());
}

// Step by step, because from far away the places in the scene are too coarse for small parts.
void Place(const SceneObject& object, const Matrix4x4& toScreen) {
    if (const auto* renderer = object.Get<MeshRenderer>()) {
        for (const auto& material : renderer->SharedMaterials()) material->SetMatrix("mvp1", toScreen);
    }
    // The matrix handed in already holds the object's own local place, so each child adds only its
    // own on the right.
    for (int i = 0; i < object.ChildCount(); ++i) Place(*object.Child(i), toScreen * LocalPlace(*object.Child(i)));
}

}  // namespace

void TemplateSurface::ConfigureLoader() {
    // Extends the path that is already set on the loader, so a second call would append the tag
    // once more.
    Model().sourcePath = PathManager::Join(Model().sourcePath, MainTag());
    Model().LoadingComplete = [this](int level) { LoadingComplete(level); };
}

void TemplateSurface::LoadFrom(const std::string& prefix, const std::string& name) {
    Model().sourceType = Global<PathManager>().UseStreamingAssets() ? ResourceSourceType::StreamingAssetsAssetBundle
                                                                    : ResourceSourceType::LocalAssetBundle;
    Model().sourcePath = PathManager::Join(prefix, name);
    Model().LoadingComplete = [this](int level) { LoadingComplete(level); };
}

void TemplateSurface::LoadingComplete(int level) {
    Model().LodSceneObject()->SetLayerOfSubtree(Object().Layer());
    BaseLoadingSurface::LoadingComplete(level);
}

void TemplateSurface::ForEachMaterial(const std::function<void(Engine::Material&)>& change) const {
    if (!IsReady()) return;
    for (const MeshRenderer* renderer : Model().LodSceneObject()->GetAllBelow<MeshRenderer>()) {
        for (const auto& material : renderer->SharedMaterials()) change(*material);
    }
}

void TemplateSurface::UpdateTransformation(const Matrix4x4&) {
    if (!IsReady()) return;
    const Matrix4x4 toScreen = Body().Provider().ModelMatrix(Body().Object());
    // The body's matrix is followed by this object's place and then by that of the loaded root,
    // which counts on this object hanging directly below the body's.
    Place(*Model().LodSceneObject(), toScreen * LocalPlace(Object()) * LocalPlace(*Model().LodSceneObject()));
}

void TemplateSurface::UpdateColors(const Engine::Color& color) {
    ForEachMaterial([&](Engine::Material& material) {
        // Only the first colour seen under a name is kept, and each tint starts from it: halving
        // twice gives 0.5 of the original, not 0.25.
        const Engine::Color& own =
            originalColors_.try_emplace(material.Name(), material.GetColor("_Color")).first->second;
        material.SetColor("_Color", own * color);
    });
}

void TemplateSurface::UpdateShadowIntensity(float shadow) {
    ForEachMaterial([&](auto& material) { material.SetVector("_ShadowIntensity", {shadow, 1 - shadow, 0, 0}); });
}

void TemplateSurface::UpdateLightDir(const Vector3D& light) {
    SetDirection("_LightDir", light, 0);
}

void TemplateSurface::SetDirection(const char* property, const Vector3D& direction, float w) const {
    if (!IsReady()) return;
    const Engine::Vector3 inScene = SkyCoreBase::Viewer()->AstroToScene(direction, true, true);
    for (const MeshRenderer* renderer : Model().LodSceneObject()->GetAllBelow<MeshRenderer>()) {
        // The inverse rotation brings the direction from the axes of the scene into those of the
        // part.
        const Engine::Vector3 local = renderer->Object().Rotation().Inverse() * inScene;
        for (const auto& material : renderer->SharedMaterials()) {
            material->SetVector(property, {local.x, local.y, local.z, w});
        }
    }
}

void UFOSurface::ConfigureLoader() {
    LoadFrom(Global<PathManager>().UFOSurfacePathPrefix(), PathManager::Join(Solar().TypeIdentifier(), Solar().name));
}

}  // namespace Tovu::Sky
