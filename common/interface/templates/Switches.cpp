/*
 * Builds the controls that choose between states: an on/off switch, a switch between two labels
 * and a bar of tabs. Each template first creates the parts, then gives the component pointers to
 * them where it has such fields, and starts it last with SetOn or Init. The order of children
 * matters, because highlights must lie behind the texts and touch areas above them.
 */
#include "common/interface/templates/Switches.h"

#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/buttons/Switcher.h"
#include "common/interface/buttons/TwoLabelSwitcher.h"
#include "common/interface/control/BridgeControl.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;
using Alignment = SpriteText::HorizontalAlignment;

constexpr float kInset = 4;     // from a bar's edge to its highlight
constexpr float kTabInset = 7;  // of a text: the narrowest tabs have room for two Chinese characters
constexpr float kSmallestText = 12;
constexpr std::array kFill{Anchor::BothSides, Anchor::BothSides};

// Inset by 4 on every side, with radius 8 in a bar of radius 12: 12 - 4 = 8, so the two curves run
// parallel.
void AddHighlight(SceneObject& object) {
    SceneObject& box = object.Instantiate(MakeBox({.radius = 8, .colorTag = "TabSelected"}), "Box");
    box.Get<Control>()->borderMin = box.Get<Control>()->borderMax = {kInset, kInset};
}

// Run by the bar to make a tab, as its checkBoxTemplate. Both looks are texts in the same place,
// and they stay empty here because the words come from the bar.
void BuildTab(SceneObject& tab) {
    tab.Add<CheckBox>().anchor = {Anchor::Ratio, Anchor::BothSides};
    const auto add = [&](const char* look, const char* colorTag) {
        const TextOptions options{
            .colorTag = colorTag, .alignment = Alignment::Center, .left = kTabInset, .right = kTabInset};
        // Set after MakeText has run, so it replaces the limit computed there from the text's
        // size.
        tab.Instantiate(MakeText(options), look).Get<SpriteText>()->minCharacterSize = kSmallestText;
    };
    add("off", "TextQuiet");
    add("on", "Text");
}

void BuildSeparator(SceneObject& separator) {
    separator.Add<Control>().anchor = {Anchor::Ratio, Anchor::BothSides};
    SceneObject& line = separator.Instantiate(MakeBox({.radius = 0, .colorTag = "Border"}), "Line");
    auto& control = *line.Get<Control>();
    control.anchor = {Anchor::MaxSide, Anchor::Center};
    control.designSize = {1, 20};
}

}  // namespace

Engine::Template MakeSwitcher(const std::string& colorTag) {
    return [colorTag](SceneObject& object) {
        constexpr Vector2 kTrack{52, 32};
        // The control is 48 high for the finger, while the track shows just 32 of it, with 8 free
        // above and below.
        object.Add<Switcher>().designSize = {kTrack.x, kControlHeight};
        const auto addTrack = [&](const char* name, const std::string& color) {
            // Half of the height as radius makes the track a pill. Both tracks lie in the same
            // place, the lit one on top.
            auto& track = *object.Instantiate(MakeBox({.radius = 16, .colorTag = color}), name).Get<Control>();
            track.anchor = {Anchor::Center, Anchor::Center};
            track.designSize = kTrack;
        };
        addTrack("normal", "SwitcherOff");
        addTrack("lit", colorTag);
        const auto addKnob = [&](const char* name, const char* color) {
            auto& knob = object.AddChild(name).Add<Button>();
            knob.anchor[0] = Anchor::MinSide;
            // As wide as the track is high, which leaves the knob 52 - 32 = 20 to travel.
            knob.designSize = {kTrack.y, kTrack.y};
            knob.Object().Instantiate(MakeIcon({.picture = "knob", .colorTag = color, .size = 32}), "normal");
            // Wider than the knob by 5, so it stands out by 2.5 on each side.
            knob.Object().Instantiate(MakeIcon({.picture = "knob", .colorTag = color, .size = 37}), "pressed");
        };
        addKnob("off", "TextQuiet");
        addKnob("on", "SwitcherThumb");
    };
}

Engine::Template MakeTwoLabelSwitcher(const TwoLabelSwitcherOptions& options) {
    return [options](SceneObject& object) {
        auto& switcher = object.Add<TwoLabelSwitcher>();
        switcher.designSize = {options.width, kControlHeight};
        object.Instantiate(MakeBox({.colorTag = "FieldBackground"}), "Box");

        auto& knob = object.AddChild("Knob").Add<Control>();
        knob.anchor = {Anchor::MinSide, Anchor::BothSides};
        // Half the switch, 120 of the usual 240. It is made before the labels so that its
        // highlight lies behind them.
        knob.designSize.x = options.width / 2;
        AddHighlight(knob.Object());
        switcher.knob = &knob;

        // Centred about a quarter of the width.
        const auto addLabel = [&](const char* name, const std::string& text, Anchor side) {
            auto& label =
                *object.Instantiate(MakeText({.text = text, .alignment = Alignment::Center}), name).Get<SpriteText>();
            label.anchor[0] = side;
            label.truncateMode = TruncateMode::DoNothing;
            return &label;
        };
        switcher.leftLabel = addLabel("Left", options.left, Anchor::MinSide);
        switcher.rightLabel = addLabel("Right", options.right, Anchor::MaxSide);

        // Comes after the labels and covers the whole switch, so a touch on either side reaches
        // this one button.
        auto& button = AddFilling<Button>(object, "Button");
        button.SetMouseControl(true);
        switcher.button = &button;
        // Needs knob, labels and button in place, so it follows them all.
        switcher.SetOn(false);
    };
}

// The tabs themselves aren't made here: the bar gets the two builders and the container, and
// receives the texts at the end.
Engine::Template MakeTabs(const TabsOptions& options) {
    return [options](SceneObject& object) {
        auto& bar = object.Add<AnimatedTabControl>();
        bar.anchor = {Anchor::BothSides, Anchor::Center};
        bar.designSize.y = kControlHeight;
        bar.Selected = options.selected;
        bar.switcherMode = options.switcherMode;
        bar.checkBoxTemplate = BuildTab;
        bar.separatorTemplate = BuildSeparator;
        object.Instantiate(MakeBox({.colorTag = "FieldBackground"}), "Box");

        auto& items = AddFilling(object, "Items");
        bar.checkBoxContainer = &items;
        auto& highlight = items.Object().AddChild("Highlight").Add<BridgeControl>();
        highlight.anchor = {Anchor::Ratio, Anchor::BothSides};
        highlight.designSize.x = 1;
        highlight.destination = &bar;
        highlight.SetMouseControl(true);
        bar.slider = &highlight;
        // It takes touches before the tab, but lies behind its text.
        AddHighlight(highlight.Object());
        // The control moves forward by 1 and its box back by 1, so the box ends at -1 + 1 = 0.
        // Find relies on the name "Box" that AddHighlight gives.
        highlight.Object().SetLocalPosition({0, 0, -1});
        highlight.Object().Find("Box")->SetLocalPosition({0, 0, 1});

        // Comes last, since the builders, the container and the highlight have to be set by then.
        bar.Init(options.texts);
    };
}

}  // namespace Tovu::Interface
