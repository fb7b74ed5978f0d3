/*
 * Hands out the tile that was put away last, or a new one when none waits.
 */
#include "sky/render/tiles/TileLayer.h"

namespace Tovu::Sky::HiRes {

std::unique_ptr<FaceTile> ObjTileManager::Activate() {
    if (inactive_.empty()) return std::make_unique<FaceTile>();
    auto tile = std::move(inactive_.back());
    inactive_.pop_back();
    return tile;
}

}  // namespace Tovu::Sky::HiRes
