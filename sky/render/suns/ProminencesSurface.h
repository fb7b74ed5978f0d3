#pragma once

#include "engine/base/Ref.h"
#include "sky/render/resources/TemplateResourceLoaderObject.h"
#include "sky/render/suns/Prominences.h"
#include "sky/render/suns/StarLayer.h"

namespace Tovu::Sky {

// The flares at the edge of a star, from a template that a loader on the same object brings. They show once the star is
// large on the screen.
class ProminencesSurface : public StarLayer {
public:
    int renderQueueOffset = 0;

    void LoadResources() override { Loader().LoadResources(); }
    void UnloadResources() override;
    bool IsReady() const override { return flares_ && Loader().IsReady(); }
    void UpdateMaterial() override;
    void OnUpdate() override;

    // From 0 for a star that is small on the screen to 1.
    static float Visibility(float verticalScreenSize);

protected:
    void ConfigureLoader() override;
    void StarWillRender(const BaseBody::WillRenderInfo& info) override;
    int Queue() const override { return 2000 + renderQueueOffset; }

private:
    TemplateResourceLoaderObject& Loader() const { return *Object().Get<TemplateResourceLoaderObject>(); }
    void LoadingComplete();

    Engine::Ref<ProManager> flares_;
    bool areVisible_ = false;
};

}  // namespace Tovu::Sky
