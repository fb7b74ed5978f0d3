#pragma once

#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// The globe without words, in its best light: the still picture of the intro is made here, in a square window.
void BuildGlobeScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
