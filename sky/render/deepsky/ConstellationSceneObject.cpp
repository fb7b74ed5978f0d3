/*
 * Places a constellation's drawing in the sky, loads its mesh when it is wanted and fades it in
 * and out. OnUpdate keeps the position current, while UpdateParameters moves the fade on, writes
 * the brightness into the shared constellation and loads or releases the mesh through
 * SetImageState. Create has to come before UpdateParameters, which uses the constellation at once.
 */
#include "sky/render/deepsky/ConstellationSceneObject.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/RenderShared.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/resources/LodResourceLoader.h"

namespace Tovu::Sky {

using Engine::Global;
using MathLib::QuaternionD;
using MathLib::Vector3D;

void ConstellationSceneObject::Create(std::shared_ptr<Constellation> constellation, const ITimeData& time) {
    constellation_ = std::move(constellation);
    // Just the address is kept, so the time source must outlive this object.
    time_ = &time;
    Object().SetName(constellation_->name);
    SetTransform();
}

void ConstellationSceneObject::OnUpdate() {
    if (constellation_) SetTransform();
}

void ConstellationSceneObject::OnDisable() {
    // The fade starts from nothing when the object is enabled again. The brightness is cleared
    // too, because others read it from the shared constellation.
    alpha_ = 0;
    if (constellation_) constellation_->Brightness = 0;
}

void ConstellationSceneObject::SetTransform() {
    constexpr double distance = Constellation::MagicDistance;
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const INavigator& navigator = *SkyCoreBase::Navigator();
    const double jd = time_->Jd();
    const Vector3D observer = navigator.Position(jd);
    const Vector3D middle = constellation_->GetDirection(viewer, jd, navigator);
    const Vector3D drawing = constellation_->ImageDirection();
    const double angle = constellation_->Angle * MathLib::MathEx::Deg2Rad;
    const auto facing = [&](const Vector3D& direction) {
        // First the z axis is turned towards the direction, then the figure is rolled about that
        // same direction, which leaves where it faces unchanged.
        return QuaternionD::AngleAxis(angle, direction) * QuaternionD::LookRotation(direction);
    };
    const Vector3D place = middle * distance + observer;
    const QuaternionD turn = facing(middle);
    Object().SetLocalPosition(viewer.AstroToScene(place, true, false));
    Object().SetLocalRotation(viewer.AstroToScene(turn, true));

    Engine::SceneObject& plate = image->Object();
    // The plate is a child of this object, so its place and turn are given relative to it. If the
    // drawing's direction equals the middle, the offset is zero and the two turns cancel out. The
    // subtraction is done in doubles, before the result is narrowed to floats.
    const QuaternionD back = turn.Inverse();
    plate.SetLocalPosition(Engine::Vector3(back * (drawing * distance + observer - place)));
    plate.SetLocalRotation(Engine::Quaternion(back * facing(drawing)));
    const float scale = RenderShared::MagicScaleMultiplier * constellation_->Scale;
    plate.SetLocalScale({scale, scale, scale});
}

void ConstellationSceneObject::UpdateParameters(bool targetVisible, const Engine::Color& imageColor) {
    // While the drawing is wanted but has no mesh yet, alpha stays 0, so that the fade begins when
    // the mesh is there.
    if (!targetVisible || imageLodMesh_) {
        const float step = std::max(0.05f, Global<Engine::Clock>().FrameTime());
        // Moves alpha towards its target by at most one step, without overshooting: with a step of
        // 0.05, 0.3 becomes 0.35 and 0.98 becomes 1. A full fade thus takes about 20 calls, or
        // fewer when frames are long.
        alpha_ = std::clamp(targetVisible ? 1.0f : 0.0f, alpha_ - step, alpha_ + step);
    } else {
        alpha_ = 0;
    }
    const auto& info = Global<InfoState>();
    float brightness = constellation_->ScaleBrightness(SkyCoreBase::Viewer()->UniversalFieldOfView());
    if (info.infoFade < 1 && info.skyObject && info.skyObject->IsEqualTo(*constellation_)) {
        // The selected constellation goes to full brightness as infoFade falls to 0; the others
        // dim with its fourth power, so that at 0.5 they keep 0.0625 of their brightness.
        brightness = std::lerp(1.0f, brightness, info.infoFade);
    } else {
        brightness *= info.infoFade * info.infoFade * info.infoFade * info.infoFade;
    }
    constellation_->Brightness = brightness * alpha_;
    // Brightness above 0 keeps the mesh while it fades out; it is released once nothing of it
    // shows.
    SetImageState(targetVisible || constellation_->Brightness > 0);
    if (image->Object().IsActive()) {
        image->OwnMaterial()->SetColor("_Color", imageColor.WithAlpha(imageColor.a * constellation_->Brightness));
    }
}

void ConstellationSceneObject::SetImageState(bool shown) {
    if (constellation_->Type == ConstellationType::Valdrin) return;
    if (!shown) return SetImageLodMesh(nullptr);
    if (imageLodMesh_ || isLoading_ || hasFailed_) return;
    isLoading_ = true;
    const auto work = LodResourceLoader::MainLoader().LoadMeshAsync("Constellations/" + constellation_->Model, 0, {},
                                                                    ResourceSourceType::SceneResource);
    work->Then([self = Engine::Ref(this)](const LodPtr<Engine::Mesh>& loaded) {
        // SetImageLodMesh clears isLoading_ when it changes the mesh, so a load that ends after
        // that is dropped instead of replacing the newer one.
        if (!self || !self->isLoading_) return;
        self->isLoading_ = false;
        self->hasFailed_ = !loaded;
        if (loaded) self->SetImageLodMesh(loaded);
    });
}

void ConstellationSceneObject::SetImageLodMesh(LodPtr<Engine::Mesh> mesh) {
    if (mesh == imageLodMesh_) return;
    imageLodMesh_ = std::move(mesh);
    isLoading_ = false;
    image->SetMesh(imageLodMesh_ ? imageLodMesh_->Asset() : nullptr);
    // Clears the colour left from the last mesh; UpdateParameters sets the new one.
    image->OwnMaterial()->SetColor("_Color", {0, 0, 0, 0});
    image->Object().SetActive(imageLodMesh_ != nullptr);
}

void ConstellationSceneObject::SetLodMesh(LodPtr<Engine::Mesh> mesh, float alpha) {
    SetImageLodMesh(std::move(mesh));
    // With the alpha taken over, the next fade goes on from there instead of from 0.
    alpha_ = alpha;
}

}  // namespace Tovu::Sky
