/*
 * Places satellites on the screen and lights their models. The point turns to the line of sight
 * and is scaled to keep its size in pixels, while the model has its real size and attitude and is
 * lit by the Sun and the body below. Both set their transform first and then let PlaceOnScreen
 * make a matrix from it, one that makes up for the low precision of scene positions. The model
 * also steers its loader: Init sets the callbacks and the path, and light and color reach the
 * materials once the model is ready.
 */
#include "sky/render/travellers/SatelliteSurface.h"

#include <cmath>

#include "common/foundation/device/PixelScale.h"
#include "common/interface/meshes/Helper.h"
#include "engine/base/Global.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/ITrajectoryObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/render/surfaces/PathManager.h"
#include "sky/render/travellers/LightFromBelow.h"

namespace Tovu::Sky {

using Engine::Color;
using Engine::Material;
using MathLib::QuaternionD;
using MathLib::Vector3D;

// The object must already have its final position, rotation and scale. Without the high quality of
// projection, no matrix is set.
void PlaceOnScreen(Engine::SceneObject& object, const Vector3D& place, double reach) {
    if (!SkyCoreBase::ProjectionHighQuality()) return;
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const auto [near, depth] = ITrajectoryObject::GetLocalNearFar(place, viewer, reach);
    // The viewer is moved by the same error, so the distance between both stays exact. If
    // 1000.00002 is held as 1000 in the scene, the viewer shifts by 0.00002 as well.
    const Vector3D lost = place - Vector3D(object.Position());  // with the single precision of the scene
    const Engine::Matrix4x4 mvp1 =
        SkyCoreBase::UpdateMatrix(viewer, viewer.Position() - lost, object.LocalToWorld(), near, depth);
    Helper::UpdateSharedMaterialRecursively(object, [&](Material& material) { material.SetMatrix("mvp1", mvp1); });
}

// Only addresses are kept, so both must outlive this surface.
void SatelliteSurface::Init(const Satellite& satellite, const ITimeData& time) {
    satellite_ = &satellite;
    time_ = &time;
}

Vector3D SatelliteSurface::Position() const {
    return satellite_->GetPosition(Jd(), *SkyCoreBase::Navigator());
}

// Derived classes call this after they have set rotation and scale, since the matrix includes
// them.
void SatelliteSurface::UpdateTransformation() {
    PlaceOnScreen(Object(), Position(), 5 * Satellite::SurfaceRadius);
}

void SatelliteSurface::UpdateColor(const Color& color) {
    Object().Get<Engine::MeshRenderer>()->SharedMaterial()->SetColor("_Color", color);
}

// --- A point

void SatellitePointSurface::OnUpdate() {
    UpdateTransformation();
    // The size of a point as a part of the screen's height.
    const float size = PixelSize * PixelScale(1) / SkyCoreBase::Viewer()->Height();
    Object().Get<Engine::MeshRenderer>()->SharedMaterial()->SetFloat("_Scale", size);
}

void SatellitePointSurface::UpdateTransformation() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const Vector3D direction = Solar().GetDirection(viewer, Jd(), *SkyCoreBase::Navigator());
    Object().SetLocalRotation(viewer.AstroToScene(QuaternionD::LookRotation(direction, Vector3D::up), true));
    const double distance = Vector3D::Distance(Position(), viewer.Position());
    // Grows with the distance, so the point looks equally large from everywhere: twice as far
    // away, its scale is twice as great.
    const auto size = static_cast<float>(distance * viewer.Tan() * Solar().PixelSize * 4 / viewer.Height());
    Object().SetLocalScale({size, size, size});
    SatelliteSurface::UpdateTransformation();
}

// --- A model

void SatelliteModelSurface::Init(const Satellite& satellite, const ITimeData& time) {
    SatelliteSurface::Init(satellite, time);
    loader_ = Object().Get<TemplateResourceLoaderObject>();
    loader_->LoadingComplete = [this](int) {
        // The loaded objects take the layer of this one. Place and light are set here too, so that
        // the model does not wait for the next update.
        loader_->LodSceneObject()->SetLayerOfSubtree(Object().Layer());
        UpdateTransformation();
        UpdateMaterial();
    };
    // The next question asks for the one that is always there. A load that was called off has no level.
    loader_->LoadingFailed = [this](int lod) {
        if (lod >= 0) LoadFrom("Default");
    };
    const auto& paths = Engine::Global<PathManager>();
    loader_->sourceType = paths.UseStreamingAssets() ? ResourceSourceType::StreamingAssetsAssetBundle
                                                     : ResourceSourceType::LocalAssetBundle;
    // Read before LoadFrom writes over it. The folder is kept apart, so that a second tag replaces
    // the first and is not appended to it.
    folder_ = PathManager::Join(paths.SatelliteModelPathPrefix(), loader_->sourcePath);
    LoadFrom(satellite.ModelId.empty() ? "Default" : satellite.ModelId);
}

void SatelliteModelSurface::LoadFrom(const std::string& tag) {
    loader_->sourcePath = PathManager::Join(folder_, tag);
}

float SatelliteModelSurface::PixelSize() const {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    // The field of view that the viewer is heading for, so that a zoom can call for the model
    // before it is over.
    const double tan = std::tan(viewer.TargetFov(Solar()) / 2 * MathLib::MathEx::Deg2Rad);
    const double distance = Vector3D::Distance(Position(), viewer.Position());
    // The radius against half the view's height, times the full height, gives the diameter. With a
    // ratio of radius to distance of 0.001, a tangent of 0.5 and 1000 pixels, that is 2 pixels.
    return static_cast<float>(Satellite::SurfaceRadius / distance * viewer.Height() / tan);
}

void SatelliteModelSurface::OnUpdate() {
    UpdateTransformation();
    if (IsReady()) UpdateMaterial();
}

void SatelliteModelSurface::UpdateTransformation() {
    // Radians: models are made for this turn.
    static const QuaternionD baseRotation = QuaternionD::AngleAxis(90, Vector3D::up);
    // The base turn acts first, in the model's own axes, and then the satellite's attitude.
    const QuaternionD turn = Solar().LocalRotation(Jd()) * baseRotation;
    Object().SetLocalRotation(SkyCoreBase::Viewer()->AstroToScene(turn, true));
    Object().SetLocalScale(Engine::Vector3{1, 1, 1} * static_cast<float>(Satellite::SurfaceRadius));
    SatelliteSurface::UpdateTransformation();
}

void SatelliteModelSurface::UpdateMaterial() {
    const auto inModel = [&](const Vector3D& direction, float w) {
        const Engine::Vector3 v =
            Object().Rotation().Inverse() * SkyCoreBase::Viewer()->AstroToScene(direction, true, true);
        return Engine::Vector4{v.x, v.y, v.z, w};
    };
    const Vector3D toSun = (-SkyCoreBase::Navigator()->Center(Jd()) - Position()).Normalized();
    // The satellite must have a parent at this time.
    const LightFromBelow below(Solar(), *Solar().Parent(Jd()), Jd());
    Helper::UpdateSharedMaterialRecursively(*loader_->LodSceneObject(), [&](Material& material) {
        material.SetVector("_LightDir", inModel(toSun, 0));
        material.SetVector("_Below", inModel(below.direction, below.part));
        material.SetColor("_BelowColor", below.color);
    });
    // Gives a model that has just been loaded the color that was asked for before it was there.
    UpdateColor(color_);
}

void SatelliteModelSurface::UpdateColor(const Color& color) {
    color_ = color;
    if (!IsReady()) return;
    Helper::UpdateSharedMaterialRecursively(*loader_->LodSceneObject(), [&](Material& material) {
        // The first color seen under a material's name is kept, and each tint starts from it.
        // Otherwise tints would pile up: 0.8 tinted twice by 0.5 would end at 0.2 and not at 0.4.
        const Color& own = originalColors_.try_emplace(material.Name(), material.GetColor("_Color")).first->second;
        material.SetColor("_Color", own * color);
    });
}

}  // namespace Tovu::Sky
