#pragma once

#include <functional>
#include <map>
#include <string>

#include "sky/render/resources/TemplateResourceLoaderObject.h"
#include "sky/render/surfaces/BaseLoadingSurface.h"

namespace Tovu::Sky {

// A whole model with parts of its own, from a template that a loader on the same object brings. Each part gets its
// light and its place in its own axes.
class TemplateSurface : public BaseLoadingSurface {
public:
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;

protected:
    void ConfigureLoader() override;
    void LoadingComplete(int level) override;
    // Tints the colours that the materials had at first.
    void UpdateColors(const Engine::Color& color) override;
    void UpdateShadowIntensity(float shadow) override;
    void UpdateLightDir(const Vector3D& light) override;

    // Takes the model from an archive below a folder of the host.
    void LoadFrom(const std::string& prefix, const std::string& name);

    void ForEachMaterial(const std::function<void(Engine::Material&)>& change) const;
    // A direction of the sky, for every part in its own axes.
    void SetDirection(const char* property, const Vector3D& direction, float w) const;

    TemplateResourceLoaderObject& Model() const { return Loader<TemplateResourceLoaderObject>(); }

private:
    std::map<std::string, Engine::Color> originalColors_;  // by the name of the material
};

// A thing that nobody can name.
class UFOSurface : public TemplateSurface {
protected:
    void ConfigureLoader() override;
};

}  // namespace Tovu::Sky
