#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/render/Shader.h"
#include "sky/render/tiles/ObjTextureManager.h"
#include "sky/render/tiles/ObjTile.h"

namespace Tovu::Sky::HiRes {

// Tiles that are not in use keep their materials for the next ones.
class ObjTileManager {
public:
    std::unique_ptr<ObjTile> Activate();
    void Deactivate(std::unique_ptr<ObjTile> tile) { inactive_.push_back(std::move(tile)); }

private:
    std::vector<std::unique_ptr<ObjTile>> inactive_;
};

// What the six faces of a layer have in common: how their tiles look, and where they come from.
struct TileLayer {
    std::string dirName;  // the body's tile folder
    std::shared_ptr<const Engine::Shader> shader;
    std::vector<std::string> texType;  // textures of the shader, "_MainTex"; each has tiles of its own
    ObjTileManager tileManager;
    ObjTextureManager textureManager;
};

}  // namespace Tovu::Sky::HiRes
