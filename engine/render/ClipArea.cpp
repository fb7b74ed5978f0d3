/*
 * Keeps the existing clip areas in a global list and finds those that cut an object by walking up
 * its parents.
 */
#include "engine/render/ClipArea.h"

#include <algorithm>
#include <vector>

#include "engine/base/Global.h"
#include "engine/render/ClipAreas.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

ClipArea::ClipArea() {
    Global<ClipAreas>().all.push_back(this);
}

ClipArea::~ClipArea() {
    std::erase(Global<ClipAreas>().all, this);
}

ClipArea* ClipArea::For(const SceneObject& object) {
    const auto& areas = Global<ClipAreas>().all;
    if (areas.empty()) return nullptr;
    for (const SceneObject* level = &object; level; level = level->Parent()) {
        for (ClipArea* area : areas) {
            // The walk starts at the object itself, so the closest root wins, and of several on
            // one root the area created first. A null root matches no level.
            if (area->ContentLayer() == object.Layer() && area->ContentRoot() == level) return area;
        }
    }
    return nullptr;
}

std::optional<Rect> ClipArea::VisibleRect(const SceneObject& object) {
    const ClipArea* nearest = For(object);
    if (!nearest) return std::nullopt;
    Rect visible = nearest->ScreenRect();
    // Starting at the nearest area's own root lets a second area on that root cut too. The layer
    // counts for the nearest area, not for those around it.
    for (const SceneObject* level = nearest->ContentRoot(); level; level = level->Parent()) {
        for (const ClipArea* area : Global<ClipAreas>().all) {
            if (area != nearest && area->ContentRoot() == level) visible = visible.Intersection(area->ScreenRect());
        }
    }
    return visible;
}

bool ClipArea::Shows(const SceneObject& object, Vector2 screenPoint) {
    const std::optional<Rect> visible = VisibleRect(object);
    return !visible || visible->Contains(screenPoint);
}

}  // namespace Engine
