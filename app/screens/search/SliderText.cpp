/*
 * Puts labels on sliders with one or two thumbs: the two ends of the scale, and the values at
 * which the thumbs stand. A template adds the control, copies the parameters into it, then
 * instantiates the slider and the labels below it. From then on layout does the work: when the
 * width or the progress differs from the last one seen, the texts are written again and the value
 * labels move to their thumbs. The words come from SliderTextParams, which turns a progress into a
 * value, snaps it to a step and formats it.
 */
#include "app/screens/search/SliderText.h"

#include <algorithm>
#include <cmath>

#include "common/foundation/texts/Localization.h"
#include "common/interface/templates/Sliders.h"
#include "common/interface/templates/Texts.h"
#include "engine/math/Rounding.h"

namespace Tovu::Quenvar::UI::Calculator {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::SpriteText;

// Halves away from zero.
float Round(float value) {
    // Rounds the size and gives the sign back afterwards: -12.5 becomes -13, and -0.45 becomes a
    // zero that still has its minus.
    return std::copysign(std::floor(std::abs(value) + 0.5f), value);
}

// The lower limit wins where there is no room.
float Between(float value, float low, float high) {
    // The order matters: Between(5, 10, 3) first gives 3 and then 10. std::clamp must not be
    // called with limits that are crossed like this.
    return std::max(std::min(value, high), low);
}

// Serves both controls, which share `min` and `max` but differ in the labels of their thumbs.
template <class T>
void AddScale(SceneObject& object, T& control) {
    const auto add = [&](const char* name, Anchor side, Anchor end, const char* colorTag, const char* sizeTag) {
        auto& text = *object.Instantiate(Interface::MakeLabel({.colorTag = colorTag, .sizeTag = sizeTag}), name)
                          .template Get<SpriteText>();
        text.anchor = {side, end};
        return &text;
    };
    control.anchor = {Anchor::BothSides, Anchor::Center};
    control.designSize.y = 62;
    control.min = add("Min", Anchor::MinSide, Anchor::MinSide, "TextFaint", "SizeSmall");
    control.max = add("Max", Anchor::MaxSide, Anchor::MinSide, "TextFaint", "SizeSmall");
    const auto addValue = [&](const char* name) {
        return add(name, Anchor::MinSide, Anchor::MaxSide, "Text", "SizeBody");
    };
    // A control with a `value` has one thumb; any other must have `low` and `high`. The branch
    // that does not fit is not instantiated, so neither class needs the other's fields.
    if constexpr (requires { control.value; }) {
        control.value = addValue("Value");
    } else {
        control.low = addValue("Low");
        control.high = addValue("High");
    }
}

template <class Labelled, class Slider>
Engine::Template MakeLabelled(const SliderTextParams& params, const Engine::Template& slider) {
    // Both are captured as copies, because the template runs after this call has returned.
    return [params, slider](SceneObject& object) {
        auto& control = object.Add<Labelled>();
        control.TextParams = params;
        control.Slider = object.Instantiate(slider, "Slider").template Get<Slider>();
        control.Slider->SetMouseControl(true);
        AddScale(object, control);
    };
}

}  // namespace

std::string SliderTextParams::Format(float value) const {
    // Rounded before the cut, so 12.6 gives 13. The way through int also drops the minus of a
    // zero: -0.45 is written as "0".
    if (unit) return std::to_string(Engine::Truncate<int>(Round(value))) + unit;
    return Localization::Percent(Round(value), "0");
}

float SliderTextParams::FilterValue(float value) const {
    // Steps are counted from zero, not from `min`. The clamp comes last, so that rounding cannot
    // lead out of the scale. `step` must not be zero.
    return std::clamp(Round(value / step) * step, min, max);
}

// --- One thumb

void SliderText::OnLayout() {
    const float width = Size(true).x;
    // lastWidth_ begins at -1, which no real width equals, so the first layout always goes on.
    if (width == lastWidth_ && Slider->Progress == lastProgress_) return;
    lastWidth_ = width;
    lastProgress_ = Slider->Progress;
    min->SetText(TextParams.Format(TextParams.min));
    max->SetText(TextParams.Format(TextParams.max));
    const auto progress = static_cast<float>(Slider->Progress);
    value->SetText(TextParams.LabelAt(progress));

    const float left = Slider->borderMin.x + Slider->TrackBorderMin.x;
    const float right = Slider->borderMax.x + Slider->TrackBorderMax.x;
    // Measured after SetText, since the place depends on the width of the new text.
    const float label = value->RealTextWidth();
    // Centres the label on the thumb until it would pass an end. With a width of 300, 20 left free
    // on both sides, a label of 30 and a progress of 0.5, it begins at 20 - 15 + 130 = 135, so its
    // middle is at 150.
    value->borderMin.x =
        Between(left - label / 2 + (width - left - right) * progress, left + padding, width - right - padding - label);
}

// --- Two thumbs

FloatRange RangeSliderText::Value() const {
    // Converts the two ends, never the length: on a scale from -90 to 90 a length of 0.5 would
    // turn into 0 instead of 90. The ends are not snapped to steps as the labels are.
    return FloatRange::CreateFromBounds(TextParams.NormalizedToValue(Slider->Progress.low),
                                        TextParams.NormalizedToValue(Slider->Progress.High()));
}

void RangeSliderText::OnLayout() {
    const float width = Size(true).x;
    // lastProgress_ is empty at first and equals no range, so the first layout always goes on.
    if (width == lastWidth_ && Slider->Progress == lastProgress_) return;
    lastWidth_ = width;
    lastProgress_ = Slider->Progress;
    min->SetText(TextParams.Format(TextParams.min));
    max->SetText(TextParams.Format(TextParams.max));
    low->SetText(TextParams.LabelAt(Slider->Progress.low));
    high->SetText(TextParams.LabelAt(Slider->Progress.High()));
    PlaceLabels(width);
}

void RangeSliderText::PlaceLabels(float width) {
    const float first = Slider->borderMin.x + padding;
    const float end = width - Slider->borderMax.x - padding;
    const float track = width - Slider->borderMin.x - Slider->borderMax.x;
    const float lowWidth = low->RealTextWidth();
    const float last = end - high->RealTextWidth();  // for the high label
    const auto above = [&](float progress, float label) {
        return Between(Slider->borderMin.x - label / 2 + track * progress, first, end - label);
    };
    float lowX = above(Slider->Progress.low, lowWidth);
    float highX = above(Slider->Progress.High(), end - last);
    // Negative where there is room enough. Two labels of 30 that both begin at 100 miss 8 - (0 -
    // 30) = 38; they move to 81 and 119, which leaves the gap of 8.
    const float missing = LowHighGap - (highX - lowX - lowWidth);
    if (missing > 0) {
        // Both give way alike, and come back together where one would leave the track.
        lowX -= missing / 2;
        highX += missing / 2;
        // One shift for both keeps the gap. If `first` is 10 and the labels stand at -9 and 29,
        // both move by 19 to 10 and 48. The left end is looked at first; a shift to the left
        // happens only where the low label is inside.
        const float shift = lowX < first ? first - lowX : std::min(last - highX, 0.0f);
        lowX += shift;
        highX += shift;
    }
    low->borderMin.x = lowX;
    high->borderMin.x = highX;
}

// --- Templates

Engine::Template MakeSliderText(const SliderTextParams& params) {
    return MakeLabelled<SliderText, Interface::Slider>(params, Interface::MakeSlider());
}

Engine::Template MakeRangeSliderText(const SliderTextParams& params) {
    return MakeLabelled<RangeSliderText, Interface::RangeSlider>(params, Interface::MakeRangeSlider());
}

}  // namespace Tovu::Quenvar::UI::Calculator
