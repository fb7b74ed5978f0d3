/*
 * Checks that a tab bar keeps one tab on, and that the animated bar slides its highlight, asks
 * before it selects and follows a dragging finger. The plain fixture holds a string to which event
 * handlers append; Take empties it between steps. The animated fixture adds a bar built by hand
 * from a container, a highlight and templates. Lit reads the check boxes themselves, so the looks
 * are checked apart from the Selected name.
 */
#include "common/interface/buttons/TabControl.h"

#include <set>
#include <string>
#include <utility>

#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/control/BridgeControl.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/templates/Switches.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/device/SimulatedDevice.h"

namespace Tovu::Interface {
namespace {

// The names of the tabs that show as selected.
std::string Lit(const Engine::SceneObject& container) {
    // Children without a CheckBox, such as separators and the highlight, are passed over. Two lit
    // tabs would give two names, and an empty result means that none is lit.
    std::string result;
    for (int i = 0; i < container.ChildCount(); ++i) {
        const auto* tab = container.Child(i)->Get<CheckBox>();
        if (tab && tab->GetOn()) result += tab->Name() + " ";
    }
    return result;
}

class TabControlTest : public InterfaceTest {
protected:
    std::string Take() { return std::exchange(calls, {}); }
    std::string calls;
};

TEST_F(TabControlTest, ATapLeavesExactlyOneTabOn) {
    TabControl* tabs = nullptr;
    root->Object().Instantiate(
        [&](Engine::SceneObject& object) {
            tabs = &object.Add<TabControl>();
            // The name is set before any tab exists and takes effect by the first frame.
            tabs->Selected = "b";
            for (const char* name : {"a", "b", "c"}) {
                auto& tab = object.AddChild(name).Add<CheckBox>();
                tab.forcedScale = 1;
                tab.designSize = {100, 100};
                // The left borders are -200, 0 and 200. A border on one side moves the centre by
                // half of it, so the tabs lie around -100, 0 and 100, where the taps go.
                tab.borderMin.x = 200.0f * static_cast<float>(name[0] - 'b');
            }
        },
        "tabs");
    tabs->OnElementSelected.Add([&](TabControl&, CheckBox& tab) { calls += tab.Name(); });
    Frame();
    EXPECT_EQ(Lit(tabs->Object()), "b ");
    Tap({100, 0});
    EXPECT_EQ(Lit(tabs->Object()), "c ");
    // A tap on the selected tab must not turn it off, but it still raises the event, hence the
    // second "c" below.
    Tap({100, 0});
    EXPECT_EQ(Lit(tabs->Object()), "c ");
    Tap({0, 0});
    EXPECT_EQ(tabs->Selected, "b");
    EXPECT_EQ(Take(), "ccb");
}

TEST_F(TabControlTest, TheFirstOfTheTabsThatComeLaterIsSelected) {
    auto& tabs = Make<TabControl>(*root, "tabs", {600, 100});
    tabs.OnElementDown.Add([&](TabControl&, CheckBox& tab) { calls += tab.Name(); });
    for (const char* name : {"a", "b"}) tabs.AddElement(&Make<CheckBox>(*root, name, {100, 100}), true);
    // With no selection given, the first tab added is taken, and the second doesn't displace it.
    EXPECT_EQ(tabs.GetSelected()->Name(), "a");
    EXPECT_EQ(Lit(tabs.Object()), "a ");
    Frame();
    Press({0, 0});
    // Both tabs lie in the same place, and the press reaches "b", which was made last.
    EXPECT_EQ(Take(), "b");
    auto& other = Make<CheckBox>(*root, "a", {100, 100});
    tabs.AddElement(&other, true);
    // The control knows its tabs by name: a second "a" replaces the first, and the selection
    // passes to the new object.
    EXPECT_EQ(tabs.GetSelected(), &other) << "it takes the place of its namesake";
}

// A bar of 600 points with a highlight to drag.
class AnimatedTabsTest : public TabControlTest {
protected:
    // Container, highlight and templates have to be in place before Init, which makes the tabs
    // from them. The handlers are added before Selected is set, so the first selection is recorded
    // too; the frame at the end carries it out.
    void MakeBar(const std::vector<std::string>& texts, const std::string& selected, bool switcherMode = false) {
        root->Object().Instantiate(
            [&](Engine::SceneObject& object) {
                bar = &object.Add<AnimatedTabControl>();
                bar->designSize = {600, 60};
                bar->switcherMode = switcherMode;
                // The fixture's tags are read here, so a test has to fill them before it calls
                // MakeBar.
                bar->tags = tags;
                auto& items = object.AddChild("items").Add<Control>();
                items.anchor = {Anchor::BothSides, Anchor::BothSides};
                container = &items.Object();
                auto& highlight = items.Object().AddChild("highlight").Add<BridgeControl>();
                highlight.anchor = {Anchor::Ratio, Anchor::BothSides};
                highlight.designSize.x = 1;
                // The highlight takes touches itself and has the bar as its destination, which
                // lets a drag that begins on it select tabs.
                highlight.destination = bar;
                highlight.SetMouseControl(true);
                highlight.Object().SetLocalPosition({0, 0, -1});
                bar->checkBoxContainer = &items;
                bar->slider = &highlight;
                bar->checkBoxTemplate = [](Engine::SceneObject& tab) {
                    tab.Add<CheckBox>().anchor = {Anchor::Ratio, Anchor::BothSides};
                    for (const char* look : {"off", "on"}) {
                        tab.AddChild(look).Add<SpriteText>().anchor = {Anchor::BothSides, Anchor::BothSides};
                    }
                };
                bar->separatorTemplate = [](Engine::SceneObject& separator) {
                    separator.Add<Control>().anchor = {Anchor::Ratio, Anchor::BothSides};
                };
            },
            "bar");
        bar->OnElementSelected.Add([&](TabControl&, CheckBox& tab) { calls += "selected" + tab.Name() + " "; });
        bar->OnTabAnimationStart.Add([&](TabControl&, CheckBox& tab) { calls += "start" + tab.Name() + " "; });
        bar->OnTabAnimationFinish.Add([&](TabControl&, CheckBox& tab) { calls += "finish" + tab.Name() + " "; });
        Init(texts);
        bar->Selected = selected;
        Frame();
    }
    void Init(const std::vector<std::string>& texts) {
        bar->Init(texts);
        // Init may have made new tabs, which need the fixed scale as well.
        bar->SetForcedScaleRecursive(1);
    }
    // Measured from the middle of the bar: with three tabs of 200 points the highlight rests at
    // -200, 0 or 200.
    float Highlight() const { return bar->slider->Position().x; }
    float SeparatorAlpha(int index) const { return Separator(index)->Get<Control>()->alpha; }
    // Null if the separator was never made. One left over from a longer bar is still found, but
    // inactive.
    Engine::SceneObject* Separator(int index) const { return container->Find("sep" + std::to_string(index)); }

    std::vector<std::string> tags;
    AnimatedTabControl* bar = nullptr;
    Engine::SceneObject* container = nullptr;
};

TEST_F(AnimatedTabsTest, ThreeTabsHaveTwoSeparatorsAndTwoTabsNone) {
    MakeBar({"Sun", "Moon"}, "0");
    EXPECT_FALSE(Separator(0));
    Init({"Sun", "Moon", "Milky Way"});
    Frame();
    EXPECT_TRUE(Separator(1)->IsActive());
    EXPECT_FALSE(Separator(2));
    const Control& third = *container->Find("2")->Get<Control>();
    // 600 points shared by three tabs give 200 each, so the third has its centre at 200.
    EXPECT_FLOAT_EQ(third.Position().x, 200);
    EXPECT_FLOAT_EQ(third.Size().x, 200);
    EXPECT_EQ(container->Find("2/on")->Get<SpriteText>()->Text(), "Milky Way");
    Init({"Sun", "Moon"});
    // Tabs and separators that are no longer needed are switched off, not removed.
    EXPECT_FALSE(container->Find("2")->IsActive());
    EXPECT_FALSE(Separator(0)->IsActive());
}

TEST_F(AnimatedTabsTest, TagsBecomeTabsInThePersonsLanguage) {
    // The language has to be set before the bar looks up its texts. East is "Ost" in German, hence
    // the "O" below.
    Engine::Global<Engine::SimulatedDevice>().facts.language = "de";
    tags = {"COMPASS_N", "COMPASS_E"};
    MakeBar({}, "1");
    EXPECT_EQ(container->Find("0/off")->Get<SpriteText>()->Text(), "N");
    EXPECT_EQ(container->Find("1/on")->Get<SpriteText>()->Text(), "O");
    EXPECT_EQ(Lit(*container), "1 ");
}

TEST_F(AnimatedTabsTest, TheFirstSelectionDoesNotSlideAndLaterOnesDo) {
    MakeBar({"Sun", "Moon", "Milky Way"}, "2");
    EXPECT_FLOAT_EQ(Highlight(), 200);
    // The first selection starts and finishes within one frame, and without "selected", as nobody
    // tapped.
    EXPECT_EQ(Take(), "start2 finish2 ");
    // A separator beside the selected tab is hidden: with tab 2 selected that is number 1, between
    // tabs 1 and 2.
    EXPECT_EQ(SeparatorAlpha(0), 1);
    EXPECT_EQ(SeparatorAlpha(1), 0);

    Tap({-200, 0});
    EXPECT_EQ(Take(), "start0 selected0 ");
    // The looks change at once, while the highlight is still on its way from 200 to -200.
    EXPECT_EQ(Lit(*container), "0 ");
    Frame(5);
    EXPECT_LT(Highlight(), 150);
    EXPECT_GT(Highlight(), -150);
    EXPECT_GT(SeparatorAlpha(1), 0.1f);
    // One separator fades in as the other fades out, so their alphas add up to 1 at every stage.
    EXPECT_NEAR(SeparatorAlpha(0) + SeparatorAlpha(1), 1, 1e-5);
    Frame(20);
    EXPECT_FLOAT_EQ(Highlight(), -200);
    EXPECT_EQ(Take(), "finish0 ");

    // Without animation the selection starts and finishes within the call, and again raises no
    // "selected".
    bar->SelectElement("1", false);
    EXPECT_EQ(Take(), "start1 finish1 ");
    Frame();
    EXPECT_FLOAT_EQ(Highlight(), 0);
}

TEST_F(AnimatedTabsTest, ALateRefusalRestoresTheLooksWithoutAnEvent) {
    MakeBar({"Sun", "Moon", "Milky Way"}, "0");
    AnimatedTabControl::Completion answer;
    bar->ShouldSelect = [&](const std::string& name, AnimatedTabControl::Completion completion) {
        calls += "ask" + name + " ";
        // The completion is kept, so the test can answer long after the tap.
        answer = std::move(completion);
    };
    Take();
    Tap({0, 0});
    Frame(30);
    EXPECT_EQ(bar->Selected, "0");
    answer(false);
    // After the refusal tab 0 alone is lit, and no event tells of it.
    EXPECT_EQ(Lit(*container), "0 ");
    EXPECT_EQ(Take(), "ask1 ");
    // The same completion can be called again, and this time the selection goes through.
    answer(true);
    EXPECT_EQ(Lit(*container), "1 ");
    EXPECT_EQ(Take(), "start1 selected1 ");

    bar->Object().Destroy();
    // The completion outlives the bar here, so it must not count on the bar still being there.
    answer(true);
}

TEST_F(AnimatedTabsTest, TheHighlightCanBeDraggedAndAsksForEachTabOnce) {
    MakeBar({"Sun", "Moon", "Milky Way"}, "0");
    Take();
    Press({-200, 0});
    // The tabs meet at -100 and 100, so -60 is already over tab 1.
    MoveTo({-60, 0});
    EXPECT_EQ(Take(), "start1 selected1 ");
    MoveTo({150, 0});
    EXPECT_EQ(Take(), "") << "the highlight is still on its way";
    MoveTo({60, 0});
    // The slide has to end first, because a moving highlight keeps a drag from selecting.
    Frame(20);
    Take();
    bar->ShouldSelect = [&](const std::string& name, const auto& answer) {
        calls += "ask" + name + " ";
        answer(false);
    };
    // All three places are over tab 2. It was refused at the first, so the others don't ask again.
    for (const float x : {150.0f, 160.0f, 170.0f}) MoveTo({x, 0});
    EXPECT_EQ(Take(), "ask2 ");
    EXPECT_EQ(Lit(*container), "1 ");
}

TEST_F(AnimatedTabsTest, TheFingerNeedNotWaitForTheHighlight) {
    MakeBar({"Sun", "Moon", "Milky Way"}, "0");
    Press({-200, 0});
    for (const float x : {-60.0f, 60.0f, 200.0f}) MoveTo({x, 0});
    Lift();
    // Moves during the slide may be passed over, but the lift counts the tab under the finger.
    EXPECT_EQ(bar->Selected, "2") << "the one where it was lifted";
    Frame(30);

    Tap({-200, 0});
    Frame(5);
    // Makes sure that the highlight really covers the middle, so the next tap lands on it and not
    // on tab 1 directly. Tab 1 has to be selected even so.
    ASSERT_TRUE(bar->slider->HitTest(Pixel({0, 0}))) << "it passes";
    Take();
    Tap({0, 0});
    EXPECT_EQ(Take(), "start1 selected1 ");
}

TEST_F(AnimatedTabsTest, InSwitcherModeATapAnywhereSelectsTheNextTab) {
    MakeBar({"Day", "Week"}, "0", true);
    Take();
    // This tap falls on tab 0, which is already selected, and still moves on to tab 1. The second
    // tap, in the same place, goes round to tab 0 again.
    Tap({-200, 0});
    EXPECT_EQ(Take(), "start1 ");
    Frame(20);
    Tap({-200, 0});
    EXPECT_EQ(Take(), "finish1 start0 ");
}

TEST_F(AnimatedTabsTest, AHiddenSelectionComesBackWithAnotherTab) {
    MakeBar({"Sun", "Moon", "Milky Way"}, "0");
    bar->EnableTab(false);
    EXPECT_EQ(Lit(*container), "");
    // With no tab shown as selected, no separator has a reason to hide.
    EXPECT_EQ(SeparatorAlpha(0), 1);
    // Tab 0 is still the selected one by name, so tapping it changes nothing; it takes another tab
    // to bring the highlight back.
    Tap({-200, 0});
    EXPECT_EQ(Lit(*container), "");
    EXPECT_FALSE(bar->slider->Object().IsActive());
    Tap({0, 0});
    EXPECT_EQ(Lit(*container), "1 ");
    EXPECT_TRUE(bar->slider->Object().IsActive());
}

TEST_F(AnimatedTabsTest, AllTextsShrinkWithTheLongestOne) {
    auto& frame = Make(*root, "frame", {180, 48});
    auto& tabs = *frame.Object().Instantiate(MakeTabs({.texts = {"Mondaufgang", "Tag"}}), "tabs").Get<Control>();
    root->SetForcedScaleRecursive(1);
    const auto sizes = [&] {
        Frame();
        // A set keeps equal sizes once, so a single entry proves that all visible texts share one
        // size.
        std::set<float> found;
        for (const SpriteText* text : tabs.Object().GetAllBelow<SpriteText>()) {
            if (text->IsActiveAndEnabled()) found.insert(text->RealCharacterSize());
        }
        return found;
    };
    // In 180 points the long word has to shrink, and the short one follows it to 12. With 400
    // points both have 16.
    EXPECT_EQ(sizes(), std::set<float>{12});
    frame.designSize.x = 400;
    EXPECT_EQ(sizes(), std::set<float>{16});
}

}  // namespace
}  // namespace Tovu::Interface
