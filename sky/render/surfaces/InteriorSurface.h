#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "mathlib/AnimatedEntity.h"
#include "sky/render/bodies/BaseSurface.h"
#include "sky/render/resources/LodResourceLoader.h"

namespace Tovu::Sky {

// A body cut open: one half of the globe stays, the other one slides around it until its inside shows. Outside, both
// look as the body does. While it is open, the light comes from where the viewer stands.
//
// The halves, "Interiors/Earth0" and "Interiors/Earth1", have the ground as their first part, the cut as the second one
// and perhaps the core as a third one.
class InteriorSurface : public BaseSurface {
public:
    // Set in the template.
    float angle = 100;                   // degrees
    float animationTime = 2;             // seconds
    Engine::MeshRenderer* o1 = nullptr;  // the half that stays
    Engine::MeshRenderer* o2 = nullptr;
    Engine::Ref<BaseSurface> owner;  // whose look the halves take; empty for the globe of the body

    ~InteriorSurface() override;

    void Init(BaseBody& body, const std::string& tag) override;
    void Show() override;
    void Hide() override;
    void LoadResources() override;
    void UnloadResources() override;
    bool IsReady() const override { return countLoaded_ == kCount; }
    void OnUpdate() override;
    void UpdateMaterial() override;
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;

    // From 0 to 1.
    float Opened() const { return Turned() / angle; }

    // For what stands at a place inside: to and from the scene, and to pixels from the middle of the screen.
    Vector3D TransformPoint(const Vector3D& local) const;
    Vector3D InverseTransformPoint(const Vector3D& point) const;
    Engine::Vector2 LocalPointToScreenCentered(const Vector3D& local) const;

private:
    static constexpr int kCount = 3;

    template <class T>
    void Load(const LodWork<LodResource<T>>& work, std::function<void(const std::shared_ptr<T>&)> take);
    void SetInside(const std::shared_ptr<Engine::Texture>& texture);
    void Turn(const Engine::Quaternion& turn, const Engine::Vector3& lightFrom, const Engine::Vector3& lightTo);
    float Turned() const;  // degrees
    Engine::Vector3 TowardsSun() const;
    Engine::Vector3 TowardsViewer() const;
    Vector3D ScenePosition() const;
    Vector3D WorldScale() const;

    bool shown_ = false;
    int countLoaded_ = -1;  // of what was asked for; -1 before that
    std::vector<std::shared_ptr<ICancelable>> works_;
    std::vector<std::shared_ptr<LodResourceBase>> loaded_;
    MathLib::AnimatedQuaternion rotAnim_;
    MathLib::AnimatedVector3 posAnim_;
};

}  // namespace Tovu::Sky
