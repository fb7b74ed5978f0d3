/*
 * Writes the viewport of the camera that is about to draw into the renderer's own material. This
 * happens before each draw, because cameras with different viewports may show the same object one
 * after another.
 */
#include "common/interface/display/BlurredInterfaceDynamicObject.h"

#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Interface {

void BlurredInterfaceDynamicObject::OnEnable() {
    auto& renderer = Object().GetOrAdd<Engine::MeshRenderer>();
    beforeDraw_ = renderer.BeforeDraw.Subscribe([&renderer](Engine::Camera& camera) {
        const auto material = renderer.OwnMaterial();
        if (!material) return;
        const Engine::Rect viewport = camera.Viewport();
        material->SetVector("_ViewPort", {viewport.x, viewport.y, viewport.width, viewport.height});
    });
}

}  // namespace Tovu::Interface
