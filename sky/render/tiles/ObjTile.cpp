/*
 * Lets a tile show the texture of a coarser one until its own is loaded. Init ties it to its
 * parent, borrows the parent's textures and asks for its own; SetOwnTexture puts these in later,
 * and Show hands them down to children that have nothing finer. CleanData unties the tile again
 * but leaves it the material, which the next Init uses.
 */
#include "sky/render/tiles/ObjTile.h"

#include <utility>

#include "sky/render/tiles/Obj.h"
#include "sky/render/tiles/ObjUtils.h"
#include "sky/render/tiles/TilePack.h"

namespace Tovu::Sky::HiRes {

TileLayer& ObjTile::Layer() const {
    return parentObj_->Layer();
}

void ObjTile::Init(int px, int py, int plevel, Obj& face, ObjTile* parent) {
    x = px;
    y = py;
    level = plevel;
    tileIndex = ObjUtils::XYToIndex(x, y);
    parentObj_ = &face;
    parentTile = parent;
    if (parent) parent->childTileList[ChildSlot(x, y)] = this;
    SetActive(true);

    if (!mat) mat = std::make_shared<Engine::Material>(Layer().shader);
    texList.assign(Layer().texType.size(), nullptr);
    for (std::size_t i = 0; i < texList.size(); ++i) {
        // Borrowed before the loading starts, so that the tile has something to show meanwhile.
        if (parent) UpdateTextureFromParentTile(i);
        Layer().textureManager.Load(*this, i);
    }
}

void ObjTile::SetActive(bool value) {
    active = value;
    // Goes up to the first ancestor that is active already. Turning a tile off changes no other.
    if (value && parentTile && !parentTile->active) parentTile->SetActive(true);
}

void ObjTile::CleanData() {
    for (const std::string_view type : Layer().texType) mat->SetTexture(type, nullptr);
    texList.clear();
    // The slot is worked out from x and y, so they are reset only at the end.
    if (parentTile) parentTile->childTileList[ChildSlot(x, y)] = nullptr;
    for (ObjTile*& child : childTileList) {
        if (child) parentObj_->RemoveTileImmediately(*child);
        child = nullptr;
    }
    parentTile = nullptr;
    // With level -1 GetTexturePath gives an empty path.
    x = y = level = -1;
}

std::string ObjTile::GetTexturePath(std::size_t texType) const {
    if (!parentObj_ || level < 0) return {};
    return TilePath{Layer().dirName, parentObj_->Name(), Layer().texType[texType], level, x, y}.ToString();
}

// --- What it shows

void ObjTile::SetOwnTexture(std::shared_ptr<Engine::Texture> texture, std::size_t index) {
    texture->SetWrap(Engine::TextureWrap::Clamp);
    const auto scale = static_cast<float>(1 << level);
    // Scale and shift from the face to the picture: in tile 3 of level 2, 0.875 across the face is
    // 0.875 * 4 - 3 = 0.5. They belong to the picture, so children use them unchanged.
    const Engine::Vector4 place{scale, scale, static_cast<float>(-x), static_cast<float>(-y)};
    Show(std::make_shared<TileTexture>(std::move(texture), level, place), index);
}

void ObjTile::UpdateTextureFromParentTile(std::size_t index) {
    const auto& own = texList[index];
    const auto& parents = parentTile->texList[index];
    // A texture of level 3 stays when the parent shows level 2; one borrowed from level 1 gives
    // way.
    if (own == parents || (own && parents && own->level > parents->level)) return;
    Show(parents, index);
}

void ObjTile::Show(std::shared_ptr<const TileTexture> texture, std::size_t index) {
    const std::string& type = Layer().texType[index];
    mat->SetTexture(std::string_view(type), texture->tex);
    mat->SetVector(std::string_view(type + "Place"), texture->place);
    // Before the children are told, because they read it from here.
    texList[index] = std::move(texture);
    for (ObjTile* child : childTileList) {
        if (child) child->UpdateTextureFromParentTile(index);
    }
}

}  // namespace Tovu::Sky::HiRes
