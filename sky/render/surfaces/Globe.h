#pragma once

#include <memory>

#include "engine/render/Mesh.h"

namespace Tovu::Sky {

// A sphere of radius 1 about the origin: y to the north pole, x to longitude 0, z to 90 degrees east. Its texture
// coordinates are those of a map with longitude 0 in the middle.
std::shared_ptr<Engine::Mesh> MakeGlobe(int rings);

// A flat ring around the y axis, from one radius to another.
std::shared_ptr<Engine::Mesh> MakeRing(float inner, float outer);

}  // namespace Tovu::Sky
