/*
 * Connects the flares of a loaded template to the star and shows them by its size on the screen.
 * StarWillRender sets the shader's fade and notes whether anything is to be seen; the next
 * OnUpdate switches the loaded object on or off accordingly.
 */
#include "sky/render/suns/ProminencesSurface.h"

#include <algorithm>

namespace Tovu::Sky {

float ProminencesSurface::Visibility(float verticalScreenSize) {
    // Up to 0.1 there is nothing, from 0.45 on everything, and 0.275 gives 0.5.
    return std::clamp((verticalScreenSize - 0.1f) / (0.45f - 0.1f), 0.0f, 1.0f);
}

void ProminencesSurface::ConfigureLoader() {
    Loader().LoadingComplete = [this](int) { LoadingComplete(); };
}

void ProminencesSurface::LoadingComplete() {
    Engine::SceneObject& loaded = *Loader().LodSceneObject();
    loaded.SetLayerOfSubtree(Object().Layer());
    flares_ = loaded.Get<ProManager>();
    flares_->SetItemsScale(0.1f);
    // This object draws nothing itself; it has the material for all that a surface does with it.
    Renderer().SetMaterial(flares_->material);
    Body().UpdateTransformation();
    // Needs both flares_ and the renderer's material, so it comes after they are set.
    UpdateMaterial();
    flares_->OnUpdate();  // they are drawn before its first frame
}

void ProminencesSurface::UnloadResources() {
    // The material belongs to the loaded flares, so the renderer lets go of it before the loader
    // unloads them.
    Renderer().SetMaterial(nullptr);
    Loader().UnloadResources();
}

void ProminencesSurface::OnUpdate() {
    StarLayer::OnUpdate();
    if (IsReady()) flares_->Object().SetActive(areVisible_);
}

void ProminencesSurface::UpdateMaterial() {
    StarLayer::UpdateMaterial();
    flares_->color = Faded(mainColor);
}

void ProminencesSurface::StarWillRender(const BaseBody::WillRenderInfo& info) {
    const float visibility = Visibility(info.verticalScreenSize);
    areVisible_ = visibility > 0;
    Material()->SetFloat("_DistanceFade", visibility);
}

}  // namespace Tovu::Sky
