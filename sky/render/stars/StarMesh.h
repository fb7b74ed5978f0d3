#pragma once

#include <functional>
#include <memory>

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace Tovu::Sky {

// One of the meshes of a star field. Its renderer has the mesh; this tells the material how to draw it.
class StarMesh : public Engine::Component {
public:
    std::shared_ptr<Engine::Material> material = std::make_shared<Engine::Material>("Space/Stars");
    float scale = 1;   // how large its stars count, as a radius in pixels
    float limit = 20;  // of Star::MagnitudeIndex: smaller ones don't show
    // What else the material needs each frame.
    std::function<void(StarMesh&)> SetAdditionalParams;

    float Alpha() const { return alpha_; }
    // The object is active as long as anything shows.
    void SetAlpha(float alpha);

    void OnCreate() override;
    void OnUpdate() override;

private:
    float Fade() const;

    float alpha_ = 1;
};

}  // namespace Tovu::Sky
