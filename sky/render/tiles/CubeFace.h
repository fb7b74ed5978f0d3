#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/math/Vector.h"

namespace Tovu::Sky::HiRes {

// One side of a cube that is blown up to a ball. Its pictures stand upright, `right` to the right and `up` upward, for
// those who look at it from outside.
struct CubeFace {
    const char* name;  // where it lies: "xm" towards minus x
    Engine::Vector3 right;
    Engine::Vector3 up;
    Engine::Vector3 out;

    // The place on the unit ball of a point of the picture, each from 0 to 1.
    Engine::Vector3 Place(double u, double v) const;
};

// In the order of a layer.
inline constexpr std::array<CubeFace, 6> kCubeFaces{{
    {"zm", {1, 0, 0}, {0, 1, 0}, {0, 0, -1}},
    {"xp", {0, 0, 1}, {0, 1, 0}, {1, 0, 0}},
    {"zp", {-1, 0, 0}, {0, 1, 0}, {0, 0, 1}},
    {"xm", {0, 0, -1}, {0, 1, 0}, {-1, 0, 0}},
    {"yp", {1, 0, 0}, {0, 0, 1}, {0, 1, 0}},
    {"ym", {1, 0, 0}, {0, 0, -1}, {0, -1, 0}},
}};

// What the meshes of all faces have in common: a square of cells, 2^level on each side. The triangles of any tile lie
// together, since cells follow each other as in TileUtils::XYToIndex.
struct CubeGrid {
    explicit CubeGrid(int level);
    // Made once for each level.
    static const CubeGrid& Of(int level);

    std::vector<Engine::Vector2> uv;
    std::vector<std::uint32_t> triangles;
};

}  // namespace Tovu::Sky::HiRes
