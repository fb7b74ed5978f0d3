/*
 * Cuts long vertex lists into meshes of limited size, adds the triangles and hands the meshes out
 * one by one. SplitQuads and SplitStrip differ only in their step, the number of vertices from one
 * quad to the next. Finished meshes gather in meshes_ until Pop or Discard takes them; Clear
 * empties only the vertex lists.
 */
#include "common/interface/meshes/ProceduralMesh.h"

#include <algorithm>
#include <span>

#include "engine/base/Log.h"

namespace Tovu::SceneLib {
namespace {

constexpr std::size_t kMostVertices = 65000;

}  // namespace

void ProceduralMesh::Split(int verticesStep) {
    if (verticesStep < 1) return;
    const auto step = static_cast<std::size_t>(verticesStep);
    // Vertices that fill no whole step are left out: 10 with a step of 4 give 8.
    const std::size_t whole = positions_.size() / step * step;
    // A multiple of the step too, so no quad is cut apart between two meshes.
    const std::size_t most = kMostVertices / step * step;
    for (std::size_t first = 0; first < whole; first += most) {
        const std::size_t count = std::min(most, whole - first);
        auto mesh = std::make_shared<Engine::Mesh>();
        const auto set = [&](const auto& list, auto setter) {
            // A list shorter than the positions, such as unused colours, is skipped as a whole,
            // because subspan must not reach past its end.
            if (list.size() >= positions_.size()) ((*mesh).*setter)(std::span(list).subspan(first, count));
        };
        set(positions_, &Engine::Mesh::SetPositions);
        set(colors_, &Engine::Mesh::SetColors);
        set(coords1_, &Engine::Mesh::SetUv);
        set(coords2_, &Engine::Mesh::SetUv2);
        set(normals_, &Engine::Mesh::SetNormals);
        set(tangents_, &Engine::Mesh::SetTangents);
        meshes_.push_back(std::move(mesh));
    }
}

void ProceduralMesh::SplitQuads() {
    Split(4);
    AddTriangles(4);
}

void ProceduralMesh::SplitStrip() {
    Split(2);
    // Neighbouring quads share two vertices: 6 vertices give quads from 0 and from 2.
    AddTriangles(2);
}

void ProceduralMesh::AddTriangles(std::uint32_t step) {
    std::vector<std::uint32_t> triangles;
    for (const auto& mesh : meshes_) {
        triangles.clear();
        const auto count = static_cast<std::uint32_t>(mesh->VertexCount());
        // Written as a sum because count - 3 would wrap around for an unsigned count below 3.
        for (std::uint32_t v = 0; v + 3 < count; v += step) {
            // Both triangles turn the same way round and share the edge from v + 1 to v + 2.
            triangles.insert(triangles.end(), {v, v + 1, v + 2, v + 3, v + 2, v + 1});
        }
        mesh->SetTriangles(triangles);
    }
}

std::shared_ptr<Engine::Mesh> ProceduralMesh::Pop() {
    if (meshes_.empty()) return nullptr;
    // Taken from the back, so the part that was cut last comes out first.
    std::shared_ptr<Engine::Mesh> last = std::move(meshes_.back());
    meshes_.pop_back();
    return last;
}

void ProceduralMesh::Discard(bool warning) {
    if (warning && !meshes_.empty()) Engine::Log::Warning("ProceduralMesh generated too many meshes!");
    meshes_.clear();
}

void ProceduralMesh::Clear() {
    positions_.clear();
    colors_.clear();
    coords1_.clear();
    coords2_.clear();
    normals_.clear();
    tangents_.clear();
}

}  // namespace Tovu::SceneLib
