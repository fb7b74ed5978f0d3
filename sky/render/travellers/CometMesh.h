#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace Tovu::Sky {

// A comet's tail: a flat strip that begins at its object's place and leads along the y axis. It takes a new shape
// whenever a number has changed by more than a thousandth.
class CometMesh : public Engine::Component {
public:
    std::shared_ptr<Engine::Material> material;  // for a renderer that it has to add

    float yscale = 1;  // how long it is
    float xscale = 1;  // how wide its end is, for the width of the head
    float xshift = 0;  // how far its end lies to the side
    float curve = 0;   // 1 / radius

    // The head keeps its shape: so many rows do not take part in the stretching, and so many more only in part.
    int head1 = 30;
    int head2 = 60;
    int yhead = 120;  // the vertex that stays at the origin

    Engine::MeshRenderer& Renderer() const { return *renderer_; }
    // From one end to the other, as it is drawn.
    float Length() const { return length_; }

    void OnCreate() override;
    void OnUpdate() override;

private:
    using Shape = std::array<float, 4>;

    void Reshape();
    void Curve();

    Engine::MeshRenderer* renderer_ = nullptr;
    std::vector<Engine::Vector3> vertices_;
    Shape values_{};  // of its last new shape; none before its first frame
    float length_ = 0;
};

}  // namespace Tovu::Sky
