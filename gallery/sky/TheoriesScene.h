#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// How far the short theories of planets and moons stray from the sky that Quenvar shows, year by year from 1900 to
// 2100. The scene "gallery/theories".
void BuildTheoriesScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
