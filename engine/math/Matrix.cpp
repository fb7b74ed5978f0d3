/*
 * Inverts a 4x4 matrix: the row steps that reduce it to the identity turn an identity beside it
 * into the inverse.
 */
#include "engine/math/Matrix.h"

#include <cmath>
#include <utility>

namespace Engine {

// Gauss-Jordan elimination with pivots, in doubles: screen matrices mix scales of 1e-4 and 1e4.
Matrix4x4 Matrix4x4::Inverse() const {
    double a[4][8] = {};
    for (int i = 0; i < 4; ++i) {
        for (int j = 0; j < 4; ++j) a[i][j] = m[i][j];
        a[i][4 + i] = 1;
    }
    for (int column = 0; column < 4; ++column) {
        int pivot = column;
        for (int i = column + 1; i < 4; ++i) {
            // The largest element becomes the pivot. A quarter turn about z has 0 at the top left,
            // and without the swap that would be the divisor.
            if (std::abs(a[i][column]) > std::abs(a[pivot][column])) pivot = i;
        }
        if (pivot != column) std::swap(a[pivot], a[column]);
        const double k = 1 / a[column][column];
        for (double& element : a[column]) element *= k;
        for (int i = 0; i < 4; ++i) {
            if (i == column) continue;
            // Copied first, because the loop below overwrites a[i][column] on its way.
            const double factor = a[i][column];
            for (int j = 0; j < 8; ++j) a[i][j] -= factor * a[column][j];
        }
    }
    Matrix4x4 r;
    for (int i = 0; i < 4; ++i) {
        for (int j = 0; j < 4; ++j) r.m[i][j] = static_cast<float>(a[i][4 + j]);
    }
    return r;
}

}  // namespace Engine
