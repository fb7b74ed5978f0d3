#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/Engine.h"
#include "engine/math/Color32.h"
#include "engine/math/Vector.h"
#include "engine/render/Bounds.h"
#include "engine/render/Changes.h"

namespace Engine {

// Triangles. Each vertex has a position and whatever else is given for as many vertices; normals and tangents may carry
// any data that a shader wants. The lists may hold more vertices than the triangles use. Each list can be replaced
// alone, which leaves the others on the graphics side as they are.
class Mesh {
public:
    Mesh();
    ~Mesh();
    Mesh(const Mesh&) = delete;

    void Clear();

    void SetPositions(std::span<const Vector3> positions);
    void SetNormals(std::span<const Vector3> normals);
    void SetTangents(std::span<const Vector4> tangents);
    void SetColors(std::span<const Color32> colors);
    void SetUv(std::span<const Vector2> uv);
    void SetUv2(std::span<const Vector2> uv);
    // Three for each triangle; the front is where they run clockwise.
    void SetTriangles(std::span<const std::uint32_t> indices);
    // The same in parts: the first one is drawn with the renderer's first material, and so on. Otherwise each material
    // draws them all.
    void SetParts(std::span<const std::vector<std::uint32_t>> parts);
    // A rectangle about the origin that shows the whole texture.
    void SetRectangle(Vector2 size);
    // The same colour for every vertex.
    void SetColor(const Color& color);

    const std::vector<Vector3>& Positions() const { return positions_; }
    const std::vector<Vector3>& Normals() const { return normals_; }
    const std::vector<Vector4>& Tangents() const { return tangents_; }
    const std::vector<Color32>& Colors() const { return colors_; }
    const std::vector<Vector2>& Uv() const { return uv_; }
    const std::vector<Vector2>& Uv2() const { return uv2_; }
    const std::vector<std::uint32_t>& Triangles() const { return triangles_; }
    // Where each part ends in that list; empty for a mesh without parts.
    const std::vector<std::uint32_t>& PartEnds() const { return partEnds_; }
    // What a material draws, by its place in the renderer.
    struct Range {
        std::uint32_t first = 0;
        std::uint32_t count = 0;
    };
    Range TrianglesFor(std::size_t material) const;
    int VertexCount() const { return static_cast<int>(positions_.size()); }
    int TriangleCount() const { return static_cast<int>(triangles_.size() / 3); }
    bool IsEmpty() const { return triangles_.empty(); }

    // Around all positions.
    const Bounds& GetBounds() const;
    // Smooth ones, from the triangles around each vertex.
    void ComputeNormals();

private:
    friend class Detail::GpuMesh;

    enum Part : unsigned {
        kPositions = 1,
        kNormals = 2,
        kTangents = 4,
        kColors = 8,
        kUv = 16,
        kUv2 = 32,
        kTriangles = 64
    };

    std::vector<Vector3> positions_;
    std::vector<Vector3> normals_;
    std::vector<Vector4> tangents_;
    std::vector<Color32> colors_;
    std::vector<Vector2> uv_;
    std::vector<Vector2> uv2_;
    std::vector<std::uint32_t> triangles_;
    std::vector<std::uint32_t> partEnds_;
    Detail::Changes changed_;
    mutable Bounds bounds_;
    mutable bool boundsAreValid_ = true;
    std::unique_ptr<Detail::GpuMesh> gpu_;
};

}  // namespace Engine
