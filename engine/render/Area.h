/*
 * Pixel rectangles made from the rounded edges of a Rect, with the arithmetic for their size,
 * overlap and remainder.
 */
#pragma once

#include <algorithm>

#include "engine/math/Rect.h"
#include "engine/math/Rounding.h"

namespace Engine::Detail {

// A part of a target, in whole pixels.
struct Area {
    int left = 0;
    int bottom = 0;
    int right = 0;
    int top = 0;

    static Area Of(const Rect& rect) {
        // Each edge is rounded by itself, not the size, so two rects that share an edge get areas
        // that share it too, without a gap or an overlap.
        const auto edge = [](float place) { return Truncate<int>(RoundHalfUp(place)); };
        return {edge(rect.x), edge(rect.y), edge(rect.Right()), edge(rect.Top())};
    }
    friend bool operator==(const Area&, const Area&) = default;

    int Width() const { return std::max(right - left, 0); }
    int Height() const { return std::max(top - bottom, 0); }
    bool IsEmpty() const { return right <= left || top <= bottom; }
    Area Intersection(const Area& o) const {
        // Areas that do not meet give a left beyond the right or a bottom beyond the top;
        // IsEmpty() is true for that.
        return {std::max(left, o.left), std::max(bottom, o.bottom), std::min(right, o.right), std::min(top, o.top)};
    }
    // What remains beside another one, as far as that is one rectangle.
    Area Without(const Area& o) const {
        Area rest = *this;
        // Rows 0 to 10 without 0 to 4 leave 4 to 10. If everything is covered, both edges move
        // past each other and the rest is empty.
        if (o.left <= left && o.right >= right) {
            if (o.bottom <= bottom) rest.bottom = std::max(bottom, o.top);
            if (o.top >= top) rest.top = std::min(top, o.bottom);
        }
        if (o.bottom <= bottom && o.top >= top) {
            if (o.left <= left) rest.left = std::max(left, o.right);
            if (o.right >= right) rest.right = std::min(right, o.left);
        }
        return rest;
    }
};

}  // namespace Engine::Detail
