#pragma once

#include "gallery/space/Space.h"

namespace Tovu::Sky {

// The Sun and the Moon can be drawn in two ways: shows the visited one in the other way.
void ShowOtherSurface(const Space& space);

// While another body hides the Sun, the light about its edge shows. To be called in each frame.
void UpdateEclipseGlow(const Space& space);

}  // namespace Tovu::Sky
