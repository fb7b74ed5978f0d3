#pragma once

#include "engine/Engine.h"

namespace Tovu::Sky {

// The sky of a dark place, as an eye sees it: the scene "gallery/stars".
//
// A finger turns the view, two fingers zoom. Typed lines, which end with Return, do the same for scripts:
//
//   Orion          looks at the constellation or star, by its name in English
//   look 5.6 0     looks there: hours of right ascension, degrees of declination
//   lens 30        the field of view in degrees, from bottom to top
//   speed 0.1      days a second; 0 stops the clock
//   names          shows or hides the names
void BuildStarsScene(Engine::SceneObject& root);

}  // namespace Tovu::Sky
