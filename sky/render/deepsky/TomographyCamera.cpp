#include "sky/render/deepsky/TomographyCamera.h"

#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

void TomographyCamera::OnCreate() {
    auto& camera = *Object().Get<Engine::Camera>();
    camera.SetLayers(0);
    after_ = camera.AfterRender.Subscribe([this](Engine::Camera&) { Draw(); });
}

// From so far away that nothing looks smaller behind than before: the volume fills the picture as it is.
void TomographyCamera::Draw() {
    if (!material || !mesh) return;
    isReady = true;
    auto& graphics = Engine::Global<Engine::Graphics>();
    graphics.SetTarget(renderTexture);
    graphics.Clear({0, 0, 0, 0});
    graphics.DrawMesh(mesh, {}, *material);
}

}  // namespace Tovu::Sky
