#pragma once

#include <optional>

#include "engine/Engine.h"
#include "engine/math/Rect.h"
#include "engine/math/Vector.h"

namespace Engine {

// How wide the picture fades out at each edge, in pixels; 0 is a sharp edge.
struct FadeWidths {
    float left = 0;
    float bottom = 0;
    float right = 0;
    float top = 0;

    friend constexpr bool operator==(const FadeWidths&, const FadeWidths&) = default;
};

// A window onto part of the interface: the objects below its content root that lie on its layer show only inside it,
// and only inside the areas around it. Objects on other layers are free. Touches follow the same rule:
//
//   if (!ClipArea::Shows(object, touch.position)) ...
//
// A clipping panel derives from this beside its own base class.
class ClipArea {
public:
    ClipArea();
    virtual ~ClipArea();
    ClipArea(const ClipArea&) = delete;

    // Null while it cuts nothing.
    virtual const SceneObject* ContentRoot() const = 0;
    virtual int ContentLayer() const = 0;
    // Screen pixels from the bottom left.
    virtual Rect ScreenRect() const = 0;
    virtual FadeWidths Fade() const { return {}; }

    // The nearest area that cuts this object, or null.
    static ClipArea* For(const SceneObject& object);
    // What all areas together leave of the screen for this object; nothing when none cuts it.
    static std::optional<Rect> VisibleRect(const SceneObject& object);
    static bool Shows(const SceneObject& object, Vector2 screenPoint);
};

}  // namespace Engine
