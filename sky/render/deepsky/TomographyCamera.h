#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Component.h"

namespace Tovu::Sky {

// Draws a volume, and nothing else of the scene, into a square picture. It needs a camera on the same object.
class TomographyCamera : public Engine::Component {
public:
    std::shared_ptr<Engine::Material> material;
    std::shared_ptr<Engine::Mesh> mesh;
    std::shared_ptr<Engine::RenderTexture> renderTexture;
    bool isReady = false;  // it has drawn

    void OnCreate() override;

private:
    void Draw();

    Engine::Subscription after_;
};

}  // namespace Tovu::Sky
