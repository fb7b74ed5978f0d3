/*
 * Turns one progress value into staged movements of a page's background, content and title bar.
 * When the panel is about to open, the bar moves into the shared container, found by its tag, and
 * when the panel has closed it returns to the panel. Without a container the bar is left alone,
 * while background and content still animate.
 */
#include "common/interface/panels/PanelAnimator.h"

#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "mathlib/MathEx.h"

namespace Tovu::Interface {

using MathLib::ProgressCurveValue;

void PanelAnimator::OnCreate() {
    if (const Engine::SceneObject* object = Engine::Global<Engine::Scene>().FindByTag(NavigationContainer::Tag)) {
        container_ = object->Get<NavigationContainer>();
    }
    auto* panel = Object().Parent()->Get<Panel>();
    if (!panel) return;
    willOpen_ = panel->OnWillOpen.Subscribe([this](Panel&) { HoldNavigation(); });
    didClose_ = panel->OnDidClose.Subscribe([this](Panel&) { ReturnNavigation(); });
}

// A page that goes while it is open takes its bar along.
void PanelAnimator::OnDestroy() {
    // A bar that is not in the container needs no removal here.
    if (!navigation || !container_ || navigation->Parent() != container_.Get()) return;
    container_->Remove(*navigation);
    navigation->Object().Destroy();
}

void PanelAnimator::HoldNavigation() {
    if (navigation && container_) container_->Add(*navigation, 0);
}

void PanelAnimator::ReturnNavigation() {
    if (!navigation || !container_) return;
    container_->Remove(*navigation);
    navigation->Object().SetParent(*Object().Parent());
}

void PanelAnimator::UpdateAppearance(float value, bool isOpening) {
    // While it closes, the progress falls.
    const Stages& stages = isOpening ? show : hide;
    // When showing, the stages total 28 frames. A value of 0.5 is frame 14: the background has
    // done 14 of its 16, and the content, delayed by 16, has not begun.
    const float time = (isOpening ? value : 1 - value) * stages.Total();
    const auto elapsed = [&](const Stage& stage) {
        return MathLib::MathEx::RemapToRange(time, stage.delay, stage.delay + stage.frames, 0, 1);
    };
    const auto shown = [&](const Stage& stage) {
        // Hiding runs the same curve backwards, from 1 down to 0.
        return ProgressCurveValue(isOpening ? elapsed(stage) : 1 - elapsed(stage), stage.curve);
    };
    if (background) ShowBackground(shown(stages.background));
    if (content) {
        const float opacity = shown(stages.content);
        // What goes before it has come shows no more on its way.
        content->alpha = isOpening ? opacity : std::min(content->alpha, opacity);
        OnContentStateChange(content->alpha);
    }
    if (!navigation || !container_) return;
    // A bar that is still on the panel, or back on it after closing, stays there; the container
    // does not list it then, so the update below passes it over.
    if (navigation->Object().Parent() != Object().Parent()) HoldNavigation();
    const float progress = shown(stages.navigation);
    container_->UpdateAppearance(*navigation, progress);
    if (navigationAnimator) navigationAnimator->UpdateAppearance(progress, elapsed(stages.content), isOpening);
}

// It rises from below the page.
void PanelAnimator::ShowBackground(float part) const {
    const Control* page = background->Parent();
    // Both borders shift alike, so the height stays: on a page 800 high, a part of 0.25 gives -600
    // and 600.
    const float below = (1 - part) * page->Size(true).y;
    background->borderMin.y = -below;
    background->borderMax.y = below;
    background->alpha = part;
}

}  // namespace Tovu::Interface
