/*
 * Changes how the Sun and the Moon are drawn, by finding their scene objects by name and setting
 * modes, colours and opacities on their surfaces. Two functions answer single commands; the
 * eclipse glow is worked out anew in each frame and carries its progress in the surface's own
 * eclipseGlowAlpha.
 */
#include "gallery/space/SpaceSurfaces.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "mathlib/Mathfx.h"
#include "sky/render/bodies/SolarSceneObject.h"
#include "sky/render/bodies/SurfaceLoader.h"
#include "sky/render/suns/BaseStarBody.h"
#include "sky/render/suns/HaloSurface.h"
#include "sky/render/suns/NewStarSurface.h"

namespace Tovu::Sky {

using Engine::Global;

namespace {

// Null if the space has no object of that name.
BaseBody* BodyOf(const Space& space, const std::string& name) {
    const Engine::SceneObject* object = space.Object().Find(name);
    return object ? object->Get<SolarSceneObject>()->BodyObject() : nullptr;
}

}  // namespace

void ShowOtherSurface(const Space& space) {
    static const std::map<std::string, std::vector<std::string>> kOthers = {
        {"Sun", {"Sun", "Halo", "Corona", "Prominences"}}, {"Moon", {"NewMoon"}}};
    const auto other = kOthers.find(space.flight.Target()->name);
    if (other == kOthers.end()) return;
    constexpr const char* kMode = "OtherMode";
    // The list has to be stored under the key before the body is switched to that mode. Both
    // bodies share the key, so it is written anew each time.
    Global<SurfaceLoader>().surfaceModes[kMode] = other->second;
    BaseBody& body = *BodyOf(space, other->first);
    // The first surface of the list tells which look is on, so a second call takes back the first.
    body.SetSurfaceMode(body.SurfaceEnabled(other->second.front()) ? "" : kMode);
}

void HeatTheSun(const Space& space, double temperature) {
    using enum SkyUtils::SpectralType;
    constexpr SkyUtils::SpectralType kTypes[] = {M, K, G, F, A, B};  // each up to its own temperature
    // Takes the first type whose limit is not exceeded, so the list must run from cool to hot;
    // what is hotter than all of them becomes O.
    const auto* type = std::ranges::find_if(kTypes, [&](auto t) { return temperature <= static_cast<int>(t); });
    auto& sun = dynamic_cast<BaseStarBody&>(*BodyOf(space, "Sun"));
    sun.SetSpectralType(type == std::end(kTypes) ? O : *type);
    // Read after the type is set, so that the halo gets the colour of the new one.
    if (auto* halo = dynamic_cast<HaloSurface*>(sun.GetSurface("Halo"))) halo->color = sun.Colors().coronaColor;
}

void UpdateEclipseGlow(const Space& space) {
    const BaseBody* sun = BodyOf(space, "Sun");
    auto* surface = sun ? dynamic_cast<NewStarSurface*>(sun->GetSurface("Sun2")) : nullptr;
    if (!surface) return;
    // An eye gets used to the dark.
    constexpr float kStrength = 8;
    const auto part = static_cast<float>(space.SunInSight().part);
    const float target = part > 0 ? 0 : kStrength;
    // The step grows with the frame's time, so the glow takes equally long to come or go at any
    // frame rate.
    surface->eclipseGlowAlpha = MathLib::Mathfx::MoveTowards(surface->eclipseGlowAlpha, target,
                                                             kStrength * Global<Engine::Clock>().FrameTime());
    // From the ground one is blinded by what is left of the disc, and the air outshines the corona by day.
    const float light = space.viewer.ground && part > 0 ? 2.5f : 1;
    surface->mainColor = space.ground->Sunlight() * Engine::Color{light, light, light};
    // From the ground the corona fades in over the last hundredth of the Sun: with 0.004 of it in
    // sight this is 0.6, and from 0.01 on it is 0. In space it stays at 1.
    const float usual = space.viewer.ground ? std::max(1 - 100 * part, 0.0f) : 1;
    if (BaseSurface* corona = sun->GetSurface("Corona"))
        corona->opacity = sun->Opacity() * (usual + surface->eclipseGlowAlpha);
}

}  // namespace Tovu::Sky
