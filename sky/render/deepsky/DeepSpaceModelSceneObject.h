#pragma once

#include <optional>
#include <string>

#include "sky/render/deepsky/DeepSpaceSceneObject.h"
#include "sky/render/deepsky/IDSOInfoProvider.h"
#include "sky/render/resources/LodResource.h"

namespace Tovu::Sky {

// Its body is a cloud of points in space.
class DeepSpaceModelSceneObject : public DeepSpaceSceneObject {
public:
    float pointSize = 18;
    // While it grows by so many times its least size, its points do.
    float fadeSizeRate = 4;

    void OnStart() override;
    void OnUpdate() override;

protected:
    void LoadMesh(const std::string& name);

    float brightnessCorrection_ = 1;

private:
    LodPtr<Engine::Mesh> lodMesh_;
};

// By its type in Hubble's order.
class GalaxySceneObject : public DeepSpaceModelSceneObject {
public:
    void OnUpdate() override;

protected:
    void LoadResources() override;

private:
    float Brightness(Objects::GalaxyType type) const;

    std::optional<Objects::GalaxyType> type_;
};

// By its concentration.
class GlobularSceneObject : public DeepSpaceModelSceneObject {
protected:
    void LoadResources() override;
};

}  // namespace Tovu::Sky
