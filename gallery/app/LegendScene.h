#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// The legend over the sky, above the time machine.
void BuildLegendScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
