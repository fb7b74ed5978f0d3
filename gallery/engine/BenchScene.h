#pragma once

#include "engine/Engine.h"

namespace Engine {

// What the engine can do on one screen: the scene by which the layer below the application is looked at.
void BuildBenchScene(SceneObject& root);

}  // namespace Engine
