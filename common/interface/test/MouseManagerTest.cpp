/*
 * Plays touches, mouse buttons, wheel and stick into the global input, runs frames, and checks
 * which controls the mouse manager calls and in what order. Receivers append each call to one
 * shared string, which a test takes and compares as a whole, so a missing, extra or misplaced call
 * fails. Input queued without a frame in between reaches the manager together, which some tests
 * use on purpose. Controls are centred on their place, so one of 100 units at zero reaches from
 * -50 to 50.
 */
#include "common/interface/control/MouseManager.h"

#include <string>

#include "common/interface/control/BridgeControl.h"
#include "common/interface/control/ClippingPanel.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/ShareSheet.h"

namespace Tovu::Interface {
namespace {

// One log for all receivers, since the order between controls matters as much as the calls
// themselves. SetUp empties it so that no test sees the calls of another.
std::string calls;

// Writes down what it receives.
struct Receiver : Control {
    bool scrolls = false;
    bool takesVertical = false;
    bool takesHorizontal = false;

    void Note(const std::string& what) { calls += Name() + "." + what + " "; }
    // Rounding to whole units keeps small float errors of the conversion between screen and layout
    // out of the compared strings.
    static std::string Text(Vector2 v) {
        return "(" + std::to_string(std::lround(v.x)) + "," + std::to_string(std::lround(v.y)) + ")";
    }

    void OnBegin(Vector2) override { Note("begin"); }
    void OnEnd() override { Note("end"); }
    void OnClick(Vector2) override { Note("click"); }
    void OnMove(Vector2, Vector2 delta) override { Note("move" + Text(delta)); }
    void OnMoveRight(Vector2, Vector2 delta) override { Note("right" + Text(delta)); }
    void OnMove2(const std::array<Vector2, 2>&, const std::array<Vector2, 2>& delta) override {
        Note("move2" + Text(delta[0]) + Text(delta[1]));
    }
    // Gets speeds per second, whereas OnSlide gets the last distance and the time that it took.
    void OnSlide2(const std::array<Vector2, 2>&, const std::array<Vector2, 2>& speed) override {
        Note("slide2" + Text(speed[0]) + Text(speed[1]));
    }
    void OnSlide(Vector2, Vector2 delta, float) override { Note("slide" + Text(delta)); }
    bool OnWheel(float notches) override {
        Note("wheel" + std::to_string(std::lround(notches)));
        return true;
    }
    void OnGetFocus() override { Note("focus"); }
    void OnLoseFocus() override { Note("blur"); }
    bool IsScrollable() const override { return scrolls; }
    bool HasVerticalRespond() const override { return takesVertical; }
    bool HasHorizontalRespond() const override { return takesHorizontal; }
};

// Knows how fast the finger was that left it.
struct Flicked : Control {
    float speed = 0;
    // Dividing the distance by the time handed over with it gives units per second: 30 units in a
    // sixtieth of a second are 1800.
    void OnSlide(Vector2, Vector2 delta, float time) override { speed = delta.x / time; }
};

class TouchTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        calls.clear();
    }
    Receiver& MakeReceiver(Control& parent, const std::string& name, Vector2 size, Vector2 place = {}) {
        auto& receiver = Make<Receiver>(parent, name, size, place);
        receiver.SetMouseControl(true);
        return receiver;
    }
    const Flicked& MakeFlicked() {
        auto& flicked = Make<Flicked>(*root, "a", {800, 800});
        flicked.SetMouseControl(true);
        Frame();
        return flicked;
    }
    // Empties the log as it reads it, so each check covers just the calls since the last one.
    // Tests also call it to drop calls that don't matter to them.
    static std::string Take() { return std::exchange(calls, {}); }
};

TEST_F(TouchTest, ATapIsAClickUntilItTravelsTooFar) {
    MakeReceiver(*root, "a", {400, 400});
    Frame();
    Tap({10, 10});
    EXPECT_EQ(Take(), "a.focus a.begin a.click a.end ");
    Press({0, 0});
    MoveTo({63, 0});  // a fifth of an inch is 64 pixels here
    Lift();
    // The focus outlasts a sequence, so a second touch on the same control brings no focus call. A
    // sequence that has moved and still clicks gets a slide of (0,0), so a click flings nothing.
    EXPECT_EQ(Take(), "a.begin a.move(63,0) a.click a.slide(0,0) a.end ");
    Press({0, 0});
    MoveTo({70, 0});
    // Coming back to the start doesn't restore the click: having once been 70 away, past the 64,
    // makes it a drag for good.
    MoveTo({0, 0});
    Lift();
    EXPECT_EQ(Take(), "a.begin a.move(70,0) a.move(-70,0) a.slide(-70,0) a.end ");
}

TEST_F(TouchTest, ASecondTapDoesNotMeanWhatTheFirstOneHasUncovered) {
    enum Change { Goes, Slides, ShowsSomethingElse };
    struct Case {
        Change change;
        int frames;
        float place;
        bool isMeant;
    };
    MakeReceiver(*root, "below", {400, 400});
    // At the same place and 15 frames after the first tap, the second is dropped however the cover
    // went. It counts when it lands 150 units away or comes 40 frames later.
    for (const auto& [change, frames, place, isMeant] : {Case{Goes, 15, 0, false},
                                                         {Slides, 15, 0, false},
                                                         {ShowsSomethingElse, 15, 0, false},
                                                         {Goes, 15, 150, true},
                                                         {Goes, 40, 0, true}}) {
        Receiver& cover = MakeReceiver(*root, "cover", {400, 400});
        // The wait parts the rounds. Without it the first tap of a round could itself be dropped
        // as an impatient one, because the cover has only just appeared.
        Frame(60);
        Tap({0, 0});
        if (change == Slides) cover.borderMin.x = 2000;
        if (change == ShowsSomethingElse) {  // as the rows that a list uses again
            cover.SetActive(false);
            cover.SetActive(true);
        }
        if (change == Goes) cover.Object().Destroy();
        Frame(frames);
        Take();
        Tap({place, 0});
        EXPECT_EQ(!Take().empty(), isMeant) << change << ' ' << frames << ' ' << place;
        // The rest is about taps that were dropped. Both kinds of round that leave here have
        // destroyed their cover already.
        if (isMeant) continue;
        Press({place, 0});
        // 30 units are still within the range of a tap, so the control hears nothing. At 90 the
        // press turns out to be a drag, and its begin is made up for.
        MoveTo({place + 30, 0});
        EXPECT_EQ(Take(), "") << "the finger trembles";
        MoveTo({place + 90, 0});
        EXPECT_NE(Take().find("begin"), std::string::npos) << "a drag is meant";
        Lift();
        // A cover that slid away or was shown again still exists and would lie over the next
        // round.
        if (change != Goes) cover.Object().Destroy();
    }
}

TEST_F(TouchTest, ASecondTapDoesNotMeanWhatHasComeOverTheFirstOne) {
    MakeReceiver(*root, "button", {100, 100});
    Frame();
    Tap({0, 0});
    MakeReceiver(*root, "question", {400, 400});
    // The first tap on the question is dropped and the second gets through, so a dropped tap
    // doesn't start the wait anew.
    for (const bool isMeant : {false, true}) {
        Take();
        Frame(15);
        Tap({0, 0});
        EXPECT_EQ(Take().find("question.begin") != std::string::npos, isMeant);
    }
}

TEST_F(TouchTest, NobodyMeansWhatHasJustComeUnderAnImpatientFinger) {
    MakeReceiver(*root, "below", {400, 400});
    Receiver& cover = MakeReceiver(*root, "cover", {400, 400});
    Frame();
    Tap({0, 0});
    Frame(20);
    cover.Object().Destroy();  // after a third of a second
    // The cover goes 20 frames after the first tap, yet the next two taps are dropped, so the time
    // since the change counts too, not just the time since the tap. The third one reaches what
    // lies below.
    for (const bool isMeant : {false, false, true}) {
        Frame(5);
        Take();
        Tap({0, 0});
        EXPECT_EQ(Take().find("below.begin") != std::string::npos, isMeant);
    }
}

TEST_F(TouchTest, NobodyMeansAnApplicationThatIsLeft) {
    MakeReceiver(*root, "feedback", {400, 400});
    Frame();
    Tap({0, 0});
    Engine::Global<Engine::DeviceServices>().sharing.Open("", "text", "", "");
    // The control stays as it was throughout. Opening the share sheet alone makes the next two
    // taps count for nothing, and the third is heard again.
    for (const bool isMeant : {false, false, true}) {
        Take();
        Frame(10);
        Tap({0, 0});
        EXPECT_EQ(!Take().empty(), isMeant);
    }
}

TEST_F(TouchTest, AFingerThatThePhoneTakesAwayTapsNothing) {
    MakeReceiver(*root, "share", {400, 400});
    Frame();
    Press({0, 0});
    Engine::Global<Engine::Scene>().Pause(true);  // its own page has come over the application
    Engine::Global<Input>().TakeAll();
    Engine::Global<Engine::Scene>().Pause(false);
    Frame();
    // The sequence is closed with an end, so the control isn't left pressed, but without click or
    // slide. The later lift belongs to no sequence and brings no call.
    EXPECT_EQ(Take(), "share.focus share.begin share.end ");
    Lift();
    EXPECT_EQ(Take(), "");
}

TEST_F(TouchTest, AFingerThatAnotherWindowTakesOverTapsNothing) {
    MakeReceiver(*root, "remove", {400, 400});
    Frame();
    Press({0, 0});
    Engine::Global<Input>().LoseTouches();
    Frame();
    EXPECT_EQ(Take(), "remove.focus remove.begin remove.end ");
    Tap({0, 0});
    // The tap was complete before the touches were lost, so its click must survive, unlike that of
    // the finger above, which was still down.
    Engine::Global<Input>().LoseTouches();
    Frame();
    EXPECT_EQ(Take(), "remove.begin remove.click remove.end ") << "this one had let go before";
}

TEST_F(TouchTest, TheInnermostAndNearestControlIsHit) {
    Receiver& outer = MakeReceiver(*root, "outer", {400, 400});
    MakeReceiver(outer, "inner", {100, 100});
    Receiver& near = MakeReceiver(*root, "near", {100, 100}, {100, 0});
    near.Object().SetLocalPosition({0, 0, -5});
    // A smaller z is nearer: outer at -10 lies before near at -5. At (100,0) both are under the
    // finger and inner, which ends at 50, is not.
    outer.Object().SetLocalPosition({0, 0, -10});
    Frame();
    Tap({0, 0});
    EXPECT_EQ(Take(), "inner.focus inner.begin inner.click inner.end ");
    Tap({100, 0});
    EXPECT_EQ(Take(), "inner.blur outer.focus outer.begin outer.click outer.end ");
    // Just under half visible is no longer hit, so the touch falls through to the control behind.
    outer.alpha = 0.49f;
    // Gives the change time to age; a tap right after it would be dropped as not meant.
    Frame(30);
    Tap({100, 0});
    EXPECT_EQ(Take(), "outer.blur near.focus near.begin near.click near.end ");
}

TEST_F(TouchTest, APartInFrontOfItsNeighboursStaysBehindWhatCoversThemAll) {
    Receiver& below = MakeReceiver(*root, "below", {400, 400});
    MakeReceiver(below, "front", {100, 100}).Object().SetLocalPosition({0, 0, -1});
    MakeReceiver(below, "back", {100, 100});
    Frame();
    Tap({0, 0});
    EXPECT_EQ(Take(), "front.focus front.begin front.click front.end ");
    // The cover is at depth 0 and front at -1, yet the cover wins. Depth orders the children of
    // one parent, and the cover comes after below as a whole, with all that below holds.
    MakeReceiver(*root, "cover", {400, 400});
    Frame(30);
    Tap({0, 0});
    EXPECT_EQ(Take(), "front.blur cover.focus cover.begin cover.click cover.end ");
}

TEST_F(TouchTest, AVerticalListInsideAPagerLocksTheSequenceToItsAxis) {
    Receiver& pager = MakeReceiver(*root, "pager", {800, 800});
    Receiver& list = MakeReceiver(pager, "list", {800, 800});
    MakeReceiver(list, "row", {800, 100});
    pager.takesHorizontal = true;
    list.takesVertical = list.scrolls = true;
    list.SetMoveSensitivity(5);
    Frame();
    Press({0, 0});
    MoveTo({2, 10});  // a tremble
    EXPECT_EQ(Take(), "row.focus row.begin ");
    MoveTo({2, 40});
    // The drag is vertical, so the row gives the touch up to the list, the nearest ancestor that
    // takes this axis; the pager hears nothing. The move counts from the tremble at 10, so it is
    // 30 and not 40, and its sideways part is cut to zero.
    EXPECT_EQ(Take(), "row.end list.begin row.blur list.focus list.move(0,30) ");
    MoveTo({0, 80});
    EXPECT_EQ(Take(), "list.move(0,40) ");
    MoveTo({90, 80});
    EXPECT_EQ(Take(), "");
    Lift();
    // A purely sideways move is withheld from the list, but the slide passes on the last move
    // uncut, as (90,0).
    EXPECT_EQ(Take(), "list.slide(90,0) list.end ");
}

TEST_F(TouchTest, TwoFingersNeverClick) {
    MakeReceiver(*root, "a", {800, 800});
    Frame();
    // The first finger goes down without a frame of its own, so both arrive together and one
    // sequence begins with two fingers.
    Engine::Global<Engine::Input>().PressTouch(1, Pixel({-50, 0}));
    Press({50, 0}, 2);
    MoveTo({80, 0}, 2);
    EXPECT_EQ(Take(), "a.focus a.begin a.move2(0,0)(30,0) ");
    Lift(2);
    Frame();
    Lift(1);
    Frame(2);
    // The fingers leave one after the other, but the end comes once, with neither click nor slide.
    EXPECT_EQ(Take(), "a.end ");
}

TEST_F(TouchTest, AFlickIsAsFastAsItsLastMoveHoweverLongTheFrameOfThatTook) {
    const Flicked& flicked = MakeFlicked();
    Press({0, 0});
    auto& clock = Engine::Global<Engine::Clock>();
    // The move takes 100 units in a tenth of a second, which is 1000 per second. Measured by the
    // short frame of the lift, it would come out ten times too fast.
    clock.SetFixedStep(0.1);
    MoveTo({100, 0});
    clock.SetFixedStep(0.01);
    Lift();
    EXPECT_NEAR(flicked.speed, 1000, 1);
}

TEST_F(TouchTest, AFlickIsAsFastWhereverInAFrameTheFingerLeaves) {
    const Flicked& flicked = MakeFlicked();
    for (const float part : {0.0f, 0.1f, 0.5f, 1.0f}) {
        Press({0, 0});
        for (const float x : {30.0f, 60.0f, 90.0f}) MoveTo({x, 0});
        // Move and release fall into the same frame. With part 0.1 the finger covers only 3 units
        // in it, which over a whole frame would look like 180 per second rather than 1800.
        Engine::Global<Engine::Input>().MoveTouch(1, Pixel({90 + 30 * part, 0}));
        Lift();
        Frame();
        EXPECT_NEAR(flicked.speed, 1800, 1) << part;
    }
}

TEST_F(TouchTest, AFlickWithinOneLongFrameIsNoFasterThanTheFinger) {
    const Flicked& flicked = MakeFlicked();
    auto& clock = Engine::Global<Engine::Clock>();
    auto& input = Engine::Global<Engine::Input>();
    // Press, move and release wait for one frame of a tenth of a second, so 100 units make 1000
    // per second. The short frames after it must not be what the distance is divided by.
    input.PressTouch(1, Pixel({0, 0}));
    input.MoveTouch(1, Pixel({100, 0}));
    input.ReleaseTouch(1);
    clock.SetFixedStep(0.1);
    Frame();
    clock.SetFixedStep(0.01);
    Frame(2);
    EXPECT_NEAR(flicked.speed, 1000, 1);
}

TEST_F(TouchTest, APinchEndsAtTheSpeedOfBothFingers) {
    MakeReceiver(*root, "a", {800, 800});
    Frame();
    auto& input = Engine::Global<Engine::Input>();
    input.PressTouch(1, Pixel({-50, 0}));
    Press({50, 0}, 2);
    Frame();
    Take();
    input.MoveTouch(1, Pixel({-50, 10}));
    input.MoveTouch(2, Pixel({50, 30}));
    Lift(2);
    // At 60 frames a second, 10 and 30 units in one frame are 600 and 1800. No end follows yet,
    // because the first finger is still down.
    EXPECT_EQ(Take(), "a.move2(0,10)(0,30) a.slide2(0,600)(0,1800) ");
}

TEST_F(TouchTest, AThirdFingerMayTakeThePlaceOfAnother) {
    MakeReceiver(*root, "a", {800, 800});
    Frame();
    Engine::Global<Engine::Input>().PressTouch(1, Pixel({-50, 0}));
    Press({50, 0}, 2);
    Press({300, 0}, 3);
    Lift(1);
    Take();
    MoveTo({60, 0}, 2);
    // After the first finger has left, the pair is fingers 2 and 3. Each move is measured against
    // the same finger's last place; comparing finger 3 with the one it replaced would give a leap
    // of 350.
    EXPECT_EQ(Take(), "a.move2(10,0)(0,0) ") << "nothing leaps";
    Lift(2);
    Engine::Global<Engine::Input>().MoveTouch(3, Pixel({310, 0}));
    Press({0, 0}, 1);
    // The pair is now finger 3, which moved by 10, and the new finger 1, which starts with no
    // movement.
    EXPECT_EQ(Take(), "a.move2(10,0)(0,0) ") << "nor when it comes a moment after the other has left";
}

TEST_F(TouchTest, TheOtherMouseButtonDragsInItsOwnWay) {
    MakeReceiver(*root, "a", {800, 800});
    Frame();
    auto& input = Engine::Global<Engine::Input>();
    input.SetRightButton(true);
    for (const float x : {0.0f, 20.0f}) {
        input.MovePointer(Pixel({x, 0}));
        Frame();
    }
    EXPECT_EQ(Take(), "a.focus a.begin a.right(20,0) ");
    input.SetRightButton(false);
    Frame();
    EXPECT_EQ(Take(), "a.end ") << "neither a click nor a fling";
    Tap({0, 0});
    EXPECT_EQ(Take(), "a.begin a.click a.end ");
}

TEST_F(TouchTest, AStickMovesWhatLiesInTheCorner) {
    MakeReceiver(*root, "corner", {100, 100}, {-450, -950});
    Frame();
    auto& input = Engine::Global<Engine::Input>();
    input.SetStick({1, 0});
    Frame(2);
    // The stick needs no touch: it begins a sequence on the control in the lower left corner and
    // moves it by 50 in each frame, the first included. Letting go brings an end without click or
    // slide.
    EXPECT_EQ(Take(), "corner.focus corner.begin corner.move(50,0) corner.move(50,0) ");
    input.SetStick({});
    Frame(2);
    EXPECT_EQ(Take(), "corner.end ");
}

TEST_F(TouchTest, TheFocusMayMoveInsideAControl) {
    Receiver& outer = MakeReceiver(*root, "outer", {400, 400});
    MakeReceiver(outer, "inner", {100, 100});
    Frame();
    Tap({150, 0});
    Take();
    Tap({0, 0});
    // The outer control gets no blur, since the focus stays within it. In the other direction,
    // from inner to outer, the inner one does lose it.
    EXPECT_EQ(Take(), "inner.focus inner.begin inner.click inner.end ");
}

TEST_F(TouchTest, TellsWhereASequenceBeganAndHowFarItIs) {
    auto& mouse = Engine::Global<MouseManager>();
    MakeReceiver(*root, "a", {100, 100});
    Frame();
    std::string begun;
    mouse.MouseBegin.Add([&](Vector2 at, Control* hit) {
        // Listeners also hear of touches that hit no control, with null for the control.
        begun += Receiver::Text(at - Pixel({})) + (hit ? hit->Name() : "none") + " ";
    });
    Tap({300, 0});
    Press({10, 0});
    EXPECT_EQ(begun, "(300,0)none (10,0)a ");
    MoveTo({20, 0});
    MoveTo({30, 5});
    // The track runs from the press to the present place, (30,5) less (10,0), and goes back to
    // zero once the finger has left.
    EXPECT_EQ(mouse.Track(), Vector2(20, 5));
    const double active = Engine::Global<Engine::Clock>().RealTime();
    Lift();
    Frame(10);
    EXPECT_EQ(mouse.Track(), Vector2());
    // The ten idle frames after the lift don't count as activity. The tolerance covers the frame
    // in which the lift is handled.
    EXPECT_NEAR(mouse.LastActivityTime(), active, 1.5 * kFrame);
}

TEST_F(TouchTest, ASequenceEndsForTheAxisThatItBelongsTo) {
    auto& mouse = Engine::Global<MouseManager>();
    Receiver& a = MakeReceiver(*root, "a", {400, 400});
    Frame();
    for (const bool vertical : {false, true}) {
        a.takesVertical = vertical;
        a.takesHorizontal = !vertical;
        Press({0, 0});
        Take();
        // Resetting the axis that the control doesn't take must leave its sequence alone;
        // resetting its own axis ends it at once, without a frame.
        vertical ? mouse.ResetHorizontalResponder() : mouse.ResetVerticalResponder();
        EXPECT_EQ(Take(), "");
        vertical ? mouse.ResetVerticalResponder() : mouse.ResetHorizontalResponder();
        EXPECT_EQ(Take(), "a.end ");
        Lift();
        Frame();
    }
    mouse.UnregisterAll();
    Tap({0, 0});
    EXPECT_EQ(Take(), "");
}

TEST_F(TouchTest, ABridgeGivesItsTouchesToAnotherControl) {
    auto& target = Make<Receiver>(*root, "target", {100, 100}, {300, 0});
    auto& bridge = Make<BridgeControl>(*root, "bridge", {100, 100});
    bridge.destination = &target;
    bridge.SetMouseControl(true);
    MakeReceiver(*root, "other", {100, 100}, {0, 300});
    Frame();
    Tap({0, 0});
    // The target lies elsewhere and has no mouse control of its own. It is handed begin, click and
    // end but no focus call, though it does hear of the blur later.
    EXPECT_EQ(Take(), "target.begin target.click target.end ");
    Tap({0, 300});
    EXPECT_EQ(Take(), "target.blur other.focus other.begin other.click other.end ");
}

TEST_F(TouchTest, WhatAClippingPanelHidesIsNotHit) {
    Control& list = Make(*root, "list", {400, 400});
    auto& panel = Make<ClippingPanel>(list, "panel", {400, 400});
    panel.anchor = {Anchor::BothSides, Anchor::BothSides};
    Receiver& row = MakeReceiver(list, "row", {400, 100}, {0, 200});
    row.Object().SetLayer(Engine::LayerByName("List"));
    MakeReceiver(*root, "free", {100, 100}, {0, 300});
    Frame();
    // The row reaches from 150 to 250, but the list it is clipped to ends at 200, so 190 hits it
    // and 210 doesn't. The free control lies outside the list and isn't clipped.
    Tap({0, 190});
    EXPECT_EQ(Take(), "row.focus row.begin row.click row.end ");
    Tap({0, 210});
    EXPECT_EQ(Take(), "");
    Tap({0, 300});
    EXPECT_EQ(Take(), "row.blur free.focus free.begin free.click free.end ");
}

TEST_F(TouchTest, TheWheelReachesWhatScrollsUnderThePointer) {
    Receiver& list = MakeReceiver(*root, "list", {400, 400});
    list.scrolls = true;
    MakeReceiver(list, "row", {400, 100});
    struct Switch : Control {  // takes drags, but knows no wheel
        bool IsScrollable() const override { return true; }
    };
    Make<Switch>(list, "switch", {400, 100}, {0, 100}).SetMouseControl(true);
    Frame();
    // The row doesn't scroll and the switch has no OnWheel of its own, so in both places the turn
    // goes on to the list. It begins no sequence and moves no focus.
    for (const Vector2 place : {Vector2{0, 0}, Vector2{0, 100}}) {
        Engine::Global<Engine::Input>().MovePointer(Pixel(place));
        Engine::Global<Engine::Input>().TurnWheel(-2);
        Frame();
        EXPECT_EQ(Take(), "list.wheel-2 ");
    }
}

TEST_F(TouchTest, ADestroyedControlGetsNothingMore) {
    Receiver& a = MakeReceiver(*root, "a", {400, 400});
    Frame();
    Press({0, 0});
    a.Object().Destroy();
    Take();
    MoveTo({100, 0});
    Lift();
    EXPECT_EQ(Take(), "");
    // The manager must also let go of the focus, or it would keep pointing at a control that is
    // gone.
    EXPECT_EQ(Engine::Global<MouseManager>().FocusControl(), nullptr);
}

TEST_F(TouchTest, AHiddenListFollowsNoFinger) {
    Receiver& list = MakeReceiver(*root, "list", {400, 400});
    list.takesVertical = true;
    MakeReceiver(list, "row", {400, 100});
    Frame();
    Press({0, 0});
    list.SetActive(false);  // as when the back key closes its page
    Take();
    // A vertical drag of 80 would normally pass from the row to the list, which must not happen
    // once the list is hidden.
    MoveTo({0, 80});
    Lift();
    EXPECT_EQ(Take(), "");
}

TEST_F(TouchTest, ARowThatLosesTheTouchMayEndItForItsListToo) {
    struct LastRow : Receiver {
        std::function<void()> leave;
        // Runs in the middle of the handover, after the row has lost the touch and before the list
        // would begin. Whatever it destroys or turns off must be noticed before the handover goes
        // on.
        void OnEnd() override { leave(); }
    };
    Receiver& list = MakeReceiver(*root, "list", {400, 400});
    list.takesVertical = true;
    auto& row = Make<LastRow>(list, "row", {400, 100});
    row.SetMouseControl(true);
    Frame();
    // Destroying the list takes the row with it, so this way has to come last.
    const std::function<void()> kWays[] = {[] { Engine::Global<MouseManager>().SetActive(false); },
                                           [&] { list.Object().Destroy(); }};
    for (const auto& way : kWays) {
        Engine::Global<MouseManager>().SetActive(true);
        row.leave = way;
        Press({0, 0});
        MoveTo({0, 80});
        EXPECT_EQ(Take().find("list.begin"), std::string::npos);
        EXPECT_EQ(Engine::Global<MouseManager>().CurrentControl(), nullptr);
        Lift();
        Frame();
    }
}

TEST_F(TouchTest, TurningTheDispatcherOffEndsTheSequence) {
    MakeReceiver(*root, "a", {400, 400});
    Frame();
    Press({0, 0});
    Take();
    Engine::Global<MouseManager>().SetActive(false);
    // The end comes at once, before any frame, and the later lift finds no sequence to close.
    EXPECT_EQ(Take(), "a.end ");
    Lift();
    EXPECT_EQ(Take(), "");
}

TEST_F(TouchTest, AFingerThatComesWhileTheDispatcherIsOffDragsOnceItIsOn) {
    auto& mouse = Engine::Global<MouseManager>();
    MakeReceiver(*root, "a", {400, 400});
    Frame();
    Press({0, 0});
    mouse.SetActive(false);  // as when a drag has set the legend in motion
    MoveTo({10, 0});
    mouse.SetActive(true);
    MoveTo({90, 0});
    EXPECT_EQ(Take(), "a.focus a.begin a.end ") << "this finger has had its turn";
    for (const bool drags : {true, false}) {
        mouse.SetActive(false);
        Lift();
        Press({0, 0});
        Take();
        mouse.SetActive(true);
        Frame();
        if (drags) MoveTo({90, 0});
        // A finger that came down while the dispatcher was off is watched but not begun. Dragging
        // begins it with the full 90 units from where it was pressed; resting or lifting brings no
        // call.
        EXPECT_EQ(Take(), drags ? "a.begin a.move(90,0) " : "");
    }
    Lift();
    EXPECT_EQ(Take(), "") << "who taps has not seen yet where things come to rest";
}

}  // namespace
}  // namespace Tovu::Interface
