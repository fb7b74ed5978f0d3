#pragma once

#include <cstdint>

#include "engine/render/Image.h"

// A map of a star's surface in shades of grey, with threads of hot gas; another one for each seed.
Engine::Image DrawStarDetail(int width, std::uint32_t seed);
