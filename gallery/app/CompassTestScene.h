#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// A day of the sky in 100 seconds, with a button for each thing that the sphere can show.
void BuildCompassTestScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
