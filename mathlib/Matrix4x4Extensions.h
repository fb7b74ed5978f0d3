#pragma once

#include "engine/math/Matrix.h"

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
Engine::Matrix4x4 PerspectiveOffCenter(float left, float right, float bottom, float top, float near, float far);

// Of a matrix that turns and moves, without scale.
Engine::Quaternion CalcRotation(const Engine::Matrix4x4& matrix);
// The lengths of the rows: the scale where it was applied after the rotation.
Engine::Vector3 CalcScale(const Engine::Matrix4x4& matrix);

}  // namespace Tovu::MathLib::Matrix4x4Extensions
