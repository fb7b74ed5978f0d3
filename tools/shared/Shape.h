#pragma once

#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/math/Vector.h"

// Plane figures by their signed distance: how far a point is from the edge, negative inside. Points of the design with
// y down; angles in degrees, clockwise from the right, as on a dial that begins at three o'clock.
namespace Pictures {

using Engine::Vector2;
using Shape = std::function<float(Vector2)>;

// Strokes are 2 points wide with round ends.
constexpr float kStroke = 2;

Shape Disc(Vector2 center, float radius);
Shape Ring(Vector2 center, float radius, float width = kStroke);
Shape Arc(Vector2 center, float radius, float from, float to, float width = kStroke);
Shape Line(const std::vector<Vector2>& points, float width = kStroke);
Shape Polygon(const std::vector<Vector2>& points);
Shape Box(Vector2 low, Vector2 high, float radius);
// The edge of a figure as a stroke that is centred on it.
Shape Outline(Shape shape, float width = kStroke);
// Strokes away from a centre, the first one upward.
Shape Rays(Vector2 center, float inner, float outer, int count, float width = kStroke);

Shape Union(std::vector<Shape> shapes);
Shape Without(Shape shape, Shape hole);
Shape Both(Shape a, Shape b);
Shape Grown(Shape shape, float by);

}  // namespace Pictures
