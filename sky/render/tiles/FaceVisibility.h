#pragma once

#include <vector>

#include "sky/render/tiles/SimpleTile.h"
#include "sky/render/tiles/TiledFace.h"

namespace Tovu::Sky::HiRes {

enum class TileVisibility {
    TotalVisible,  // all of it is on the screen and faces the viewer
    PartlyVisible,
    Invisible,
    SmallSquare,  // too small on the screen for pictures of its own
};

// Finds the tiles of a face that show, from the largest down:
//
//   visibility.PrepareVertex(view);                 // in one frame
//   visibility.PrepareVisibilityLists(view, i, 3);  // in a later one; i is the face's place in its layer
//
// What shows in part is divided down to the level that is asked for, 3; what shows as a whole, once.
class FaceVisibility {
public:
    explicit FaceVisibility(const TiledFace& face) : face_(face) {}

    void PrepareVertex(const TileView& view);
    void PrepareVisibilityLists(TileView& view, int objIndex, int drawLevel);

    // Of the last look, and whether it showed a coarser tile as a whole.
    int DrawLevel() const { return drawLevel_; }
    bool HasWholeTile() const { return hasWholeTile_; }

    // A place on the ground.
    struct Vertex {
        MathLib::Vector3D place;   // from the middle of the body
        MathLib::Vector3D normal;  // away from it
        Engine::Vector3 onScreen;  // x and y from 0 to 1 across it, and the distance
    };

private:
    Vertex Look(const TileView& view, int index) const;
    const Vertex& At(const TileView& view, int index);
    TileVisibility CheckTileVisibility(TileView& view, const SimpleTile& tile);

    const TiledFace& face_;
    std::vector<Vertex> vertices_;  // of the face's grid
    int drawLevel_ = 0;
    bool hasWholeTile_ = false;
};

}  // namespace Tovu::Sky::HiRes
