#pragma once

#include "engine/math/Vector.h"

namespace Pictures {

// Noise on noise of half the size, about -1 to 1.
float Clouds(Engine::Vector3 at, int octaves);

// From 0 to 1 between two values, without corners.
float Step(float from, float to, float x);

}  // namespace Pictures
