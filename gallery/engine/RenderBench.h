#pragma once

#include "engine/Engine.h"

namespace Engine {

// The part of the bench scene that shows drawing: a lit solid behind glass, the phases of the Moon, sprites that turn,
// and a scrolling list inside another one. It takes some 1000 x 900 pixels around the object.
void BuildRenderBench(SceneObject& parent);

}  // namespace Engine
