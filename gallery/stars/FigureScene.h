#pragma once

#include "engine/Engine.h"

namespace Tovu::Sky {

// A constellation as it stands in space: the scene "gallery/figure". It begins as the Earth sees it; a finger leads
// around it, two fingers zoom. Its neighbours have their names at the edge of the screen: a tap leads there, the key
// "back" returns. Typed lines, which end with Return, do the same for scripts:
//
//   Orion       shows this constellation, by its name in English
//   turn 40 10  goes around it, in degrees
void BuildFigureScene(Engine::SceneObject& root);

}  // namespace Tovu::Sky
