#pragma once

#include "engine/math/Matrix.h"
#include "mathlib/QuaternionD.h"

// Matrices from their parts and back; Engine::Matrix4x4 itself has the translation and the whole of all three.
namespace Tovu::MathLib::Matrix4x4Extensions {

constexpr Engine::Matrix4x4 Translation(const Engine::Vector3& v) {
    return {{{1, 0, 0, v.x}, {0, 1, 0, v.y}, {0, 0, 1, v.z}, {0, 0, 0, 1}}};
}
constexpr Engine::Matrix4x4 Rotation(const Engine::Quaternion& q) {
    return Engine::Matrix4x4::TRS({}, q, {1, 1, 1});
}
constexpr Engine::Matrix4x4 Scaling(const Engine::Vector3& v) {
    return {{{v.x, 0, 0, 0}, {0, v.y, 0, 0}, {0, 0, v.z, 0}, {0, 0, 0, 1}}};
}
constexpr Engine::Matrix4x4 Scaling(float k) {
    return Scaling({k, k, k});
}
// Adds x and y, each times a factor, to z.
constexpr Engine::Matrix4x4 ShearingZ(float x, float y) {
    return {{{1, 0, 0, 0}, {0, 1, 0, 0}, {x, y, 1, 0}, {0, 0, 0, 1}}};
}
// The camera looks along -z through a window on the near plane; what it sees fills -1 to 1 on each axis.
constexpr Engine::Matrix4x4 PerspectiveOffCenter(float left, float right, float bottom, float top, float near,
                                                 float far) {
    const float width = right - left;
    const float height = top - bottom;
    const float depth = far - near;
    return {{{2 * near / width, 0, (left + right) / width, 0},
             {0, 2 * near / height, (bottom + top) / height, 0},
             {0, 0, -(near + far) / depth, -2 * far * near / depth},
             {0, 0, -1, 0}}};
}

// Of a matrix that turns and moves, without scale.
inline Engine::Quaternion CalcRotation(const Engine::Matrix4x4& matrix) {
    const auto& m = matrix.m;
    return Engine::Quaternion(
        QuaternionD::LookRotation({m[0][2], m[1][2], m[2][2]}, Vector3D{m[0][1], m[1][1], m[2][1]}));
}
// The lengths of the rows: the scale where it was applied after the rotation.
inline Engine::Vector3 CalcScale(const Engine::Matrix4x4& matrix) {
    const auto length = [&](int row) {
        return Length(Engine::Vector3{matrix.m[row][0], matrix.m[row][1], matrix.m[row][2]});
    };
    return {length(0), length(1), length(2)};
}

}  // namespace Tovu::MathLib::Matrix4x4Extensions
