#pragma once

#include <array>

#include "engine/math/Vector.h"

namespace Tovu::Sky::HiRes {

// A tile as it lies on the screen, which is the square from (0, 0) to (1, 1). Its corners come in the order of a tile:
// the lower two, then the upper two.
class Polygon {
public:
    using Corners = std::array<Engine::Vector2, 4>;

    explicit Polygon(const Corners& points) : points_(points) {}

    // A part of the screen; beyond its edges it counts too.
    float Square() const;
    // Whether it shows on the screen. It does when it touches an edge.
    bool EQuadCollision() const;

private:
    Corners Edges() const;

    Corners points_;
};

}  // namespace Tovu::Sky::HiRes
