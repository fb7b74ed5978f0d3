/*
 * Shows a star from nearby as a textured globe with a halo. LoadResources picks a level of detail
 * by the size on the screen and starts loading; LoadingComplete puts the result on the renderer,
 * and from then on OnUpdate sets its material each frame. UnloadResources gives everything back
 * once the object is inactive. Until a mesh has arrived, the halo stays hidden.
 */
#include "sky/render/stars/StarSurface.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/VisualState.h"
#include "sky/render/suns/SunSurface.h"

namespace Tovu::Sky {

using Engine::Global;

void StarSurface::OnCreate() {
    // The handler holds a bare pointer to this component, so the subscription must not outlive it.
    beforeDraw_ = Object().GetOrAdd<Engine::MeshRenderer>().BeforeDraw.Subscribe(
        [this](const Engine::Camera& camera) { BeforeDraw(camera); });
}

// It waits until somebody comes near.
void StarSurface::OnStart() {
    Object().SetActive(false);
}

// --- Level of detail

float StarSurface::PixelSize() const {
    return size * static_cast<float>(Global<Engine::Screen>().Height() / SkyCoreBase::Viewer()->Tan());
}

int StarSurface::LODNumber() const {
    const auto& screen = Global<Engine::Screen>();
    const bool isPreloaded = Global<VisualState>().SupportPreloadSelectedObject();
    // With preloading, the level is that of a globe as large as half the longer side of the
    // screen, however far the star is now. For 1920 by 1080 that is 960.
    return LevelOf(isPreloaded ? static_cast<float>(std::max(screen.Width(), screen.Height()) / 2) : PixelSize());
}

int StarSurface::LevelOf(float pixelSize) {
    if (pixelSize < 1) return 0;
    // The limit keeps the conversion to unsigned in range.
    const unsigned pixels = 2 * static_cast<unsigned>(std::min(pixelSize, 65536.0f));
    const unsigned above = std::bit_ceil(pixels);
    // The nearest power of two, the upper one on a tie. A size of 100 gives 200, which is nearer
    // to 256, so level 8 - 6 = 2; a size of 90 gives 180, nearer to 128, so level 1.
    const unsigned nearest = above - pixels <= pixels - above / 2 ? above : above / 2;
    return std::clamp(std::countr_zero(nearest) - 6, 0, kMaxLods);
}

// Takes the closest lower level that has a name, and the first name if there is none. The list
// must have at least one entry.
const std::string& StarSurface::ResourcesByLOD(int level, const std::vector<std::string>& names) {
    for (int i = std::min(level, static_cast<int>(names.size()) - 1); i > 0; --i) {
        if (!names[static_cast<std::size_t>(i)].empty()) return names[static_cast<std::size_t>(i)];
    }
    return names.front();
}

// --- Loading

void StarSurface::LoadResources() {
    const int level = LODNumber();
    // One load at a time: a level that changes meanwhile is picked up by a later call.
    if (level == targetLOD_ || work_) return;
    targetLOD_ = level;
    LodMaterialLoadParams material;
    material.materialTextureNameToParams = SunSurface::DetailOf(level);
    constexpr auto kShipped = ResourceSourceType::StreamingAssetsAssetBundle;
    const auto work = LodResourceLoader::MainLoader().LoadMeshAndMaterialAsync(
        ResourcesByLOD(level, shaders), textureName, meshPrefix, level, {}, kShipped, kShipped, {}, material);
    // Set before Then, so that a callback that ran at once could still clear it.
    work_ = work;
    // Loading may outlast this object, so the callback checks that it is still there.
    work->Then([self = Engine::Ref<StarSurface>(this)](const auto& loaded) {
        if (self) self->LoadingComplete(loaded);
    });
}

void StarSurface::LoadingComplete(const std::shared_ptr<LodMeshAndMaterial>& loaded) {
    work_.reset();
    // After a failed load the renderer keeps what it had.
    if (!loaded) return;
    auto& renderer = *Object().Get<Engine::MeshRenderer>();
    lodMaterial_ = loaded->lodMaterial;
    lodMesh_ = loaded->lodMesh;
    renderer.SetMaterial(lodMaterial_->Asset());
    renderer.SetMesh(lodMesh_->Asset());
    currentLOD_ = targetLOD_;
    if (halo) halo->SetEnabled(true);
    // Done at once, so that the new material isn't drawn without its values.
    UpdateTransformation();
    UpdateMaterial();
}

void StarSurface::UnloadResources() {
    if (Object().IsActive()) return;
    auto& renderer = Object().GetOrAdd<Engine::MeshRenderer>();
    // The renderer lets go of mesh and material before their owners are released below.
    renderer.SetMaterials({});
    renderer.SetMesh(nullptr);
    if (halo) halo->SetEnabled(false);
    if (work_) work_->Cancel();
    work_.reset();
    lodMaterial_.reset();
    lodMesh_.reset();
    gradient_.reset();
    // No level is -1, so the next LoadResources loads even level 0.
    currentLOD_ = targetLOD_ = -1;
}

// --- Each frame

void StarSurface::OnUpdate() {
    UpdateTransformation();
    if (lodMaterial_) UpdateMaterial();
}

// Its poles are above and below.
void StarSurface::UpdateTransformation() {
    // The viewer is at the origin, so the globe's z axis points away from it; UpdateMaterial
    // relies on that for the eye.
    const MathLib::Vector3D direction(Object().Position());
    Object().SetRotation(Engine::Quaternion(MathLib::QuaternionD::LookRotation(direction)));
    Object().SetLocalScale({size, size, size});
}

void StarSurface::UpdateMaterial() {
    Engine::Material& material = *lodMaterial_->Asset();
    // Looked up once and kept until unloading, but set each time, since another level brings
    // another material.
    if (!gradient_) gradient_ = Global<Engine::Assets>().FindTexture("Textures/Gradient");
    material.SetTexture("_LightTex", gradient_);
    material.EnableKeyword("OWN_COLOR");
    // Whole turns are dropped while the time is still a double, leaving -0.5 to 0.5. At speed 1,
    // 35 s are 1.75 turns and give -0.25. The two details move in opposite directions.
    const auto shift = static_cast<float>(std::remainder(Global<Engine::Clock>().RunningTime() / 20 * speed, 1));
    material.SetVector("_DetailLTexPlace", {1, 1, shift, 0});
    material.SetVector("_DetailRTexPlace", {1, 1, -shift, 0});
    const Engine::Color light = color * Global<VisualState>().GetColorByKey("starMultiplier", "");
    material.SetColor("_Color", light);
    // The eye in the globe's own scale, taking the distance as 1: a size of 0.01 puts it 100 away.
    // The size must not be 0.
    material.SetVector("_LocalEye", {0, 0, -1 / size, 0});
    const IViewer& viewer = *SkyCoreBase::Viewer();
    material.SetMatrix("mvp1", SkyCoreBase::UpdateMatrix(viewer, {}, Object().LocalToWorld(), 0.5, 1));
    if (!halo) return;
    const Engine::Vector3 place = Object().Position();
    halo->SharedMaterial()->SetVector("_WorldPosition", {place.x, place.y, place.z, 0});
    halo->SharedMaterial()->SetFloat("_WorldRadius", size);
    halo->SharedMaterial()->SetColor("_Color", light);
}

void StarSurface::BeforeDraw(const Engine::Camera& camera) {
    if (!lodMaterial_) return;
    // Worked out for each camera, since their viewports differ. A globe of 270 pixels in a height
    // of 1080 gives 3.75; the factor stays between 3 and 6.
    const float part = std::clamp(PixelSize() / camera.PixelViewport().height, 0.0f, 1.0f);
    lodMaterial_->Asset()->SetFloat("_AAFactor", 3 + 3 * part);
}

// --- The template

void RegisterStarSurfaceTemplate() {
    Global<Engine::Templates>().Register("Templates/StarSurface", [](Engine::SceneObject& object) {
        auto& surface = object.Add<StarSurface>();
        // With one name, ResourcesByLOD returns this shader for all levels.
        surface.shaders = {"Space/Sun"};
        surface.meshPrefix = "Planets/Default";
        surface.textureName = "Stars/Star";
        surface.halo = &object.AddChild("Halo").Add<Engine::MeshRenderer>();
        surface.halo->GetMesh().SetRectangle({8, 8});
        surface.halo->SetMaterial(std::make_shared<Engine::Material>("Space/Halo"));
        surface.halo->SharedMaterial()->SetQueue(2999);  // behind the globe
        surface.halo->SetEnabled(false);
    });
}

}  // namespace Tovu::Sky
