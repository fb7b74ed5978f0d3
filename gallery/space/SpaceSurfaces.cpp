#include "gallery/space/SpaceSurfaces.h"

#include <algorithm>

#include "common/foundation/basics/Helper.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "sky/render/bodies/SolarSceneObject.h"
#include "sky/render/suns/NewStarSurface.h"
#include "sky/render/surfaces/SurfaceLoader.h"

namespace Tovu::Sky {

using Engine::Global;

namespace {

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
    Global<SurfaceLoader>().surfaceModes[kMode] = other->second;
    BaseBody& body = *BodyOf(space, other->first);
    body.SetSurfaceMode(body.SurfaceEnabled(other->second.front()) ? "" : kMode);
}

void UpdateEclipseGlow(const Space& space) {
    const BaseBody* sun = BodyOf(space, "Sun");
    auto* surface = sun ? dynamic_cast<NewStarSurface*>(sun->GetSurface("Sun2")) : nullptr;
    if (!surface) return;
    const float target = space.IsBehindABody(MathLib::Vector3D(surface->Object().Position())) ? 1 : 0;
    surface->eclipseGlowAlpha =
        Helper::MoveTowards(surface->eclipseGlowAlpha, target, Global<Engine::Clock>().FrameTime());
}

}  // namespace Tovu::Sky
