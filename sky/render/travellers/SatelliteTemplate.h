#pragma once

#include "engine/Engine.h"

namespace Tovu::Sky {

// An object with a SatelliteSceneObject, its point, its model and its tail.
void BuildSatellite(Engine::SceneObject& object);

}  // namespace Tovu::Sky
