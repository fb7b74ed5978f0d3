#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/render/Shader.h"
#include "sky/render/tiles/FaceTile.h"
#include "sky/render/tiles/TileTextureManager.h"

namespace Tovu::Sky::HiRes {

// Tiles that are not in use keep their materials for the next ones.
class ObjTileManager {
public:
    std::unique_ptr<FaceTile> Activate();
    void Deactivate(std::unique_ptr<FaceTile> tile) { inactive_.push_back(std::move(tile)); }

private:
    std::vector<std::unique_ptr<FaceTile>> inactive_;
};

// What the six faces of a layer have in common: how their tiles look, and where they come from.
struct TileLayer {
    std::string dirName;  // the body's tile folder
    std::shared_ptr<const Engine::Shader> shader;
    std::vector<std::string> texType;  // textures of the shader, "_MainTex"; each has tiles of its own
    ObjTileManager tileManager;
    TileTextureManager textureManager;
};

}  // namespace Tovu::Sky::HiRes
