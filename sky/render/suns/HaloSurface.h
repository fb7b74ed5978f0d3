#pragma once

#include "sky/render/suns/StarLayer.h"

namespace Tovu::Sky {

// The light close around a star, on a plane that always faces the camera.
class HaloSurface : public StarLayer {
public:
    // Set in the template.
    Engine::Color color;
    float radius = 2;  // half a side of the plane, in radii of the star

    void Init(BaseBody& body, const std::string& tag) override;
    void UpdateMaterial() override;

protected:
    void StarWillRender(const BaseBody::WillRenderInfo& info) override;
    int Queue() const override { return 1999; }
};

}  // namespace Tovu::Sky
