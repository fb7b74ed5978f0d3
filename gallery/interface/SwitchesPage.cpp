/*
 * Shows switches, tabs and sliders in several states, one group below another. BuildSwitchesPage
 * carries y downward, so a change to one step moves what follows. Most samples stand alone, but
 * one switch drives the tabs beside it, and SwitcherTexts works on the labels of a switcher that
 * was made before it.
 */
#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/buttons/Switcher.h"
#include "common/interface/buttons/SwitcherTexts.h"
#include "common/interface/buttons/TwoLabelSwitcher.h"
#include "common/interface/sliders/RangeSlider.h"
#include "common/interface/sliders/Slider.h"
#include "common/interface/templates/Sliders.h"
#include "common/interface/templates/Switches.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {

void BuildSwitchesPage(Engine::SceneObject& page) {
    float y = 16;
    AddCaption(page, "On and off", {0, y});
    y += 12;
    const char* const accents[] = {"SunColor", "MoonColor", "MilkyWayColor"};
    for (int i = 0; i < 4; ++i) {
        // The first switch has the common accent and is off; the other three take the colours in
        // order and are on.
        auto& sample =
            AddSample(page, MakeSwitcher(i == 0 ? "Accent" : accents[i - 1]), {72 * static_cast<float>(i), y});
        sample.Object().Get<Switcher>()->SetOn(i != 0, false);
    }

    y += 72;
    AddCaption(page, "One of two", {0, y});
    auto& either = AddSample(page, MakeTwoLabelSwitcher({}), {0, y + 16}).Object();
    auto& labels = *either.Get<TwoLabelSwitcher>();
    auto& texts = either.Add<SwitcherTexts>();
    // Labels and texts are paired by their order, so the left label gets the first text.
    texts.tabOnText = {labels.leftLabel, labels.rightLabel};
    texts.texts = {"CALCULATOR_HEADER_SUN", "CALCULATOR_HEADER_MOON"};

    y += 92;
    AddCaption(page, "One of several, or none", {0, y});
    y += 16;
    constexpr float kSwitch = 72;
    Control& tabs = AddSample(page, MakeTabs({.texts = {"Day", "Month"}, .selected = "1"}), {0, y});
    // Leaves 72 points on the right for the switch, which is moved there by its anchor.
    tabs.borderMax.x = kSwitch;
    auto& chooses = *AddSample(page, MakeSwitcher("Accent"), {0, y}).Object().Get<Switcher>();
    chooses.anchor[0] = Anchor::MaxSide;
    // Set before the handler is added, so this first state does not reach the tabs; they start
    // from their own selection.
    chooses.SetOn(true, false);
    chooses.OnStateChanged.Add(
        [&choice = *tabs.Object().Get<AnimatedTabControl>()](Switcher&, bool on) { choice.EnableTab(on); });
    AddSample(page, MakeTabs({.texts = {"Sun", "Moon", "Milky Way"}}), {0, y + 60});
    AddSample(page, MakeTabs({.texts = {"1 h", "3 h", "6 h", "12 h", "24 h"}, .selected = "1"}), {0, y + 120});

    y += 196;
    AddCaption(page, "A value and a range", {0, y});
    y += 12;
    for (const double progress : {0.0, 0.4, 1.0}) {
        // The two ends and a value between them. The three sliders take 3 * 48 = 144 points, and
        // the range slider follows below.
        AddSample(page, MakeSlider(), {0, y}).Object().Get<Slider>()->Progress = progress;
        y += 48;
    }
    AddSample(page, MakeRangeSlider("MilkyWayColor"), {0, y}).Object().Get<RangeSlider>()->Progress = {0.3f, 0.45f};
}

}  // namespace Tovu::Interface
