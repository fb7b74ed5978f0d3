/*
 * Shows a line that is too wide for its control as two copies with a gap between them, and moves
 * it by a shift that the material applies. SetText decides whether to scroll, OnUpdate advances
 * the shift, and OnLayout decides anew when width or scale have changed, then hands the shift to
 * the material.
 */
#include "common/interface/display/ScrollingText.h"

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/TextMesh.h"

namespace Tovu::Interface {

void ScrollingText::SetText(const std::string& value) {
    // While the line scrolls, the alignment is the Left that was set below, not the one to return
    // to.
    if (!IsScrolling()) realAlignment_ = horizontalAlignment;
    realText_ = value;
    textWidth_ = WidthInPixels(value);
    shift_ = 0;
    if (NeedScrolling()) {
        const std::string twice = value + std::string(static_cast<std::size_t>(spaces), ' ') + value;
        horizontalAlignment = HorizontalAlignment::Left;
        SpriteText::SetText(twice);
        // The way from one copy to the next. With a line of 300 pixels and a gap of 40 it is 640 -
        // 300 = 340; at that shift the second copy stands where the first began, so the jump back
        // to 0 does not show.
        scrollableWidth_ = WidthInPixels(twice) - textWidth_;
        waitTimeLeft_ = waitTime;
    } else {
        horizontalAlignment = realAlignment_;
        SpriteText::SetText(value);
        scrollableWidth_ = 0;
        waitTimeLeft_ = 0;
    }
}

void ScrollingText::OnUpdate() {
    if (!NeedScrolling()) return;
    const float time = Engine::Global<Engine::Clock>().FrameTime();
    // The wait may end within this frame; the line then moves by the whole frame time.
    const bool isWaiting = waitTimeLeft_ > 0;
    waitTimeLeft_ -= time;
    if (isWaiting && waitTimeLeft_ >= 0) return;
    shift_ += time * scrollSpeed;
    if (shift_ <= MaxShift()) return;
    shift_ = 0;
    waitTimeLeft_ = waitTime;
}

void ScrollingText::OnLayout() {
    if (size_.x != decidedWidth_ || PixelScale() != decidedScale_ || NeedScrolling() != IsScrolling()) {
        decidedWidth_ = size_.x;
        decidedScale_ = PixelScale();
        // Starts the round again, with shift 0 and a full wait. It comes before the base class's
        // layout, which then arranges the new text.
        SetText(std::string(realText_));
    }
    SpriteText::OnLayout();
    UpdateMaterial();
}

void ScrollingText::UpdateMaterial() {
    Engine::MeshRenderer& renderer = TextMesh().Renderer();
    if (!hasMaterial_) renderer.SetMaterial(std::make_shared<Engine::Material>("ScrollingText"));
    hasMaterial_ = true;
    Engine::Material& material = *renderer.OwnMaterial();
    material.SetFloat("_NeedFade", NeedScrolling() ? 1.0f : 0.0f);
    material.SetFloat("_LeftFadeBorder", leftFadeBorder);
    material.SetFloat("_RightFadeBorder", rightFadeBorder);
    material.SetFloat("_Width", size_.x - leftFadeBorder - rightFadeBorder);
    material.SetFloat("_Shift", shift_);
}

}  // namespace Tovu::Interface
