#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// The sphere of the sky with all that can be turned on, over some places of the Earth.
void BuildSkyScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
