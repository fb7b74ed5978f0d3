/*
 * Opens a body by turning one half of its globe about the y axis, while the light swings from the
 * Sun to the viewer. LoadResources fetches two meshes and a texture, and nothing is drawn until
 * all three are there and the owner is ready. Show and Hide only start the animations, OnUpdate
 * moves them on, and UpdateTransformation then refreshes the materials and places the halves. The
 * angle is kept nowhere else than in the rotation of o2, from which Turned reads it for the shader
 * and for Opened.
 */
#include "sky/render/surfaces/InteriorSurface.h"

#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"
#include "sky/render/surfaces/BaseLoadingSurface.h"
#include "sky/render/surfaces/PathManager.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Quaternion;
using Engine::Vector3;
using MathLib::Curve;

namespace {

constexpr float kRadians = std::numbers::pi_v<float> / 180;

// Without what surrounds it.
BaseSurface* FindGlobe(const BaseBody& body) {
    // The first main surface of the loading kind wins; other kinds and missing ones fail the cast
    // and are passed over.
    for (const std::string& name : body.mainSurfaceNames) {
        if (auto* globe = dynamic_cast<BaseLoadingSurface*>(body.GetSurface(name))) return globe;
    }
    return nullptr;
}

}  // namespace

void InteriorSurface::Init(BaseBody& body, const std::string& tag) {
    BaseSurface::Init(body, tag);
    // An owner from the template takes precedence. If neither source gives one, scale and colour
    // stay as they are and UpdateTransformation draws nothing.
    if (!owner) owner = FindGlobe(body);
    if (!owner) return;
    Object().SetLocalScale(owner->Object().LocalScale());
    mainColor = owner->mainColor;
}

// --- Resources

template <class T>
void InteriorSurface::Load(const LodWork<LodResource<T>>& work, std::function<void(const std::shared_ptr<T>&)> take) {
    // Kept so that the destructor and UnloadResources can cancel it, as the callback below holds a
    // bare pointer to this surface.
    works_.push_back(work);
    work->Then([this, take](const LodPtr<T>& loaded) {
        // A failed load is not counted, so IsReady stays false.
        if (!loaded) return;
        loaded_.push_back(loaded);
        take(loaded->Asset());
        // Counted after the asset is in place, so that a full count means that all of them are
        // set.
        ++countLoaded_;
    });
}

void InteriorSurface::LoadResources() {
    // Anything but -1 means that loading has begun or is done, so a second call asks for nothing.
    // The count must be 0 before the first request, because each callback adds to it.
    if (countLoaded_ >= 0) return;
    countLoaded_ = 0;
    const auto& paths = Global<PathManager>();
    const auto source = paths.UseStreamingAssets() ? ResourceSourceType::StreamingAssetsAssetBundle
                                                   : ResourceSourceType::LocalAssetBundle;
    const auto path = [&](const char* folder, const std::string& name) {
        return PathManager::Join(PathManager::Join(paths.InteriorSurfacePathPrefix(), folder), name);
    };
    auto& loader = LodResourceLoader::MainLoader();
    const std::string& name = Solar().name;
    Load<Engine::Mesh>(loader.EnqueueLoadMeshAsync(path("Interiors", name + "0"), {}, {}, source),
                       [this](const auto& mesh) { o1->SetMesh(mesh); });
    Load<Engine::Mesh>(loader.EnqueueLoadMeshAsync(path("Interiors", name + "1"), {}, {}, source),
                       [this](const auto& mesh) { o2->SetMesh(mesh); });
    Load<Engine::Texture>(loader.LoadTextureAsync(path("Interiors/Textures", name), {}, {}, source),
                          [this](const auto& texture) { SetInside(texture); });
}

// Behind the ground come the materials of what shows inside.
void InteriorSurface::SetInside(const std::shared_ptr<Engine::Texture>& texture) {
    for (const Engine::MeshRenderer* half : {o1, o2}) {
        // Material 0 is the ground, which UpdateMaterial takes from the owner, so the inside
        // starts at 1.
        for (std::size_t i = 1; i < half->SharedMaterials().size(); ++i) {
            half->SharedMaterials()[i]->SetMainTexture(texture);
        }
    }
}

InteriorSurface::~InteriorSurface() {
    for (const auto& work : works_) work->Cancel();
}

void InteriorSurface::UnloadResources() {
    // The list is emptied before the first Cancel, so the loop runs over a list that nothing else
    // can change.
    for (const auto& work : std::exchange(works_, {})) work->Cancel();
    loaded_.clear();
    // Back to the state before loading, which lets LoadResources start again.
    countLoaded_ = -1;
    SetInside(nullptr);
    for (Engine::MeshRenderer* half : {o1, o2}) {
        half->SetMesh(nullptr);
        half->SharedMaterials().front()->SetOriginal(nullptr);
    }
}

// --- Opening and closing

Vector3 InteriorSurface::TowardsSun() const {
    return Vector3(-Solar().GetPosition(Jd(), Vector3D::zero).Normalized());
}

Vector3 InteriorSurface::TowardsViewer() const {
    return Vector3((SkyCoreBase::Viewer()->Position() - Body().Provider().Position()).Normalized());
}

void InteriorSurface::Turn(const Quaternion& turn, const Vector3& lightFrom, const Vector3& lightTo) {
    rotAnim_.StartAnimation(turn, o2->Object().LocalRotation(), Curve::NonLinear, animationTime);
    // The light takes half the time of the turn: 1 of the 2 seconds by default. The turn starts
    // from where o2 stands now, so reversing it midway makes no jump.
    posAnim_.StartAnimation(lightTo, lightFrom, Curve::NonLinear, animationTime / 2);
}

void InteriorSurface::Show() {
    if (Object().IsActive() && !rotAnim_.Processing()) return OnShowDone();
    // Must be read before SetActive: a hidden body starts with the light of the Sun, one that is
    // still closing with the light it has at the moment.
    const Vector3 light = Object().IsActive() ? posAnim_.Current() : TowardsSun();
    Object().SetActive(true);
    shown_ = true;
    rotAnim_.OnFinish.Assign([this] { OnShowDone(); });
    Turn(Quaternion::AngleAxis(angle, {0, 1, 0}), light, TowardsViewer());
    // Places the halves at once instead of leaving them where they were last put.
    Body().UpdateTransformation();
}

void InteriorSurface::Hide() {
    if (!Object().IsActive() && !rotAnim_.Processing()) return OnHideDone();
    shown_ = false;
    // Replaces the callback of Show, so that a turn reversed midway ends as a Hide.
    rotAnim_.OnFinish.Assign([this] { OnHideDone(); });
    Turn({}, posAnim_.Current(), TowardsSun());
}

// --- Each frame

void InteriorSurface::OnUpdate() {
    const float time = Global<Engine::Clock>().FrameTime();
    // The viewer may move while the body is open, so the light's target follows. Once Hide has
    // begun, the target remains the direction of the Sun that it set.
    if (shown_) posAnim_.SetTarget(TowardsViewer());
    posAnim_.Update(time);
    if (rotAnim_.Processing()) o2->Object().SetLocalRotation(rotAnim_.Update(time));
}

void InteriorSurface::UpdateTransformation(const Engine::Matrix4x4&) {
    if (!IsReady() || !owner || !owner->IsReady() || !SkyCoreBase::ProjectionHighQuality()) return;
    UpdateMaterial();
    // Each half gets a matrix of its own, since o2 is turned against o1; the one passed in is not
    // used.
    for (const Engine::MeshRenderer* half : {o1, o2}) PlaceMesh(*half, Body().Provider().Matrix(half->Object()));
}

// Needs an owner, which UpdateTransformation checks before it calls this.
void InteriorSurface::UpdateMaterial() {
    const auto& info = Global<InfoState>();
    float alpha = mainColor.a * opacity;
    // Only a body that is not the current object fades with the shared value.
    if (info.skyObject.get() != &Solar()) alpha *= Global<RenderShared>().surfaceFade;
    const Vector3 light = SkyCoreBase::Viewer()->AstroToScene(Vector3D(posAnim_.Current()), true, true);

    // The ground goes on as it is, while the half slides around below it.
    owner->UpdateMaterial();
    const auto ground = owner->Object().Get<Engine::MeshRenderer>()->SharedMaterial();
    const float turned = Turned();
    for (const Engine::MeshRenderer* half : {o1, o2}) {
        Engine::Material& own = *half->SharedMaterials().front();
        own.SetShader(ground->GetShader());
        own.SetOriginal(ground);
        own.SetVector("shadowValues", {});  // no ring casts a shadow in this light
        // Shifts the map of the turning half against its turn: at 90 degrees the offset is -0.25.
        own.SetVector("_MainTexPlace", {1, 1, half == o2 ? -turned / 360 : 0, 0});

        // The shader gets the light in the space of the half. The halves are turned differently,
        // so each needs its own direction.
        const Vector3 local = half->Object().Rotation().Inverse() * light;
        const float side = half == o1 ? 1.0f : -1.0f;
        for (const auto& material : half->SharedMaterials()) {
            material->SetColor("_Color", mainColor.WithAlpha(alpha));
            material->SetVector("_LightDir", {local.x, local.y, local.z, 0});
            // The direction of the opening, mirrored between the halves: closed it is (-1, 0) for
            // both, at 90 degrees (0, 1) for o1 and (0, -1) for o2.
            material->SetVector("_Opening", {-std::cos(turned * kRadians), side * std::sin(turned * kRadians), 0, 0});
        }
    }
}

// --- Places inside

float InteriorSurface::Turned() const {
    // Brings the angle into -180 to 180, so that 359 reads as -1 and a nearly closed body does not
    // count as wide open. An angle set above 180 would come back negative: 200 as -160.
    return std::remainder(o2->Object().LocalRotation().EulerAngles().y, 360.0f);
}

MathLib::Vector3D InteriorSurface::ScenePosition() const {
    return Vector3D(SkyCoreBase::Viewer()->AstroToScene(Body().Provider().Position(), true, false));
}

MathLib::Vector3D InteriorSurface::WorldScale() const {
    const auto& place = Object().LocalToWorld().m;
    // The length of a matrix column is the scale along that axis, whatever the rotation; a
    // mirrored axis loses its sign.
    const auto along = [&](int i) { return std::hypot(place[0][i], place[1][i], place[2][i]); };
    return {along(0), along(1), along(2)};
}

MathLib::Vector3D InteriorSurface::TransformPoint(const Vector3D& local) const {
    return MathLib::MathEx::TransformPoint(local, ScenePosition(), Object().Rotation(), WorldScale());
}

// Undoes TransformPoint, and so must use the same position, rotation and scale.
MathLib::Vector3D InteriorSurface::InverseTransformPoint(const Vector3D& point) const {
    return MathLib::MathEx::InverseTransformPoint(point, ScenePosition(), Object().Rotation(), WorldScale());
}

Engine::Vector2 InteriorSurface::LocalPointToScreenCentered(const Vector3D& local) const {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    // Taken relative to the viewer, with both positions converted by the same flags so that their
    // difference holds.
    const Vector3D place = TransformPoint(local) - Vector3D(viewer.AstroToScene(viewer.Position(), true, false));
    const MathLib::QuaternionD turn = viewer.AstroToScene(viewer.Rotation(), true);
    return Vector3(MathLib::MathEx::WorldToScreenCenteredPoint(place, turn, viewer.Tan(), viewer.Height())).XY();
}

}  // namespace Tovu::Sky
