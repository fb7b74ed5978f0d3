#pragma once

#include <vector>

#include "mathlib/Vector3D.h"

namespace Tovu::Sky::HiRes {

// The place of a tile among all of a layer.
struct SimpleTile {
    int objIndex = 0;  // of its face
    int x = 0;
    int y = 0;
    int level = 0;

    friend bool operator==(const SimpleTile&, const SimpleTile&) = default;

    // The one that it is a part of. The largest has none.
    SimpleTile LevelUp() const { return level > 0 ? SimpleTile{objIndex, x / 2, y / 2, level - 1} : *this; }
    SimpleTile Child(int right, int top) const { return {objIndex, 2 * x + right, 2 * y + top, level + 1}; }
};

// How somebody sees a layer, in the axes of the sky, and which of its tiles show.
struct TileView {
    MathLib::Vector3D camPos;  // from the middle of the body, which may move on meanwhile
    MathLib::Vector3D camForward;
    MathLib::Vector3D solarObjectPosition;
    std::vector<SimpleTile> totalVisibleTiles;
    std::vector<SimpleTile> partlyVisibleTiles;
};

}  // namespace Tovu::Sky::HiRes
