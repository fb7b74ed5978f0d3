/*
 * Keeps a star's layers in step with its main surface. Init subscribes to two events of the body:
 * one tells before a draw how large the star appears, the other gives its place among transparent
 * bodies. Both are passed over while the layer is inactive or not ready, since their handlers use
 * the material. Apart from that, OnUpdate refreshes the material in each frame.
 */
#include "sky/render/suns/StarLayer.h"

#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

namespace {

constexpr float kLeastScreenSize = 0.015f;

}  // namespace

void StarLayer::Init(BaseBody& body, const std::string& tag) {
    BaseSurface::Init(body, tag);
    // From 1 to 1 in no time: the layer starts fully shown instead of fading in.
    fade_.StartAnimation(1, 1, MathLib::Curve::Linear, 0);
    willRender_ = body.MainSurfaceWillRender.Subscribe([this](const auto& info) {
        if (Object().IsActive() && IsReady()) StarWillRender(info);
    });
    sort_ = body.TransparentSort.Subscribe([this](const TransparentOrderInfo& info) {
        if (Object().IsActive() && IsReady()) Material()->SetQueue(10 * info.order + Queue());
    });
}

void StarLayer::OnUpdate() {
    if (IsReady()) UpdateMaterial();
}

void StarLayer::UpdateMaterial() {
    const Engine::Vector3 place = Object().Position();
    Material()->SetVector("_WorldPosition", {place.x, place.y, place.z, 0});
    Material()->SetFloat("_WorldRadius", static_cast<float>(Body().Provider().SurfaceRadius()));
}

Engine::Color StarLayer::Faded(const Engine::Color& color) {
    // This moves the fade on, so a second call in the same frame would make it run too fast.
    const float fade = UpdateFade();
    return color * Engine::Color{fade, fade, fade, fade};
}

void StarLayer::StarWillRender(const BaseBody::WillRenderInfo& info) {
    if (Body().Provider().UseFakeDistance()) WriteFakeDistance(info.verticalScreenSize, *Material());
}

void StarLayer::FaceCamera(const BaseBody::WillRenderInfo& info) {
    const Vector3D toCamera(info.worldCameraPosition - Object().Position());
    // With the camera exactly in the middle there is no direction to turn to, and the last
    // rotation stays.
    if (toCamera == Vector3D::zero) return;
    Object().SetRotation(Engine::Quaternion(MathLib::QuaternionD::LookRotation(toCamera.Normalized())));
}

float StarLayer::FakeDistance(float verticalScreenSize) {
    // Keeps a far star from shrinking below the least size: 0.0075 gives 2, and 0.0075 * 2 is
    // 0.015 again.
    return verticalScreenSize < kLeastScreenSize ? kLeastScreenSize / verticalScreenSize : 1;
}

void StarLayer::WriteFakeDistance(float verticalScreenSize, Engine::Material& material) {
    constexpr const char* kKeyword = "FAKE_DISTANCE";
    const float distance = FakeDistance(verticalScreenSize);
    // The comparison is exact on purpose: FakeDistance returns a plain 1 when nothing has to be
    // enlarged.
    if (distance == 1) return material.DisableKeyword(kKeyword);
    material.EnableKeyword(kKeyword);
    material.SetFloat("_FakeDistance", distance);
}

}  // namespace Tovu::Sky
