/*
 * Gathers triangles from simple solids and makes one mesh of them, with the openness of each
 * corner stored beside it. The solids all end in Triangle, often by way of Lathe and Quad, which
 * moves the corners by the current place_ and appends them to points_ in threes. Finish joins
 * equal points and calls Openness, which tests rays against all triangles gathered so far, so
 * solids added later would cast no shade.
 */
#include "tools/levels/Workshop.h"
#include "tools/shared/Angles.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <tuple>

using Engine::Quaternion;
using Engine::Vector2;
using Engine::Vector3;

namespace {

// Turns the y axis into a direction.
Quaternion Toward(const Vector3& direction) {
    const Vector3 y{0, 1, 0};
    const Vector3 axis = Cross(y, direction);
    const float degrees = std::atan2(Length(axis), Dot(y, direction)) * 180 / kPi;
    // Along y the cross product vanishes and gives no axis. The x axis then serves for both cases:
    // 0 degrees for up and 180 for down.
    return Length(axis) < 1e-6f ? Quaternion::AngleAxis(degrees, {1, 0, 0}) : Quaternion::AngleAxis(degrees, axis);
}

// The way turned clockwise by a quarter: (0, 1) gives (1, 0). The lower limit avoids a division by
// zero for two equal points.
Vector2 RightOf(const Vector2& way) {
    return Vector2{way.y, -way.x} / std::max(Length(way), 1e-9f);
}

}  // namespace

// The last factor is 1 for places and 0 for normals, so that only places are shifted. Normals stay
// right as long as place_ turns, moves or scales evenly.
Workshop::Corner Workshop::Placed(const Corner& corner) const {
    const auto times = [&](const Vector3& v, float w) {
        const auto& m = place_.m;
        const auto row = [&](int i) { return m[i][0] * v.x + m[i][1] * v.y + m[i][2] * v.z + m[i][3] * w; };
        return Vector3{row(0), row(1), row(2)};
    };
    return {times(corner.place, 1), Normalized(times(corner.normal, 0))};
}

void Workshop::Triangle(const Corner& a, const Corner& b, const Corner& c, const Stuff& stuff) {
    const Vector3 front = Cross(b.place - a.place, c.place - a.place);
    // Quads that touch the axis at radius 0, as in the caps of Cone, yield one triangle without
    // area.
    if (Length(front) < 1e-12f) return;
    // The normals decide which side is the front, so callers may give the corners in either order.
    // This is judged before the corners are placed, so place_ must not mirror.
    const bool isBack = Dot(front, a.normal + b.normal + c.normal) < 0;
    const Engine::Color32 color = stuff.color.WithAlpha(stuff.roughness);
    for (const Corner* corner : {&a, isBack ? &c : &b, isBack ? &b : &c}) {
        points_.push_back({Placed(*corner), color, stuff.crumpled});
    }
}

// The corners have to go around the edge, as both triangles share the diagonal from a to c.
void Workshop::Quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d, const Stuff& stuff) {
    Triangle(a, b, c, stuff);
    Triangle(a, c, d, stuff);
}

void Workshop::Box(const Vector3& middle, const Vector3& size, const Stuff& stuff) {
    const Vector3 axes[] = {{size.x / 2, 0, 0}, {0, size.y / 2, 0}, {0, 0, size.z / 2}};
    for (int i = 0; i < 3; ++i) {
        for (const float side : {1.0f, -1.0f}) {
            const Vector3 normal = Normalized(axes[i]) * side;
            const Vector3 face = middle + axes[i] * side;
            // The other two axes span the face. Each face has corners of its own with its own
            // normal, which keeps the edges hard.
            const Vector3 &u = axes[(i + 1) % 3], &v = axes[(i + 2) % 3];
            Quad({face - u - v, normal}, {face + u - v, normal}, {face + u + v, normal}, {face - u + v, normal}, stuff);
        }
    }
}

void Workshop::Cone(const Vector3& from, const Vector3& to, float fromRadius, float toRadius, const Stuff& stuff,
                    int sides) {
    // The ends must differ, because the direction is divided by this length.
    const float length = Length(to - from);
    At(from, Toward((to - from) / length), [&] {
        // The outline starts and ends on the axis, which closes both ends with flat caps.
        Lathe({{0, 0}, {fromRadius, 0}, {toRadius, length}, {0, length}}, stuff, sides);
    });
}

// Turns an outline of radius and height around y. The outside is to the right of the way along it,
// so an outline that goes upwards faces away from the axis.
void Workshop::Lathe(const std::vector<Vector2>& outline, const Stuff& stuff, int sides) {
    const auto count = static_cast<int>(outline.size()) - 1;
    const auto point = [&](int i) { return outline[static_cast<std::size_t>(i)]; };
    const auto normal = [&](int piece) { return RightOf(point(piece + 1) - point(piece)); };
    const auto shared = [&](int piece, int next) {
        // Pieces that meet at less than about 40 degrees share a normal and look round; sharper
        // bends, such as the rim of a cap, stay hard. The ends of the outline have no neighbor and
        // keep their own.
        if (next < 0 || next >= count || Dot(normal(piece), normal(next)) < 0.766f) return normal(piece);
        return (normal(piece) + normal(next)) / Length(normal(piece) + normal(next));
    };
    for (int piece = 0; piece < count; ++piece) {
        const Vector2 normals[] = {shared(piece, piece - 1), shared(piece, piece + 1)};
        const auto corner = [&](int end, int side) {
            const float angle = 2 * kPi * static_cast<float>(side) / static_cast<float>(sides);
            const auto around = [&](Vector2 v) { return Vector3{v.x * std::cos(angle), v.y, v.x * std::sin(angle)}; };
            return Corner{around(point(piece + end)), around(normals[end])};
        };
        for (int side = 0; side < sides; ++side) {
            Quad(corner(0, side), corner(0, side + 1), corner(1, side + 1), corner(1, side), stuff);
        }
    }
}

void Workshop::Dish(float radius, float depth, const Stuff& inside, const Stuff& outside) {
    constexpr int kSteps = 8;
    const float thick = radius * 0.025f;
    std::vector<Vector2> hollow;
    std::vector<Vector2> back;
    for (int i = 0; i <= kSteps; ++i) {
        const float part = static_cast<float>(i) / kSteps;
        // Inserted at the front, so the hollow runs from the rim to the middle and faces up, while
        // the back runs outwards and faces down. Halfway out, the dish has risen by a quarter of
        // its depth.
        hollow.insert(hollow.begin(), {radius * part, depth * part * part});
        back.push_back({radius * part, depth * part * part - thick});
    }
    // Joins the back to the rim of the hollow, which closes the narrow edge between them.
    back.push_back(hollow.front());
    Lathe(hollow, inside, 48);
    Lathe(back, outside, 48);
}

// The corners lie in x and z, and the thickness along y. Both faces are fans around the mean of
// the corners.
void Workshop::Plate(const std::vector<Vector2>& corners, float thickness, const Stuff& stuff) {
    const auto at = [&](std::size_t i, float y) {
        const Vector2& corner = corners[i % corners.size()];
        return Vector3{corner.x, y * thickness, corner.y};
    };
    Vector3 middle;
    for (std::size_t i = 0; i < corners.size(); ++i) middle += at(i, 0) / static_cast<float>(corners.size());
    for (std::size_t i = 0; i < corners.size(); ++i) {
        for (const float y : {0.5f, -0.5f}) {
            // Only half as long as a normal should be, which puts the middle at the height of the
            // face; Placed brings it to length 1.
            const Vector3 normal{0, y, 0};
            Triangle({middle + normal * thickness, normal}, {at(i, y), normal}, {at(i + 1, y), normal}, stuff);
        }
        const Vector3 edge = Normalized(Cross(at(i + 1, 0) - at(i, 0), {0, 1, 0}));
        // Turned away from the mean, so the corners may run either way around.
        const Vector3 normal = Dot(edge, at(i, 0) - middle) < 0 ? -edge : edge;
        Quad({at(i, -0.5f), normal}, {at(i + 1, -0.5f), normal}, {at(i + 1, 0.5f), normal}, {at(i, 0.5f), normal},
             stuff);
    }
}

// The share of rays that leave the corner without a hit. Place and normal must already be in the
// final frame, like points_.
float Workshop::Openness(const Corner& corner) const {
    constexpr int kRays = 48;
    const Quaternion turn = Toward(corner.normal);
    // Lifted off the surface so that its own triangles do not block the rays.
    const Vector3 from = corner.place + corner.normal * 0.004f;
    int free = 0;
    for (int i = 0; i < kRays; ++i) {
        // Evenly by the light that comes from there.
        const float part = (static_cast<float>(i) + 0.5f) / kRays;
        const float angle = static_cast<float>(i) * 2.39996f;
        // The points fill a disc evenly and are raised to the half sphere, which makes rays close
        // to the normal more frequent. The first, with part 0.01, goes almost along it; the last,
        // with 0.99, almost along the surface.
        const Vector3 ray =
            turn * Vector3{std::sqrt(part) * std::cos(angle), std::sqrt(1 - part), std::sqrt(part) * std::sin(angle)};
        bool isFree = true;
        for (std::size_t t = 0; isFree && t < points_.size(); t += 3) {
            const Vector3 u = points_[t + 1].place - points_[t].place;
            const Vector3 v = points_[t + 2].place - points_[t].place;
            const Vector3 p = Cross(ray, v);
            const float scale = Dot(u, p);
            // The ray runs parallel to the triangle, or the triangle has no area.
            if (std::abs(scale) < 1e-12f) continue;
            const Vector3 away = from - points_[t].place;
            const float a = Dot(away, p) / scale;
            const Vector3 q = Cross(away, u);
            const float b = Dot(ray, q) / scale;
            // The first three tests find a hit outside the triangle, the last one a hit behind the
            // start. Distance has no upper limit, and triangles block from both sides.
            isFree = a < 0 || b < 0 || a + b > 1 || Dot(v, q) / scale < 1e-4f;
        }
        free += isFree ? 1 : 0;
    }
    return static_cast<float>(free) / kRays;
}

std::shared_ptr<Engine::Mesh> Workshop::Finish() const {
    std::vector<Vector3> places;
    std::vector<Vector3> normals;
    std::vector<Engine::Color32> colors;
    std::vector<Vector2> uv;
    std::vector<std::uint32_t> triangles;
    using Key = std::array<int, 10>;
    std::map<Key, std::uint32_t> known;
    for (const Point& point : points_) {
        const auto step = [](float value, float size) { return static_cast<int>(std::lround(value / size)); };
        const Vector3 &p = point.place, &n = point.normal;
        const Engine::Color32& c = point.color;
        // Rounded, so that corners computed in different ways still meet, such as those where a
        // lathed shape closes. Normals are part of the key, so hard edges keep separate points.
        const Key key{step(p.x, 1e-5f),
                      step(p.y, 1e-5f),
                      step(p.z, 1e-5f),
                      step(n.x, 0.02f),
                      step(n.y, 0.02f),
                      step(n.z, 0.02f),
                      c.r,
                      c.g,
                      c.b,
                      c.a};
        const auto [entry, isNew] = known.try_emplace(key, static_cast<std::uint32_t>(places.size()));
        triangles.push_back(entry->second);
        // Openness goes through all triangles for each ray, so it is worked out only once for each
        // joined point.
        if (!isNew) continue;
        places.push_back(p);
        normals.push_back(n);
        colors.push_back(c);
        // The limit is about one free ray of 48, so a fully enclosed corner does not drop to 0.
        uv.push_back({point.crumpled, std::max(Openness(point), 0.02f)});
    }
    auto mesh = std::make_shared<Engine::Mesh>();
    mesh->SetPositions(places);
    mesh->SetNormals(normals);
    mesh->SetColors(colors);
    mesh->SetUv(uv);
    mesh->SetTriangles(triangles);
    return mesh;
}
