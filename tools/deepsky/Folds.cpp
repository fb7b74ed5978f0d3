/*
 * Turns smooth noise and plain distances into the soft blobs, torn outlines, sharp ridges and
 * stars that nebulae are put together from.
 */
#include "tools/deepsky/Folds.h"

#include <algorithm>
#include <cmath>

namespace DeepSky {

float Bell(float x, float width) {
    return std::exp(-x * x / (width * width));
}

Vector3 Torn(const Vector3& p, float size, float strength) {
    const Vector3 at = p * size;
    return p + Vector3{Clouds(at + Vector3{3, 7, 1}, 3), Clouds(at + Vector3{11, 2, 5}, 3),
                       Clouds(at + Vector3{6, 13, 9}, 3)} *
                   strength;
}

float Folds(const Vector3& at, int octaves) {
    const float fold = 1 - std::min(1.6f * std::abs(Clouds(at, octaves)), 1.0f);
    return fold * fold;
}

Vector3 Spark(float x, float y, float light) {
    const float away = std::hypot(x, y);
    return Vector3{0.9f, 0.95f, 1} * (light * (Bell(away, 0.009f) + 0.05f * Bell(away, 0.04f)));
}

}  // namespace DeepSky
