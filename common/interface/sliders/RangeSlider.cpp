/*
 * Lets a finger drag either end of an interval. OnBegin picks the nearer thumb and OnMove keeps it
 * in dragged_, handing over to the other where they cross; both write only Progress, which
 * OnLayout turns into places for the thumbs and the track. OnEnd puts back the interval saved in
 * begun_ if the touch was taken away.
 */
#include "common/interface/sliders/RangeSlider.h"

#include <algorithm>

#include "common/interface/sliders/SliderAxis.h"

namespace Tovu::Interface {

void RangeSlider::Thumb::Show(bool isPressed) const {
    // Without a pressed look the normal one stays, so the thumb does not vanish under the finger.
    if (normal) normal->SetActive(!isPressed || !pressed);
    if (pressed) pressed->SetActive(isPressed);
}

void RangeSlider::OnCreate() {
    low_ = {GetChild<Control>(*this, "normalLow"), GetChild<Control>(*this, "pressedLow")};
    high_ = {GetChild<Control>(*this, "normalHigh"), GetChild<Control>(*this, "pressedHigh")};
    track_ = GetChild<Control>(*this, "track");
    for (Control* look : {low_.normal.Get(), low_.pressed.Get(), high_.normal.Get(), high_.pressed.Get()}) {
        if (look) SliderAxis{horizontal}.Anchor(*look);
    }
    ShowDragged({});
    SetMouseControl(true);
}

void RangeSlider::ShowDragged(std::optional<Bounds> bound) {
    dragged_ = bound;
    low_.Show(bound == Bounds::Low);
    high_.Show(bound == Bounds::High);
}

std::optional<float> RangeSlider::NormalizedCoord(Vector2 pos) const {
    const SliderAxis along{horizontal};
    const float length = along(Size());
    if (length <= 0) return {};
    // The control's middle is 0.5: 50 pixels beyond it on a length of 200 give 0.75. Touches past
    // the ends count as 0 or 1.
    return std::clamp((along(FromMiddle(pos)) - along(Position())) / length + 0.5f, 0.0f, 1.0f);
}

RangeSlider::Bounds RangeSlider::Nearest(float coordinate) const {
    // Thumbs at 0.25 and 0.5 divide at 0.375. Where both stand on one spot, the side of the touch
    // decides, so they can be pulled apart either way.
    return coordinate <= (Progress.low + Progress.High()) / 2 ? Bounds::Low : Bounds::High;
}

void RangeSlider::SetBound(Bounds bound, float value) {
    Progress = bound == Bounds::Low ? FloatRange::CreateFromBounds(value, Progress.High())
                                    : FloatRange::CreateFromBounds(Progress.low, value);
}

void RangeSlider::OnBegin(Vector2 pos) {
    // Saved before anything changes, even when the slider has no length and the touch does
    // nothing.
    begun_ = Progress;
    finger_ = SliderAxis::Finger();
    const std::optional<float> coordinate = NormalizedCoord(pos);
    if (!coordinate) return;
    ShowDragged(Nearest(*coordinate));
    SetBound(*dragged_, *coordinate);
    OnChanged(*this, Progress, false);
}

void RangeSlider::OnMove(Vector2 pos, Vector2) {
    if (SliderAxis::Finger() != finger_) return;
    const std::optional<float> coordinate = NormalizedCoord(pos);
    if (!coordinate) return;
    // No thumb is held when OnBegin found no length or OnDisabled let go; then the nearer one is
    // taken now.
    Bounds bound = dragged_.value_or(Nearest(*coordinate));
    // Where the finger passes the other thumb, the dragged one stays.
    if (bound == Bounds::Low && *coordinate > Progress.High()) {
        // From 0.25 to 0.5, a low thumb dragged to 0.7 stops at 0.5 and the high one goes on,
        // leaving 0.5 to 0.7.
        SetBound(Bounds::Low, Progress.High());
        bound = Bounds::High;
    } else if (bound == Bounds::High && *coordinate < Progress.low) {
        SetBound(Bounds::High, Progress.low);
        bound = Bounds::Low;
    }
    ShowDragged(bound);
    SetBound(bound, *coordinate);
    OnChanged(*this, Progress, true);
}

void RangeSlider::OnEnd() {
    ShowDragged({});
    // Restored before the events, so listeners get the old interval as the final one.
    if (SliderAxis::IsTakenAway()) Progress = begun_;
    OnChanged(*this, Progress, false);
    OnSlideEnd(*this);
}

void RangeSlider::OnLayout() {
    const SliderAxis along{horizontal};
    // Back from pixels to points, which borders and design sizes are in.
    const float length = along(Size()) / PixelScale();
    const float low = std::clamp(Progress.low, 0.0f, 1.0f) * length;
    const float high = std::clamp(Progress.High(), 0.0f, 1.0f) * length;
    along.Place(low_.normal.Get(), low);
    along.Place(low_.pressed.Get(), low);
    along.Place(high_.normal.Get(), high);
    along.Place(high_.pressed.Get(), high);
    if (track_) {
        along(track_->borderMin) = low;
        along(track_->designSize) = high - low;
    }
}

bool RangeSlider::HitTest(Vector2 pos) const {
    // The normal look of the low thumb sets the extra room at both ends.
    return InRect(Position(), SliderAxis{horizontal}.TouchSize(*this, low_.normal.Get()), ToLayout(pos));
}

}  // namespace Tovu::Interface
