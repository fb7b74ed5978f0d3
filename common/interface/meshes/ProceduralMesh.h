#pragma once

#include <memory>
#include <vector>

#include "engine/render/Mesh.h"

namespace Tovu::SceneLib {

// Collects vertices one by one and cuts them into meshes of at most 65,000.
//
//   ProceduralMesh builder;
//   for (...) builder.PushPosition(...), builder.PushCoord1(...);
//   builder.SplitQuads();
//   while (auto mesh = builder.Pop()) ...
//
// A kind of attribute that has fewer values than there are positions is left out of the meshes.
class ProceduralMesh {
public:
    void PushPosition(const Engine::Vector3& value, int count = 1) { Push(positions_, value, count); }
    void PushColor(const Engine::Color32& value, int count = 1) { Push(colors_, value, count); }
    void PushCoord1(Engine::Vector2 value, int count = 1) { Push(coords1_, value, count); }
    void PushCoord2(Engine::Vector2 value, int count = 1) { Push(coords2_, value, count); }
    void PushNormal(const Engine::Vector3& value, int count = 1) { Push(normals_, value, count); }
    void PushTangent(const Engine::Vector4& value, int count = 1) { Push(tangents_, value, count); }

    // Four vertices a quad: two that follow each other make one side, the next two the other.
    void SplitQuads();
    // Two vertices for each cross-section of a strip, which ends with its mesh.
    void SplitStrip();
    // Without triangles; what is left of a last step is dropped.
    void Split(int verticesStep);

    // The meshes that nobody took yet, from the last to the first; null when there are none left.
    std::shared_ptr<Engine::Mesh> Pop();
    int Count() const { return static_cast<int>(meshes_.size()); }
    // Forgets them, with a warning in the log if that is not expected.
    void Discard(bool warning);

    // Forgets the vertices.
    void Clear();

private:
    template <class T>
    static void Push(std::vector<T>& list, const T& value, int count) {
        list.insert(list.end(), static_cast<std::size_t>(count), value);
    }
    // Joins each pair of vertices with the next one; `step` pairs apart.
    void AddTriangles(std::uint32_t step);

    std::vector<Engine::Vector3> positions_;
    std::vector<Engine::Color32> colors_;
    std::vector<Engine::Vector2> coords1_;
    std::vector<Engine::Vector2> coords2_;
    std::vector<Engine::Vector3> normals_;
    std::vector<Engine::Vector4> tangents_;
    std::vector<std::shared_ptr<Engine::Mesh>> meshes_;
};

}  // namespace Tovu::SceneLib
