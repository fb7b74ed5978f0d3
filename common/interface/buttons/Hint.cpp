/*
 * Runs a hint through fading in, waiting and fading out. Show starts the first animation, whose
 * end sets hideTime_; OnUpdate watches that time, starts the second and switches the hint off when
 * it is over.
 */
#include "common/interface/buttons/Hint.h"

#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;

constexpr Vector2 kTextInset{8, 4};

}  // namespace

void HintAnimator::UpdateAppearance(float value) {
    for (const auto& control : content) {
        if (control) control->alpha = value;
    }
}

void Hint::OnCreate() {
    animation->SetAnimationState(0);
    Object().SetActive(false);
}

void Hint::Show(const std::string& value, float timeLive, const std::string& colorTag) {
    SetContent(value, colorTag);
    // hideTime_ stays untouched here, so new texts do not make the hint last longer.
    if (Object().IsActive() && !animation->OutProcess()) return;
    animation->StopAnimation(false);
    SetActive(true);
    animation->StartInAnimation([this, timeLive] { hideTime_ = Global<Engine::Clock>().RunningTime() + timeLive; });
}

void Hint::SetContent(const std::string& value, const std::string& colorTag) {
    text->SetText(value);
    // A text of 100 by 20 gives a box of 116 by 28.
    designSize = text->designSize + kTextInset * 2;
    text->colorTag = colorTag.empty() ? defaultColorTag : colorTag;
    UIUtils::ColorizeRecursively(Object(), [](const std::string& tag) { return Global<Styles>().ColorByKey(tag); });
}

void Hint::OnUpdate() {
    if (hideTime_ == 0 || Global<Engine::Clock>().RunningTime() < hideTime_) return;
    // Cleared so that the next update does not start the fading again.
    hideTime_ = 0;
    animation->StartOutAnimation([this] { SetActive(false); });
}

}  // namespace Tovu::Interface
