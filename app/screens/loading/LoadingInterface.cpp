/*
 * Fades a splash picture in while the scene "main" is made, and later fades the whole content out
 * over the result. BuildLoadingScene gives the root two children: the control with a camera of its
 * own, and a loader that gets the control's object and the scene to load. Show and Hide only keep
 * the completion and start an animation; OnUpdate moves both animations on, frame by frame, and
 * sets the alphas.
 */
#include "app/screens/loading/LoadingInterface.h"

#include <utility>

#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"

namespace Tovu::Quenvar::LoadingScreen {

using Engine::Global;
using Engine::SceneObject;
using Interface::Anchor;
using Interface::Control;
using Tovu::Initializer::Scenes::Completion;

void LoadingInterface::OnCreate() {
    Interface::UIUtils::ChangeStyleRecursively(Object());
    // The splash must be set by the builder before this runs. At 0 the picture stays unseen until
    // Show starts.
    splash->alpha = 0;
}

void LoadingInterface::Show(Completion completion) {
    showAnimation_.OnFinish.Assign(std::move(completion));
    // The end value comes first, then the start: here the splash goes from 0 to 1, while Hide
    // takes the content from 1 to 0.
    showAnimation_.StartAnimation(1, 0, MathLib::Curve::InCubic, showAnimationTime);
}

void LoadingInterface::Hide(Completion completion) {
    // Takes the place of the limit of 1, which OnUpdate sets in each frame until the fade out
    // begins.
    Global<Engine::Graphics>().AllowNewLooks({});
    hideAnimation_.OnFinish.Assign(std::move(completion));
    hideAnimation_.StartAnimation(0, 1, MathLib::Curve::OutCubic, hideAnimationTime);
}

void LoadingInterface::OnUpdate() {
    loadingCamera->SetOrthographic(static_cast<float>(Global<Engine::Screen>().Height()) / 2);
    const float time = Global<Engine::Clock>().FrameTime();
    const Engine::Ref<LoadingInterface> self = this;  // at its end it is destroyed
    if (hideAnimation_.Processing()) {
        // The last step may run the completion, and this object may be gone afterwards. So the
        // value stays in a local variable, and self is checked before a member is touched.
        const float alpha = hideAnimation_.Update(time);
        if (!self) return;
        content->alpha = alpha;
    }
    // What is made behind the picture is compiled little by little.
    if (!hideAnimation_.Processing()) Global<Engine::Graphics>().AllowNewLooks(1);
    if (showAnimation_.Processing()) splash->alpha = showAnimation_.Update(time);
    Global<Engine::Scene>().RunStartHooks();
    Layout(nullptr);
}

// --- The scene

namespace {

constexpr float kShortestTime = 0.5f;  // seconds from the picture to the main screen
constexpr float kMoon = 96;

void BuildSplash(SceneObject& object) {
    object.Add<Control>().designSize = {240, 176};
    auto& moon = *object.Instantiate(Interface::MakeMoonPhase(kMoon), "Moon").Get<Interface::MoonPhaseControl>();
    moon.anchor[1] = Anchor::MaxSide;
    moon.UpdateState(0.8f, 0.3f);  // a little of it is dark, so that it looks round
    auto& name = object.AddChild("Name").Add<Control>();
    name.anchor = {Anchor::BothSides, Anchor::MinSide};
    name.designSize.y = 48;
    name.Object().Instantiate(Interface::MakeLabel({.text = "Quenvar", .sizeTag = "SizeHeadline"}), "Text");
}

}  // namespace

void BuildLoadingScene(SceneObject& root) {
    root.SetLocalPosition({0, 0, -1});  // before the main screen, also for touches
    SceneObject& screen = root.AddChild("Interface");
    screen.SetLayer(Engine::LayerByName(Interface::BaseInterface::OverlayLayer));
    auto& camera = screen.Add<Engine::Camera>();
    camera.SetDepth(100);
    camera.SetRange(-1000, 1000);
    // Only the depth is cleared, so what the main screen drew stays and shows through as the
    // content's alpha falls.
    camera.SetClear(Engine::ClearMode::DepthOnly);
    camera.SetLayers(Engine::LayerMask(screen.Layer()));

    auto& loading = screen.Add<LoadingInterface>();
    loading.anchor = {Anchor::BothSides, Anchor::BothSides};
    loading.loadingCamera = &camera;
    auto& content = screen.AddChild("Content").Add<Control>();
    content.anchor = {Anchor::BothSides, Anchor::BothSides};
    content.SetMouseControl(true);
    content.Object().Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "ScreenBackground"}), "Ground");
    loading.content = &content;
    loading.splash = content.Object().Instantiate(BuildSplash, "Splash").Get<Control>();

    SceneObject& loader = root.AddChild("Loader");
    auto& run = loader.Add<Tovu::Initializer::Scenes::RunApplication>();
    run.scenesToLoad = {"main"};
    run.minLoadingTime = kShortestTime;
    run.loadingControl = &screen;
}

}  // namespace Tovu::Quenvar::LoadingScreen
