#pragma once

#include "sky/render/surfaces/BaseLoadingSurface.h"

namespace Tovu::Sky {

// The glowing globe of a star. It tells all that surrounds the star how large a camera sees it.
class NewStarSurface : public BaseLoadingSurface {
public:
    // Set in the template.
    int renderQueueOffset = 0;
    float power = 3;                              // how much brighter bright places are
    float density = 10;                           // with 10 it hides what lies behind
    float animationSpeed = 10;                    // seconds
    Engine::MeshRenderer* eclipseGlow = nullptr;  // may be absent
    float eclipseGlowAlpha = 0;
    // Set by the body, from its spectral type.
    Engine::Vector3 detailColor;
    Engine::Vector3 detail2Color;
    Engine::Vector3 activityColor;

    void Init(BaseBody& body, const std::string& tag) override;
    void UpdateMaterial() override;
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;
    void UpdateStarColors();

    // Two times of the moving surface, half a period apart, and how much the later one shows.
    static Engine::Vector4 AnimationPhase(double turns);

protected:
    void ConfigureLoader() override;
    void LoadingComplete(int level) override;

private:
    void BeforeDraw(const Engine::Camera& camera);

    Engine::Subscription beforeDraw_;
    Engine::Subscription sort_;
};

}  // namespace Tovu::Sky
