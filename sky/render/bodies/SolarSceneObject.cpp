/*
 * Keeps one object of the solar system at its place and shows it either as a model or as a point.
 * Create builds both bodies hidden; it must run before the rest, since they need the object and
 * the time. In each frame OnUpdate moves the object, decides by size and visibility which body
 * should be seen, and calls ChangeState, which fades from one to the other over several frames. A
 * model appears only after its resources are ready.
 */
#include "sky/render/bodies/SolarSceneObject.h"

#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/bodies/SolarObjectExtensions.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/VisualState.h"

namespace Tovu::Sky {

using Engine::Global;

namespace {

std::string SurfaceTemplate(const SolarObject& object) {
    switch (object.type()) {
        case SkyObjectType::Planet:
            // The Moon itself is treated as a planet, and all other moons get the smaller kind's
            // template.
            return object.IsMoon() && object.name != "Moon" ? "PlanetMoon" : "PlanetBody";
        case SkyObjectType::Asteroid:
            return "Asteroid";
        case SkyObjectType::Dwarf:
            return "Dwarf";
        case SkyObjectType::Comet:
            return "Comet";
        case SkyObjectType::Mission:
            // Where its way ends. It may still be flying there.
            return object.Orbits().back().orbitType == SolarOrbit::OrbitType::Stationary ? "LandingMission" : "Mission";
        case SkyObjectType::Satellite:
            return "Mission";
        case SkyObjectType::UFO:
            return "UFO";
        default:
            return "PlanetBody";
    }
}

std::string PointTemplate(const SolarObject& object) {
    if (object.type() == SkyObjectType::Comet) return "CometPoint";
    return object.type() == SkyObjectType::Mission ? "MissionPoint" : "Point";
}

}  // namespace

const SkyObject* SolarSceneObject::GetSkyObject() const {
    return solarObject_.get();
}

void SolarSceneObject::Create(std::shared_ptr<const SolarObject> solarObject, const ITimeData& time,
                              const std::string& mainTag, const std::vector<std::string>& tags) {
    // These three fields come first, because CreateBody hands them to each body.
    solarObject_ = std::move(solarObject);
    time_ = &time;
    mainTag_ = mainTag;
    Object().SetName(mainTag);
    // Both bodies stay null here. OnUpdate then still moves the object but shows nothing.
    if (solarObject_->ObjectModelType == ModelType::None) return;
    SetTransform();
    surfaceBody_ = LoadSurface(tags);
    pointBody_ = LoadPoint();
    // An object that is large and in view at the start begins with its model, without waiting for
    // OnUpdate. Satellites are left to OnUpdate.
    if (!IsPoint() && surfaceBody_ && solarObject_->type() != SkyObjectType::Satellite &&
        SkyCoreBase::Viewer()->IsVisible(*solarObject_, time_->Jd())) {
        ChangeState(pointBody_, surfaceBody_);
    }
    if (surfaceBody_ && SkyCoreBase::Viewer()->IsNeeded(*solarObject_)) surfaceBody_->LoadResources();
}

void SolarSceneObject::ResetSolarObject(std::shared_ptr<const SolarObject> solarObject) {
    solarObject_ = std::move(solarObject);
    for (BaseBody* body : {surfaceBody_, pointBody_}) {
        // The bodies hold a plain pointer to the object, which would outlive the old one if they
        // were not told.
        if (body) body->UpdateSolarObject(*solarObject_);
    }
}

BaseBody* SolarSceneObject::CreateBody(const std::string& name) {
    const auto* build = Global<Engine::Templates>().Find("Templates/Solar/" + name);
    if (!build) return nullptr;
    Engine::SceneObject& object = Object().Instantiate(*build, name);
    auto* body = object.Get<BaseBody>();
    body->Init(*solarObject_, *time_, mainTag_);
    // Each body starts hidden, and ChangeState decides which one appears.
    object.SetActive(false);
    return body;
}

BaseBody* SolarSceneObject::LoadSurface(const std::vector<std::string>& tags) {
    if (!solarObject_->IsSelectable) return nullptr;
    // The first tag that has a template wins, and the kind of the object decides when none has.
    for (const std::string& tag : tags) {
        if (BaseBody* body = CreateBody(tag)) return body;
    }
    return CreateBody(SurfaceTemplate(*solarObject_));
}

BaseBody* SolarSceneObject::LoadPoint() {
    return CreateBody(PointTemplate(*solarObject_));
}

bool SolarSceneObject::IsPoint() const {
    // A size exactly at the limit still counts as a point.
    return !solarObject_->IsSelectable || SkyCoreBase::Viewer()->PixelSize(*solarObject_, time_->Jd()) <=
                                              SolarObjectExtensions::MinAllowablePixelSize(*solarObject_);
}

void SolarSceneObject::SetTransform() {
    if (!solarObject_) return;
    const auto place = solarObject_->GetPosition(time_->Jd(), *SkyCoreBase::Navigator());
    Object().SetPosition(SkyCoreBase::Viewer()->AstroToScene(place, true, false));
}

void SolarSceneObject::OnUpdate() {
    if (!solarObject_) return;
    SetTransform();
    if (!pointBody_) return;
    const double jd = time_->Jd();
    const bool isPoint = IsPoint();
    const bool isVisible = SkyCoreBase::Viewer()->IsVisible(*solarObject_, jd);
    pointBody_->SetVisible(isVisible);
    if (surfaceBody_) surfaceBody_->SetVisible(isVisible);

    const bool carriesProbe = solarObject_->HasLandingMission(Global<InfoState>().skyObject.get(), jd);
    // A body out of view falls back to its point, unless the selected probe stands on it. In that
    // case it keeps what it shows now.
    if (isPoint || (!isVisible && !carriesProbe)) ChangeState(surfaceBody_, pointBody_);
    if (!surfaceBody_) return;
    Preload(isPoint);
    if (isPoint || !pointBody_->IsVisible()) return;
    // Until the model is ready the point stays, and loading is asked for again in each frame.
    if (surfaceBody_->IsReady()) {
        ChangeState(pointBody_, surfaceBody_);
    } else {
        surfaceBody_->LoadResources();
    }
}

// What somebody selected or follows keeps its model while it is shown as a point.
void SolarSceneObject::Preload(bool isPoint) {
    if (!isPoint || !Global<VisualState>().SupportPreloadSelectedObject()) return;
    const bool isBusy = SkyCoreBase::IsBusy(*solarObject_);
    if (surfaceBody_->IsReady()) {
        // The model may still be fading out when the object has become a point, so its resources
        // go only once it is no longer active.
        if (!isBusy && !surfaceBody_->Object().IsActiveInHierarchy()) surfaceBody_->UnloadResources();
    } else if (isBusy) {
        surfaceBody_->LoadResources();
    }
}

// Made to be called in frame after frame with the same pair. The first call starts both fades, the
// calls in between change nothing, and the one that finds the new body fully opaque hides the old
// one.
void SolarSceneObject::ChangeState(BaseBody* from, BaseBody* to) {
    const bool fromIsActive = from && from->Object().IsActive();
    const bool toIsActive = to && to->Object().IsActive();
    if (!to) {
        if (fromIsActive) from->Object().SetActive(false);
        return;
    }
    if (!from) {
        if (!toIsActive) to->Object().SetActive(true);
        return;
    }
    // The second case is a change of mind: the new body is still active but on its way out, so
    // both fades are turned round.
    if (!toIsActive || (fromIsActive && !to->OpacityState())) {
        if (fromIsActive) from->SetOpacityState(false);
        to->SetOpacityState(true);
        if (toIsActive) return;
        // Placed before it is activated, so that it does not appear where it stood when it was
        // last shown.
        to->UpdateTransformation();
        to->Object().SetActive(true);
    } else if (fromIsActive && to->Opacity() == 1) {
        from->Object().SetActive(false);
        // An object that is busy keeps its resources, as in Preload, and can return to its model
        // without loading.
        if (!SkyCoreBase::IsBusy(from->Provider().Object())) from->UnloadResources();
    }
}

}  // namespace Tovu::Sky
