#pragma once

#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/render/MeshRenderer.h"
#include "mathlib/AnimatedEntity.h"
#include "mathlib/QuaternionD.h"
#include "sky/model/fixed/DeepSpaceObject.h"
#include "sky/model/frames/ITimeData.h"
#include "sky/render/bodies/SkySceneObject.h"

namespace Tovu::Sky {

// A galaxy, a nebula or a cluster in the scene, on a sphere of radius 1 around the viewer: a point of always the same
// size while it is small, and a body that fades in as it grows. Each kind has a body of its own (see DeepSkyTemplates).
class DeepSpaceSceneObject : public SkySceneObject {
public:
    // To be set before the first frame. The tag names its resources, "M31".
    std::shared_ptr<const DeepSpaceObject> dso;
    const ITimeData* time = nullptr;
    std::string mainTag;
    // While it grows by so many times its least size, the point and then the body fade in.
    float fadePointColorRate = 4;
    float fadeColorRate = 4;
    bool isGlow = false;  // whose point is as large as the object
    // Part of the template.
    Engine::MeshRenderer* point = nullptr;

    const SkyObject* GetSkyObject() const override { return dso.get(); }
    // Fades the body. True when nothing is left to do.
    bool ShowVisible(bool visible);
    // Turns its model, in the axes of the sky.
    virtual void Rotate(const MathLib::QuaternionD& rotation) { rotation_ = rotation; }

    void OnStart() override;
    void OnUpdate() override;

protected:
    virtual void LoadResources() {}
    void ResourcesLoaded();
    // How strong the point and the body are, as large as it is now.
    struct Alphas {
        float point = 1;
        float body = 0;
    };
    Alphas Fade() const;
    // From 0 to 1, while it grows by so many times its least size after the point is whole.
    float Growth(float rate) const;
    virtual void UpdateColor(const Engine::Color& color, Alphas alphas);
    Engine::Matrix4x4 MatrixOf(const Engine::SceneObject& part) const;

    const Engine::Color& Color() const { return color_; }
    // Otherwise nothing of it is drawn.
    bool IsInView() const { return isInView_; }
    const MathLib::QuaternionD& Rotation() const { return rotation_; }
    // Of its own; null without a body.
    const std::shared_ptr<Engine::Material>& BodyMaterial() const { return bodyMaterial_; }

private:
    void SetTransform();
    void SetPointTransform();

    Engine::MeshRenderer* body_ = nullptr;
    std::shared_ptr<Engine::Material> bodyMaterial_;
    Engine::Color color_;
    MathLib::AnimatedFloat opacityAnimation_;
    float bodyOpacity_ = 0;
    bool isInView_ = false;
    float sizeBeyondPoint_ = 0;  // in least sizes, from that at which the point is whole
    MathLib::QuaternionD rotation_;
    Engine::Subscription styleChanged_;
};

}  // namespace Tovu::Sky
