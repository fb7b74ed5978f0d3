#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/Color32.h"
#include "engine/math/Matrix.h"
#include "engine/render/Gpu.h"
#include "engine/render/Mesh.h"

namespace Engine::Detail {

// Small meshes, moved to their places and put into one buffer, so that many objects are drawn with one call.
class Batch {
public:
    struct Vertex {
        Vector3 position;
        Color32 color;
        Vector2 uv;
        Vector2 uv2;

        friend bool operator==(const Vertex&, const Vertex&) = default;
    };

    void Clear();
    // Some of a mesh's triangles. False, without a change, when they point beyond its vertices.
    bool Add(const Mesh& mesh, const Mesh::Range& range, const Matrix4x4& place);
    void AddQuad(const Vertex (&corners)[4]);
    std::uint32_t Size() const { return static_cast<std::uint32_t>(triangles_.size()); }
    const Vertex& Corner(std::uint32_t index) const { return vertices_[triangles_[index]]; }

    void Upload();
    void Draw(std::uint32_t first, std::uint32_t count) const;

    friend bool operator==(const Batch& a, const Batch& b) {
        return a.vertices_ == b.vertices_ && a.triangles_ == b.triangles_;
    }

private:
    std::vector<Vertex> vertices_;
    std::vector<std::uint32_t> triangles_;
    GpuObject layout_;
    GpuObject vertexBuffer_;
    GpuObject triangleBuffer_;
};

}  // namespace Engine::Detail
