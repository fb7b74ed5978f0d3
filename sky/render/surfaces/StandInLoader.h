#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/assets/Loading.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"
#include "sky/render/resources/LodLoadParams.h"

namespace Tovu::Sky {

// Stands in for the loader by levels of detail, until that exists: takes whole maps from "Textures/". The map of the
// slot "Night" of the material "Planets/Earth" is "Textures/Planets/Night/Earth".
class StandInLoader : public Engine::Component {
public:
    std::function<int()> NeededLOD;
    std::function<void(int)> MaterialLoaded;
    std::vector<std::string> shaders;  // by level
    std::string meshPath;
    std::string texturesPath;
    ResourceSourceType meshType = ResourceSourceType::StreamingAssetsAssetBundle;
    ResourceSourceType texturesType = ResourceSourceType::StreamingAssetsAssetBundle;

    // To be called until it is ready.
    void LoadResources();
    void UnloadResources();
    bool IsReady() const { return material_ && maps_.empty(); }

private:
    std::shared_ptr<Engine::Material> material_;
    std::vector<std::pair<std::string, Engine::Loading<Engine::Texture>>> maps_;  // that are on their way
};

}  // namespace Tovu::Sky
