#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// The first thing that one sees: what the Sun, the Moon and the Milky Way do today at one of a few places.
void BuildTodayScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
