/*
 * Small helpers for hand-made drawing: a matrix from object space to clip space, a textured
 * rectangle as a mesh, and rounding of a rectangle.
 */
#include "common/interface/display/GLExt.h"

#include <array>

#include "engine/math/Rounding.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Interface {

Engine::Matrix4x4 MVP(const Engine::Camera& camera, const Engine::SceneObject& object) {
    // Read from right to left: a point goes from object to world, then to the camera's view, then
    // through the projection.
    return camera.ProjectionMatrix() * camera.ViewMatrix() * object.LocalToWorld();
}

std::shared_ptr<Engine::Mesh> CreateQuadMesh(const Engine::Rect& place) {
    constexpr float kDepth = 0.1f;
    auto mesh = std::make_shared<Engine::Mesh>();
    mesh->SetPositions(std::array<Engine::Vector3, 4>{{{place.x, place.y, kDepth},
                                                       {place.x, place.Top(), kDepth},
                                                       {place.Right(), place.y, kDepth},
                                                       {place.Right(), place.Top(), kDepth}}});
    mesh->SetUv(std::array<Engine::Vector2, 4>{{{0, 0}, {0, 1}, {1, 0}, {1, 1}}});
    // Both triangles share the edge from corner 1 to corner 2 and wind the same way.
    mesh->SetTriangles(std::array<std::uint32_t, 6>{0, 1, 2, 2, 1, 3});
    return mesh;
}

// Halves go to the even neighbour, so 0.5 gives 0 and 1.5 gives 2. Width and height are rounded on
// their own, not derived from rounded edges.
Engine::Rect RoundToInt(const Engine::Rect& rect) {
    return {Engine::RoundHalfToEven(rect.x), Engine::RoundHalfToEven(rect.y), Engine::RoundHalfToEven(rect.width),
            Engine::RoundHalfToEven(rect.height)};
}

}  // namespace Tovu::Interface
