/*
 * Holds the lists of a mesh and works out what follows from them: bounds, normals and the
 * triangles of each part. A setter replaces its list and marks it in changed_; new positions also
 * drop the kept bounds, which GetBounds makes again at the next question. SetColor and
 * ComputeNormals size their lists by the positions, so these must be set before.
 */
#include "engine/render/Mesh.h"

#include <algorithm>
#include <array>

#include "engine/render/Gpu.h"

namespace Engine {
namespace {

template <class T>
void Assign(std::vector<T>& list, std::span<const T> values) {
    // Also when the values are the list's own.
    if (values.data() == list.data()) {
        // A vector must not be assigned from its own elements. Values that start at its first
        // element are in place already, so only the tail has to go.
        list.resize(values.size());
    } else {
        list.assign(values.begin(), values.end());
    }
}

}  // namespace

Mesh::Mesh() = default;
Mesh::~Mesh() = default;

void Mesh::Clear() {
    positions_.clear();
    normals_.clear();
    tangents_.clear();
    colors_.clear();
    uv_.clear();
    uv2_.clear();
    triangles_.clear();
    partEnds_.clear();
    changed_ |= ~0u;
    boundsAreValid_ = false;
}

void Mesh::SetPositions(std::span<const Vector3> positions) {
    Assign(positions_, positions);
    changed_ |= kPositions;
    boundsAreValid_ = false;
}

void Mesh::SetNormals(std::span<const Vector3> normals) {
    Assign(normals_, normals);
    changed_ |= kNormals;
}

void Mesh::SetTangents(std::span<const Vector4> tangents) {
    Assign(tangents_, tangents);
    changed_ |= kTangents;
}

void Mesh::SetColors(std::span<const Color32> colors) {
    Assign(colors_, colors);
    changed_ |= kColors;
}

void Mesh::SetUv(std::span<const Vector2> uv) {
    Assign(uv_, uv);
    changed_ |= kUv;
}

void Mesh::SetUv2(std::span<const Vector2> uv) {
    Assign(uv2_, uv);
    changed_ |= kUv2;
}

void Mesh::SetTriangles(std::span<const std::uint32_t> indices) {
    // Drops indices that do not complete a triangle: of 8 only 6 stay.
    Assign(triangles_, indices.first(indices.size() / 3 * 3));
    partEnds_.clear();
    changed_ |= kTriangles;
}

void Mesh::SetParts(std::span<const std::vector<std::uint32_t>> parts) {
    triangles_.clear();
    partEnds_.clear();
    for (const auto& part : parts) {
        triangles_.insert(triangles_.end(), part.begin(),
                          part.begin() + static_cast<std::ptrdiff_t>(part.size() / 3 * 3));
        // Parts of 6 and 4 indices end at 6 and 9, as the last index of the second is dropped.
        // TrianglesFor(1) then gives first 6 and count 3, TrianglesFor(2) an empty range.
        partEnds_.push_back(static_cast<std::uint32_t>(triangles_.size()));
    }
    changed_ |= kTriangles;
}

Mesh::Range Mesh::TrianglesFor(std::size_t material) const {
    if (partEnds_.empty()) return {0, static_cast<std::uint32_t>(triangles_.size())};
    if (material >= partEnds_.size()) return {};
    const std::uint32_t first = material == 0 ? 0 : partEnds_[material - 1];
    return {first, partEnds_[material] - first};
}

void Mesh::SetRectangle(Vector2 size) {
    const float x = size.x / 2;
    const float y = size.y / 2;
    // Bottom left, top left, bottom right, top right: in this order both triangles below run
    // clockwise.
    SetPositions(std::array<Vector3, 4>{{{-x, -y}, {-x, y}, {x, -y}, {x, y}}});
    SetUv(std::array<Vector2, 4>{{{0, 0}, {0, 1}, {1, 0}, {1, 1}}});
    SetTriangles(std::array<std::uint32_t, 6>{0, 1, 2, 2, 1, 3});
}

void Mesh::SetColor(const Color& color) {
    colors_.assign(positions_.size(), Color32(color));
    changed_ |= kColors;
}

const Bounds& Mesh::GetBounds() const {
    if (boundsAreValid_) return bounds_;
    boundsAreValid_ = true;
    bounds_ = {};
    if (positions_.empty()) return bounds_;
    // Starts at a vertex and not at zero, or a mesh away from the origin would reach to it: x from
    // 2 to 6 gives centre 4 and half size 2.
    Vector3 low = positions_.front();
    Vector3 high = low;
    for (const Vector3& p : positions_) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
    }
    bounds_ = {(low + high) * 0.5f, (high - low) * 0.5f};
    return bounds_;
}

void Mesh::ComputeNormals() {
    normals_.assign(positions_.size(), {});
    // With an empty list i + 2 is still right, while size() - 2 would wrap round.
    for (std::size_t i = 0; i + 2 < triangles_.size(); i += 3) {
        const std::uint32_t a = triangles_[i];
        const std::uint32_t b = triangles_[i + 1];
        const std::uint32_t c = triangles_[i + 2];
        // An index may lie beyond the positions; such a triangle adds to no normal.
        if (std::max({a, b, c}) >= positions_.size()) continue;
        // Its length is twice the triangle's area, so that large ones count more.
        const Vector3 normal = Cross(positions_[b] - positions_[a], positions_[c] - positions_[a]);
        for (const std::uint32_t corner : {a, b, c}) normals_[corner] += normal;
    }
    for (Vector3& normal : normals_) normal = Normalized(normal);
    changed_ |= kNormals;
}

}  // namespace Engine
