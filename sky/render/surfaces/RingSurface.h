#pragma once

#include "mathlib/AnimatedEntity.h"
#include "sky/render/surfaces/SolidSurface.h"

namespace Tovu::Sky {

// The rings of a planet. They turn after the Sun, so that the globe's shadow stays on the same side of the mesh, and
// fade when they show and hide; the body does not wait for that.
class RingSurface : public SolidSurface {
public:
    float animationTime = 0.35f;
    float globeHeight = 1;  // for its width

    void Init(BaseBody& body, const std::string& tag) override;
    void Show() override;
    void Hide() override;
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;

protected:
    void ConfigureLoader() override;
    void LoadingComplete(int level) override;
    void UpdateColors(const Engine::Color& color) override;

private:
    MathLib::AnimatedFloat fade_;
};

// A globe with the shadow of its rings. All radii count in Earth radii.
class SolidRingSurface : public SolidSurface {
public:
    // Set in the template.
    std::shared_ptr<Engine::Texture> shadowTexture;  // how dense the ring is, from its inner edge to the outer one
    float maxRingRadius = 40;
    float minRingRadius = 20;

    void UpdateMaterial() override;

    // From a place to where a ring between it and the light shades it: there the ring's outer edge is a circle of
    // radius 1 in x and y.
    static Engine::Matrix4x4 CalculateCircleShadowMatrix(float occluderRadius, const Engine::Vector3& occluderPosition,
                                                         const Engine::Vector3& occluderUp,
                                                         const Engine::Vector3& lightSourcePosition,
                                                         const Engine::Vector3& receiverPosition, float uniformScale);
    // Inner edge over outer edge, and what else the shader needs to find its place on the texture.
    static Engine::Vector4 ShadowValues(float minRadius, float maxRadius);
};

}  // namespace Tovu::Sky
