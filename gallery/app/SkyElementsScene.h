#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// Everything that the sky's sphere is drawn with, for the clock and the place of the device: the scenes "sky/elements",
// from outside, and "sky/elements-inside", where the observer stands and looks to where the device is held.
void BuildSkyElementsScene(Engine::SceneObject& root);
void BuildSkyElementsInsideScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
