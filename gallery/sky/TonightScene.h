#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// What the sky offers on the shown day at the current place, and whether the night is worth it. The scene
// "gallery/tonight".
void BuildTonightScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
