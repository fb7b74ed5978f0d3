/*
 * Collects lines as groups of four vertices that share one position, and makes a rectangle's two
 * triangles of each group. AddVertices appends to arrays that the component keeps, and
 * GenerateMesh hands them whole to the renderer's mesh, so new lines show only after it. No
 * triangle joins two groups, which lets separate lines share a mesh.
 */
#include "app/compass/sphere/ColorizedLineMesh.h"

#include <algorithm>

#include "common/foundation/device/PixelScale.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

using Engine::Vector3;

Engine::MeshRenderer& ColorizedLineMesh::Renderer() {
    if (!renderer_) renderer_ = &Object().GetOrAdd<Engine::MeshRenderer>();
    return *renderer_;
}

// Multiplies the width that the material has now, so a second call would scale it again.
void ColorizedLineMesh::ScaleLineWidth() {
    Engine::Material& material = *Renderer().OwnMaterial();
    material.SetFloat("_LineWidth", material.GetFloat("_LineWidth") * PixelScale(1));
}

void ColorizedLineMesh::AddVertices(std::span<const Vector3> points, std::span<const Engine::Color> colors,
                                    bool cycle) {
    const std::size_t count = points.size();
    if (count == 0) return;
    // Lines without colours that came before take the first one.
    if (!colors.empty()) colors_.resize(vertices_.size(), colors.front());
    for (std::size_t i = 0; i < count; ++i) {
        const bool isFirst = i == 0;
        const bool isLast = i + 1 == count;
        // A closed line wraps round: of three points the first has the third before it. At the
        // ends of an open line the point stands in for its missing neighbour.
        const Vector3& before = !isFirst ? points[i - 1] : cycle ? points.back() : points[i];
        const Vector3& after = !isLast ? points[i + 1] : cycle ? points.front() : points[i];
        // The first point is tested before the last, so an open line of one point counts as a
        // beginning.
        const float end = cycle ? 0.0f : isFirst ? 1.0f : isLast ? -1.0f : 0.0f;
        vertices_.insert(vertices_.end(), 4, points[i]);
        normals_.insert(normals_.end(), 4, before);
        tangents_.insert(tangents_.end(), 4, {after.x, after.y, after.z, end});
        // With three points and two colours, the third point takes the second colour again.
        if (!colors.empty()) colors_.insert(colors_.end(), 4, colors[std::min(i, colors.size() - 1)]);
    }
}

// The arrays are not emptied here: a later call shows the earlier lines again, together with those
// added since.
void ColorizedLineMesh::GenerateMesh() {
    std::vector<Engine::Vector2> corners;
    std::vector<std::uint32_t> triangles;
    corners.reserve(vertices_.size());
    // Six indices for four vertices.
    triangles.reserve(vertices_.size() / 2 * 3);
    for (std::uint32_t first = 0; first < vertices_.size(); first += 4) {
        corners.insert(corners.end(), {{-1, -1}, {-1, 1}, {1, -1}, {1, 1}});
        // The corners follow in the order of `corners`; the two triangles share the edge from the
        // second to the third.
        triangles.insert(triangles.end(), {first, first + 1, first + 2, first + 2, first + 1, first + 3});
    }
    Engine::Mesh& mesh = Renderer().GetMesh();
    mesh.SetPositions(vertices_);
    mesh.SetNormals(normals_);
    mesh.SetTangents(tangents_);
    mesh.SetColors(colors_);
    mesh.SetUv(corners);
    mesh.SetTriangles(triangles);
}

void ColorizedLineMesh::GenerateMesh(std::span<const Vector3> points, std::span<const Engine::Color> colors,
                                     bool cycle) {
    AddVertices(points, colors, cycle);
    GenerateMesh();
}

}  // namespace Tovu::Quenvar
