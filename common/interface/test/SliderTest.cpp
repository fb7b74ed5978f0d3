/*
 * Presses, drags and lifts fingers on sliders with one and with two thumbs, and checks the
 * progress, the thumbs shown and the events. All sliders are 400 points wide around 0 at a scale
 * of 1, so without insets a finger at x means a progress of (x + 200) / 400. Two themes recur in
 * both kinds: a drag across the slider belongs to the list around it, and a second finger must not
 * move a thumb.
 */
#include "common/interface/sliders/Slider.h"

#include <string>

#include "common/interface/sliders/RangeSlider.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

class SliderTest : public InterfaceTest {
protected:
    // 400 points long, with thumbs of 40.
    template <class T>
    T& MakeSlider(std::initializer_list<const char*> thumbs, Vector2 insets = {}) {
        T* made = nullptr;
        root->Object().Instantiate(
            [&](Engine::SceneObject& object) {
                made = &object.Add<T>();
                made->designSize = {400, 60};
                for (const char* thumb : thumbs) object.AddChild(thumb).Add<Control>().designSize = {40, 40};
                auto& track = object.AddChild("track").Add<Control>();
                track.anchor[0] = Anchor::MinSide;
                track.borderMin.x = insets.x;
                track.borderMax.x = insets.y;
            },
            "slider");
        made->SetForcedScaleRecursive(1);
        Frame();
        return *made;
    }
    static float Place(const Control& slider, const char* child) {
        return GetChild<Control>(slider, child)->Position().x;
    }
};

TEST_F(SliderTest, TheThumbStaysUnderTheFingerAndInsideItsInsets) {
    auto& slider = MakeSlider<Slider>({"normal", "pressed"}, {20, 60});
    struct Case {
        float finger;
        float thumb;
        double progress;
    };
    // The insets of 20 and 60 leave the thumb the way from -180 to 140, so a finger at -20 gives
    // 160 / 320 = 0.5. At 219 and -219 the finger is past the slider's own edge but still takes
    // the thumb, which stops at the end of its way.
    for (const Case& c : {Case{-180, -180, 0}, {-20, -20, 0.5}, {140, 140, 1}, {219, 140, 1}, {-219, -180, 0}}) {
        Press({c.finger, 0});
        EXPECT_NEAR(slider.Progress, c.progress, 1e-6);
        EXPECT_FLOAT_EQ(Place(slider, "pressed"), c.thumb);
        EXPECT_FALSE(GetChild<Control>(slider, "normal")->Object().IsActive());
        const auto& track = *GetChild<Control>(slider, "track");
        EXPECT_FLOAT_EQ(track.Position().x + track.Size().x / 2, c.thumb);
        Lift();
        Frame();
    }
}

TEST_F(SliderTest, TellsOfEachChangeAndOfItsEnd) {
    auto& slider = MakeSlider<Slider>({"normal"});
    std::string calls;
    slider.OnChanged.Add([&](Slider&, double progress, bool moving) {
        calls += std::to_string(progress).substr(0, 4) + (moving ? "m " : " ");
    });
    slider.OnSlideEnd.Add([&](Slider&) { calls += "end"; });
    Press({-100, 0});
    MoveTo({100, 0});
    Lift();
    Frame();
    // The press and the lift report with moving false, only the drag with true. The end is told
    // after the last change.
    EXPECT_EQ(calls, "0.25 0.75m 0.75 end");
}

TEST_F(SliderTest, NoThumbStaysPressedWhenItsPageCloses) {
    auto& slider = MakeSlider<Slider>({"normal", "pressed"});
    auto& range = MakeSlider<RangeSlider>({"normalLow", "pressedLow", "normalHigh", "pressedHigh"});
    // Both sliders lie at the same place, so each is switched off at the end of its turn to let
    // the press reach the other.
    for (const auto& [control, normal] : {std::pair<Control*, const char*>{&range, "normalLow"}, {&slider, "normal"}}) {
        Press({-100, 0});
        EXPECT_FALSE(GetChild<Control>(*control, normal)->Object().IsActive());
        control->SetActive(false);
        // The finger leaves while the control is inactive, so the control cannot count on the lift
        // to bring its normal thumb back.
        Lift();
        control->SetActive(true);
        EXPECT_TRUE(GetChild<Control>(*control, normal)->Object().IsActive());
        control->SetActive(false);
        Frame();
    }
}

TEST_F(SliderTest, ADragAcrossItScrollsTheListAroundIt) {
    auto& list = Make<Scroller>(*root, "list", {1000, 2000});
    list.SetMouseControl(true);
    auto& slider = MakeSlider<Slider>({"normal"});
    slider.Object().SetParent(list.Object());
    Frame();
    int ends = 0;
    slider.OnSlideEnd.Add([&](Slider&) { ++ends; });
    Press({100, 0});
    EXPECT_DOUBLE_EQ(slider.Progress, 0.75);
    // The move is 5 along the slider and 100 across it, so the list takes over: the slide ends at
    // once, and the 0.75 of the press is undone.
    MoveTo({105, 100});
    EXPECT_EQ(ends, 1);
    EXPECT_DOUBLE_EQ(slider.Progress, 0.5) << "nobody meant the slider";
    MoveTo({150, 110});
    EXPECT_DOUBLE_EQ(slider.Progress, 0.5);
}

TEST_F(SliderTest, AnotherFingerOnTheScreenDoesNotMoveIt) {
    auto& slider = MakeSlider<Slider>({"normal"});
    Press({0, 0});
    MoveTo({100, 0});
    Press({-450, -300}, 2);  // of the hand that holds the phone
    // The finger that held the thumb is gone while the other is still down. Following that one
    // would pull the progress to 0.
    Lift(1);
    for (const float x : {-445.0f, -440.0f}) MoveTo({x, -300}, 2);
    EXPECT_DOUBLE_EQ(slider.Progress, 0.75);
    Lift(2);
    Frame();
    EXPECT_DOUBLE_EQ(slider.Progress, 0.75);
}

class RangeSliderTest : public SliderTest {
protected:
    // Hides the fixture's own Make, which is why a test below has to name InterfaceTest::Make.
    RangeSlider& Make(float low, float high) {
        auto& slider = MakeSlider<RangeSlider>({"normalLow", "normalHigh", "pressedLow", "pressedHigh"});
        slider.Progress = FloatRange::CreateFromBounds(low, high);
        Frame();
        return slider;
    }
    static void PressAt(float progress) { Press({progress * 400 - 200, 0}); }
    static void DragTo(float progress) { MoveTo({progress * 400 - 200, 0}); }
    static void ExpectRange(const RangeSlider& slider, float low, float high) {
        EXPECT_NEAR(slider.Progress.low, low, 1e-5);
        EXPECT_NEAR(slider.Progress.High(), high, 1e-5);
    }
};

TEST_F(RangeSliderTest, TheNearerThumbFollowsTheFinger) {
    auto& slider = Make(0.25f, 0.75f);
    PressAt(0.5f);
    // The finger is equally far from both thumbs, and then the low one goes. The later press at
    // 0.65 is 0.15 from the low and 0.1 from the high one, so the high one goes.
    ExpectRange(slider, 0.5f, 0.75f);
    EXPECT_TRUE(GetChild<Control>(slider, "pressedLow")->Object().IsActive());
    EXPECT_TRUE(GetChild<Control>(slider, "normalHigh")->Object().IsActive());
    Lift();
    Frame();
    PressAt(0.65f);
    ExpectRange(slider, 0.5f, 0.65f);
    EXPECT_FLOAT_EQ(Place(slider, "pressedHigh"), 60);
    EXPECT_FLOAT_EQ(GetChild<Control>(slider, "track")->Size().x, 60);
}

TEST_F(RangeSliderTest, ADragAcrossItLeavesItAsItWas) {
    auto& list = InterfaceTest::Make<Scroller>(*root, "list", {1000, 2000});
    list.SetMouseControl(true);
    auto& slider = Make(0.25f, 0.75f);
    slider.Object().SetParent(list.Object());
    Frame();
    PressAt(0.4f);
    ExpectRange(slider, 0.4f, 0.75f);
    MoveTo({-40, 100});
    // Both ends return to their values from before the press.
    ExpectRange(slider, 0.25f, 0.75f);
}

TEST_F(RangeSliderTest, AnotherFingerOnTheScreenDoesNotMoveIt) {
    auto& slider = Make(0.25f, 0.75f);
    PressAt(0.25f);
    DragTo(0.4f);
    Press({450, -300}, 2);
    Lift(1);
    for (const float x : {445.0f, 440.0f}) MoveTo({x, -300}, 2);
    Lift(2);
    ExpectRange(slider, 0.4f, 0.75f);
}

// A press picks its thumb once, and the drag keeps it. The other end stays at 0.6 throughout: with
// the finger at 0.7 it is the low end, with the finger at 0.1 the high one.
TEST_F(RangeSliderTest, PassingTheOtherThumbTakesItAlong) {
    auto& slider = Make(0.2f, 0.6f);
    PressAt(0.2f);
    DragTo(0.5f);  // nearer to the other thumb, which does not move yet
    ExpectRange(slider, 0.5f, 0.6f);
    DragTo(0.7f);
    ExpectRange(slider, 0.6f, 0.7f);
    DragTo(0.1f);
    ExpectRange(slider, 0.1f, 0.6f);
}

}  // namespace
}  // namespace Tovu::Interface
