#pragma once

#include <cstdint>
#include <memory>

#include "engine/render/Mesh.h"

namespace Tovu::Sky {

// The common shapes of bodies, within a sphere of radius 1 about the origin: y to the north pole, x to longitude 0, z
// to 90 degrees east. Their texture coordinates are those of a map with longitude 0 in the middle.

std::shared_ptr<Engine::Mesh> MakeGlobe(int rings);

// A rock with dents and craters, another one for each seed.
std::shared_ptr<Engine::Mesh> MakeRock(int rings, std::uint32_t seed);

// A flat ring around the y axis, from one radius to another.
std::shared_ptr<Engine::Mesh> MakeRing(float inner, float outer);

}  // namespace Tovu::Sky
