/*
 * Creates flares once and then leaves their movement to the shader. Each ProEmitter draws random
 * values from its manager when it is created and writes them into the meshes, so the manager, its
 * material and the shape must be set before that. In each frame ProManager only passes colour and
 * time to the shared material.
 */
#include "sky/render/suns/Prominences.h"

#include "mathlib/Mathfx.h"
#include "sky/render/bodies/Pace.h"

namespace Tovu::Sky {

using Engine::Vector3;

void ProManager::SetItemsScale(float scale) {
    for (const ProEmitter* emitter : Object().GetAllBelow<ProEmitter>()) {
        emitter->Object().SetLocalScale({scale, scale, scale});
    }
}

void ProManager::OnUpdate() {
    material->SetColor("_Color", color);
    material->SetFloat("_Seconds", static_cast<float>(SteadyTime(Pace::Slow)));
}

void ProEmitter::OnCreate() {
    for (int i = 0; i < count; ++i) CreateItem();
}

void ProEmitter::CreateItem() {
    const auto draw = [this](const Range& range) {
        return MathLib::Mathfx::RandomNumber(manager->random, range.least, range.most);
    };
    const auto draw3 = [&](const Range3& ranges) {
        const float x = draw(ranges[0]);
        const float y = draw(ranges[1]);
        return Vector3{x, y, draw(ranges[2])};
    };
    // The number is taken before the item is added and runs on over all emitters of a manager,
    // starting at Flare0.
    Engine::SceneObject& item = Object().Instantiate(shape, "Flare" + std::to_string(manager->items.size()));
    manager->items.push_back(&item);
    auto& renderer = *item.Get<Engine::MeshRenderer>();
    renderer.SetMaterial(manager->material);

    const Vector3 size = draw3(scale);
    const float time = draw(duration);
    std::vector<Vector3> places = renderer.GetMesh().Positions();
    std::vector<Engine::Vector2> times;
    for (Vector3& place : places) {
        place = {place.x * size.x, place.y * size.y, place.z * size.z};
        // The times go into the mesh because the shared material cannot hold values of a single
        // flare. The duration is one for the whole flare, while each vertex draws its own delay.
        times.push_back({draw(delay), time});
    }
    renderer.GetMesh().SetPositions(places);
    renderer.GetMesh().SetUv2(times);
    const Vector3 turn = draw3(rotation);
    item.SetLocalRotation(Engine::Quaternion::Euler(turn.x, turn.y, turn.z));
}

}  // namespace Tovu::Sky
