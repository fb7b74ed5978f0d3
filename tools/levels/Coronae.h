#pragma once

#include "engine/render/Image.h"

// The map of Miranda with its three coronae: wide fields of ridges and grooves, which run beside each other and end.
Engine::Image WithCoronae(Engine::Image map);
