/*
 * Builds two meshes from code: a sphere as a grid of latitude and longitude, and a flat ring as a
 * strip of pairs. Both repeat their first points at the end of the way around, so that the texture
 * coordinate can reach 1 there instead of running back to 0.
 */
#include "sky/render/surfaces/Globe.h"

#include <cmath>
#include <numbers>
#include <vector>

namespace Tovu::Sky {

// Needs at least one ring, since v divides by it. Two rings make 3 rows of 5 points, with 8 cells
// of two triangles between them.
std::shared_ptr<Engine::Mesh> MakeGlobe(int rings) {
    const int columns = 2 * rings;
    std::vector<Engine::Vector3> places;
    std::vector<Engine::Vector2> uv;
    std::vector<std::uint32_t> triangles;
    for (int row = 0; row <= rings; ++row) {
        const float v = static_cast<float>(row) / static_cast<float>(rings);
        const float latitude = (v - 0.5f) * std::numbers::pi_v<float>;
        for (int column = 0; column <= columns; ++column) {
            const float u = static_cast<float>(column) / static_cast<float>(columns);
            const float longitude = (2 * u - 1) * std::numbers::pi_v<float>;
            const auto i = static_cast<std::uint32_t>(places.size());
            places.emplace_back(std::cos(latitude) * std::cos(longitude), std::sin(latitude),
                                std::cos(latitude) * std::sin(longitude));
            uv.push_back({u, v});
            // The last row and the last column only close the cells before them and start none of
            // their own.
            if (row == rings || column == columns) continue;
            // A row holds columns + 1 points, so this is the point with the same longitude one row
            // further north.
            const std::uint32_t above = i + static_cast<std::uint32_t>(columns) + 1;
            triangles.insert(triangles.end(), {i, above, i + 1, i + 1, above, above + 1});
        }
    }
    auto globe = std::make_shared<Engine::Mesh>();
    globe->SetPositions(places);
    // On a sphere of radius 1 about the origin, a point is also its own normal.
    globe->SetNormals(places);
    globe->SetUv(uv);
    globe->SetTriangles(triangles);
    return globe;
}

std::shared_ptr<Engine::Mesh> MakeRing(float inner, float outer) {
    constexpr std::uint32_t kSteps = 64;
    const float reach = outer / std::cos(std::numbers::pi_v<float> / kSteps);  // its sides touch the outer edge
    std::vector<Engine::Vector3> places;
    std::vector<Engine::Vector2> uv;
    std::vector<std::uint32_t> triangles;
    for (std::uint32_t i = 0; i <= kSteps; ++i) {
        const float around = static_cast<float>(i) / kSteps;
        const Engine::Vector3 out{std::cos(2 * std::numbers::pi_v<float> * around), 0,
                                  std::sin(2 * std::numbers::pi_v<float> * around)};
        places.insert(places.end(), {out * inner, out * reach});
        uv.insert(uv.end(), {{0, around}, {1, around}});
        // Inner points have even numbers and outer ones odd: step 3 starts at 6, with 7 outside it
        // and 8 and 9 as the next pair.
        const std::uint32_t first = 2 * i;
        if (i < kSteps) {
            triangles.insert(triangles.end(), {first, first + 2, first + 1, first + 1, first + 2, first + 3});
        }
    }
    auto ring = std::make_shared<Engine::Mesh>();
    ring->SetPositions(places);
    ring->SetUv(uv);
    ring->SetTriangles(triangles);
    return ring;
}

}  // namespace Tovu::Sky
