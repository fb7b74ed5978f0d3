/*
 * Builds the meshes of globes, rocks and flat rings. Globe and rock share MakeShape, which walks
 * over a grid of latitudes and longitudes and asks two functions for the place and the normal in
 * each direction. For a rock both answers come from one Rock, whose outline is fixed by its seed.
 * MakeRing lays its own strip of triangles and sets no normals.
 */
#include "sky/render/surfaces/Shapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/math/Random.h"
#include "mathlib/Noise3.h"

namespace Tovu::Sky {

using Engine::Vector3;

namespace {

// A net around the sphere; its first and last column lie on each other, because a map ends there.
template <class Place, class Normal>
std::shared_ptr<Engine::Mesh> MakeShape(int rings, const Place& place, const Normal& normal) {
    // Twice as many columns as rings keeps steps equal in both angles. With 2 rings there are 4
    // columns, 3 * 5 = 15 points and 16 triangles, some of them without area at the poles. There
    // must be at least 1 ring, as v divides by it.
    const int columns = 2 * rings;
    std::vector<Vector3> places;
    std::vector<Vector3> normals;
    std::vector<Engine::Vector2> uv;
    std::vector<std::uint32_t> triangles;
    for (int row = 0; row <= rings; ++row) {
        const float v = static_cast<float>(row) / static_cast<float>(rings);
        const float latitude = (v - 0.5f) * std::numbers::pi_v<float>;
        for (int column = 0; column <= columns; ++column) {
            const float u = static_cast<float>(column) / static_cast<float>(columns);
            const float longitude = (2 * u - 1) * std::numbers::pi_v<float>;
            const auto i = static_cast<std::uint32_t>(places.size());
            const Vector3 direction{std::cos(latitude) * std::cos(longitude), std::sin(latitude),
                                    std::cos(latitude) * std::sin(longitude)};
            places.push_back(place(direction));
            normals.push_back(normal(direction));
            uv.push_back({u, v});
            // The last row and column have no neighbour beyond them; they just close the cells
            // before them.
            if (row == rings || column == columns) continue;
            // A row holds columns + 1 points. With 4 columns, point 0 has point 5 above it, and
            // its cell becomes 0, 5, 1 and 1, 5, 6.
            const std::uint32_t above = i + static_cast<std::uint32_t>(columns) + 1;
            triangles.insert(triangles.end(), {i, above, i + 1, i + 1, above, above + 1});
        }
    }
    auto mesh = std::make_shared<Engine::Mesh>();
    mesh->SetPositions(places);
    mesh->SetNormals(normals);
    mesh->SetUv(uv);
    mesh->SetTriangles(triangles);
    return mesh;
}

// The outline of a rock, by directions.
class Rock {
public:
    // The same seed gives the same rock. Numbers are drawn in a fixed order, first the axes and
    // then each crater, so a draw added in between changes all that follow.
    explicit Rock(std::uint32_t seed) : noise_(Engine::Random(seed)) {
        Engine::Random random(seed);
        const auto between = [&](double least, double most) {
            return static_cast<float>(least + (most - least) * random.NextDouble());
        };
        axes_ = {1, between(0.6, 0.75), between(0.65, 0.85)};
        for (int i = 0; i < 24; ++i) {
            const Vector3 middle{between(-1, 1), between(-1, 1), between(-1, 1)};
            const float size = between(0, 1);
            // The cube makes small craters common and large ones rare: a size of 0.5 gives a
            // radius of 0.1, and the largest come near 0.45.
            craters_.push_back({Normalized(middle), 0.05f + 0.4f * size * size * size});
        }
    }

    Vector3 operator()(const Vector3& direction) const {
        // Three layers of noise, each finer and weaker than the one before: broad dents, then
        // lumps, then roughness.
        float height = 1 + 0.16f * noise_.Value(direction * 1.4f) + 0.07f * noise_.Value(direction * 3.7f) +
                       0.025f * noise_.Value(direction * 9.0f);
        for (const Crater& crater : craters_) {
            // A bowl with a low rim.
            const float away = Length(direction - crater.middle) / crater.radius;
            // A crater of radius 0.1 lowers its middle by 0.025 and lifts its rim by 0.006. At 1.5
            // radii the rim has sunk to almost nothing, so leaving out the rest shows no step.
            if (away < 1.5f) height += crater.radius * (0.25f * (std::min(away * away, 1.0f) - 1) + Rim(away));
        }
        // The factor leaves room for bumps: as no axis exceeds 1, a height of up to about 1.17
        // stays within the unit sphere.
        return Vector3{direction.x * axes_.x, direction.y * axes_.y, direction.z * axes_.z} * (height * 0.85f);
    }

    // Finds the slope by evaluating the outline a small step to either side in two directions at
    // right angles, and crosses the two differences. Their order makes the result point outward;
    // on a plain sphere it would be the direction itself.
    Vector3 Normal(const Vector3& direction) const {
        constexpr float kStep = 0.01f;
        // Near the poles y is almost parallel to the direction and their cross product would
        // shrink towards 0, so x takes over there.
        const Vector3 side = std::abs(direction.y) < 0.9f ? Vector3{0, 1, 0} : Vector3{1, 0, 0};
        const Vector3 east = Normalized(Cross(side, direction)) * kStep;
        const Vector3 north = Cross(direction, east);
        const auto slope = [&](const Vector3& way) {
            return (*this)(Normalized(direction + way)) - (*this)(Normalized(direction - way));
        };
        return Normalized(Cross(slope(east), slope(north)));
    }

private:
    struct Crater {
        Vector3 middle;
        float radius;
    };
    static float Rim(float away) { return 0.06f * std::exp(-30 * (away - 1) * (away - 1)); }

    MathLib::Noise3 noise_;
    Vector3 axes_;
    std::vector<Crater> craters_;
};

}  // namespace

std::shared_ptr<Engine::Mesh> MakeGlobe(int rings) {
    // On a sphere of radius 1 a point and its normal are the same vector.
    const auto same = [](const Vector3& direction) { return direction; };
    return MakeShape(rings, same, same);
}

std::shared_ptr<Engine::Mesh> MakeRock(int rings, std::uint32_t seed) {
    const Rock rock(seed);
    return MakeShape(rings, rock, [&](const Vector3& direction) { return rock.Normal(direction); });
}

std::shared_ptr<Engine::Mesh> MakeRing(float inner, float outer) {
    constexpr std::uint32_t kSteps = 64;
    // With 64 sides the corners lie about 0.12 percent beyond the outer edge.
    const float reach = outer / std::cos(std::numbers::pi_v<float> / kSteps);  // its sides touch the outer edge
    std::vector<Vector3> places;
    std::vector<Engine::Vector2> uv;
    std::vector<std::uint32_t> triangles;
    // One pair of points more than there are sides: the last pair lies on the first, so that the
    // texture can run up to 1 and need not jump back to 0.
    for (std::uint32_t i = 0; i <= kSteps; ++i) {
        const float around = static_cast<float>(i) / kSteps;
        const Vector3 out{std::cos(2 * std::numbers::pi_v<float> * around), 0,
                          std::sin(2 * std::numbers::pi_v<float> * around)};
        places.insert(places.end(), {out * inner, out * reach});
        uv.insert(uv.end(), {{0, around}, {1, around}});
        // Inner points have even numbers and outer ones odd, so first + 2 and first + 3 are the
        // next pair.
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
