/*
 * Sends touches to buttons and check boxes and compares two records: the string of events they
 * raised and the names of their active children, which are their looks. A button is built from a
 * template with just the looks a test names, since a missing look changes the behaviour. Events
 * pile up in one string until it is taken, so each comparison covers what happened since the last
 * one. Their order in that string is part of what is tested.
 */
#include "common/interface/buttons/Button.h"

#include <string>
#include <utility>

#include "common/interface/buttons/CheckBox.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

// The handlers added here capture the fixture and write into its string, so a test that wants
// other words has to replace them.
class ButtonTest : public InterfaceTest {
protected:
    // With these children, each as large as the button.
    template <class T = Button>
    T& MakeButton(const std::string& name, std::initializer_list<const char*> looks, Vector2 place = {}) {
        T* made = nullptr;
        root->Object().Instantiate(
            [&](Engine::SceneObject& object) {
                made = &object.Add<T>();
                made->designSize = {200, 80};
                // A centred control moves by half of its lower border, so the place is doubled to
                // arrive at the wanted offset.
                made->borderMin = place * 2.0f;
                made->forcedScale = 1;
                // The looks are added inside the template callback, so that they are there when
                // the button becomes active.
                for (const char* look : looks) object.AddChild(look).Add<Control>().designSize = {200, 80};
            },
            name);
        made->SetMouseControl(true);
        made->OnButtonDown.Add([this](Button&) { calls += "down "; });
        made->OnButtonUp.Add([this](Button&) { calls += "up "; });
        made->OnButtonClick.Add([this](Button&) { calls += "click "; });
        Frame();
        return *made;
    }
    // Empties the record while returning it, so nothing is counted twice.
    std::string Take() { return std::exchange(calls, {}); }
    // The active children.
    static std::string Looks(const Control& control) {
        std::string result;
        for (int i = 0; i < control.Object().ChildCount(); ++i) {
            const Engine::SceneObject& child = *control.Object().Child(i);
            if (child.IsActive()) result += child.Name() + " ";
        }
        return result;
    }

    std::string calls;
};

// Takes vertical drags, like a list.
struct Scroller : Control {
    bool HasVerticalRespond() const override { return true; }
};

// The button is 80 high, so a finger at 50 is 10 pixels outside it. That still clicks, and the
// click comes before the up.
TEST_F(ButtonTest, ATapShowsThePressedLookAndClicksOnRelease) {
    const Button& button = MakeButton("button", {"normal", "pressed"});
    EXPECT_EQ(Looks(button), "normal ");
    Press({0, 0});
    EXPECT_EQ(Looks(button), "pressed ");
    EXPECT_EQ(Take(), "down ");
    MoveTo({0, 50});  // beside the button by now, but not far from where it began
    Lift();
    Frame();
    EXPECT_EQ(Take(), "click up ");
    EXPECT_EQ(Looks(button), "normal ");
}

TEST_F(ButtonTest, AListThatTakesTheTouchOverLeavesNoClick) {
    auto& list = Make<Scroller>(*root, "list", {1000, 2000});
    list.SetMouseControl(true);
    Button& button = MakeButton("button", {"normal", "pressed"});
    // The list has to be an ancestor of the button to take its touch over.
    button.Object().SetParent(list.Object());
    Frame();
    Press({0, 0});
    MoveTo({0, 63});  // a fifth of an inch is 64 pixels here
    EXPECT_EQ(Take(), "down ");
    MoveTo({0, 65});
    // The up comes as soon as the list takes over, while the finger is still down, and no click
    // precedes it.
    EXPECT_EQ(Take(), "up ");
    EXPECT_EQ(Looks(button), "normal ");
    Lift();
    Frame();
    EXPECT_EQ(Take(), "");
}

TEST_F(ButtonTest, AButtonWithoutAPressedLookStaysVisible) {
    const Button& button = MakeButton("button", {"normal"});
    Press({0, 0});
    EXPECT_EQ(Looks(button), "normal ");
    Lift();
    Frame();
    EXPECT_EQ(Take(), "down click up ");
}

TEST_F(ButtonTest, AButtonThatAClickTurnsOffShowsOnlyItsDisabledLook) {
    auto& button = MakeButton<ButtonDisabled>("button", {"normal", "pressed", "disabled"});
    EXPECT_EQ(Looks(button), "normal ");
    button.OnButtonClick.Add([&](Button&) { button.SetEnabled(false); });
    Tap({0, 0});
    // The click handler disables the button before the up would be raised, so the up is left out.
    EXPECT_EQ(Take(), "down click ");
    EXPECT_EQ(Looks(button), "disabled ");
    Tap({0, 0});
    EXPECT_EQ(Take(), "");

    button.SetEnabled(true);
    EXPECT_EQ(Looks(button), "normal ");
    Press({0, 0});
    EXPECT_EQ(Take(), "down ");
}

TEST_F(ButtonTest, WithoutADisabledLookAButtonCannotBeTurnedOff) {
    auto& button = MakeButton<ButtonDisabled>("button", {"normal"});
    button.SetEnabled(false);
    // With no look to show for it, the request to disable is ignored.
    EXPECT_TRUE(button.Enabled());
    Tap({0, 0});
    EXPECT_EQ(Take(), "down click up ");
}

TEST_F(ButtonTest, ACheckBoxHasItsNewStateWhenItTellsOfTheClick) {
    auto& box = MakeButton<CheckBox>("box", {"on", "off"});
    EXPECT_EQ(Looks(box), "off ");
    // Assign replaces the handler from the fixture, which is why no "click" appears in the record
    // below.
    box.OnButtonClick.Assign([&](Button&) { calls += box.GetOn() ? "on " : "off "; });
    Tap({0, 0});
    EXPECT_EQ(Looks(box), "on ");
    Tap({0, 0});
    EXPECT_EQ(Looks(box), "off ");
    // Setting the state from code raises no click: the record ends with the second tap.
    box.SetOn(true);
    EXPECT_EQ(Take(), "down on up down off up ");
}

TEST_F(ButtonTest, WhatATemplateSetsHoldsWhenTheButtonBecomesActive) {
    const auto make = [&](auto set) -> const Control& {
        Engine::SceneObject& made = root->Object().Instantiate(
            [&](Engine::SceneObject& object) {
                set(object);
                for (const char* look : {"normal", "pressed", "on", "off", "disabled"})
                    object.AddChild(look).Add<Control>();
            },
            "made");
        return *made.Get<Control>();
    };
    const Control& button = make([](Engine::SceneObject& object) { object.Add<ButtonDisabled>().SetEnabled(false); });
    EXPECT_FALSE(button.Object().Find("normal")->IsActive());
    EXPECT_TRUE(button.Object().Find("disabled")->IsActive());
    const Control& box = make([](Engine::SceneObject& object) { object.Add<CheckBoxDisabled>().SetOn(true); });
    // State and press are shown by separate pairs of looks, so one of each pair is active.
    EXPECT_EQ(Looks(box), "normal on ");
}

TEST_F(ButtonTest, ADisabledCheckBoxKeepsItsStateUnseen) {
    auto& box = MakeButton<CheckBoxDisabled>("box", {"on", "off", "disabled"});
    EXPECT_EQ(Looks(box), "off ");
    box.SetEnabled(false);
    EXPECT_EQ(Looks(box), "disabled ");
    Tap({0, 0});
    EXPECT_EQ(Looks(box), "disabled ");
    box.SetEnabled(true);
    // The box was off before it was disabled and is on now: the tap in between counted, though
    // only the disabled look was to be seen.
    EXPECT_EQ(Looks(box), "on ");
}

}  // namespace
}  // namespace Tovu::Interface
