/*
 * Draws all sprites of a lens flare as one mesh with one material, which BeforeDraw sets anew for
 * each camera. A camera gets a view, and with it flares, once the star's main surface reports that
 * it is about to be drawn there. BeforeDraw picks the target of that view's fade, OnUpdate moves
 * the fade on, and the opacity then combines it with the distance table, the size of the disc and
 * the body's own opacity.
 */
#include "sky/render/suns/Flares.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/interface/meshes/Helper.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/SkyHost.h"

namespace Tovu::Sky {

using Engine::Vector2;
using Engine::Vector3;

namespace {

constexpr float kFadeTime = 0.25f;
constexpr int kOverAllBodies = 4000;

// In Earth radii: 23,500 is the distance of the Earth.
constexpr Flares::Visibility kVisibility[] = {
    {5000, 0, 0.3f}, {7500, 0.08f, 0.3f}, {23500, 0.3f, 0.15f}, {936677, 0.2f, 0.1f}, {10000000, 0.15f, 0.1f},
};

}  // namespace

std::span<const Flares::Visibility> Flares::VisibilityInfoArray() const {
    return kVisibility;
}

Flares::Visibility Flares::GetOpacityAndSizeByParam(std::span<const Visibility> table, float distance) {
    // The table must have entries and rise by distance. The entry found lies strictly beyond the
    // distance, so the division below is never by zero. Outside the table the first or last entry
    // holds. At 15500, halfway between 7500 and 23500, the opacity is 0.19 and the size 0.225.
    const auto next = std::ranges::upper_bound(table, distance, {}, &Visibility::distance);
    if (next == table.begin()) return table.front();
    if (next == table.end()) return table.back();
    const Visibility& before = *(next - 1);
    const float part = (distance - before.distance) / (next->distance - before.distance);
    return {distance, std::lerp(before.opacity, next->opacity, part), std::lerp(before.size, next->size, part)};
}

void Flares::OnStart() {
    auto& renderer = Object().GetOrAdd<Engine::MeshRenderer>();
    material_ = Helper::CreateTempMaterial("Space/Flares");
    material_->SetMainTexture(texture);
    material_->SetQueue(kOverAllBodies);
    // Nothing shows until BeforeDraw has judged a camera.
    material_->SetFloat("_Opacity", 0);
    renderer.SetMaterial(material_);
    Build(renderer.GetMesh());
    willRender_ = baseBody->MainSurfaceWillRender.Subscribe(
        [this](const BaseBody::WillRenderInfo& info) { views_.try_emplace(info.camera); });
    beforeDraw_ = renderer.BeforeDraw.Subscribe([this](Engine::Camera& camera) { BeforeDraw(camera); });
}

// The shader places them: a vertex has its sprite's size and position, and its corner as its normal.
void Flares::Build(Engine::Mesh& mesh) const {
    std::vector<Vector3> places;
    std::vector<Vector3> corners;
    std::vector<Vector2> uv;
    std::vector<Engine::Color32> colors;
    std::vector<std::uint32_t> triangles;
    // Sizes count relative to the largest sprite: 2 and 4 become 0.5 and 1. If all are 0 they stay
    // 0 instead of being divided by zero.
    float largest = 0;
    for (const FlareItem& item : items) largest = std::max(largest, item.size);
    for (const FlareItem& item : items) {
        const auto first = static_cast<std::uint32_t>(places.size());
        const Engine::Vector4 part = Helper::CalculateSpriteUV(texture.get(), item.sprite);
        places.insert(places.end(), 4, {largest > 0 ? item.size / largest : 0, item.position, 0});
        colors.insert(colors.end(), 4, Engine::Color32(item.color));
        corners.insert(corners.end(), {{-1, 1, 0}, {1, 1, 0}, {-1, -1, 0}, {1, -1, 0}});
        uv.insert(uv.end(), {{part.x, part.y}, {part.z, part.y}, {part.x, part.w}, {part.z, part.w}});
        // Two triangles share the corners 1 and 2. The third item starts at vertex 8 and gets 8,
        // 9, 10 and 10, 9, 11. Corners and uv above must keep the same order.
        for (const std::uint32_t i : {0, 1, 2, 2, 1, 3}) triangles.push_back(first + i);
    }
    mesh.SetPositions(places);
    mesh.SetNormals(corners);
    mesh.SetUv(uv);
    mesh.SetColors(colors);
    mesh.SetTriangles(triangles);
}

void Flares::OnUpdate() {
    for (auto& [camera, view] : views_) {
        // Fades move here and not in BeforeDraw, so their pace does not depend on how often a
        // camera draws.
        if (view.visibility.Processing()) view.visibility.Update(Engine::Global<Engine::Clock>().FrameTime());
    }
}

void Flares::BeforeDraw(const Engine::Camera& camera) {
    const auto found = views_.find(&camera);
    // The material is shared, so the opacity left by another camera has to be cleared for one
    // without a view.
    if (found == views_.end()) return material_->SetFloat("_Opacity", 0);
    View& view = found->second;
    const Vector3 eye = camera.Object().Position();
    const Vector3 star = Object().Position();
    const Vector3 place = camera.WorldToViewport(star);
    // A star behind the camera can also fall between 0 and 1, hence the test of z.
    const bool isInPicture = place.x >= 0 && place.x <= 1 && place.y >= 0 && place.y <= 1 && place.z > 0;
    const float target = isInPicture && !SkyHost::Ask(&SkyHost::IsHidden, eye, star) ? 1 : 0;
    if (view.visibility.Target() != target) {
        // Starts only when the target changes, as a restart at each draw would hold the fade back.
        // It begins at the current value, so a star that is hidden halfway through fading in does
        // not jump.
        view.visibility.StartAnimation(target, view.visibility.Current(), MathLib::Curve::Linear, kFadeTime);
    }
    Aim(camera, {2 * place.x - 1, 2 * place.y - 1}, view);
    const Visibility shown = GetOpacityAndSizeByParam(VisibilityInfoArray(), GetParam(eye, star));
    const float part = immediateFlares ? target : view.visibility.Current();
    // A disc that is seen as one does not blind.
    constexpr float kRadius = 109;
    const float tan = std::tan(camera.FieldOfView() / 360 * std::numbers::pi_v<float>);
    const float disc = kRadius / std::max(GetParam(eye, star), kRadius) / tan;  // in halves of the picture
    // Full up to a disc of 0.05 and gone from 0.3 on. With a field of view of 60 degrees and a
    // distance of 1090, the disc is 0.1 / 0.577 = 0.17 and the factor about 0.5.
    const float blinding = std::clamp((0.3f - disc) / 0.25f, 0.0f, 1.0f);
    material_->SetFloat("_Opacity", shown.opacity * part * blinding * baseBody->Opacity());
    material_->SetFloat("_Size", shown.size);
}

void Flares::Aim(const Engine::Camera& camera, Vector2 star, View& view) const {
    // In the middle there is no direction: the last one stays.
    if (Length(star) > 1e-5f) view.angle = std::atan2(star.y, star.x) + std::numbers::pi_v<float> / 4;
    material_->SetVector("_SunPosition", {star.x, star.y, 0, 0});
    material_->SetFloat("_CameraAspect", camera.PixelViewport().width / camera.PixelViewport().height);
    material_->SetFloat("_Angle", view.angle);
}

}  // namespace Tovu::Sky
