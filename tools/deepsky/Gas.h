#pragma once

#include <functional>
#include <memory>

#include "engine/math/Vector.h"
#include "engine/render/Image.h"
#include "engine/render/Mesh.h"

// Nebulae as gas in space, and pictures of them.
namespace DeepSky {

using Engine::Vector3;

// What a piece of the way through a nebula adds: light, and how much it covers of what lies behind.
struct Gas {
    Vector3 light;
    float cover = 0;
};

// At a place from -1 to 1: x to the west, y to the north, z away from us.
using Nebula = std::function<Gas(const Vector3&)>;

// As it looks from here, up to a light of 2, and what it covers, which is drawn at half the width.
struct Pictures {
    Engine::Image light;
    Engine::Image cover;
};
Pictures DrawNebula(const Nebula& nebula, int width);

// 8 x 8 layers of it: light above, cover below.
Engine::Image DrawLayers(const Nebula& nebula, int width);

// Where the shader "Space/TomographyModel" cuts through such layers, the farthest first.
std::shared_ptr<Engine::Mesh> MakeSlices(int count);

}  // namespace DeepSky
