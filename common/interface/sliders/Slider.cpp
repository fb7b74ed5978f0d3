/*
 * Turns a finger's place along one axis into Progress and shows it with a thumb and a filled
 * track. The touch methods write Progress and send events, while OnLayout reads it to place the
 * thumb. Both sides rely on Travel and the borders stored by OnCreate, so the thumb's centre stays
 * under the finger.
 */
#include "common/interface/sliders/Slider.h"

#include <algorithm>

#include "common/interface/sliders/SliderAxis.h"

namespace Tovu::Interface {

void Slider::OnCreate() {
    normal_ = GetChild<Control>(*this, "normal");
    pressed_ = GetChild<Control>(*this, "pressed");
    track_ = GetChild<Control>(*this, "track");
    for (Control* thumb : {normal_.Get(), pressed_.Get()}) {
        if (thumb) SliderAxis{horizontal}.Anchor(*thumb);
    }
    ShowPressed(false);
    if (track_) {
        // Taken once, before OnLayout starts to resize the track; from then on these borders
        // define the travel.
        TrackBorderMin = track_->borderMin;
        TrackBorderMax = track_->borderMax;
    }
    SetMouseControl(true);
}

void Slider::ShowPressed(bool pressed) {
    if (normal_) normal_->SetActive(!pressed || !pressed_);
    if (pressed_) pressed_->SetActive(pressed);
}

float Slider::Travel() const {
    const SliderAxis along{horizontal};
    // A size of 300 pixels at scale 2 with borders of 10 points leaves 300 - 2 * 20 = 260.
    return along(Size()) - PixelScale() * (along(TrackBorderMin) + along(TrackBorderMax));
}

void Slider::SetProgressByPos(Vector2 pos) {
    const SliderAxis along{horizontal};
    const float travel = Travel();
    // Without room to travel the value stays as it is, and nothing is divided by zero.
    if (travel <= 0) return;
    const float start = along(Position()) - along(Size()) / 2 + PixelScale() * along(TrackBorderMin);
    Progress = std::clamp((along(FromMiddle(pos)) - start) / travel, 0.0f, 1.0f);
}

void Slider::OnBegin(Vector2 pos) {
    ShowPressed(true);
    // Must come before SetProgressByPos, or OnEnd could not bring back the old value.
    begun_ = Progress;
    finger_ = SliderAxis::Finger();
    SetProgressByPos(pos);
    OnChanged(*this, Progress, false);
}

void Slider::OnMove(Vector2 pos, Vector2) {
    if (SliderAxis::Finger() != finger_) return;
    SetProgressByPos(pos);
    OnChanged(*this, Progress, true);
}

void Slider::OnEnd() {
    ShowPressed(false);
    if (SliderAxis::IsTakenAway()) Progress = begun_;
    OnChanged(*this, Progress, false);
    OnSlideEnd(*this);
}

void Slider::OnLayout() {
    const SliderAxis along{horizontal};
    // Never negative, so in a slider that is too small the thumb rests at the start.
    const float travel = std::max(Travel(), 0.0f) / PixelScale();
    const float way = std::clamp(static_cast<float>(Progress), 0.0f, 1.0f) * travel;
    along.Place(normal_.Get(), way + along(TrackBorderMin));
    along.Place(pressed_.Get(), way + along(TrackBorderMin));
    if (track_) along(track_->designSize) = way;
}

bool Slider::HitTest(Vector2 pos) const {
    return InRect(Position(), SliderAxis{horizontal}.TouchSize(*this, normal_.Get()), ToLayout(pos));
}

}  // namespace Tovu::Interface
