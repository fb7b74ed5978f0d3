#pragma once

#include <vector>

#include "engine/math/Matrix.h"
#include "engine/render/Area.h"
#include "engine/render/Batch.h"

namespace Engine::Detail {

// Which parts of a target show nothing of what was drawn there before: asked from the last picture to the first.
class Covers {
public:
    void Clear() { areas_.clear(); }
    void Add(const Area& area);
    Area Visible(Area area) const;

private:
    std::vector<Area> areas_;
};

// Triangles of a batch, seen by a camera that draws an interface.
struct FlatTriangles {
    const Batch& batch;
    std::uint32_t first;
    std::uint32_t count;
    Matrix4x4 toPixels;

    // Around all of them.
    Area Bounds() const;
    // Whether no colour is transparent.
    bool AreOpaque() const;
    // The upright rectangles that two triangles make, where their colours let nothing through.
    void AddSolidsTo(Covers& covers, const Area& cut) const;
};

}  // namespace Engine::Detail
