#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// The top bar, which opens the choice of the place.
void BuildPlacesScene(Engine::SceneObject& root);
// The same on a first start: the intro lies over it.
void BuildIntroScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
