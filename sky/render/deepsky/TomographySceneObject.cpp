/*
 * Swaps a nebula's picture for a volume that a camera of its own draws into a texture, while
 * information mode is on and the device is able. CheckInfoBody leads through the steps: load,
 * start the camera, wait for its first drawing, show the plate, and after closing fade back and
 * release. OnUpdate moves the fade and runs these steps before the base class's update, because
 * that ends in UpdateColor, which shares the strength between picture and plate.
 */
#include "sky/render/deepsky/TomographySceneObject.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/deepsky/TomographyAvailability.h"
#include "sky/render/resources/LodResourceLoaderExtensions.h"
#include "sky/render/surfaces/PathManager.h"

namespace Tovu::Sky {

using Engine::Global;
using namespace TomographyAvailability;

namespace {

constexpr float kVolumeFadeTime = 2;

}  // namespace

void TomographySceneObject::OnUpdate() {
    const float target = showTomography_ && SupportTomography() ? 1 : 0;
    const float step = Global<Engine::Clock>().FrameTime() / kVolumeFadeTime;
    // Goes at most one step towards the target and lands on it exactly: with a step of 0.01, 0.5
    // becomes 0.51 and 0.995 becomes 1. CheckInfoBody relies on this when it compares with 0.
    fade_ = std::clamp(target, fade_ - step, fade_ + step);
    CheckInfoBody();
    DeepSpaceImageSceneObject::OnUpdate();
    // The volume is not drawn while the object is out of view or too small for its body to show.
    tomographyCamera->Object().Get<Engine::Camera>()->SetEnabled(IsInView() && Growth(fadeColorRate) > 0);
    if (!infoBody->Object().IsActive()) return;
    if (SkyCoreBase::ProjectionHighQuality()) infoBody->OwnMaterial()->SetMatrix("mvp1", MatrixOf(infoBody->Object()));
    UpdateVolumeRotation();
}

void TomographySceneObject::CheckInfoBody() {
    const bool isWanted = Global<InfoState>().isInfoMode && SupportTomography();
    const bool hasFullGrid = SupportFullTomographyGrid();
    // Loads once on opening, and again if the device's quality comes to ask for the other grid
    // while open.
    if (isWanted && (!isWanted_ || useFullGrid_ != hasFullGrid)) LoadInfoResources(hasFullGrid);
    isWanted_ = isWanted;
    if (isWanted && lodMaterial_) {
        if (!tomographyCamera->Object().IsActive()) {
            StartCamera();
        } else if (tomographyCamera->mesh != lodMesh_->Asset()) {
            // A newly loaded grid replaces the old one while the camera goes on running.
            UseGrid();
        }
        if (tomographyCamera->isReady && !showTomography_) ShowInfoBody();
    }
    if (isWanted) return;
    // The volume first fades out over several frames; its resources are released only when nothing
    // of it is seen.
    if (fade_ != 0) {
        showTomography_ = false;
    } else if (!showTomography_) {
        Release();
    }
}

void TomographySceneObject::LoadInfoResources(bool fullGrid) {
    useFullGrid_ = fullGrid;
    const std::string folder = PathManager::Join(Global<PathManager>().DSOPathPrefix(), "DSOTomography/");
    LodMeshLoadParams mesh;
    mesh.name = folder + (fullGrid ? "Mesh/GridFull" : "Mesh/Grid");
    LodMaterialLoadParams material;
    material.name = mainTag;
    material.materialTextureNames = {"Main"};
    material.materialTextureNameToParams["Main"].name = folder + "Main/" + mainTag;
    const auto work = LodResourceLoaderExtensions::EnqueueLoadMeshAndMaterialAsyncWithParams(
        LodResourceLoader::MainLoader(), "Space/TomographyModel", ResourceSourceType::LocalAssetBundle, mesh, material);
    work->Then([self = Engine::Ref(this)](const auto& loaded) {
        // A load that ends after information mode was closed is dropped, or it would hold
        // resources that nobody wants.
        if (!self || !loaded || !Global<InfoState>().isInfoMode) return;
        self->lodMaterial_ = loaded->lodMaterial;
        self->lodMesh_ = loaded->lodMesh;
    });
}

// Without a record nobody knows how the volume is turned, and the picture stays.
void TomographySceneObject::StartCamera() {
    const auto* provider = Initializer::ServiceInitializer::Instance<IDSOInfoProvider>();
    if (!info_ && provider) info_ = provider->NebulaInfo(dso->id);
    if (!info_) return;
    // Each start begins from the record's rotation, so earlier turning is forgotten.
    tomographyRotation_ = info_->BaseRotation().Inverse();
    const int size = SupportFullTomographyTexture() ? 256 : 128;
    tomographyCamera->renderTexture = std::make_shared<Engine::RenderTexture>(
        size, size, Engine::RenderTexture::DepthBuffer::None, Engine::TargetFormat::Rgba16F);
    tomographyCamera->material = lodMaterial_->Asset();
    // The new texture is still empty; the plate has to wait until the camera has drawn into it.
    tomographyCamera->isReady = false;
    UseGrid();
    UpdateVolumeRotation();
    tomographyCamera->Object().SetActive(true);
}

// The full grid has twice as many slices, each with half of the light.
void TomographySceneObject::UseGrid() {
    tomographyCamera->mesh = lodMesh_->Asset();
    // A record's fade of 0.8 becomes 0.4 with the full grid, so both grids look equally bright.
    tomographyCamera->material->SetFloat("_Fade", info_->Fade * (useFullGrid_ ? 0.5f : 1));
}

void TomographySceneObject::ShowInfoBody() {
    Engine::Material& material = *infoBody->OwnMaterial();
    material.SetMainTexture(tomographyCamera->renderTexture);
    material.SetColor("_Color", {0, 0, 0, 0});
    infoBody->Object().SetLocalScale({info_->Scale, info_->Scale, info_->Scale});
    infoBody->Object().SetActive(true);
    showTomography_ = true;
}

// Runs in every frame while the volume is not wanted and has faded out, so it must bear
// repetition.
void TomographySceneObject::Release() {
    lodMaterial_ = nullptr;
    lodMesh_ = nullptr;
    if (infoBody->Object().IsActive()) infoBody->OwnMaterial()->SetMainTexture(nullptr);
    infoBody->Object().SetActive(false);
    tomographyCamera->Object().SetActive(false);
    tomographyCamera->material = nullptr;
    tomographyCamera->mesh = nullptr;
    tomographyCamera->renderTexture = nullptr;
}

void TomographySceneObject::UpdateVolumeRotation() {
    if (!tomographyCamera->material) return;
    // The stored rotation is the inverse of the one sent. Right after StartCamera this sends the
    // record's base rotation itself.
    tomographyCamera->material->SetMatrix("_Rotation",
                                          Engine::Matrix4x4::TRS({}, tomographyRotation_.Inverse(), {1, 1, 1}));
}

void TomographySceneObject::Rotate(const MathLib::QuaternionD& rotation) {
    if (!info_) return;
    // Only the difference from the object's own rotation counts: if both are equal, the volume
    // stands as at the start. The base rotation is left alone, so the picture does not turn.
    tomographyRotation_ = Engine::Quaternion(Rotation().Inverse() * rotation) * info_->BaseRotation().Inverse();
}

void TomographySceneObject::UpdateColor(const Engine::Color& color, Alphas alphas) {
    DeepSpaceImageSceneObject::UpdateColor(color, alphas);
    if (!tomographyCamera->material || !tomographyCamera->Object().IsActive()) return;
    tomographyCamera->material->SetColor("_Color", color);
    // Both as strong as the picture would be alone.
    const float whole = BodyMaterial()->GetColor("_Color").a;
    infoBody->OwnMaterial()->SetColor("_Color", color.WithAlpha(whole * fade_));
    // Until the first drawing is done the picture keeps its full strength.
    if (tomographyCamera->isReady) BodyMaterial()->SetColor("_Color", color.WithAlpha(whole * (1 - fade_)));
}

}  // namespace Tovu::Sky
