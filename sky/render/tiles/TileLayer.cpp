#include "sky/render/tiles/TileLayer.h"

namespace Tovu::Sky::HiRes {

std::unique_ptr<ObjTile> ObjTileManager::Activate() {
    if (inactive_.empty()) return std::make_unique<ObjTile>();
    auto tile = std::move(inactive_.back());
    inactive_.pop_back();
    return tile;
}

}  // namespace Tovu::Sky::HiRes
