/*
 * Builds pictures from functions that tell how far a point is from an edge: negative inside, zero
 * on the edge, positive outside. Simple shapes measure this themselves, and the others combine or
 * shift the results of shapes they are given. Each function holds copies of its inputs, so it can
 * outlive them.
 */
#include "tools/shared/Shape.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Pictures {
namespace {

constexpr float kDegree = std::numbers::pi_v<float> / 180;

Vector2 Direction(float degrees) {
    return {std::cos(degrees * kDegree), std::sin(degrees * kDegree)};
}

float ToSegment(Vector2 p, Vector2 a, Vector2 b) {
    const Vector2 along = b - a;
    const float length = Dot(along, along);
    // Two equal ends would divide by zero; they are treated as one point.
    const float t = length > 0 ? std::clamp(Dot(p - a, along) / length, 0.0f, 1.0f) : 0;
    return Length(p - a - along * t);
}

}  // namespace

Shape Disc(Vector2 center, float radius) {
    return [=](Vector2 p) { return Length(p - center) - radius; };
}

Shape Ring(Vector2 center, float radius, float width) {
    return Outline(Disc(center, radius), width);
}

Shape Arc(Vector2 center, float radius, float from, float to, float width) {
    return [=](Vector2 p) {
        const Vector2 v = p - center;
        // The angle is counted from the middle of the arc and brought into -180 to 180, so arcs
        // may cross 0: from 350 to 370, a point at 5 degrees gives 5 - 360 = -355, which becomes
        // 5, within the 10 allowed.
        const float turn = std::remainder(std::atan2(v.y, v.x) / kDegree - (from + to) / 2, 360.0f);
        if (std::abs(turn) <= (to - from) / 2) return std::abs(Length(v) - radius) - width / 2;
        // Beyond the span the nearest place is an end, which makes the ends round.
        const float toEnds = std::min(Length(v - Direction(from) * radius), Length(v - Direction(to) * radius));
        return toEnds - width / 2;
    };
}

Shape Line(const std::vector<Vector2>& points, float width) {
    return [=](Vector2 p) {
        // Needs at least one point; a single one gives a disc as wide as the line.
        float nearest = Length(p - points.front());
        for (std::size_t i = 1; i < points.size(); ++i) {
            nearest = std::min(nearest, ToSegment(p, points[i - 1], points[i]));
        }
        return nearest - width / 2;
    };
}

Shape Polygon(const std::vector<Vector2>& points) {
    return [=](Vector2 p) {
        float nearest = Length(p - points.front());
        bool isInside = false;
        // Starting j at the last point includes the edge that closes the polygon.
        for (std::size_t i = 0, j = points.size() - 1; i < points.size(); j = i++) {
            const Vector2 a = points[i];
            const Vector2 b = points[j];
            nearest = std::min(nearest, ToSegment(p, a, b));
            // Counts the edges crossed on the way to greater x; an odd number means inside.
            // Comparing with > on both ends counts a shared corner once and leaves out level
            // edges, which would divide by zero.
            if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x) {
                isInside = !isInside;
            }
        }
        return isInside ? -nearest : nearest;
    };
}

Shape Box(Vector2 low, Vector2 high, float radius) {
    const Vector2 center = (low + high) / 2;
    // The box shrinks by the radius here and grows by it again below, which rounds the corners but
    // keeps the size. From 0,0 to 10,10 with radius 2, half is 3; the point 10,5 lies 2 beyond it,
    // and 2 - 2 = 0 is the edge.
    const Vector2 half = (high - low) / 2 - Vector2{radius, radius};
    return [=](Vector2 p) {
        const Vector2 beyond{std::abs(p.x - center.x) - half.x, std::abs(p.y - center.y) - half.y};
        const Vector2 outside{std::max(beyond.x, 0.0f), std::max(beyond.y, 0.0f)};
        return Length(outside) + std::min(std::max(beyond.x, beyond.y), 0.0f) - radius;
    };
}

Shape Outline(Shape shape, float width) {
    // The line lies half on each side of the old edge: a disc of radius 10 with width 2 becomes a
    // ring from 9 to 11.
    return [shape = std::move(shape), width](Vector2 p) { return std::abs(shape(p)) - width / 2; };
}

Shape Rays(Vector2 center, float inner, float outer, int count, float width) {
    std::vector<Shape> rays;
    for (int i = 0; i < count; ++i) {
        // The first ray points towards negative y, and the others follow at equal angles.
        const Vector2 direction = Direction(360.0f * static_cast<float>(i) / static_cast<float>(count) - 90);
        rays.push_back(Line({center + direction * inner, center + direction * outer}, width));
    }
    return Union(std::move(rays));
}

Shape Union(std::vector<Shape> shapes) {
    return [shapes = std::move(shapes)](Vector2 p) {
        // Needs at least one shape, whose distance starts the search.
        float nearest = shapes.front()(p);
        for (const Shape& shape : shapes) nearest = std::min(nearest, shape(p));
        return nearest;
    };
}

Shape Without(Shape shape, Shape hole) {
    // The sign turns the hole inside out, so that only points outside it stay negative.
    return [shape = std::move(shape), hole = std::move(hole)](Vector2 p) { return std::max(shape(p), -hole(p)); };
}

Shape Both(Shape a, Shape b) {
    return [a = std::move(a), b = std::move(b)](Vector2 p) { return std::max(a(p), b(p)); };
}

Shape Grown(Shape shape, float by) {
    // A negative amount shrinks the shape.
    return [shape = std::move(shape), by](Vector2 p) { return shape(p) - by; };
}

}  // namespace Pictures
