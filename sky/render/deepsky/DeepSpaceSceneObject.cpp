/*
 * Places a deep-sky object on the unit sphere around the viewer and blends its point into its body
 * as it grows on the screen. OnStart reads the rotation, takes the body's material and then lets
 * the derived class load. OnUpdate refreshes place, size and opacity; a derived class with a body
 * calls it first, since Fade and Growth read what it has just stored, and then passes the
 * strengths to UpdateColor.
 */
#include "sky/render/deepsky/DeepSpaceSceneObject.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/VisualState.h"
#include "sky/render/deepsky/IDSOInfoProvider.h"

namespace Tovu::Sky {

using Engine::Global;
using MathLib::QuaternionD;
using MathLib::Vector3D;

namespace {

constexpr float kFadeTime = 0.5f;

}  // namespace

void DeepSpaceSceneObject::OnStart() {
    const auto* provider = Initializer::ServiceInitializer::Instance<IDSOInfoProvider>();
    if (const auto info = provider ? provider->TransformInfo(dso->id) : std::nullopt) {
        const double angle = static_cast<double>(info->Angle) * MathLib::MathEx::Deg2Rad;
        rotation_ = QuaternionD::Conjugate(QuaternionD::AngleAxis(angle, Vector3D(info->Axis)));
    }
    // Needs the rotation read above.
    SetTransform();
    body_ = Object().Get<Engine::MeshRenderer>();
    if (body_) bodyMaterial_ = body_->OwnMaterial();
    const auto takeColor = [this] { color_ = Global<VisualState>().GetColorByKey("object", ""); };
    takeColor();
    styleChanged_ = Global<VisualState>().OnStyleChanged.Subscribe(takeColor);
    // Last, because what is loaded goes into the body's material, which must exist by then.
    LoadResources();
}

void DeepSpaceSceneObject::SetTransform() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const bool isFixed = Object().Layer() == Engine::LayerByName("Solar");
    const Vector3D direction = dso->GetPosition(time->Jd(), *SkyCoreBase::Navigator()).Normalized();
    Object().SetLocalPosition(viewer.AstroToScene(direction, isFixed, true));
    Object().SetLocalRotation(viewer.AstroToScene(rotation_, isFixed));
    // At a distance of 1 the tangent of the angular diameter is the width itself: 1 degree gives
    // about 0.0175.
    const auto scale = static_cast<float>(std::tan(dso->AngularDiameter() * MathLib::MathEx::Deg2Rad));
    Object().SetLocalScale({scale, scale, scale});
    point->Object().SetRotation(viewer.AstroToScene(QuaternionD::LookRotation(direction), isFixed));
}

// It covers the object's least size on the screen, whatever the lens.
void DeepSpaceSceneObject::SetPointTransform() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const double radius = viewer.Tan() * dso->MinPixelSize / viewer.Height();
    // Dividing by the object's own scale cancels what the point inherits from it. A radius of
    // 0.005 on an object of scale 0.01 gives 0.5; a glow never goes below that.
    const auto scale = std::max(static_cast<float>(radius / Object().LocalScale().x), isGlow ? 0.5f : 0);
    point->Object().SetLocalScale({scale, scale, scale});
    if (SkyCoreBase::ProjectionHighQuality()) point->OwnMaterial()->SetMatrix("mvp1", MatrixOf(point->Object()));
}

Engine::Matrix4x4 DeepSpaceSceneObject::MatrixOf(const Engine::SceneObject& part) const {
    return SkyCoreBase::UpdateMatrix(*SkyCoreBase::Viewer(), {}, part.LocalToWorld(), 0.5, 1);
}

void DeepSpaceSceneObject::OnUpdate() {
    SetTransform();
    const float size = SkyCoreBase::Viewer()->PixelSize(*dso, time->Jd());
    // With a rate of 4 this is -4 at the least size, 0 at five times that size and 4 at nine
    // times.
    sizeBeyondPoint_ = size / dso->MinPixelSize - (fadePointColorRate + 1);
    // What somebody has chosen shows however small it is.
    isInView_ = SkyCoreBase::IsBusy(*dso) || SkyCoreBase::Viewer()->IsVisible(*dso, time->Jd());
    if (opacityAnimation_.Processing()) bodyOpacity_ = opacityAnimation_.Update(Global<Engine::Clock>().FrameTime());
    // An object with a body gets its colours from its derived class, after this update.
    if (!body_) UpdateColor(color_, {1, 0});
}

float DeepSpaceSceneObject::Growth(float rate) const {
    return std::clamp(sizeBeyondPoint_ / rate, 0.0f, 1.0f);
}

DeepSpaceSceneObject::Alphas DeepSpaceSceneObject::Fade() const {
    const float body = Growth(fadeColorRate) * bodyOpacity_;
    const float grown = std::clamp(sizeBeyondPoint_ / fadePointColorRate + 1, 0.0f, 1.0f);
    // The body's share is taken from the point, so the two cross-fade. With rates of 4 and full
    // opacity, the point is at half strength at three times the least size and whole at five; at
    // seven times both are at 0.5, and at nine only the body is left.
    return {(SkyCoreBase::IsBusy(*dso) ? 1 : grown) - body, body};
}

void DeepSpaceSceneObject::UpdateColor(const Engine::Color& color, Alphas alphas) {
    const float fade = SkyCoreBase::IsBusy(*dso) ? 1 : Global<InfoState>().infoFade;
    point->Object().SetActive(alphas.point * fade != 0);
    point->SetEnabled(isInView_);
    if (point->Object().IsActive()) {
        point->OwnMaterial()->SetColor("_Color", color.WithAlpha(alphas.point * fade));
        SetPointTransform();
    }
    if (!body_) return;
    // Set even while the body is not drawn; TomographySceneObject reads this alpha back.
    bodyMaterial_->SetColor("_Color", color.WithAlpha(alphas.body * fade));
    body_->SetEnabled(isInView_ && alphas.body * fade != 0);
}

void DeepSpaceSceneObject::ResourcesLoaded() {
    opacityAnimation_.StartAnimation(1, bodyOpacity_, MathLib::Curve::Linear, kFadeTime);
}

// To hide the body, call this until it returns true. The first call starts the fade, calls during
// it only change its target, and OnUpdate has to run in between to move the opacity.
bool DeepSpaceSceneObject::ShowVisible(bool visible) {
    if (opacityAnimation_.Processing()) {
        opacityAnimation_.SetTarget(visible ? 1 : 0);
        return false;
    }
    if (visible || bodyOpacity_ == 0) return true;
    opacityAnimation_.StartAnimation(0, bodyOpacity_, MathLib::Curve::Linear, kFadeTime);
    return false;
}

}  // namespace Tovu::Sky
