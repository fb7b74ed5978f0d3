#pragma once

#include "sky/render/bodies/BaseSurface.h"

namespace Tovu::Sky {

// A flat picture that faces the viewer, sized in pixels: the body as a point of light.
class SpriteSurface : public BaseSurface {
public:
    // The light of a body by its magnitude m: ofZero * 10^(-fall * m), and not more than `most`.
    struct Exposure {
        double ofZero = 4.6;  // beside a lit globe, which nothing but the Sun outshines
        double fall = 0.3;
        double most = 2.5;
    };
    Exposure exposure;

    double Light() const;

    void OnStart() override;
    void OnUpdate() override { UpdateMaterial(); }
    void UpdateMaterial() override;
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;

protected:
    // Most are out of sight, and cost nothing there. It reaches so many points from its middle.
    void HideBeyondScreen(const Engine::Matrix4x4& mvp1, float reach) const;

private:
    // How bright the body looks from where the viewer stands: visual magnitude.
    double Magnitude() const;
};

}  // namespace Tovu::Sky
