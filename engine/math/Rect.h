#pragma once

#include <algorithm>

#include "engine/math/Vector.h"

namespace Engine {

// A rectangle by its lower left corner and its size (y up) or its upper left corner (y down).
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    friend constexpr bool operator==(const Rect&, const Rect&) = default;
    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
    // With so much more on each side.
    constexpr Rect Grown(Vector2 by) const { return {x - by.x, y - by.y, width + 2 * by.x, height + 2 * by.y}; }
    // Without a common area the result has width or height 0.
    constexpr Rect Intersection(const Rect& o) const {
        const float left = std::max(x, o.x);
        const float bottom = std::max(y, o.y);
        return {left, bottom, std::max(0.0f, std::min(Right(), o.Right()) - left),
                std::max(0.0f, std::min(Top(), o.Top()) - bottom)};
    }
};

}  // namespace Engine
