/*
 * Shows one slide at a time and changes it through two fades in a row, driven by a single
 * animation. OnUpdate carries the animation's value to the current slide, and the handler given to
 * Fade decides what follows. The index moves on only between the two fades.
 */
#include "app/screens/intro/FadeSlideView.h"

#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar::UI {
namespace {

constexpr float kFadeTime = 0.25f;

}  // namespace

void FadeSlideView::OnCreate() {
    RemoveNotificationSlide();
    Init();
}

// With one slide left, index 0 is also the last. The index itself isn't touched, so Init must
// follow if the second slide was current.
void FadeSlideView::RemoveNotificationSlide() {
    if (!NotificationsSlideExists()) return;
    slides[1]->SetActive(false);
    slides.resize(1);
}

void FadeSlideView::Init() {
    // Cleared before the stop, so that the end of an interrupted fade can't change the slide
    // afterwards.
    fadeAnimation_.OnFinish.Clear();
    fadeAnimation_.StopAnimation();
    for (const auto& slide : slides) {
        slide->alpha = 1;
        slide->SetActive(false);
    }
    currentSlide = 0;
    Current().SetActive(true);
}

void FadeSlideView::Fade(float target, std::function<void()> finish) {
    fadeAnimation_.OnFinish.Assign(std::move(finish));
    fadeAnimation_.StartAnimation(target, Current().alpha, MathLib::Curve::NonLinear, kFadeTime);
}

void FadeSlideView::Next() {
    if (IsLastSlide()) return;
    Current().alpha = 1;
    Fade(0, [this] {
        // The old slide gets its full alpha back while hidden; the new one starts at 0 before it
        // is activated, so it doesn't flash.
        Current().SetActive(false);
        Current().alpha = 1;
        ++currentSlide;
        Current().alpha = 0;
        Current().SetActive(true);
        Fade(1, [this] {
            if (OnSlideOpen) OnSlideOpen();
        });
    });
}

void FadeSlideView::HideSlide(std::function<void()> complete) {
    Fade(0, [this, complete = std::move(complete)] {
        Current().SetActive(false);
        Current().alpha = 1;
        if (complete) complete();
    });
}

void FadeSlideView::OnUpdate() {
    if (!IsAnimating()) return;
    const float alpha = fadeAnimation_.Update(Engine::Global<Engine::Clock>().FrameTime());
    if (IsAnimating()) Current().alpha = alpha;
}

}  // namespace Tovu::Quenvar::UI
