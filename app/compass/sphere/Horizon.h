#pragma once

#include <optional>
#include <vector>

#include "app/compass/sphere/ColorizedLineMesh.h"
#include "engine/math/Rect.h"
#include "engine/render/Camera.h"
#include "engine/text/TextMesh.h"

namespace Tovu::Quenvar {

// The line all around where the sky begins.
class HorizonCircle : public ColorizedLineMesh {
public:
    // Done by the template; a circle without a mesh makes up for it.
    void BuildMesh();

    void OnCreate() override;
};

// The ground of the sphere: a ring with a tick every 5 degrees, the names of the eight sides, and the plane inside. It
// also keeps how far the whole view has faded.
class Horizon : public Engine::Component {
public:
    Engine::SceneObject* horizonPlane = nullptr;  // shown from outside
    Engine::SceneObject* horizonCircle = nullptr;
    Engine::MeshRenderer* centerBody = nullptr;
    std::vector<Engine::TextMesh*> worldSideLabels;    // N, NE, E, SE, S, SW, W, NW
    std::vector<Engine::SceneObject*> worldSideBacks;  // behind them, shown from inside

    float Alpha() const { return alpha_; }
    void SetAlpha(float value);
    void SetInsideMode(bool value);
    // The letters of a side on the screen, in pixels; nothing when they are not before the camera.
    std::optional<Engine::Rect> BoxOfSide(std::size_t side, const Engine::Camera& camera) const;
    // Makes way for a more important text.
    void SetSideHidden(std::size_t side, bool hidden);

    static void AlphaToColor(Engine::SceneObject& object, float alpha);

    // Done by the template; a horizon without a mesh makes up for it.
    void BuildMesh();

    void OnCreate() override;

private:
    Engine::MeshRenderer& Renderer();

    Engine::MeshRenderer* renderer_ = nullptr;
    float characterSize_ = 0.01f;
    float alpha_ = 1;
};

}  // namespace Tovu::Quenvar
