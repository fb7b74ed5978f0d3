#pragma once

#include "engine/render/Image.h"
#include "sky/render/tiles/TilePack.h"

namespace Tiles {

// A tile that says where it belongs: its face, its level and its place, with an arrow up and a line around.
Engine::Image DrawCheckTile(const Tovu::Sky::HiRes::TilePath& tile, int size);

}  // namespace Tiles
