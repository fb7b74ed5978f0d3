#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// The search for positions, open.
void BuildSearchScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
