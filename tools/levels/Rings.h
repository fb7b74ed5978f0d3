#pragma once

#include "engine/render/Image.h"

// The narrow dark rings of Uranus, from left to right, in the scale of the map of Saturn's rings: 1.2345 to 2.3296
// radii of the planet. Coverage is what a ring hides at 24 degrees.
Engine::Image DrawRingsOfUranus(int width);
