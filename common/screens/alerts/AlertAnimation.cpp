/*
 * Turns one progress number from 0 to 1 into the look of an alert: the size of its box and the
 * alpha of what lies behind it and on it. Init must come first, as it stores the size to reach;
 * until then UpdateAnimationState does nothing. Each update depends on the given progress alone,
 * so the same code serves both directions.
 */
#include "common/screens/alerts/AlertAnimation.h"

#include <algorithm>

#include "common/interface/display/Sprite9.h"

namespace Tovu::Interface::Alerts {
namespace {

using AnimationState = AlertAnimation::AnimationState;

// Where in the opening each state begins.
constexpr float kBegins[] = {0, 0.001f, 0.1f, 0.3f, 0.6f, 1};
// How fast what lies behind the box shows until the box unfolds.
constexpr float kBackgroundSlope = 1.5f;

constexpr float Begin(AnimationState state) {
    return kBegins[static_cast<std::size_t>(state)];
}

// How far the progress is on its way from the beginning of one state to that of the next.
float Part(AnimationState state, float progress) {
    // The beginning of the next state is read too, so Complete, the last one, must not be passed
    // here.
    const float from = Begin(state);
    const float to = kBegins[static_cast<std::size_t>(state) + 1];
    return std::clamp((progress - from) / (to - from), 0.0f, 1.0f);
}

}  // namespace

AnimationState AlertAnimation::StateAt(float progress) {
    if (progress < 0) return AnimationState::Complete;
    // Finds the last beginning that is not above the progress: for 0.2 the first greater one is
    // 0.3 at index 3, so the state is 2, BoxWidth.
    const auto next = std::ranges::upper_bound(kBegins, progress);
    return static_cast<AnimationState>(next - std::begin(kBegins) - 1);
}

void AlertAnimation::Init(Vector2 alertBoxSize) {
    if (const auto* picture = dynamic_cast<const Sprite9*>(boxBackground.Get())) {
        startSize_ = {std::max(10.0f, picture->borderLeft + picture->borderRight),
                      std::max(10.0f, picture->borderTop + picture->borderBottom)};
    }
    finishSize_ = alertBoxSize;
    isInitComplete_ = true;
}

void AlertAnimation::UpdateAnimationState(float newState) {
    if (!isInitComplete_) return;
    const AnimationState state = StateAt(newState);
    Vector2 size = finishSize_;
    if (state >= AnimationState::BlurFade && state <= AnimationState::BoxHeight) {
        const Vector2 way = finishSize_ - startSize_;
        // At 0.45 the width's part is clamped to 1 and the height's is 0.15 / 0.3: full width, and
        // half of the way in height.
        size = startSize_ + Vector2{way.x * Part(AnimationState::BoxWidth, newState),
                                    way.y * Part(AnimationState::BoxHeight, newState)};
    }
    box->designSize = size;

    float behind = 1;
    if (state == AnimationState::Hide) behind = 0;
    if (state == AnimationState::BlurFade) behind = kBackgroundSlope * newState;
    box->alpha = behind;
    for (const auto& control : background) control->alpha = behind;

    // A negative progress counts as Complete, while Part would clamp it to 0 and hide the content.
    const float content = state == AnimationState::Complete ? 1 : Part(AnimationState::ContentFade, newState);
    for (const auto& control : boxAlertContent) control->alpha = content;
}

}  // namespace Tovu::Interface::Alerts
