#pragma once

#include "engine/math/Matrix.h"

namespace Engine {

// A box along the axes: its centre and half of its size.
struct Bounds {
    Vector3 center;
    Vector3 extents;

    friend constexpr bool operator==(const Bounds&, const Bounds&) = default;
    constexpr Vector3 Min() const { return center - extents; }
    constexpr Vector3 Max() const { return center + extents; }

    // The box around this one under a matrix.
    Bounds Transformed(const Matrix4x4& matrix) const {
        const auto reach = [&](int row) {
            return std::abs(matrix.m[row][0]) * extents.x + std::abs(matrix.m[row][1]) * extents.y +
                   std::abs(matrix.m[row][2]) * extents.z;
        };
        return {matrix.Point(center), {reach(0), reach(1), reach(2)}};
    }
};

}  // namespace Engine
