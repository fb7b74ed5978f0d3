/*
 * Builds the cards of a search form and answers what is chosen on them. A slider card joins a
 * scale with check boxes: while a box is on, the scale is dimmed and yields no value, and a touch
 * on it switches the boxes off and takes hold of the slider. The time card holds a start date,
 * which it shows on a button, and a duration picked from three boxes. The templates at the end
 * assemble the cards and set their first values; callers then address the boxes by index, so the
 * order in which a template adds them matters.
 */
#include "app/screens/search/CalculatorBlocks.h"

#include <algorithm>
#include <numbers>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/RadiobuttonGroup.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/look/Signs.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar::UI::Calculator {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::CheckBox;
using Interface::Control;
using Interface::SpriteText;
using Localization::Localize;

constexpr float kIdle = 0.38f;  // how strongly a resting slider shows
constexpr float kInset = 16;
constexpr float kGap = 8;
constexpr float kBox = 40;  // high
constexpr float kSliderCard = 132;
// Two rows end at 54 + 40 = 94 from the top; with the gap of 8 below the frame, another 8 remain
// inside it.
constexpr float kTimeCard = 110;

// --- Parts of the cards

void BeginCard(Control& card, const std::string& name, float height) {
    card.anchor = {Anchor::BothSides, Anchor::MaxSide};
    card.designSize.y = height;
    SceneObject& box = card.Object().Instantiate(Interface::MakeBox({.radius = 12}), "Card");
    box.Get<Control>()->borderMin.y = kGap;
    auto& title = *card.Object().Instantiate(Interface::MakeText({.text = name}), "Name").Get<SpriteText>();
    title.anchor = {Anchor::MinSide, Anchor::MaxSide};
    title.designSize = {140, kBox};
    title.borderMin.x = kInset;
    // The same 10 from the top as the first row of boxes, and the same height, so that title and
    // boxes stand in one line.
    title.borderMax.y = 10;
}

// A frame around whatever `fill` puts into it, with the upper right corner at this place.
template <class T>
T& AddFrame(Control& card, const std::string& name, Engine::Vector2 place, float width,
            const std::function<void(SceneObject& face, bool isOn)>& fill) {
    // Two faces are made, one for each state, and `fill` runs once for each. Their names depend on
    // the type: "off" and "on" for a check box, "normal" and "pressed" for a button.
    SceneObject& object = card.Object().AddChild(name);
    auto& box = object.Add<T>();
    box.anchor = {Anchor::MaxSide, Anchor::MaxSide};
    box.designSize = {width, kBox};
    box.borderMax = place;
    box.SetMouseControl(true);
    constexpr bool isCheckBox = std::is_same_v<T, CheckBox>;
    for (const bool isOn : {false, true}) {
        SceneObject& face = object.AddChild(isCheckBox ? (isOn ? "on" : "off") : (isOn ? "pressed" : "normal"));
        face.Add<Control>().anchor = {Anchor::BothSides, Anchor::BothSides};
        if (isOn) face.Instantiate(Interface::MakeBox({.colorTag = "AccentTint"}), "Tint");
        face.Instantiate(Interface::MakeBox({.isFrame = true, .colorTag = isOn ? "Accent" : "Border"}), "Frame");
        fill(face, isOn);
    }
    return box;
}

// The text serves as the object's name as well. The frame grows with its text but not below
// `least`: a text 30 wide gives 50, one 10 wide gives 44.
template <class T = CheckBox>
T& AddTextFrame(Control& card, const std::string& text, Engine::Vector2 place, float least = 44) {
    SpriteText* label = nullptr;
    T& box = AddFrame<T>(card, text, place, least, [&](SceneObject& face, bool isOn) {
        const bool isQuiet = std::is_same_v<T, CheckBox> && !isOn;
        label = face.Instantiate(Interface::MakeLabel({.text = text,
                                                       .colorTag = isOn      ? "Accent"
                                                                   : isQuiet ? "TextQuiet"
                                                                             : "Text"}),
                                 "Text")
                    .template Get<SpriteText>();
    });
    // The width can be set only now, as there was no label to measure before. `label` points to
    // the one made last, and since both faces carry the same text, either would do.
    box.designSize.x = std::max(least, label->RealTextWidth() + 20);
    return box;
}

void AddScale(CalculatorSliderBlock& card, const Engine::Template& scale) {
    card.scale = card.Object().Instantiate(scale, "Scale").Get<Control>();
    card.scale->anchor = {Anchor::BothSides, Anchor::MinSide};
    card.scale->borderMin = {kInset, kGap + 6};
    card.scale->borderMax.x = kInset;
}

}  // namespace

// --- A scale

bool CalculatorSliderBlock::Rests() const {
    // One box is enough, and several may be on at once, since nothing here switches the others
    // off.
    return std::ranges::any_of(boxes, [](const auto& box) { return box->GetOn(); });
}

std::optional<float> CalculatorSliderBlock::SelectedValue() const {
    // The scale carries one of two kinds of slider, so a card with a range has no single value,
    // just as SelectedRange gives none on a card with a single thumb.
    const auto* slider = scale->Object().Get<SliderText>();
    return Rests() || !slider ? std::nullopt : std::optional(slider->Value());
}

std::optional<FloatRange> CalculatorSliderBlock::SelectedRange() const {
    const auto* slider = scale->Object().Get<RangeSliderText>();
    return Rests() || !slider ? std::nullopt : std::optional(slider->Value());
}

// A value set from outside counts as chosen, so the boxes go off; otherwise SelectedValue would
// still give none.
void CalculatorSliderBlock::SetSelectedValue(float value) {
    if (auto* slider = scale->Object().Get<SliderText>()) slider->SetValue(value);
    SwitchOff();
}

void CalculatorSliderBlock::SwitchOff() {
    for (const auto& box : boxes) box->SetOn(false);
    Refresh();
}

bool CalculatorSliderBlock::HasHorizontalRespond() const {
    return Engine::Global<Interface::MouseManager>().CurrentControl() == this;
}

Control& CalculatorSliderBlock::Slider() const {
    // The scale's template must contain a child named "Slider", for the result of Find is used
    // unchecked.
    return *scale->Object().Find("Slider")->Get<Control>();
}

// The first touch on a resting slider wakes it and begins a drag there. From then on Rests() is
// false, so later moves go on as OnMove and the end reaches the slider through OnEnd. The delta is
// passed as zero, which leaves the position to tell where the thumb goes.
void CalculatorSliderBlock::Drag(Engine::Vector2 pos) {
    if (Rests()) {
        SwitchOff();
        Slider().OnBegin(pos);
    } else {
        Slider().OnMove(pos, {});
    }
}

void CalculatorSliderBlock::OnStart() {
    SetMouseControl(true);
    // Boxes and scale must be in place by now; a box added later would not change the dimming when
    // clicked.
    for (const auto& box : boxes) {
        box->OnButtonClick.Add([this](Interface::Button&) { Refresh(); });
    }
    Refresh();
}

void CalculatorSliderBlock::Refresh() {
    scale->alpha = Rests() ? kIdle : 1;
}

// --- The time

void CalculatorTimeBlock::OnStart() {
    startButton->OnButtonClick.Add([this](Interface::Button&) {
        // The start is read at the moment of the click, so the picker opens with the latest date.
        if (PickDate) PickDate(selectedStartJd_);
    });
}

void CalculatorTimeBlock::SetSelectedStartJd(double jd) {
    selectedStartJd_ = jd;
    const auto& zone = ServiceProvider::SkyDataProvider()->CurrentParam().TimeZone;
    const std::string date =
        Sky::AstroDateFormatter::FormatDate({jd, zone}, Formatters::DateTimeFormatterStyle::Medium);
    // The button has a label on each of its two faces, and both must show the new date.
    for (auto* text : startButton->Object().GetAllBelow<SpriteText>()) text->SetText(date);
    // Measured after the text has changed, so that the frame follows the length of the date.
    startButton->designSize.x = startText->RealTextWidth() + 20;
}

void CalculatorTimeBlock::OnLayout() {
    // What the card's width leaves between the two borders, the right one being as wide as the row
    // of boxes. With a width of 340 and borders of 16 and 200 there is room for 124, so a word of
    // 130 is hidden.
    const float room = Size(true).x - durationTitle->borderMin.x - durationTitle->borderMax.x;
    durationTitle->alpha = durationTitle->designSize.x <= room ? 1 : 0;
}

double CalculatorTimeBlock::Duration() const {
    // The boxes stand in the order of kDurations. With none on, the duration is 0.
    for (std::size_t i = 0; i < kDurations.size(); ++i) {
        if (durationBoxes[i]->GetOn()) return kDurations[i];
    }
    return 0;
}

// --- Templates

Engine::Template MakeAltitudeBlock() {
    return [](SceneObject& object) {
        auto& block = object.Add<CalculatorSliderBlock>();
        BeginCard(block, Localize("CALCULATOR_MAIN_ALTITUDE"), kSliderCard);
        // Rise is box 0 and set is box 1, as the search reads them. The first sits 16 + 44 + 8 =
        // 68 from the right edge, which leaves room for the second at 16.
        block.boxes = {&AddTextFrame(block, Interface::Signs::SunRise, {kInset + 44 + kGap, 10}),
                       &AddTextFrame(block, Interface::Signs::SunSet, {kInset, 10})};
        AddScale(block, MakeSliderText(kAltitudeSliderTextParams));
        block.scale->Object().Get<SliderText>()->SetValue(0);
    };
}

Engine::Template MakeAzimuthBlock() {
    return [](SceneObject& object) {
        auto& block = object.Add<CalculatorSliderBlock>();
        BeginCard(block, Localize("CALCULATOR_MAIN_AZIMUTH"), kSliderCard);
        block.boxes = {&AddTextFrame(block, Localize("CALCULATOR_MAIN_CHECKBOX"), {kInset, 10})};
        // The card starts with any direction allowed. The 90 below is only where the slider waits;
        // it is set on the slider itself, because SetSelectedValue would switch this box off.
        block.boxes[0]->SetOn(true);
        AddScale(block, MakeSliderText(kAzimuthSliderTextParams));
        block.scale->Object().Get<SliderText>()->SetValue(90);
    };
}

Engine::Template MakeIlluminationBlock() {
    return [](SceneObject& object) {
        auto& block = object.Add<CalculatorSliderBlock>();
        BeginCard(block, Localize("CALCULATOR_MAIN_ILLUMINATION"), kSliderCard);
        for (int i = 0; i < 3; ++i) {
            // From left to right the boxes stand 120, 68 and 16 from the right edge.
            const float right = kInset + static_cast<float>(2 - i) * (44 + kGap);
            const char* const names[] = {"NewMoon", "HalfMoon", "FullMoon"};
            block.boxes.emplace_back(
                &AddFrame<CheckBox>(block, names[i], {right, 10}, 44, [&](SceneObject& face, bool) {
                    SceneObject& moon = face.Instantiate(Interface::MakeMoonPhase(22), "Moon");
                    // Gives pi for the new Moon, half of pi for the half and 0 for the full one.
                    const float angle = std::numbers::pi_v<float> * (1 - static_cast<float>(i) / 2);
                    moon.Get<Interface::MoonPhaseControl>()->UpdateState(angle, 0);
                }));
        }
        AddScale(block, MakeRangeSliderText(kIlluminationSliderTextParams));
        block.scale->Object().Get<RangeSliderText>()->Slider->Progress = {0, 1};
    };
}

Engine::Template MakeTimeBlock() {
    return [](SceneObject& object) {
        auto& block = object.Add<CalculatorTimeBlock>();
        BeginCard(block, Localize("CALCULATOR_MAIN_TIME_START"), kTimeCard);
        block.startButton = &AddTextFrame<Interface::Button>(block, "Start", {kInset, 10});
        block.startText = block.startButton->Object().GetBelow<SpriteText>();

        constexpr float kSecondRow = 10 + kBox + 4;
        auto& group = object.Add<Interface::RadiobuttonGroup>();
        float right = kInset;
        const char* const keys[] = {"CALCULATOR_MONTH", "CALCULATOR_HALF_YEAR", "CALCULATOR_YEAR"};
        // The boxes are placed from the right edge leftwards, so the last key comes first and the
        // year ends up outermost. The test lowers the unsigned index before the body uses it and
        // stops at 0 without wrapping round.
        for (std::size_t i = std::size(keys); i-- > 0;) {
            CheckBox& box = AddTextFrame(block, Localize(keys[i]), {right, kSecondRow});
            box.SetOn(i == 0);
            right += box.designSize.x + kGap;
            // Stored by key index, not in the order of making, so that each box keeps its place
            // beside its entry in kDurations.
            block.durationBoxes[i] = &box;
            group.checkboxes.emplace_back(&box);
        }
        auto& length =
            *object.Instantiate(Interface::MakeText({.text = Localize("CALCULATOR_MAIN_TIME_DURATION")}), "Length")
                 .Get<SpriteText>();
        length.anchor[1] = Anchor::MaxSide;
        // The width the whole word needs, which OnLayout compares with the room there is.
        length.designSize = {length.GetTextWidthForCharacterSize(length.Text(), length.BaseCharacterSize()), kBox};
        length.borderMin.x = kInset;
        // After the loop `right` is the width of all three boxes with their gaps, so the title
        // ends where they begin.
        length.borderMax = {right, kSecondRow};
        block.durationTitle = &length;
    };
}

}  // namespace Tovu::Quenvar::UI::Calculator
