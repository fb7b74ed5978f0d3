#pragma once

#include <optional>
#include <string>

#include "common/interface/display/SpriteText.h"
#include "common/interface/sliders/RangeSlider.h"
#include "common/interface/sliders/Slider.h"

namespace Tovu::Quenvar::UI::Calculator {

// What a slider counts, and how its labels say it.
struct SliderTextParams {
    float min;
    float max;
    float step;        // of the labels; the slider itself has none
    const char* unit;  // none for percents, which each language writes in its own way

    std::string Format(float value) const;  // in whole numbers
    float FilterValue(float value) const;   // the nearest step
    float ValueToNormalized(float value) const { return (value - min) / (max - min); }
    float NormalizedToValue(float normalized) const { return (max - min) * normalized + min; }
    // As the label of a thumb says it.
    std::string LabelAt(float normalized) const { return Format(FilterValue(NormalizedToValue(normalized))); }
};
inline constexpr SliderTextParams kAltitudeSliderTextParams{-90, 90, 1, "°"};
inline constexpr SliderTextParams kAzimuthSliderTextParams{0, 360, 1, "°"};
inline constexpr SliderTextParams kIlluminationSliderTextParams{0, 100, 1, nullptr};

// Labels for a slider that lies in it: both ends of the scale, and the value above the thumb. They stay as far from its
// edges as `padding` says.
class SliderText : public Interface::Control {
public:
    SliderTextParams TextParams = kAltitudeSliderTextParams;
    float padding = 0;
    Engine::Ref<Interface::Slider> Slider;
    Engine::Ref<Interface::SpriteText> min;
    Engine::Ref<Interface::SpriteText> max;
    Engine::Ref<Interface::SpriteText> value;

    float Value() const { return TextParams.NormalizedToValue(static_cast<float>(Slider->Progress)); }
    void SetValue(float newValue) { Slider->Progress = TextParams.ValueToNormalized(newValue); }

    void OnLayout() override;

private:
    float lastWidth_ = -1;
    double lastProgress_ = -1;
};

// The same for an interval. Its two labels make room for each other.
class RangeSliderText : public Interface::Control {
public:
    static constexpr float LowHighGap = 8;

    SliderTextParams TextParams = kIlluminationSliderTextParams;
    float padding = 0;
    Engine::Ref<Interface::RangeSlider> Slider;
    Engine::Ref<Interface::SpriteText> min;
    Engine::Ref<Interface::SpriteText> max;
    Engine::Ref<Interface::SpriteText> low;
    Engine::Ref<Interface::SpriteText> high;

    FloatRange Value() const;

    void OnLayout() override;

private:
    void PlaceLabels(float width);

    float lastWidth_ = -1;
    std::optional<FloatRange> lastProgress_;
};

// As wide as their parents.
Engine::Template MakeSliderText(const SliderTextParams& params);
Engine::Template MakeRangeSliderText(const SliderTextParams& params);

}  // namespace Tovu::Quenvar::UI::Calculator
