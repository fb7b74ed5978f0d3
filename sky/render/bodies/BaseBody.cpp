/*
 * Holds the surfaces of one body by name, keeps them placed in every frame, and turns a change of
 * mode into shows and hides that run through a queue. Init must come first, because it makes the
 * provider from which name, matrix and shift are read. SetSurfaceMode fills the queue, OnUpdate
 * launches it once IsReady agrees, and the queue comes back through Play and
 * SurfaceActionFinished. Colour and opacity are kept here and copied to the surfaces at each
 * change, and to a new surface when it is added.
 */
#include "sky/render/bodies/BaseBody.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/frames/VisualState.h"
#include "sky/render/bodies/SurfaceLoader.h"

namespace Tovu::Sky {

using Engine::Global;

namespace {

constexpr float kFadeTime = 0.5f;
constexpr float kFadeTimeInFlight = 0.05f;

}  // namespace

void BaseBody::Init(const SolarObject& object, const ITimeData& time, const std::string& tag) {
    provider_ = std::make_unique<SolarBodyProvider>(object, time);
    mainTag_ = tag;
    // No surface exists yet, so this just sets mainColor_, which AddSurface then hands to each new
    // one. It reads the name from the provider, which must exist by now.
    ColorModeChanged();
    styleChanged_ = Global<VisualState>().OnStyleChanged.Subscribe([this] { ColorModeChanged(); });
    if (mainSurfaceNames.empty()) mainSurfaceNames = surfaceNames;
    for (const std::string& name : mainSurfaceNames) AddSurface(name, true);
}

void BaseBody::UpdateSolarObject(const SolarObject& object) {
    provider_->SetObject(object);
    ColorModeChanged();
}

void BaseBody::OnEnable() {
    // The object can be enabled before Init has run, and then there is nothing to place.
    if (provider_) UpdateTransformation();
}

void BaseBody::OnUpdate() {
    if (!provider_) return;
    if (animatedOpacity_.Processing()) SetOpacity(animatedOpacity_.Update(Global<Engine::Clock>().FrameTime()));
    UpdateTransformation();
    // SetSurfaceMode may have added surfaces that still load. The queue starts in the first frame
    // in which all are ready, and the flag keeps it from being launched again.
    if (queueWaitsToLaunch_ && IsReady()) {
        queueWaitsToLaunch_ = false;
        actions_.Launch();
    }
}

void BaseBody::UpdateTransformation() {
    UpdateScale();
    const Engine::Vector3 shift = provider_->Shift();
    if (const auto* parent = Object().Parent(); parent && shift != Engine::Vector3{}) {
        // The scale counts by the length of its vector: with a scale of (1, 1, 1) a shift of 0.25
        // moves the body by about 0.43. SolarBodyProvider::Eye repeats this product to take the
        // shift out again, so both must change together.
        Object().SetPosition(parent->Position() - Object().Rotation() * shift * Length(Object().LocalScale()));
    }
    if (!SkyCoreBase::ProjectionHighQuality()) return;
    const Engine::Matrix4x4 matrix = provider_->Matrix(Object());
    for (const auto& [name, surface] : surfaces_) {
        // Hidden surfaces keep their old matrix. Whoever shows one has to call this method again
        // afterwards, as EnableSurface and Play do.
        if (!surface || !surface->Object().IsActive()) continue;
        const Engine::SceneObject& own = surface->Object();
        // The surface's own place within the body is applied first, then the body's way to the
        // screen.
        surface->UpdateTransformation(
            matrix * Engine::Matrix4x4::TRS(own.LocalPosition(), own.LocalRotation(), own.LocalScale()));
    }
}

// --- Surfaces

BaseSurface* BaseBody::AddSurface(const std::string& name, bool active) {
    const Engine::Template* build = Global<SurfaceLoader>().GetSurfaceTemplate(name);
    if (!build) return nullptr;
    Engine::SceneObject& object = Object().Instantiate(*build, name);
    auto* surface = object.Get<BaseSurface>();
    // Colour and opacity are set before Init, so that an Init of a derived surface already finds
    // them.
    surface->mainColor = mainColor_;
    surface->opacity = opacity_;
    surface->Init(*this, mainTag_);
    surfaces_[name] = surface;
    object.SetActive(active);
    return surface;
}

BaseSurface* BaseBody::GetSurface(const std::string& name) const {
    const auto found = surfaces_.find(name);
    return found == surfaces_.end() ? nullptr : found->second.Get();
}

void BaseBody::RemoveSurface(const std::string& name) {
    Engine::Log::Info("Remove surface " + name);
    // Looked up before the erase, since the map no longer knows the name afterwards.
    BaseSurface* surface = GetSurface(name);
    surfaces_.erase(name);
    if (surface) surface->Object().Destroy();
}

bool BaseBody::IsMainSurface(const std::string& name) const {
    // "Interior" counts as a main surface even where the list does not name it.
    return name == "Interior" || std::ranges::find(mainSurfaceNames, name) != mainSurfaceNames.end();
}

bool BaseBody::SurfaceEnabled(const std::string& name) const {
    const BaseSurface* surface = GetSurface(name);
    return surface && surface->Object().IsActive();
}

void BaseBody::EnableSurface(const std::string& name, bool immediate) {
    BaseSurface* surface = GetSurface(name);
    // A surface that is missing is made on demand, but inactive: it appears when its action is
    // launched.
    if (!surface) surface = AddSurface(name, false);
    if (!surface) return;
    if (immediate) {
        surface->Launch(true);
        UpdateTransformation();
    } else {
        actions_.Enqueue({name, true});
    }
}

void BaseBody::DisableSurface(const std::string& name, bool immediate) {
    BaseSurface* surface = GetSurface(name);
    if (!surface) return;
    if (immediate) {
        surface->Launch(false);
    } else {
        actions_.Enqueue({name, false});
    }
}

void BaseBody::SetSurfaceMode(const std::string& mode) {
    Engine::Log::Info("Turn Mode " + mode + " for " + provider_->Object().name);
    actions_.UpdatePriority();
    baseModeOn_ = mode.empty();
    std::vector<std::string> wanted;
    for (const std::string& name : Global<SurfaceLoader>().SurfacesOf(mode)) {
        // One entry can stand for several surfaces. A mode that lists kMain and one more name, on
        // a body with two main surfaces, wants three.
        if (name == SurfaceLoader::kMain) {
            wanted.insert(wanted.end(), mainSurfaceNames.begin(), mainSurfaceNames.end());
        } else {
            wanted.push_back(name);
        }
    }
    // Without immediate, DisableSurface just puts an action into the queue, so the map stays
    // unchanged during this loop. EnableSurface can add to the map, which is why it has a loop of
    // its own over the names.
    for (const auto& [name, surface] : surfaces_) {
        if (std::ranges::find(wanted, name) == wanted.end()) DisableSurface(name, false);
    }
    for (const std::string& name : wanted) EnableSurface(name, false);
    actions_.Optimize();
    queueWaitsToLaunch_ = true;
    Engine::Log::Info("Surface mode changed: " + actions_.Description());
}

void BaseBody::Play(const SurfaceAction& action, std::function<void()> ended) {
    BaseSurface* surface = GetSurface(action.surfaceName);
    // Without a surface there is nothing to wait for, but the end must still be reported, or the
    // action would stay open.
    if (!surface) return ended();
    // Set before Launch, because a plain show or hide reports its end within that call.
    surface->VisibilityChangeFinished = std::move(ended);
    surface->Launch(action.open);
    if (action.open) UpdateTransformation();
}

void BaseBody::SurfaceActionFinished(const SurfaceAction& action) {
    SkyHost::Ask(&SkyHost::OnSurfaceChanged, *this, action.surfaceName);
    // In the usual mode a hidden surface is destroyed, and EnableSurface builds it anew when it is
    // wanted again. In other modes it stays, inactive.
    if (baseModeOn_ && !action.open) RemoveSurface(action.surfaceName);
}

bool BaseBody::IsReady() const {
    // An empty reference counts as ready, and so does a body without surfaces.
    return std::ranges::all_of(surfaces_, [](const auto& entry) { return !entry.second || entry.second->IsReady(); });
}

void BaseBody::LoadResources() {
    for (const auto& [name, surface] : surfaces_) surface->LoadResources();
}

void BaseBody::UnloadResources() {
    for (const auto& [name, surface] : surfaces_) surface->UnloadResources();
}

// --- How it shows

void BaseBody::ColorModeChanged() {
    const std::string& name = provider_->Object().name;
    // For an object named "Mars" the key is "objectColorMars", with "objectColorDefault" to fall
    // back on.
    mainColor_ = Global<VisualState>().GetColorByKey("objectColor" + name, "objectColorDefault");
    for (const auto& [key, surface] : surfaces_) surface->mainColor = mainColor_;
}

void BaseBody::SetOpacity(float opacity) {
    opacity_ = opacity;
    for (const auto& [name, surface] : surfaces_) surface->opacity = opacity;
}

void BaseBody::SetOpacityState(bool shown) {
    const float target = shown ? 1 : 0;
    // A fade that still runs is given a new target and not started again, so a change of direction
    // midway makes no jump.
    if (animatedOpacity_.Processing()) {
        animatedOpacity_.SetTarget(target);
    } else {
        const float time = Global<InfoState>().IsAnimating ? kFadeTimeInFlight : kFadeTime;
        // Starts from the present opacity, not from 0 or 1.
        animatedOpacity_.StartAnimation(target, opacity_, MathLib::Curve::NonLinear, time);
    }
}

void BaseBody::UpdateFadeColor(const Engine::Color& color) {
    for (const auto& [name, surface] : surfaces_) surface->UpdateFadeColor(color);
}

bool BaseBody::EnabledFadeColor() const {
    return std::ranges::all_of(surfaces_, [](const auto& entry) { return entry.second->EnabledFadeColor(); });
}

void BaseBody::SetEnabledFadeColor(bool enabled) {
    for (const auto& [name, surface] : surfaces_) surface->SetEnabledFadeColor(enabled);
}

}  // namespace Tovu::Sky
