#pragma once

#include "engine/math/Vector.h"

namespace Tovu::Interface {

// Whether there is more room beside something than below it, as also on half of an upright phone's screen.
bool IsWideScreen();

// Whether the screen is a phone's on its side, or half of one: too low for bars above one another. The scale is that of
// a control.
bool IsLowScreen(float pixelScale);

// Whether a page of so many points shows its parts in two columns: it is wider than high, and words have room in both.
bool HasTwoColumns(Engine::Vector2 page);

}  // namespace Tovu::Interface
