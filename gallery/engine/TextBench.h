#pragma once

#include "engine/Engine.h"

namespace Engine {

// Texts in seven scripts at two sizes, with tags and broken lines, around the object: for looking at.
void BuildTextBench(SceneObject& parent);

}  // namespace Engine
