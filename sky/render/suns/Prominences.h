#pragma once

#include <array>
#include <vector>

#include "engine/math/Color.h"
#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

// All flares of a star. They share a material, whose shader moves them: nothing is done for each of them in a frame.
//
//   auto& flares = object.Add<ProManager>();
//   flares.material = std::make_shared<Engine::Material>("Space/Prominence");
//   auto& emitter = object.AddChild("Emitter").Add<ProEmitter>();  // where they come out, along its y axis
//   emitter.manager = &flares;
//   emitter.shape = BuildFlare;
class ProManager : public Engine::Component {
public:
    Engine::Color color;
    std::shared_ptr<Engine::Material> material;
    Engine::Random random;
    std::vector<Engine::SceneObject*> items;

    // The size of all emitters.
    void SetItemsScale(float scale);
    void OnUpdate() override;
};

// Makes some flares at its place, each another one.
class ProEmitter : public Engine::Component {
public:
    struct Range {
        float least;
        float most;
    };
    using Range3 = std::array<Range, 3>;

    ProManager* manager = nullptr;
    Engine::Template shape;  // has a renderer with a mesh
    int count = 1;
    // Seconds.
    Range duration{6, 10};
    Range delay{6, 10};
    Range3 rotation{{{180, 360}, {0, 360}, {0, 0}}};
    Range3 scale{{{0.45f, 0.8f}, {0.45f, 0.8f}, {0.45f, 1}}};

    void OnCreate() override;

private:
    void CreateItem();
};

}  // namespace Tovu::Sky
