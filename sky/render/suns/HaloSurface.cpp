/*
 * Draws the halo as a textured square that is turned to each camera just before the star is drawn,
 * and whose colour follows opacity and fade every frame.
 */
#include "sky/render/suns/HaloSurface.h"

namespace Tovu::Sky {

void HaloSurface::Init(BaseBody& body, const std::string& tag) {
    StarLayer::Init(body, tag);
    Renderer().GetMesh().SetRectangle({2 * radius, 2 * radius});
    Renderer().SetMaterial(std::make_shared<Engine::Material>("Space/Halo"));
}

void HaloSurface::UpdateMaterial() {
    StarLayer::UpdateMaterial();
    // All four channels are scaled, not alpha alone, so the light itself dims too.
    Material()->SetColor("_Color", Faded(color * Engine::Color{opacity, opacity, opacity, opacity}));
}

void HaloSurface::StarWillRender(const BaseBody::WillRenderInfo& info) {
    StarLayer::StarWillRender(info);
    FaceCamera(info);
}

}  // namespace Tovu::Sky
