/*
 * Turns the name of a feature into a mesh bent around a globe of radius 1. A flat text is built
 * and measured first; then its points are read as longitude and latitude around the feature and
 * put on a sphere. Bending replaces both positions and normals, which fixes the order of the steps
 * in MakeMesh.
 */
#include "sky/render/atlas/POIMeshBuilderSky.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Log.h"
#include "engine/render/Mesh.h"
#include "mathlib/MathEx.h"

namespace Tovu::Sky::Atlas {

using Engine::Vector3;
using MathLib::MathEx::LonLatRadToDecart;

namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kEdge = 0.2f;  // around each letter, for its dark edge: a part of the font's size

float Radians(float degrees) {
    return degrees * kPi / 180;
}

}  // namespace

POIMeshBuilder::TextLabel POIMeshBuilderSky::MakeMesh(const FeatureData& data, const Engine::Font& font, int fontSize) {
    const auto size = static_cast<float>(fontSize);
    const auto label = POIMeshBuilder::BuildPlainTextMesh(data.name, font, fontSize, std::round(kEdge * size));
    // Measured while the text is still flat, since the bending below replaces the positions.
    const float width = 2 * label.mesh->GetBounds().extents.x;
    MakeSphericalMesh(data, label.mesh);
    const std::size_t count = label.mesh->Positions().size();
    const Vector3 middle(LonLatRadToDecart(Radians(data.lon), Radians(data.lat)));
    // Must follow the bending, whose ComputeNormals would replace these.
    label.mesh->SetNormals(std::vector(count, middle));
    label.mesh->SetUv2(std::vector(count, Engine::Vector2{data.drawSize / 2 * size / width, data.drawSize}));
    return label;
}

void POIMeshBuilderSky::MakeSphericalMesh(const FeatureData& data, const std::shared_ptr<Engine::Mesh>& textMesh) {
    if (!textMesh) return Engine::Log::Error("MESH IS NULL (" + data.name + ")");
    const float latitude = Radians(data.lat);
    const float longitude = Radians(data.lon);
    // Circles of latitude shrink with the cosine, so the angle grows: a drawSize of 0.4 gives 0.1
    // at the equator and 0.2 at 60 degrees. The floor of 0.001 keeps the division finite at a
    // pole.
    float halfWidth = data.drawSize / 2 / (2 * std::max(std::abs(std::cos(latitude)), 0.001f));
    float squeeze = 1;
    if (2 * halfWidth > kPi) {  // close to a pole it may go half around
        // The height is divided by the same factor, so that the letters keep their proportions: a
        // half width of pi gives 2, and both are halved.
        squeeze = 2 * halfWidth / kPi;
        halfWidth = kPi / 2;
    }
    const Engine::Bounds flat = textMesh->GetBounds();
    const float halfHeight = data.drawSize / 4 * flat.extents.y / flat.extents.x / squeeze;
    const float radius = 1.015f + 0.01f * data.drawSize;
    std::vector<Vector3> places = textMesh->Positions();
    for (Vector3& place : places) {
        const float right = (place.x - flat.center.x) / flat.extents.x;  // -1 to 1
        const float up = (place.y - flat.center.y) / flat.extents.y;
        place = Vector3(LonLatRadToDecart(longitude + halfWidth * right, latitude + halfHeight * up)) * radius;
    }
    textMesh->SetPositions(places);
    textMesh->ComputeNormals();
}

}  // namespace Tovu::Sky::Atlas
