#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// The scene "main": the sky with its bars, and room for panels and alerts above them.
void BuildMainScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
