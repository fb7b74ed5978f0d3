/*
 * Holds transforms of space as 4x4 floats and applies them to points, directions and other
 * matrices. TRS builds one from its parts, the product chains them, and Inverse leads back. In a *
 * b the right one acts first, as with quaternions.
 */
#pragma once

#include "engine/math/Quaternion.h"

namespace Engine {

// m[row][column], for column vectors: the translation stands in column 3.
struct Matrix4x4 {
    float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    friend constexpr bool operator==(const Matrix4x4&, const Matrix4x4&) = default;

    // Scales first, then turns, then moves. The first three columns are where the scaled axes end
    // up: with scale 2 along x and a turn of 90 degrees about z, the first is (0, 2, 0).
    static constexpr Matrix4x4 TRS(const Vector3& place, const Quaternion& turn, const Vector3& scale) {
        const Vector3 x = turn * Vector3{scale.x, 0, 0};
        const Vector3 y = turn * Vector3{0, scale.y, 0};
        const Vector3 z = turn * Vector3{0, 0, scale.z};
        return {{{x.x, y.x, z.x, place.x}, {x.y, y.y, z.y, place.y}, {x.z, y.z, z.z, place.z}, {0, 0, 0, 1}}};
    }

    constexpr Vector3 Translation() const { return {m[0][3], m[1][3], m[2][3]}; }

    friend constexpr Matrix4x4 operator*(const Matrix4x4& a, const Matrix4x4& b) {
        Matrix4x4 r;
        for (int i = 0; i < 4; ++i) {
            for (int j = 0; j < 4; ++j) {
                r.m[i][j] =
                    a.m[i][0] * b.m[0][j] + a.m[i][1] * b.m[1][j] + a.m[i][2] * b.m[2][j] + a.m[i][3] * b.m[3][j];
            }
        }
        return r;
    }
    friend constexpr Vector4 operator*(const Matrix4x4& a, const Vector4& v) {
        const auto row = [&](int i) { return a.m[i][0] * v.x + a.m[i][1] * v.y + a.m[i][2] * v.z + a.m[i][3] * v.w; };
        return {row(0), row(1), row(2), row(3)};
    }

    // A place under this matrix; the last row counts as (0, 0, 0, 1).
    constexpr Vector3 Point(const Vector3& v) const { return (*this * Vector4{v.x, v.y, v.z, 1}).XYZ(); }
    // With w = 0 the translation drops out; turn and scale still apply, so the length may change.
    constexpr Vector3 Direction(const Vector3& v) const { return (*this * Vector4{v.x, v.y, v.z, 0}).XYZ(); }

    // Any invertible matrix; a singular one gives not-a-number or infinite elements.
    Matrix4x4 Inverse() const;
};

}  // namespace Engine
