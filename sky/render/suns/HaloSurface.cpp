#include "sky/render/suns/HaloSurface.h"

#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

void HaloSurface::Init(BaseBody& body, const std::string& tag) {
    StarLayer::Init(body, tag);
    Renderer().GetMesh().SetRectangle({2 * radius, 2 * radius});
    Renderer().SetMaterial(std::make_shared<Engine::Material>("Space/Halo"));
}

void HaloSurface::UpdateMaterial() {
    StarLayer::UpdateMaterial();
    Material()->SetColor("_Color", Faded(color * Engine::Color{opacity, opacity, opacity, opacity}));
}

void HaloSurface::StarWillRender(const BaseBody::WillRenderInfo& info) {
    StarLayer::StarWillRender(info);
    const Vector3D toCamera(info.worldCameraPosition - Object().Position());
    if (toCamera == Vector3D::zero) return;
    Object().SetRotation(Engine::Quaternion(MathLib::QuaternionD::LookRotation(toCamera.Normalized())));
}

}  // namespace Tovu::Sky
