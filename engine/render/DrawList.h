#pragma once

#include <vector>

#include "engine/Engine.h"
#include "engine/math/Rect.h"
#include "engine/render/ClipArea.h"

namespace Engine {

namespace Detail {

// What remains of the screen for an object, in pixels.
struct Clip {
    Rect visible;
    Rect fadeEdges;  // where the fading edges are, which may lie outside the visible part
    FadeWidths fade;

    friend bool operator==(const Clip&, const Clip&) = default;
};

// All renderers of the scene in the order of its tree, each with the areas that cut it.
class DrawList {
public:
    struct Entry {
        MeshRenderer* renderer;
        int layer;
        int clip;  // an index into Clips(), -1 for none
    };

    void Collect(const SceneObject& root);

    const std::vector<Entry>& Entries() const { return entries_; }
    const Clip& GetClip(int index) const { return areas_[static_cast<std::size_t>(index)].clip; }

private:
    struct Area {
        const SceneObject* root;
        int layer;
        int outer;  // the next area around it, -1 for none
        Clip clip;
    };

    void CollectBelow(const SceneObject& object, int innermost);
    int Enter(const SceneObject& object, int innermost);

    std::vector<Entry> entries_;
    std::vector<Area> areas_;
};

}  // namespace Detail
}  // namespace Engine
