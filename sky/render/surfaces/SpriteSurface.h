#pragma once

#include "sky/render/bodies/BaseSurface.h"

namespace Tovu::Sky {

// A flat picture that faces the viewer, sized in pixels: the body as a point of light.
class SpriteSurface : public BaseSurface {
public:
    void OnUpdate() override { UpdateMaterial(); }
    void UpdateMaterial() override;

private:
    // How bright the body looks from where the viewer stands: visual magnitude.
    double Magnitude() const;
};

}  // namespace Tovu::Sky
