#pragma once

#include "sky/render/resources/LodResourceLoaderObject.h"
#include "sky/render/surfaces/BaseSurface.h"

namespace Tovu::Sky {

// A surface whose mesh and material come from a loader on the same object, as fine as its size on the screen asks for.
// Once they are there, it feeds the material with the Sun's direction, the colour and the strength of its shadows.
class BaseLoadingSurface : public BaseSurface {
public:
    // Strength of shadows, from 0.2 for a body that is small in the view to 0.5.
    float Shadow() const { return shadow_; }

    void LoadResources() override;
    void UnloadResources() override;
    bool IsReady() const override;
    void UpdateMaterial() override;
    void OnUpdate() override;

protected:
    virtual void LoadingComplete(int level);
    virtual void UpdateColors(const Engine::Color& color);
    virtual void UpdateShadowIntensity(float shadow);
    virtual void UpdateLightDir(const Vector3D& light);
    LodResourceLoaderObject& Loader() const;

private:
    Engine::Color ShownColor() const;

    mutable LodResourceLoaderObject* loader_ = nullptr;
    float shadow_ = 0.2f;
};

}  // namespace Tovu::Sky
