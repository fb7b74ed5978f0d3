/*
 * Flies the sleigh across the scene with its sparks and its bells. OnCreate starts the loader,
 * whose callback finds the model and the two trails, and from then on each update places the
 * sleigh, colors it, and sets the sound and the rate of the sparks. Selection is followed from
 * frame to frame, so that its start and its end each have their effect once. The volume from
 * before the bells is held meanwhile and given back when selection ends or the component is
 * disabled.
 */
#include "sky/render/travellers/SantaSceneObject.h"

#include <utility>

#include "common/foundation/sound/IAudio.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/VisualState.h"
#include "sky/render/travellers/SatelliteSurface.h"

namespace Tovu::Sky {

using Engine::Global;
using Initializer::ServiceInitializer;
using MathLib::QuaternionD;
using MathLib::Vector3D;

void SantaSceneObject::OnCreate() {
    Object().SetName("Santa");
    // Without the service santa_ stays null: nothing is loaded, and OnUpdate returns at once.
    if (auto* objects = ServiceInitializer::Instance<ISantaObjects>()) santa_ = &objects->Santa();
    bells_ = Object().Get<Engine::AudioSource>();
    loader_ = Object().Get<TemplateResourceLoaderObject>();
    // Set before the load begins, so that not even a load that is done at once is missed.
    loader_->LoadingComplete = [this](int) { LoadingComplete(); };
    if (santa_) loader_->LoadResources();
}

void SantaSceneObject::LoadingComplete() {
    Engine::SceneObject& sleigh = *loader_->LodSceneObject();
    sleigh.SetLayerOfSubtree(Object().Layer());
    model_ = sleigh.Find("tw_santa_mid");
    Material().SetVector("_LightDir", {0, 0, 1, 0});
    // These names and that of the model must match the ones given in SantaTemplate.cpp.
    trails_ = {model_->Find("Particle System Left")->Get<Sparks>(),
               model_->Find("Particle System Right")->Get<Sparks>()};
    usualRate_ = trails_[0]->rate;
    OnUpdate();
    // Only now, since space_ is found or made by Place, which runs within OnUpdate.
    for (Sparks* trail : trails_) trail->space = space_;
}

Engine::Material& SantaSceneObject::Material() const {
    return *model_->Get<Engine::MeshRenderer>()->SharedMaterial();
}

void SantaSceneObject::OnUpdate() {
    if (!santa_ || !loader_->IsReady()) return;
    Place();
    UpdateColors();
    UpdateSound();
    for (Sparks* trail : trails_) {
        // The usual rate without a boost, and twice that at a boost of 2. The limit on the count
        // follows it.
        trail->rate = (santa_->Boost() * 0.5f + 1) * usualRate_;
        trail->maxCount = static_cast<int>(trail->rate);
    }
}

void SantaSceneObject::Place() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const Vector3D place = santa_->GetPosition(0, Vector3D::zero);
    Object().SetPosition(viewer.AstroToScene(place, true, false));
    Object().SetRotation(viewer.AstroToScene(QuaternionD(santa_->Rotation()), true));
    Object().SetLocalScale(santa_->Scale());
    // After position, rotation and scale, because the matrix is made from them.
    PlaceOnScreen(*model_, place, 2 * santa_->SurfaceRadius());

    Engine::SceneObject& parent = *Object().Parent();
    if (!space_) space_ = parent.Find("SantaWorldSpace");
    // A sibling of the sleigh, not a child, so that sparks already in the air are not carried
    // along with it. One left under the parent is used again.
    if (!space_) space_ = &parent.AddChild("SantaWorldSpace");
    space_->SetRotation(viewer.AstroToScene(QuaternionD::identity, true));
}

void SantaSceneObject::UpdateColors() {
    const float fade = Global<InfoState>().infoFade;
    const bool isSelected = SkyCoreBase::SelectedObject() == santa_;
    // A selected sleigh stays opaque while others fade, but its sparks fade in either case.
    const Engine::Color color = Global<VisualState>().GetColorByKey("SantaColor", "").WithAlpha(isSelected ? 1 : fade);
    Material().SetColor("_Color", color);
    for (Sparks* trail : trails_) trail->startColor = color * Engine::Color{fade, fade, fade, fade};
}

// --- Sound

void SantaSceneObject::UpdateSound() {
    auto* audio = ServiceInitializer::Instance<IAudio>();
    if (audio && fade_.Processing()) audio->SetVolume(fade_.Update(Global<Engine::Clock>().FrameTime()));
    // The old value is kept for the comparison, so the sleigh accelerates once for each selection
    // and not in each frame.
    const bool wasSelected = std::exchange(isSelected_, SkyCoreBase::SelectedObject() == santa_);
    if (isSelected_ && !wasSelected) {
        santa_->Accelerate();
        EnterSound();
    }
    if (!isSelected_) LeaveSound();
}

void SantaSceneObject::EnterSound() {
    auto* audio = ServiceInitializer::Instance<IAudio>();
    // With sounds off volumeBefore_ stays empty, and LeaveSound then has nothing to undo. A
    // missing isSoundsOn counts as on.
    if (!audio || (audio->isSoundsOn && !audio->isSoundsOn())) return;
    bells_->SetVolume(0.3f);
    bells_->Play();
    volumeBefore_ = audio->Volume();
    fade_.StartAnimation(0, *volumeBefore_, MathLib::Curve::NonLinear, 0.5f);
}

void SantaSceneObject::LeaveSound() {
    // Called in each frame without a selection and on disabling. The empty value makes all calls
    // but the first do nothing.
    if (!volumeBefore_) return;
    if (bells_) bells_->Stop();
    // Stopped before the volume is set, or the next update would write over it.
    fade_.StopAnimation();
    if (auto* audio = ServiceInitializer::Instance<IAudio>()) audio->SetVolume(*volumeBefore_);
    volumeBefore_.reset();
}

}  // namespace Tovu::Sky
