#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Vector.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"

namespace Tovu::Sky::HiRes {

class TiledFace;
struct TileLayer;

// A picture that a tile shows, and all below it that have none of their own yet.
struct TileTexture {
    std::shared_ptr<Engine::Texture> tex;
    int level;              // of the tile that it was made for
    Engine::Vector4 place;  // scale and offset of that tile's square on the face
};

// A square of a face, with a material of its own. It shows what its parent shows until its own pictures arrive.
//
// The material gets each texture T with "TPlace": a place (u, v) of the face is at uv * TPlace.xy + TPlace.zw in the
// picture, whose outermost pixels lie on its edges (resources/shaders/Surface/Tile.glsl).
class FaceTile {
public:
    int x = -1;
    int y = -1;
    int level = -1;
    int tileIndex = 0;    // TileUtils::XYToIndex
    bool active = false;  // chosen to be drawn, or above one that is
    std::shared_ptr<Engine::Material> mat;
    std::vector<std::shared_ptr<const TileTexture>> texList;  // by type of the layer; null until there is one
    FaceTile* parentTile = nullptr;
    std::array<FaceTile*, 4> childTileList{};  // by ChildSlot

    // The slots of (0, 0), (0, 1), (1, 0) and (1, 1).
    static constexpr std::size_t ChildSlot(int x, int y) { return static_cast<std::size_t>(x % 2 * 2 + y % 2); }

    void Init(int px, int py, int plevel, TiledFace& face, FaceTile* parent);
    // True also marks all above it.
    void SetActive(bool value);
    // Takes all below it from the face, and leaves a tile that can be placed anew.
    void CleanData();

    // As a TilePath; empty for a tile without a place.
    std::string GetTexturePath(std::size_t texType) const;
    void SetOwnTexture(std::shared_ptr<Engine::Texture> texture, std::size_t index);

private:
    TileLayer& Layer() const;
    void UpdateTextureFromParentTile(std::size_t index);
    void Show(std::shared_ptr<const TileTexture> texture, std::size_t index);

    TiledFace* face_ = nullptr;
};

}  // namespace Tovu::Sky::HiRes
