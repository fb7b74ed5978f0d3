#pragma once

#include "common/foundation/startup/RunApplication.h"
#include "common/interface/control/Control.h"
#include "engine/render/Camera.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Quenvar::LoadingScreen {

// What shows while the main screen is made: a picture that fades in, and away again over the finished screen.
//
// With a layer and a camera of its own it lies over everything else, and takes the touches until that can be seen.
class LoadingInterface : public Interface::Control, public Tovu::Initializer::Scenes::ILoadingControl {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kInterface;

    // What its scene sets.
    Engine::Ref<Engine::Camera> loadingCamera;
    Engine::Ref<Interface::Control> content;  // all of it
    Engine::Ref<Interface::Control> splash;   // the picture
    float showAnimationTime = 0.25f;          // seconds
    float hideAnimationTime = 0.25f;

    void Show(Tovu::Initializer::Scenes::Completion completion) override;
    void Hide(Tovu::Initializer::Scenes::Completion completion) override;
    void UpdateProgress(float /*progress*/) override {}

    void OnCreate() override;
    void OnUpdate() override;

private:
    MathLib::AnimatedFloat showAnimation_;
    MathLib::AnimatedFloat hideAnimation_;
};

// The scene "loading", which the application begins with. It opens the scene "main" and goes.
void BuildLoadingScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar::LoadingScreen
