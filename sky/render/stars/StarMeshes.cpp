/*
 * Turns the packed star catalogue into meshes of coloured squares. CountStarMeshes tells how many
 * meshes a file fills, and MakeStarMesh builds one of them by its index, with StarLight giving
 * each star its colour.
 */
#include "sky/render/stars/StarMeshes.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <vector>

#include "sky/model/fixed/StarAppearance.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {
namespace {

using Engine::Vector2;
using Engine::Vector3;

constexpr float kStrongerColor = 1.75f;

}  // namespace

// That of a black body as hot as the star, by the fit of Kim and others (2002) to its place in the diagram
// of colours, and stronger than it is.
Engine::Color StarLight(float bv) {
    // The fit works with 1000 / T, here between 0.04 and 0.5. Its two halves meet at 0.25, which
    // is 4000 K.
    const float t = 1000 / std::clamp(SkyUtils::TemperatureFromBV(bv), 2000.0f, 25000.0f);
    const float x = t > 0.25f ? ((-0.2661239f * t - 0.2343589f) * t + 0.8776956f) * t + 0.179910f
                              : ((-3.0258469f * t + 2.1070379f) * t + 0.2226347f) * t + 0.240390f;
    const float y = t > 0.25f ? ((-0.9549476f * x - 1.37418593f) * x + 2.09137015f) * x - 0.16748867f
                              : ((3.0817580f * x - 5.87338670f) * x + 3.75112997f) * x - 0.37001483f;
    // X and Z for a brightness Y of 1, which is why the middle terms below are bare numbers.
    const float X = x / y;
    const float Z = (1 - x - y) / y;
    // Moves each part away from 1: 0.8 becomes 0.65. The floor of 0.2 catches what would get too
    // dark or negative, such as 0.5, which would become 0.125, and keeps the divisor below above
    // zero.
    const auto stronger = [](float part) { return std::max(1 + (part - 1) * kStrongerColor, 0.2f); };
    const float r = stronger(3.2406f * X - 1.5372f - 0.4986f * Z);
    const float g = stronger(-0.9689f * X + 1.8758f + 0.0415f * Z);
    const float b = stronger(0.0557f * X - 0.2040f + 1.0570f * Z);
    const float most = std::max({r, g, b});
    return {r / most, g / most, b / most, 1};
}

// Rounds up: 20000 stars need 2 meshes. An empty file needs none, and what lies beyond the last
// allowed mesh is left out.
int CountStarMeshes(std::string_view file) {
    return static_cast<int>(
        std::min((file.size() / sizeof(PackedStar) + StarPlace::kMeshSize - 1) / StarPlace::kMeshSize,
                 std::size_t{StarPlace::kMostMeshes}));
}

std::shared_ptr<Engine::Mesh> MakeStarMesh(std::string_view file, int index) {
    constexpr std::size_t kBytes = StarPlace::kMeshSize * sizeof(PackedStar);
    // The last mesh may be shorter. An index whose start lies past the end of the file makes
    // substr throw, so stay below CountStarMeshes.
    file = file.substr(static_cast<std::size_t>(index) * kBytes, kBytes);
    std::vector<Vector3> directions;
    std::vector<Engine::Color32> colors;
    std::vector<Vector2> magnitudes;
    std::vector<std::uint32_t> triangles;
    const std::size_t count = file.size() / sizeof(PackedStar);
    directions.reserve(4 * count);
    colors.reserve(4 * count);
    magnitudes.reserve(4 * count);
    triangles.reserve(6 * count);
    for (; file.size() >= sizeof(PackedStar); file.remove_prefix(sizeof(PackedStar))) {
        PackedStar star;
        // Copied, since the bytes of the file need not be aligned for a PackedStar.
        std::memcpy(&star, file.data(), sizeof star);
        // Taken before the four vertices are added. Squares keep the order of the file, as
        // StarPlace expects, and a full mesh has 65536 vertices.
        const auto first = static_cast<std::uint32_t>(directions.size());
        for (const std::uint32_t corner : {0, 1, 2, 2, 1, 3}) triangles.push_back(first + corner);
        directions.insert(directions.end(), 4, Vector3(SkyUtils::RaDecToWorld(star.ra, star.dec)));
        colors.insert(colors.end(), 4, StarLight(static_cast<float>(star.bv) / 1000));
        magnitudes.insert(magnitudes.end(), 4, {static_cast<float>(star.magnitude) / 1000, 0});
    }
    auto mesh = std::make_shared<Engine::Mesh>();
    mesh->SetPositions(directions);
    mesh->SetColors(colors);
    mesh->SetUv(magnitudes);
    mesh->SetTriangles(triangles);
    return mesh;
}

}  // namespace Tovu::Sky
