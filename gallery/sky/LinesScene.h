#pragma once

#include "engine/Engine.h"

namespace Tovu::Sky {

// The way of the Sun and the Moon through the day of the clock, around an observer in the Alps: from outside, and from
// where he stands through a long lens. Fingers turn both views. The scene "gallery/lines".
void BuildLinesScene(Engine::SceneObject& root);

}  // namespace Tovu::Sky
