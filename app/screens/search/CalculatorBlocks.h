#pragma once

#include <array>
#include <functional>
#include <optional>
#include <vector>

#include "app/screens/search/SliderText.h"
#include "common/interface/buttons/CheckBox.h"

// The cards on which a person says what to search for.
namespace Tovu::Quenvar::UI::Calculator {

// A scale with boxes that stand for certain values: while one of them is on, the slider rests, until it is dragged.
class CalculatorSliderBlock : public Interface::Control {
public:
    std::vector<Engine::Ref<Interface::CheckBox>> boxes;
    Engine::Ref<Interface::Control> scale;  // a SliderText or a RangeSliderText

    bool IsBoxOn(std::size_t index) const { return boxes[index]->GetOn(); }
    // None while the slider rests.
    std::optional<float> SelectedValue() const;
    std::optional<FloatRange> SelectedRange() const;
    void SetSelectedValue(float value);

    void OnStart() override;

    // A resting slider is too faint for touches; they come here. Those on a box are not meant for it.
    bool HitTest(Engine::Vector2 pos) const override { return Rests() && scale->HitTest(pos); }
    bool HasHorizontalRespond() const override;
    void OnClick(Engine::Vector2 pos) override {
        if (Rests()) Drag(pos);
    }
    void OnMove(Engine::Vector2 pos, Engine::Vector2 /*delta*/) override { Drag(pos); }
    void OnEnd() override {
        if (!Rests()) Slider().OnEnd();
    }

private:
    Interface::Control& Slider() const;
    void Drag(Engine::Vector2 pos);
    bool Rests() const;
    void SwitchOff();
    void Refresh();
};

// From when on and for how long.
class CalculatorTimeBlock : public Interface::Control {
public:
    static constexpr std::array kDurations{31.0, 182.0, 365.0};  // days

    Engine::Ref<Interface::Button> startButton;
    Engine::Ref<Interface::SpriteText> startText;
    std::array<Engine::Ref<Interface::CheckBox>, kDurations.size()> durationBoxes;
    Engine::Ref<Interface::SpriteText> durationTitle;  // goes where the boxes leave no room for the whole word
    std::function<void(double jd)> PickDate;           // asks for another start

    double SelectedStartJd() const { return selectedStartJd_; }
    void SetSelectedStartJd(double jd);
    double Duration() const;

    void OnStart() override;
    void OnLayout() override;

private:
    double selectedStartJd_ = 0;
};

Engine::Template MakeAltitudeBlock();      // boxes: rise, set
Engine::Template MakeAzimuthBlock();       // box: any
Engine::Template MakeIlluminationBlock();  // boxes: new, half and full Moon
Engine::Template MakeTimeBlock();

}  // namespace Tovu::Quenvar::UI::Calculator
