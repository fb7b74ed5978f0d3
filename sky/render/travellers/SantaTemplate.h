#pragma once

#include "engine/Engine.h"

namespace Tovu::Sky {

// An object with a SantaSceneObject, its loader and its bells.
void BuildSanta(Engine::SceneObject& object);

}  // namespace Tovu::Sky
