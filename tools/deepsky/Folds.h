#pragma once

#include "tools/deepsky/Gas.h"
#include "tools/shared/Clouds.h"

// What the gas of all nebulae is made of.
namespace DeepSky {

using Engine::Mix;
using ::Pictures::Clouds;
using ::Pictures::Step;

inline constexpr Vector3 kHydrogen{1, 0.24f, 0.3f};
inline constexpr Vector3 kOxygen{0.42f, 0.95f, 0.85f};
inline constexpr Vector3 kStarlight{0.38f, 0.55f, 1};

float Bell(float x, float width);
// Moved about, as winds do.
Vector3 Torn(const Vector3& p, float size, float strength);
// Sharp folds, from 0 to about 1.
float Folds(const Vector3& at, int octaves);
// A star that shines in it.
Vector3 Spark(float x, float y, float light);

}  // namespace DeepSky
