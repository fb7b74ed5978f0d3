/*
 * Drives a switcher with simulated touches and frames, and checks its events, the place of its
 * knob and its lit track. SetUp builds it from named children and lets five events append a word
 * to one string. Take hands that string over and empties it, so each comparison covers only what
 * happened since the last one.
 */
#include "common/interface/buttons/Switcher.h"

#include <string>
#include <utility>

#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

// A track of 100 points in a switcher of 120, with a knob of 40.
class SwitcherTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        // No pointers to the children are handed to the switcher here, so their names matter.
        root->Object().Instantiate(
            [&](Engine::SceneObject& object) {
                switcher = &object.Add<Switcher>();
                switcher->designSize = {120, 60};
                switcher->forcedScale = 1;
                object.AddChild("normal").Add<Control>().designSize = {100, 50};
                object.AddChild("lit").Add<Control>().designSize = {100, 50};
                for (const char* name : {"off", "on"}) {
                    auto& knob = object.AddChild(name).Add<Button>();
                    knob.anchor[0] = Anchor::MinSide;
                    knob.designSize = {40, 40};
                }
            },
            "switcher");
        // At scale 1 throughout, design sizes are real sizes and positions can be compared with
        // plain numbers.
        switcher->SetForcedScaleRecursive(1);
        const auto note = [this](const char* what) {
            return [this, what](Switcher&, bool on) { calls += what + std::string(on ? "(on) " : "(off) "); };
        };
        switcher->OnSwitcherDown.Add(note("down"));
        switcher->OnStateChanged.Add(note("changed"));
        switcher->OnSwitcherClick.Add(note("end"));
        switcher->OnButtonDown.Add([this](Button&) { calls += "buttonDown "; });
        switcher->OnButtonUp.Add([this](Button&) { calls += "buttonUp "; });
        // Each test starts switched off, with the knob laid out at its end.
        switcher->SetOn(false, false);
        Frame();
    }
    // The centre of the visible knob, measured from the middle of the switcher.
    float Knob() const { return GetChild<Control>(*switcher, switcher->GetOn() ? "on" : "off")->Position().x; }
    std::string Take() { return std::exchange(calls, {}); }

    Switcher* switcher = nullptr;
    std::string calls;
};

TEST_F(SwitcherTest, ATapRaisesFiveEventsInOrder) {
    Tap({0, 0});
    // "down" still carries the old state, "end" the new one, and the change comes before the
    // button is up.
    EXPECT_EQ(Take(), "buttonDown down(off) changed(on) buttonUp end(on) ");
}

TEST_F(SwitcherTest, ATapThatTremblesTurnsItOnce) {
    Press({0, 0});
    // Five points are too few to make a drag of the tap.
    MoveTo({-5, 0});
    Lift();
    EXPECT_EQ(Take(), "buttonDown down(off) changed(on) buttonUp end(on) ");
}

TEST_F(SwitcherTest, NoKnobStaysPressedWhenItsPageCloses) {
    auto& knob = *GetChild<Button>(*switcher, "off");
    Control& normal = Make(knob, "usual");
    Control& pressed = Make(knob, "large");
    knob.SetButtonStates(&normal.Object(), &pressed.Object());
    Press({0, 0});
    EXPECT_TRUE(pressed.Object().IsActive());
    // The page closes while the finger is down, so the lift finds the switcher inactive: no
    // "buttonUp" and no "end" follow, and the pressed look has to be undone all the same.
    switcher->SetActive(false);
    Lift();
    switcher->SetActive(true);
    EXPECT_FALSE(pressed.Object().IsActive());
    EXPECT_EQ(Take(), "buttonDown down(off) ") << "and it has not been turned";
}

TEST_F(SwitcherTest, TheKnobSlidesFromOneEndOfTheTrackToTheOther) {
    // Half the track less half the knob, 50 - 20, leaves 30 points to each side of the middle.
    EXPECT_FLOAT_EQ(Knob(), -30);
    switcher->SetOn(true, true);
    Frame(8);  // a little more than half of a quarter second
    EXPECT_GT(Knob(), 0);
    EXPECT_LT(Knob(), 10);
    Frame(8);
    EXPECT_FLOAT_EQ(Knob(), 30);
    EXPECT_EQ(GetChild<Control>(*switcher, "lit")->alpha, 1);
    switcher->SetOn(false, false);
    Frame();
    EXPECT_FLOAT_EQ(Knob(), -30);
    EXPECT_EQ(GetChild<Control>(*switcher, "lit")->alpha, 0);
    // Changes made by code raise none of the five events, with or without animation.
    EXPECT_EQ(Take(), "");
}

TEST_F(SwitcherTest, OnlyADragThatEndsInMotionTurnsIt) {
    // A drag goes in eight equal steps, 25 points each for a distance of 200. Resting for three
    // frames before the lift takes the motion out of it, and the 30 frames afterwards let the knob
    // arrive before the next drag.
    const auto drag = [&](float distance, bool rests) {
        Press({0, 0});
        for (int step = 1; step <= 8; ++step) MoveTo({distance * static_cast<float>(step) / 8, 0});
        if (rests) Frame(3);
        Lift();
        Frame(30);
        return Take();
    };
    const std::string unchanged = "buttonDown down(off) buttonUp end(off) ";
    EXPECT_EQ(drag(200, true), unchanged);
    EXPECT_EQ(drag(200, false), "buttonDown down(off) changed(on) buttonUp end(on) ");
    // It is on already, so another flick to the right changes nothing; only one to the left turns
    // it off.
    EXPECT_EQ(drag(200, false), "buttonDown down(on) buttonUp end(on) ");
    EXPECT_EQ(drag(-200, false), "buttonDown down(on) changed(off) buttonUp end(off) ");
}

// Takes drags in any direction, like a list in a pager.
struct Pages : Scroller {
    // This makes the scroller a rival for sideways drags too, not only for upright ones.
    bool HasHorizontalRespond() const override { return true; }
};

TEST_F(SwitcherTest, KeepsASidewaysFlickFromWhatScrollsAroundIt) {
    auto& pages = Make<Pages>(*root, "pages", {1000, 2000});
    pages.SetMouseControl(true);
    // The switcher now lies inside the scroller, so both could claim a drag that begins on the
    // knob.
    switcher->Object().SetParent(pages.Object());
    Frame();
    const auto flick = [this](Vector2 step) {
        Press({0, 0});
        for (int i = 1; i <= 8; ++i) MoveTo(step * static_cast<float>(i));
        Lift();
        return Take();
    };
    // The upright flick covers as much way, 160 points, yet doesn't turn the switcher.
    EXPECT_EQ(flick({0, 20}), "buttonDown down(off) buttonUp end(off) ");
    EXPECT_EQ(flick({20, 0}), "buttonDown down(off) changed(on) buttonUp end(on) ");
}

}  // namespace
}  // namespace Tovu::Interface
