/*
 * Tells the rest of the scene which spacecraft matter now. The host's callbacks keep the body
 * whose missions surface is enabled, and IsShown compares the parent of a craft with it. Update
 * hands the spacecraft at both ends of a flight to the global InfoState, which the destructor
 * empties again.
 */
#include "gallery/space/SpaceMissions.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/InfoState.h"
#include "sky/render/bodies/SolarSceneObject.h"

namespace Tovu::Sky {

using Initializer::ServiceInitializer;

SpaceMissions::SpaceMissions() {
    ServiceInitializer::RegisterInstance<CatalogueMissions>(provider_);
    const auto bodyOf = [](const BaseSurface& missions) {
        return missions.Object().GetUpward<SolarSceneObject>()->GetSkyObject();
    };
    host_.OnSurfaceEnabled = [this, bodyOf](BaseSurface& missions) { namedAt_ = bodyOf(missions); };
    // That of a body that one has left may end after the next one has begun.
    host_.OnSurfaceDisabled = [this, bodyOf](BaseSurface& missions) {
        if (namedAt_ == bodyOf(missions)) namedAt_ = nullptr;
    };
}

SpaceMissions::~SpaceMissions() {
    ServiceInitializer::UnregisterInstance(provider_);
    Engine::Global<InfoState>() = {};
}

bool SpaceMissions::IsShown(const SolarObject& craft, const SpaceFlight& flight, double jd) const {
    const SolarObject* parent = craft.Parent(jd);
    const auto isBeside = [&](const SolarObject* visited) {
        return visited && visited->type() == SkyObjectType::Mission && visited->Parent(jd) == parent;
    };
    // In flight the neighbours of the craft that one leaves stay, too, so they don't vanish at the
    // start.
    return parent == namedAt_ || isBeside(flight.Target()) || (flight.IsFlying() && isBeside(flight.Start()));
}

void SpaceMissions::Update(const SpaceFlight& flight, const std::vector<std::shared_ptr<SolarObject>>& bodies) {
    const auto landed = [&](const SolarObject* body) -> std::shared_ptr<const SkyObject> {
        if (!body || body->type() != SkyObjectType::Mission) return nullptr;
        // The flight knows bodies by plain pointers, but InfoState takes shared ones, so the owner
        // is looked up. A mission must be among the bodies, as the result is used without a test
        // for the end.
        return *std::ranges::find(bodies, body, &std::shared_ptr<SolarObject>::get);
    };
    auto& info = Engine::Global<InfoState>();
    info.skyObject = landed(flight.Target());
    // Whoever is told about keeps its model, so this ends with the ground under it.
    constexpr double kGroundIsGone = 0.1;
    info.prevSkyObject = flight.Progress() < kGroundIsGone ? landed(flight.Start()) : nullptr;
    info.FlyProgress = static_cast<float>(flight.Progress() * flight.Nearness());
}

}  // namespace Tovu::Sky
