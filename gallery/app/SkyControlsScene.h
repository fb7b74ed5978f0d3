#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// The sky with the switches over it, the turn by hand of the camera view, and the page that calibrates the compass.
void BuildSkyControlsScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
