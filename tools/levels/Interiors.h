#pragma once

#include <memory>

#include "engine/render/Image.h"
#include "engine/render/Mesh.h"
#include "sky/render/surfaces/Interiors.h"

// The cut through a body: from the middle on the left to the ground, and from its south pole to its north pole.
Engine::Image DrawInterior(const Tovu::Sky::Interior& interior);

// Half of a globe: its ground, the face where it is cut, and the core, which belongs to the half that stays. All
// normals lead out of the face.
std::shared_ptr<Engine::Mesh> MakeHalf(const Tovu::Sky::Interior& interior, bool stays);
