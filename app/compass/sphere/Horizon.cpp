/*
 * Builds the ring of ticks and the circle of the horizon, names the eight sides, and switches them
 * between the views from outside and inside. The parts are plain pointers that must be filled in
 * before OnCreate, which writes the names, remembers the size of the letters and scales the widths
 * to the screen. SetInsideMode relies on that remembered size. Hiding a side, changing the view
 * and fading use separate switches, so they can be combined.
 */
#include "app/compass/sphere/Horizon.h"

#include <algorithm>

#include "app/compass/sphere/SkyDirection.h"
#include "common/foundation/device/PixelScale.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

using Engine::Vector3;

namespace {

// In the order of worldSideLabels, 45 degrees apart, and also the endings of the localization
// keys.
constexpr const char* kSides[] = {"N", "NE", "E", "SE", "S", "SW", "W", "NW"};

void Scale(Engine::Material& material, Engine::PropertyName width) {
    // Multiplies the value in place, so a second call on the same material would scale it twice.
    material.SetFloat(width, material.GetFloat(width) * PixelScale(1));
}

// The shader draws ticks of different lengths.
float KindOfTick(int azimuth) {
    // The tests go from rare to common, since 0 also divides by 90 and 90 by 45. So 270 gives 1,
    // 135 gives 2 and 5 gives 3.
    return azimuth == 0 ? 0.0f : azimuth % 90 == 0 ? 1.0f : azimuth % 45 == 0 ? 2.0f : 3.0f;
}

}  // namespace

void HorizonCircle::BuildMesh() {
    std::vector<Vector3> points;
    for (int azimuth = 0; azimuth < 360; ++azimuth) points.emplace_back(AzimuthAltitudeToDecart(azimuth, 0));
    GenerateMesh(points, {}, true);
}

void HorizonCircle::OnCreate() {
    if (Renderer().GetMesh().IsEmpty()) {
        Engine::Log::Error("HorizonCircle generate meshes");
        BuildMesh();
    }
    ScaleLineWidth();
}

Engine::MeshRenderer& Horizon::Renderer() {
    // Found on first use, because BuildMesh may need it before OnCreate has run.
    if (!renderer_) renderer_ = &Object().GetOrAdd<Engine::MeshRenderer>();
    return *renderer_;
}

void Horizon::BuildMesh() {
    constexpr int kStep = 5;
    constexpr float kInnerEnd = 0.95f;
    std::vector<Vector3> positions;
    std::vector<Engine::Vector4> tangents;
    std::vector<Engine::Vector2> corners;
    std::vector<std::uint32_t> triangles;
    for (int azimuth = 0; azimuth < 360; azimuth += kStep) {
        const Vector3 place(AzimuthAltitudeToDecart(azimuth, 0));
        const Vector3 inner = place * kInnerEnd;
        const auto first = static_cast<std::uint32_t>(positions.size());
        // The four corners of a tick all lie on its outer end. The tangent carries the inner end
        // and the kind, and the uv tells the corners apart, so that the shader can spread them to
        // a width on the screen. This makes 72 ticks with 288 corners.
        positions.insert(positions.end(), 4, place);
        tangents.insert(tangents.end(), 4, {inner.x, inner.y, inner.z, KindOfTick(azimuth)});
        corners.insert(corners.end(), {{-1, -1}, {-1, 1}, {1, -1}, {1, 1}});
        triangles.insert(triangles.end(), {first, first + 1, first + 2, first + 2, first + 1, first + 3});
    }
    Engine::Mesh& mesh = Renderer().GetMesh();
    mesh.SetPositions(positions);
    mesh.SetTangents(tangents);
    mesh.SetUv(corners);
    mesh.SetTriangles(triangles);
}

void Horizon::OnCreate() {
    if (Renderer().GetMesh().IsEmpty()) {
        Engine::Log::Error("HorizonMarks generate mesh");
        BuildMesh();
    }
    for (std::size_t i = 0; i < worldSideLabels.size(); ++i) {
        worldSideLabels[i]->SetText(Localization::Localize(std::string("COMPASS_") + kSides[i]));
    }
    // Kept before any change of view, as the full size that SetInsideMode starts from.
    characterSize_ = worldSideLabels.front()->CharacterSize();
    Scale(*Renderer().OwnMaterial(), "_Width1");
    Scale(*Renderer().OwnMaterial(), "_Width2");
    Scale(*centerBody->OwnMaterial(), "_Width");
}

void Horizon::SetInsideMode(bool value) {
    Renderer().SetEnabled(!value);
    horizonPlane->SetActive(!value);
    for (Engine::TextMesh* label : worldSideLabels) {
        // Counted from the kept size, not the current one, so repeated calls don't shrink the
        // letters further.
        label->SetCharacterSize(value ? characterSize_ / 3 : characterSize_);
        const Vector3& place = label->Object().LocalPosition();
        // The azimuth isn't stored, so it is found again from the place. Normalizing is needed
        // because the sides stand nearer than the radius of 1.
        const float azimuth = DecartToAzimuthAltitude(MathLib::Vector3D(place).Normalized()).azimuth;
        label->Object().SetLocalRotation(Engine::Quaternion::Euler(value ? 0.0f : 90.0f, azimuth, 0));
    }
    for (Engine::SceneObject* back : worldSideBacks) back->SetActive(value);
}

std::optional<Engine::Rect> Horizon::BoxOfSide(std::size_t side, const Engine::Camera& camera) const {
    Engine::TextMesh& label = *worldSideLabels[side];
    const Engine::MeshRenderer& renderer = label.Renderer();
    const Engine::Bounds& letters = renderer.GetMesh().GetBounds();
    const float scale = renderer.SharedMaterial()->GetFloat("_Scale");
    constexpr float kFar = 1e9f;
    Engine::Vector2 low{kFar, kFar};
    // The limits start reversed, so the first corner replaces them all.
    Engine::Vector2 high{-kFar, -kFar};
    for (const Engine::Vector2 corner : {Engine::Vector2{-1, -1}, {-1, 1}, {1, -1}, {1, 1}}) {
        // The mesh knows nothing of the shader's enlargement, so the extents are multiplied by it:
        // a half width of 0.05 with a scale of 1.8 reaches 0.09.
        const Vector3 place{corner.x * letters.extents.x * scale, corner.y * letters.extents.y * scale, 0};
        const Vector3 seen = camera.WorldToScreen(label.Object().LocalToWorld().Point(place));
        // One corner behind the camera is enough to give up, as its place on the screen would be
        // meaningless.
        if (seen.z <= 0) return std::nullopt;
        low = {std::min(low.x, seen.x), std::min(low.y, seen.y)};
        high = {std::max(high.x, seen.x), std::max(high.y, seen.y)};
    }
    return Engine::Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

void Horizon::SetSideHidden(std::size_t side, bool hidden) {
    // Switches the renderers and not the objects, so that a hidden side doesn't disturb which
    // backs SetInsideMode has made active.
    worldSideLabels[side]->Renderer().SetEnabled(!hidden);
    worldSideBacks[side]->Get<Engine::MeshRenderer>()->SetEnabled(!hidden);
}

void Horizon::AlphaToColor(Engine::SceneObject& object, float alpha) {
    Engine::Material& material = *object.Get<Engine::MeshRenderer>()->OwnMaterial();
    // Only the alpha changes; the color itself is read back and kept.
    material.SetColor("_Color", material.GetColor("_Color").WithAlpha(alpha));
}

void Horizon::SetAlpha(float value) {
    // Spares the materials when nothing changes. The first call with 1 does nothing either, as
    // alpha_ starts there.
    if (value == alpha_) return;
    alpha_ = value;
    for (Engine::MeshRenderer* renderer : {&Renderer(), horizonPlane->Get<Engine::MeshRenderer>(),
                                           horizonCircle->Get<Engine::MeshRenderer>(), centerBody}) {
        renderer->OwnMaterial()->SetFloat("_Alpha", value);
    }
    // The sides fade through the alpha of their color, the parts above through a property of their
    // own.
    for (Engine::TextMesh* label : worldSideLabels) AlphaToColor(label->Object(), value);
    for (Engine::SceneObject* back : worldSideBacks) AlphaToColor(*back, value);
}

}  // namespace Tovu::Quenvar
