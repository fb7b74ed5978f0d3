#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// The clock's moment, places, distances and names in the active language: for looking at with --language and --clock.
void BuildTextsScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
