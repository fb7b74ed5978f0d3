/*
 * Chooses the files of spacecraft and of the ground that they stand on, and shades both as time
 * and the viewer's flight go on. The loader paths are made from the body where the craft's last
 * orbit ends, except for satellites, whose model comes from the catalogue. A craft mixes its
 * shadows by the light that LightFromBelow finds, while the ground fades in with the last steps of
 * the flight. The surface that stands for a whole group loads nothing and only reports to
 * SkyCoreBase.
 */
#include "sky/render/travellers/MissionSurface.h"

#include <algorithm>
#include <cmath>

#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/bodies/IMissionsProvider.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"
#include "sky/render/surfaces/PathManager.h"
#include "sky/render/travellers/LightFromBelow.h"

namespace Tovu::Sky {

using Engine::Global;
using Initializer::ServiceInitializer;

namespace {

std::string Join(std::string_view folder, std::string_view name) {
    return PathManager::Join(folder, name);
}

// Models lie in the folder of the body where a way ends. The craft may still be flying there.
std::string GoalName(const SolarObject& craft) {
    // The craft must have at least one orbit. A last orbit without a parent gives an empty folder
    // name.
    const auto& goal = craft.Orbits().back().parent;
    return goal ? goal->name : std::string();
}

}  // namespace

// --- Spacecraft

const Data::Satellite* MissionSurface::SatelliteData() const {
    // The outer optional tells whether the question was asked, the pointer within it what the
    // answer was. So null is remembered too, and the provider has to be registered before the
    // first call.
    if (!satelliteData_) {
        auto* records = ServiceInitializer::Instance<SkyObjectsDataProvider>();
        const bool isSatellite = records && Solar().type() == SkyObjectType::Satellite;
        satelliteData_ = isSatellite ? records->Get<Data::Satellite>(Solar().id) : nullptr;
    }
    return satelliteData_->get();
}

// The tag of the mission goes before that of the surface, which serves when the mission is unknown
// or has none.
std::string MissionSurface::ModelTag() const {
    const auto* missions = ServiceInitializer::Instance<IMissionsProvider>();
    const auto mission = missions ? missions->Mission(Solar().id) : std::nullopt;
    return mission && !mission->ModelTag.empty() ? mission->ModelTag : MainTag();
}

void MissionSurface::ConfigureLoader() {
    const std::string prefix = Global<PathManager>().MissionSurfacePathPrefix(Solar());
    if (Solar().type() == SkyObjectType::Satellite) {
        const Data::Satellite* data = SatelliteData();
        // Satellites have no folder for a goal. One without a record or a model name shares the
        // default model.
        return LoadFrom(prefix, data && !data->Model.empty() ? data->Model : "Default");
    }
    LoadFrom(prefix, Join(Model().sourcePath, Join(GoalName(Solar()), ModelTag())));
}

void MissionSurface::UpdateMaterial() {
    const Vector3D sun = Body().Provider().LightDirection();
    UpdateLightDir(sun);
    // Three factors, so that any of them at 0 hides the craft.
    const float alpha = mainColor.a * opacity * Global<InfoState>().AnimationAlpha(Solar(), Jd());
    UpdateColors(mainColor.WithAlpha(alpha));

    const SolarObject* parent = Solar().Parent(Jd());
    // Without a parent there is nothing below, and the materials keep the values they had.
    if (!parent) return;
    const LightFromBelow below(Solar(), *parent, Jd());
    // With half of the ground lit and the default intensities, the soft part is 0.35 and that of
    // the Sun 0.65.
    const auto mix = [&](float dark, float light) { return std::lerp(dark, light, below.day); };
    const Engine::Vector2 &dark = shadowIntensityOnDarkSide, &light = shadowIntensityOnLightSide;
    ForEachMaterial([&](Engine::Material& material) {
        material.SetVector("_ShadowIntensity", {mix(dark.x, light.x), mix(dark.y, light.y), 0, 0});
        material.SetColor("_BelowColor", below.color);
    });
    SetDirection("_Below", below.direction, below.part);
}

void MissionSurface::UpdateTransformation(const Engine::Matrix4x4& mvp1) {
    if (SatelliteData()) Object().SetLocalRotation({});
    TemplateSurface::UpdateTransformation(mvp1);
}

// --- Ground

void FakeLandSurface::ConfigureLoader() {
    LoadFrom(Global<PathManager>().FakelandSurfacePathPrefix(Solar()),
             Join(Model().sourcePath, Join(GoalName(Solar()), "FakeSurface")));
}

// Rises while the viewer flies to this craft and falls while he leaves it. For any other craft it
// is 0, which keeps its ground hidden.
float FakeLandSurface::FlyShift() const {
    const auto& info = Global<InfoState>();
    if (info.skyObject.get() == &Solar()) return info.FlyProgress;
    return info.prevSkyObject.get() == &Solar() ? 1 - info.FlyProgress : 0;
}

void FakeLandSurface::UpdateMaterial() {
    constexpr float kFirst = 0.98f;
    UpdateLightDir(Body().Provider().LightDirection());
    // Compares addresses, not contents: the ground belongs to the last orbit alone, so it stays
    // hidden while the craft is on its way.
    const bool isThere = Solar().OrbitByJd(Jd()) == &Solar().Orbits().back();
    // At a progress of 0.98 this is 0, at 0.99 a half and at 1 it is 1. Below that it is negative,
    // and the clamp makes it 0.
    const float shown = isThere ? (FlyShift() - kFirst) / (1 - kFirst) : 0;
    const float alpha = mainColor.a * std::clamp(shown, 0.0f, 1.0f) * opacity;
    UpdateColors(mainColor.WithAlpha(alpha));
    if (const SolarObject* parent = Solar().Parent(Jd())) BaseLoadingSurface::UpdateShadowIntensity(*parent);
}

// --- All of them

void MissionsSurface::OnEnableSurface() {
    SkyCoreBase::SurfaceEnabled(*this);
}

void MissionsSurface::OnDisableSurface() {
    SkyCoreBase::SurfaceDisabled(*this);
}

}  // namespace Tovu::Sky
