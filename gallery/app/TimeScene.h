#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// The time machine at the foot of a screen with a few places, with the real clock, place and sky. The scene "time".
void BuildTimeScene(Engine::SceneObject& root);
// With figures of the line above it. The scene "time/figures".
void BuildTimeFiguresScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
