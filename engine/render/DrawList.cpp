/*
 * Lists the mesh renderers of a scene in tree order, each with the clip area that cuts it. Collect
 * copies the clip areas into areas_ and then walks down the tree; when the walk reaches an area's
 * content root, Enter links it to the area around it and narrows it. Parents come before children,
 * so an outer area is already narrowed when an inner one is cut by it.
 */
#include "engine/render/DrawList.h"

#include <algorithm>
#include <typeinfo>

#include "engine/base/Global.h"
#include "engine/render/ClipAreas.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace Engine::Detail {

void DrawList::Collect(const SceneObject& root) {
    entries_.clear();
    areas_.clear();
    for (const ClipArea* area : Global<ClipAreas>().all) {
        const SceneObject* content = area->ContentRoot();
        if (!content) continue;
        const Rect rect = area->ScreenRect();
        areas_.push_back({content, area->ContentLayer(), -1, {rect, rect, area->Fade()}});
    }
    CollectBelow(root, -1);
}

void DrawList::CollectBelow(const SceneObject& object, int innermost) {
    if (!object.IsActiveInHierarchy()) return;
    innermost = Enter(object, innermost);
    for (const auto& component : object.Components()) {
        const Component& plain = *component;
        // Compares the exact type, so classes derived from MeshRenderer are passed over.
        if (typeid(plain) != typeid(MeshRenderer) || !plain.IsActiveAndEnabled()) continue;
        auto& renderer = static_cast<MeshRenderer&>(*component);
        int clip = innermost;
        // Goes outwards to the nearest area of the object's own layer: for an object of layer 5 in
        // an area of layer 3 inside one of layer 5, that is the outer one. Without a match it ends
        // at -1.
        while (clip >= 0 && areas_[static_cast<std::size_t>(clip)].layer != object.Layer()) {
            clip = areas_[static_cast<std::size_t>(clip)].outer;
        }
        entries_.push_back({&renderer, object.Layer(), clip});
    }
    const int count = object.ChildCount();
    for (int i = 0; i < count; ++i) CollectBelow(*object.Child(i), innermost);
}

// Cuts the areas whose content begins here by those around them.
int DrawList::Enter(const SceneObject& object, int innermost) {
    for (std::size_t i = 0; i < areas_.size(); ++i) {
        Area& area = areas_[i];
        if (area.root != &object) continue;
        area.outer = innermost;
        if (innermost >= 0) {
            const Clip& around = areas_[static_cast<std::size_t>(innermost)].clip;
            Clip& clip = area.clip;
            clip.visible = clip.visible.Intersection(around.visible);
            // Each side fades as the innermost area that fades there says.
            const auto side = [](float& width, float aroundWidth, float& edge, float aroundEdge) {
                // An inner area from 100 to 300 without a left fade, in one that fades from 0,
                // gets 0 as its left edge, though its visible part still begins at 100.
                if (width > 0) return;
                width = aroundWidth;
                edge = aroundEdge;
            };
            // Read before x and y may move, since the rectangle keeps sizes and not its far edges.
            float right = clip.fadeEdges.Right();
            float top = clip.fadeEdges.Top();
            side(clip.fade.left, around.fade.left, clip.fadeEdges.x, around.fadeEdges.x);
            side(clip.fade.bottom, around.fade.bottom, clip.fadeEdges.y, around.fadeEdges.y);
            side(clip.fade.right, around.fade.right, right, around.fadeEdges.Right());
            side(clip.fade.top, around.fade.top, top, around.fadeEdges.Top());
            clip.fadeEdges.width = right - clip.fadeEdges.x;
            clip.fadeEdges.height = top - clip.fadeEdges.y;
        }
        // Areas with the same root nest in list order, the later inside the earlier.
        innermost = static_cast<int>(i);
    }
    return innermost;
}

}  // namespace Engine::Detail
