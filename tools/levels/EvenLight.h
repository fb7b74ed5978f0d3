#pragma once

#include "engine/render/Image.h"

// A map of a world is put together from pictures that were taken at all hours. Where the Sun stood low there are long
// shadows, which would be wrong at noon: here the ground gets as much contrast as elsewhere. The caps at the poles,
// which lie in shadow, go on as what is around them.
Engine::Image WithEvenLight(Engine::Image map);
