#include "mathlib/Matrix4x4Extensions.h"

#include "mathlib/QuaternionD.h"

namespace Tovu::MathLib::Matrix4x4Extensions {

Engine::Matrix4x4 PerspectiveOffCenter(float left, float right, float bottom, float top, float near, float far) {
    const float width = right - left;
    const float height = top - bottom;
    const float depth = far - near;
    return {{{2 * near / width, 0, (left + right) / width, 0},
             {0, 2 * near / height, (bottom + top) / height, 0},
             {0, 0, -(near + far) / depth, -2 * far * near / depth},
             {0, 0, -1, 0}}};
}

Engine::Quaternion CalcRotation(const Engine::Matrix4x4& matrix) {
    const auto& m = matrix.m;
    return Engine::Quaternion(
        QuaternionD::LookRotation({m[0][2], m[1][2], m[2][2]}, Vector3D{m[0][1], m[1][1], m[2][1]}));
}

Engine::Vector3 CalcScale(const Engine::Matrix4x4& matrix) {
    const auto length = [&](int row) {
        return Length(Engine::Vector3{matrix.m[row][0], matrix.m[row][1], matrix.m[row][2]});
    };
    return {length(0), length(1), length(2)};
}

}  // namespace Tovu::MathLib::Matrix4x4Extensions
