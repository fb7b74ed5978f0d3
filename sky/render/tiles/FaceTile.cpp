/*
 * Keeps the pictures of a tile in a tree where finer ones win. Init places a tile, borrows its
 * parent's pictures and asks for its own; SetOwnTexture brings these in, and Show passes them down
 * to children that have nothing finer. CleanData undoes the placing, so that Init can use the tile
 * again.
 */
#include "sky/render/tiles/FaceTile.h"

#include <utility>

#include "sky/render/tiles/TilePack.h"
#include "sky/render/tiles/TileUtils.h"
#include "sky/render/tiles/TiledFace.h"

namespace Tovu::Sky::HiRes {

TileLayer& FaceTile::Layer() const {
    return face_->Layer();
}

void FaceTile::Init(int px, int py, int plevel, TiledFace& face, FaceTile* parent) {
    x = px;
    y = py;
    level = plevel;
    tileIndex = TileUtils::XYToIndex(x, y);
    face_ = &face;
    parentTile = parent;
    if (parent) parent->childTileList[ChildSlot(x, y)] = this;
    SetActive(true);

    if (!mat) mat = std::make_shared<Engine::Material>(Layer().shader);
    texList.assign(Layer().texType.size(), nullptr);
    for (std::size_t i = 0; i < texList.size(); ++i) {
        // Borrowed before the tile's own picture is requested, so there is something to show
        // meanwhile.
        if (parent) UpdateTextureFromParentTile(i);
        Layer().textureManager.Load(*this, i);
    }
}

void FaceTile::SetActive(bool value) {
    active = value;
    // Stops at the first ancestor that is active already; false leaves the ancestors as they are.
    if (value && parentTile && !parentTile->active) parentTile->SetActive(true);
}

void FaceTile::CleanData() {
    for (const std::string_view type : Layer().texType) mat->SetTexture(type, nullptr);
    texList.clear();
    // Needs x and y, which is why they are reset last.
    if (parentTile) parentTile->childTileList[ChildSlot(x, y)] = nullptr;
    for (FaceTile*& child : childTileList) {
        if (child) face_->RemoveTileImmediately(*child);
        child = nullptr;
    }
    parentTile = nullptr;
    x = y = level = -1;
}

std::string FaceTile::GetTexturePath(std::size_t texType) const {
    if (!face_ || level < 0) return {};
    return TilePath{Layer().dirName, face_->Name(), Layer().texType[texType], level, x, y}.ToString();
}

// --- What it shows

void FaceTile::SetOwnTexture(std::shared_ptr<Engine::Texture> texture, std::size_t index) {
    texture->SetWrap(Engine::TextureWrap::Clamp);
    const auto scale = static_cast<float>(1 << level);
    // Tile (3, 1) of level 2 gets (4, 4, -3, -1): the place (0.75, 0.25) of the face becomes (0,
    // 0), and (1, 0.5) becomes (1, 1).
    const Engine::Vector4 place{scale, scale, static_cast<float>(-x), static_cast<float>(-y)};
    Show(std::make_shared<TileTexture>(std::move(texture), level, place), index);
}

void FaceTile::UpdateTextureFromParentTile(std::size_t index) {
    const auto& own = texList[index];
    const auto& parents = parentTile->texList[index];
    // A borrowed picture of level 3 gives way to the parent's of level 4, but the tile's own of
    // level 5 stays.
    if (own == parents || (own && parents && own->level > parents->level)) return;
    Show(parents, index);
}

void FaceTile::Show(std::shared_ptr<const TileTexture> texture, std::size_t index) {
    const std::string& type = Layer().texType[index];
    mat->SetTexture(std::string_view(type), texture->tex);
    mat->SetVector(std::string_view(type + "Place"), texture->place);
    // Stored before the children are told, since they read it from here.
    texList[index] = std::move(texture);
    for (FaceTile* child : childTileList) {
        if (child) child->UpdateTextureFromParentTile(index);
    }
}

}  // namespace Tovu::Sky::HiRes
