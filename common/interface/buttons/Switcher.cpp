/*
 * Turns taps and flicks into an on/off state and slides the knob towards it. Both go through
 * UserSetOn, which lets SetOn store the state and start the animation, then raises OnStateChanged
 * if the state differs. OnUpdate advances place_, and OnLayout places the knobs and fades the lit
 * part from it.
 */
#include "common/interface/buttons/Switcher.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"

namespace Tovu::Interface {
namespace {

constexpr float kSlideTime = 0.25f;
constexpr float kFlickSpeed = 10;  // pixels per second

}  // namespace

void Switcher::OnCreate() {
    Button::OnCreate();
    offButton_ = GetChild<Button>(*this, "off");
    onButton_ = GetChild<Button>(*this, "on");
    track_ = NormalControl();
    lit_ = GetChild<Control>(*this, "lit");
    OnButtonClick.Assign([this](Button&) { UserSetOn(!on_, true); });
    SetMouseControl(true);
    SetOn(on_, false);
}

void Switcher::SetOn(bool on, bool animated) {
    on_ = on;
    if (offButton_) offButton_->SetActive(!on);
    if (onButton_) onButton_->SetActive(on);
    // The slide starts from the previous target, so setting the same state again leaves the knob
    // where it is.
    place_.StartAnimation(on ? 1.0f : 0.0f, place_.Target(), MathLib::Curve::NonLinear, animated ? kSlideTime : 0);
}

void Switcher::UserSetOn(bool on, bool animated) {
    const bool previous = on_;
    SetOn(on, animated);
    if (on_ != previous) OnStateChanged(*this, on_);
}

void Switcher::PressKnobs(bool pressed) {
    if (offButton_) offButton_->SetPressed(pressed);
    if (onButton_) onButton_->SetPressed(pressed);
}

void Switcher::OnBegin(Vector2 pos) {
    Button::OnBegin(pos);
    PressKnobs(true);
    OnSwitcherDown(*this, on_);
}

void Switcher::OnEnd() {
    Button::OnEnd();
    PressKnobs(false);
    OnSwitcherClick(*this, on_);
}

void Switcher::OnSlide(Vector2, Vector2 deltaPos, float deltaTime) {
    // One flick reports many movements; those that come during the slide are ignored, as is a zero
    // time, by which the speed could not be divided.
    if (deltaTime == 0 || place_.Processing()) return;
    const float speed = deltaPos.x / deltaTime;
    if (std::abs(speed) > kFlickSpeed) UserSetOn(speed > 0, true);
}

void Switcher::OnUpdate() {
    if (place_.Processing()) place_.Update(Engine::Global<Engine::Clock>().FrameTime());
}

void Switcher::OnLayout() {
    if (lit_) lit_->alpha = place_.Current();
    if (!track_) return;
    const float width = track_->ExpectedSize(this, true).x;
    const float left = (Size().x / PixelScale() - width) / 2;
    for (Button* knob : {offButton_.Get(), onButton_.Get()}) {
        if (!knob) continue;
        // With a track 60 wide, a knob 20 wide and left 20, the knob goes from 20 to 60 and is at
        // 40 halfway.
        knob->borderMin.x = left + WholePixel(place_.Current() * (width - knob->ExpectedSize(this, true).x));
    }
}

}  // namespace Tovu::Interface
