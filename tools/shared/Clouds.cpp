/*
 * Sums octaves of noise, each finer and weaker than the one before, and gives a smooth ramp
 * between two limits.
 */
#include "tools/shared/Clouds.h"

#include <algorithm>

#include "mathlib/Noise3.h"

namespace Pictures {

float Clouds(Engine::Vector3 at, int octaves) {
    static const Tovu::MathLib::Noise3 noise{Engine::Random(7)};  // the same in each run
    float sum = 0;
    float strength = 1;
    for (int i = 0; i < octaves; ++i) {
        sum += noise.Value(at) * strength;
        // The offset keeps the origin from falling on the same place of the noise in each octave.
        at = at * 2.03f + Engine::Vector3{1.7f, 9.2f, 3.1f};
        strength *= 0.55f;
    }
    return sum;
}

float Step(float from, float to, float x) {
    // The limits may also fall: from 1 to 0, x = 0.25 gives t = 0.75 and a result of about 0.84.
    const float t = std::clamp((x - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

}  // namespace Pictures
