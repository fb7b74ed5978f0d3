#pragma once

#include "sky/render/bodies/BaseSurface.h"
#include "sky/render/resources/LodResourceLoaderObject.h"

namespace Tovu::Sky {

// A surface whose mesh and material, or whole model, come from a loader on the same object, as fine as its size on the
// screen asks for. Once they are there, it feeds the material with the Sun's direction, the colour and the strength of
// its shadows.
class BaseLoadingSurface : public BaseSurface {
public:
    void LoadResources() override;
    void UnloadResources() override;
    bool IsReady() const override;
    void UpdateMaterial() override;
    void OnUpdate() override;

protected:
    virtual void LoadingComplete(int level);
    virtual void UpdateColors(const Engine::Color& color);
    // The main colour, as strong as the body shows.
    virtual Engine::Color ShownColor() const;
    virtual void UpdateShadowIntensity(float shadow);
    virtual void UpdateLightDir(const Vector3D& light);
    // As strong as a body asks for that is so large in the view: from 0.2 for a small one to 0.5.
    void UpdateShadowIntensity(const SolarObject& body);
    // Of the class that the template of the surface has.
    template <class T = LodResourceLoaderObject>
    T& Loader() const {
        if (!loader_) loader_ = Object().Get<BaseResourceLoaderObject>();
        return static_cast<T&>(*loader_);
    }

private:
    mutable BaseResourceLoaderObject* loader_ = nullptr;
};

}  // namespace Tovu::Sky
