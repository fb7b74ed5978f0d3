/*
 * Decides in each frame whether a satellite is shown, how strongly, as a point or as a model, and
 * with what tail. UpdateVisibility leads through it all: first the fading, which settles whether
 * the object is active, then the place, the surface and the tail. The satellite must be given by
 * Create before that. The pixel size stored on the satellite is what the point later takes its
 * scale from, and a ring of recent places feeds the tail.
 */
#include "sky/render/travellers/SatelliteSceneObject.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "mathlib/Mathfx.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/VisualState.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky {

using Engine::Global;

const SkyObject* SatelliteSceneObject::GetSkyObject() const {
    return satellite_.get();
}

MathLib::Vector3D SatelliteSceneObject::Position() const {
    return satellite_->GetPosition(time_->Jd(), *SkyCoreBase::Navigator());
}

MathLib::Vector3D SatelliteSceneObject::ParentPosition() const {
    return satellite_->Parent(time_->Jd())->GetPosition(time_->Jd(), *SkyCoreBase::Navigator());
}

// Point and tail must be set by now, while the model may be null. Restart comes last, as it needs
// both the satellite and the time.
void SatelliteSceneObject::Create(std::shared_ptr<Satellite> satellite, const ITimeData& time) {
    satellite_ = std::move(satellite);
    time_ = &time;
    Object().SetName(std::to_string(satellite_->id));
    point->Init(*satellite_, time);
    point->Object().SetActive(true);
    if (model) model->Init(*satellite_, time);
    tail->lineWidth = SatellitePointSurface::PixelSize / 2;
    Restart(0);
}

void SatelliteSceneObject::OnPause(bool paused) {
    // Back from a pause, the satellite appears at its full strength at once, since a negative
    // alpha skips the fading.
    if (!paused) Restart(-1);
}

void SatelliteSceneObject::Restart(float alpha) {
    // OnEnable may call this before Create has given a satellite.
    if (!satellite_) return;
    alpha_ = alpha;
    // All places are the same, so the tail has no length until the satellite moves on.
    tailPath_.fill(Position() - ParentPosition());
}

void SatelliteSceneObject::UpdateColors(const Engine::Color& pointColor, const Engine::Color& tailColor,
                                        const Engine::Color& modelColor) {
    pointColor_ = pointColor;
    tailColor_ = tailColor;
    modelColor_ = modelColor;
    if (model) model->UpdateColor(modelColor);
}

void SatelliteSceneObject::UpdateVisibility() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const bool isSelected = viewer.TrackedObject() == satellite_.get();
    const bool isVisible = viewer.IsVisible(*satellite_, time_->Jd());
    // Once out of sight, the satellite stays active for as many calls as the ring has places, so
    // that its tail can leave the view too.
    const bool isActive = (isVisible || tailWasVisible_ > 0) && satellite_->IsValidTime(*time_);
    UpdateAlpha(isSelected, isActive);
    const bool wasActive = Object().IsActive();
    Object().SetActive(isSelected || alpha_ > 0);
    if (!Object().IsActive()) return;
    Object().SetLocalPosition(viewer.AstroToScene(Position(), true, false));
    UpdateSurface(isVisible);
    if (!wasActive) point->UpdateTransformation();  // it is drawn before its next frame
    if (isVisible) tailWasVisible_ = static_cast<int>(tailPath_.size());
    UpdateTail(isSelected, isActive);
    lastJd_ = time_->Jd();
}

void SatelliteSceneObject::UpdateAlpha(bool isSelected, bool isActive) {
    constexpr float kToAppear = 0.5f;  // seconds
    constexpr float kToVanish = 0.1f;
    const float fade = Global<InfoState>().infoFade;
    const float seconds = Global<Engine::Clock>().FrameTime();
    const float goal = isActive ? fade : 0;
    if (alpha_ < 0 || (isActive && isSelected)) alpha_ = goal;
    // With infoFade at 1 and frames of 0.1 seconds, alpha grows by 0.2 and is full after five
    // frames, but vanishes within one.
    alpha_ = MathLib::Mathfx::MoveTowards(alpha_, goal, seconds / (isActive ? kToAppear : kToVanish));

    // The cube holds the satellite back at first: halfway through the fading it shows an eighth of
    // its strength.
    const float alpha = isActive && isSelected ? fade : fade * alpha_ * alpha_ * alpha_;
    const Engine::Color color = pointColor_.WithAlpha(alpha);
    if (color == shownColor_) return;
    shownColor_ = isSelected ? color.WithAlpha(1) : color;
    point->UpdateColor(shownColor_);
    tail->lineColor = tailColor_.WithAlpha(alpha);
}

void SatelliteSceneObject::UpdateSurface(bool isVisible) {
    const float pointSize = SatellitePointSurface::PixelSize;
    const float modelSize = model ? model->PixelSize() : 0;
    // If a point took 4 pixels, the model would take over from 8.
    const bool isPoint = modelSize < 2 * pointSize;
    if (isPoint) {
        ShowModel(false);
        if (model && Global<VisualState>().SupportPreloadSelectedObject()) {
            // A busy satellite gets its model while it is still a point, so that it is ready when
            // the viewer comes near.
            const bool isBusy = SkyCoreBase::IsBusy(*satellite_);
            if (isBusy && !model->IsReady()) model->Load();
            if (!isBusy && model->IsReady()) model->Unload();
        }
    } else if (isVisible) {
        if (model->IsReady()) {
            ShowModel(true);
        } else {
            // The point stays as it is, with its own size, and the load is asked for in each
            // visible call until the model is ready.
            model->Load();
            satellite_->PixelSize = pointSize;
            return;
        }
    }
    satellite_->PixelSize = isPoint ? pointSize : modelSize;
}

void SatelliteSceneObject::ShowModel(bool isModel) {
    Engine::SceneObject& shown = isModel ? model->Object() : point->Object();
    // What follows is done only when the two change places.
    if (shown.IsActive()) return;
    if (isModel) {
        point->Object().SetActive(false);
        model->UpdateColor(modelColor_);
        // Colored and placed before it becomes active, or it could be drawn once with its old
        // state.
        model->UpdateTransformation();
    } else {
        point->UpdateTransformation();
        if (model) model->Object().SetActive(false);
        if (model && !SkyCoreBase::IsBusy(*satellite_)) model->Unload();
    }
    shown.SetActive(true);
}

void SatelliteSceneObject::UpdateTail(bool isSelected, bool isActive) {
    const Vector3D parent = ParentPosition();
    // Kept relative to the parent, so that the tail shows the way around it and not the parent's
    // own motion.
    const Vector3D here = Position() - parent;
    tailPath_[static_cast<std::size_t>(tailStart_)] = here;
    const bool isShown = isActive && !isSelected && !time_->NowMode() && time_->Jd() != lastJd_;
    // A tail that was hidden starts from here. Otherwise it would stretch to places from before it
    // was hidden.
    if (isShown && !tail->Object().IsActive()) tailPath_.fill(here);
    tail->Object().SetActive(isShown);
    // After the step the index is at the oldest place, where the tail begins. From 7 it goes back
    // to 0.
    tailStart_ = (tailStart_ + 1) % static_cast<int>(tailPath_.size());
    if (isShown) {
        // A copy is moved to where the parent is now, while the ring itself stays relative.
        auto path = tailPath_;
        for (Vector3D& place : path) place += parent;
        tail->GenerateMesh(path, tailStart_, here + parent);
    }
    tailWasVisible_ = std::max(tailWasVisible_ - 1, 0);
}

}  // namespace Tovu::Sky
