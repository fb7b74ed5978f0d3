/*
 * Turns the elapsed part of an animation's time into the part of its way. AnimatedEntity::Update
 * asks for it until the time is up and blends source and target with the answer.
 */
#include "mathlib/AnimatedEntity.h"

#include <cmath>
#include <numbers>

namespace Tovu::MathLib {

float ProgressCurveValue(float t, Curve curve) {
    switch (curve) {
        case Curve::NonLinear:
            // Half a cosine wave: 0, then 0.5 halfway, then 1.
            return 0.5f + 0.5f * std::cos((1 - t) * std::numbers::pi_v<float>);
        case Curve::Linear:
            return t;
        case Curve::InOutQuad:
            return t < 0.5f ? 2 * t * t : (4 - 2 * t) * t - 1;
        case Curve::InOutCubic:
            return t < 0.5f ? 4 * t * t * t : (t - 1) * (2 * t - 2) * (2 * t - 2) + 1;
        case Curve::InQuad:
            return t * t;
        case Curve::OutQuad:
            return (2 - t) * t;
        case Curve::InCubic:
            return t * t * t;
        case Curve::OutCubic:
            return (t - 1) * (t - 1) * (t - 1) + 1;
    }
    return t;
}

}  // namespace Tovu::MathLib
