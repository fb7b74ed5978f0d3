/*
 * Measures a tile's outline on the screen and tests whether it meets the screen's square. Two
 * convex shapes are apart exactly when there is a gap along a normal of one of their edges, so
 * those of both are tried.
 */
#include "sky/render/tiles/Polygon.h"

#include <algorithm>
#include <cmath>

namespace Tovu::Sky::HiRes {

using Engine::Vector2;

namespace {

constexpr Polygon::Corners kScreen = {{{0, 0}, {1, 0}, {0, 1}, {1, 1}}};

float Cross(Vector2 a, Vector2 b) {
    return a.x * b.y - a.y * b.x;
}

// Whether an axis tells the two apart: seen along it, there is a gap between them.
bool Separates(Vector2 axis, const Polygon::Corners& a, const Polygon::Corners& b) {
    const auto along = [&](Vector2 point) { return Dot(axis, point); };
    const auto [leastA, mostA] = std::ranges::minmax(a, {}, along);
    const auto [leastB, mostB] = std::ranges::minmax(b, {}, along);
    return along(leastB) > along(mostA) || along(leastA) > along(mostB);
}

}  // namespace

// Around the outline.
Polygon::Corners Polygon::Edges() const {
    const auto& p = points_;
    return {p[0] - p[1], p[2] - p[0], p[3] - p[2], p[1] - p[3]};
}

float Polygon::Square() const {
    const Corners edges = Edges();
    // Two triangles, on either side of the line from corner 0 to corner 3; the whole screen gives
    // 0.5 + 0.5 = 1. Without signs, a tile seen mirrored counts the same.
    return (std::abs(Cross(edges[0], edges[3])) + std::abs(Cross(edges[1], edges[2]))) / 2;
}

bool Polygon::EQuadCollision() const {
    if (Separates({1, 0}, points_, kScreen) || Separates({0, 1}, points_, kScreen)) return false;
    // (-y, x) is at a right angle to the edge.
    return std::ranges::none_of(Edges(), [&](Vector2 e) { return Separates({-e.y, e.x}, points_, kScreen); });
}

}  // namespace Tovu::Sky::HiRes
