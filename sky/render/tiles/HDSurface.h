#pragma once

#include "sky/render/surfaces/CloudsSurface.h"
#include "sky/render/tiles/TiledWorld.h"

namespace Tovu::Sky {

// Takes the place of a body's main surface when that fills half of the screen: the same ground and clouds, in tiles
// that get finer as one comes near. Without tiles the main surface stays.
class HDSurface : public BaseSurface {
public:
    void Init(BaseBody& body, const std::string& tag) override;
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;

    void OnStart() override;
    void OnUpdate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    HiRes::TiledBall& Clouds() const;
    void SetLight();
    void FollowOwner();
    void PrepareShaders() const;
    void SetShown(bool shown);

    Engine::Ref<BaseSurface> owner_;
    Engine::Ref<CloudsSurface> ownerCloudsSurface_;  // the same, if it is one
    HiRes::TiledWorld* hdSurfaceImpl_ = nullptr;
    int cloudsLayer_ = 0;
    Engine::MeshRenderer* edge_ = nullptr;
    Engine::Subscription beforeDraw_;
    Engine::Subscription ownerIsDrawn_;
};

}  // namespace Tovu::Sky
