/*
 * Lays out a strip of triangles once and moves its vertices when the shape changes. Reshape places
 * the rows along y, widens and shifts them, moves the head to the origin and lets Curve bend the
 * result. OnUpdate compares yscale, xscale, xshift and curve only; head1, head2 and yhead take
 * effect with the next new shape.
 */
#include "sky/render/travellers/CometMesh.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

using Engine::Vector2;
using Engine::Vector3;

namespace {

// Each row but the last is followed by a point in the middle of the way to the next one.
constexpr int kRows = 1024;
// Three vertices for each of 1024 rows and two at the far end: 3074.
constexpr int kVertices = 3 * kRows + 2;
constexpr float kStep = 2.0f / kRows;

bool Differ(float a, float b) {
    // Measured against the smaller value, so any step away from 0 counts, while 1 and 1.0005 pass
    // as equal.
    return std::abs(a - b) > 0.001f * std::min(std::abs(a), std::abs(b));
}

}  // namespace

void CometMesh::OnCreate() {
    renderer_ = Object().Get<Engine::MeshRenderer>();
    if (!renderer_) {
        renderer_ = &Object().Add<Engine::MeshRenderer>();
        renderer_->SetMaterial(material);
    }
    std::vector<Vector2> uv;
    std::vector<std::uint32_t> triangles;
    for (int i = 0; i <= kRows; ++i) {
        const float along = static_cast<float>(i) / kRows;
        uv.insert(uv.end(), {{0, along}, {1, along}});
        if (i == kRows) break;
        uv.push_back({0.5f, along + 0.5f / kRows});
        const auto left = static_cast<std::uint32_t>(3 * i);
        const std::uint32_t right = left + 1, middle = left + 2, nextLeft = left + 3, nextRight = left + 4;
        triangles.insert(triangles.end(), {left, nextLeft, middle, nextLeft, nextRight, middle, nextRight, right,
                                           middle, right, left, middle});
    }
    vertices_.resize(kVertices);
    Reshape();
    renderer_->GetMesh().SetUv(uv);
    renderer_->GetMesh().SetTriangles(triangles);
}

void CometMesh::OnUpdate() {
    const Shape wanted{yscale, xscale, xshift, curve};
    if (std::ranges::equal(wanted, values_, [](float a, float b) { return !Differ(a, b); })) return;
    values_ = wanted;
    Reshape();
}

void CometMesh::Reshape() {
    length_ = 0;
    for (int i = 0; i <= kRows; ++i) {
        // With the default numbers the stretching is 0 up to row 30, a half at row 60 and full
        // from row 90. For yscale 10 these rows take 1.2, 5.6 and 10 times kStep.
        const auto beyondHead = static_cast<float>(i - head1);
        const float stretched = head2 > 0    ? std::clamp(beyondHead / static_cast<float>(head2), 0.0f, 1.0f)
                                : i >= head1 ? 1.0f
                                             : 0.0f;
        const float step = std::lerp(std::clamp(yscale, 1.0f, 1.2f), yscale, stretched) * kStep;
        Vector3* row = &vertices_[static_cast<std::size_t>(3 * i)];
        row[0] = {-0.5f, length_, 0};
        row[1] = {0.5f, length_, 0};
        if (i == kRows) break;
        row[2] = {0, length_ + step / 2, 0};
        length_ += step;
    }
    for (Vector3& vertex : vertices_) {
        // Needs y still counted from the first row, so the head is subtracted afterwards. Halfway
        // along, xscale 3 gives twice the width, and a quarter of xshift applies.
        const float along = vertex.y / length_;
        vertex.x = xshift * along * along + vertex.x * (1 + along * (xscale - 1));
    }
    const float head = vertices_[static_cast<std::size_t>(std::clamp(yhead, 0, kVertices - 1))].y;
    for (Vector3& vertex : vertices_) vertex.y -= head;
    if (curve != 0) Curve();
    renderer_->GetMesh().SetPositions(vertices_);
}

// Winds the strip onto a circle.
void CometMesh::Curve() {
    // The circle's centre lies at x = 1 / curve, so the origin stays in place and curve must not
    // be 0. With curve 0.5, a point 3.14 up the middle line lands near (2, 2).
    const float middle = 1 / curve;
    const float radius = std::abs(middle);
    const float side = std::copysign(1.0f, curve);
    for (Vector3& vertex : vertices_) {
        const float angle = vertex.y / radius;
        const float r = radius - side * vertex.x;
        vertex = {middle - side * r * std::cos(angle), r * std::sin(angle), 0};
    }
}

}  // namespace Tovu::Sky
