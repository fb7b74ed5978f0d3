#pragma once

#include "gallery/space/Space.h"

namespace Tovu::Sky {

// The Sun and the Moon can be drawn in two ways: shows the visited one in the other way.
void ShowOtherSurface(const Space& space);

// Lets the Sun look like a star that is so hot, in kelvin.
void HeatTheSun(const Space& space, double temperature);

// While another body hides the Sun, its corona shows. To be called in each frame.
void UpdateEclipseGlow(const Space& space);

}  // namespace Tovu::Sky
