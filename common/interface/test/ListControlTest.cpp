/*
 * Runs a list with simple rows frame by frame, touching it through the raw input, and checks where
 * its rows lie and where its scrolling ends. A test sets the counts and lengths of the rows and
 * runs a frame, in which the list asks for them and creates those in view. Fingers, wheel or
 * direct calls then move it, and the result is read from the scroll position, from the rows'
 * places as text or from the log of taps. Distances are points from the list's beginning, while
 * touches count from the middle of the screen with y upwards, so y = 250 is the list's upper edge.
 * Changed counts or lengths need a reset of the content before rows that already exist follow
 * them.
 */
#include "common/interface/lists/ListControl.h"

#include <string>
#include <vector>

#include <fmt/format.h>

#include "common/interface/buttons/Button.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/sliders/Slider.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

// Sections of rows 100 points long below headers of 40, in a view of 500.
struct Rows : ListControl {
    // One entry for each section. A test that changes it after the first frame has to call
    // ResetContent or RenewContent as well.
    std::vector<int> counts = {20};
    // At 0 there are no headers at all, since CreateHeader then returns null.
    float header = 0;
    float row = 100;
    // When set, rows that leave are not destroyed, so a test can look at them afterwards.
    bool keepsRows = false;
    // Decides who gets a touch: the row or header under the finger, or the list behind it, which
    // then reports the tap in taps. It is read when a row is made, so existing rows keep their old
    // setting until a reset.
    bool rowsTakeTouches = false;
    bool rowsWrap = false;  // twice as long in half the width
    // A log of the clicks in their order, each followed by a space, such as "h0 0.1 beside ".
    std::string taps;

    int SectionCount() const override { return static_cast<int>(counts.size()); }
    int ItemCount(int section) const override { return counts[static_cast<std::size_t>(section)]; }
    float GetHeaderSpace(int) const override { return header; }
    // The length is 100 at a width of 500 and 200 at 250. The lower limit of 1 prevents a division
    // by zero while the list has no width yet.
    float GetItemSpace(int, int) const override { return rowsWrap ? row * 500 / std::max(1.0f, Size().x) : row; }
    Control* Make(const std::string& name) {
        auto& made = Object().AddChild(name).Add<Control>();
        made.forcedScale = 1;
        made.designSize = {500, 500};
        made.SetMouseControl(rowsTakeTouches);
        return &made;
    }
    Control* CreateHeader(int section) override { return header > 0 ? Make(fmt::format("h{}", section)) : nullptr; }
    Control* CreateItem(int section, int index) override { return Make(fmt::format("{}.{}", section, index)); }
    bool WillItemDestroy(Control&, int, int) override { return !keepsRows; }
    void OnHeaderClick(int section) override { taps += fmt::format("h{} ", section); }
    void OnItemClick(int section, int index) override { taps += fmt::format("{}.{} ", section, index); }
    void OnBesideClick() override { taps += "beside "; }
};

class ListControlTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        list = &Make<Rows>(*root, "list", {500, 500});
        list->SetMouseControl(true);
    }
    // The rows that show, each with the distance of its beginning from the list's.
    std::string Shown() const {
        std::string result;
        // The order is that of the children, not of their places, which is why headers come after
        // the rows in the expected texts.
        for (int i = 0; i < list->Object().ChildCount(); ++i) {
            const Engine::SceneObject& row = *list->Object().Child(i);
            if (!row.IsActive() || row.Name() == "ClippingPanel") continue;
            const Control& control = *row.Get<Control>();
            // Positions are those of centres, measured from the middle of the screen. A row 100
            // long with its centre at y = 200 begins at 250 - 200 - 50 = 0. On the horizontal axis
            // the beginning is the left edge, so the signs turn round.
            const float place = list->dimension == 1 ? 250 - control.Position().y - control.Size().y / 2
                                                     : 250 + control.Position().x - control.Size().x / 2;
            result += fmt::format("{}:{:.0f} ", row.Name(), place);
        }
        return result;
    }
    void ScrollTo(double pos) {
        // The second argument asks for a glide and the third for a rest at a whole row. With both
        // false the list stays exactly at the wished place, even between two rows.
        list->ScrollToPos(pos, false, false);
        Frame();
    }
    // Drags upwards in ten steps.
    void Drag(float step) {
        // The finger stays down at the end, so that each test decides when and how it lifts. As
        // every step takes one frame, the speed is 60 times the step in points a second.
        Press({0, 0});
        for (int i = 1; i <= 10; ++i) MoveTo({0, step * static_cast<float>(i)});
    }

    Rows* list = nullptr;
};

TEST_F(ListControlTest, OnlyRowsInViewExist) {
    list->counts = {10000};
    Frame();
    EXPECT_EQ(Shown(), "0.0:0 0.1:100 0.2:200 0.3:300 0.4:400 ");
    ScrollTo(500050);
    // 500050 is 5000 rows and a half, so row 5000 begins 50 points before the view and six rows
    // touch it.
    EXPECT_EQ(Shown(), "0.5000:-50 0.5001:50 0.5002:150 0.5003:250 0.5004:350 0.5005:450 ");
    // Six rows and one child that Shown leaves out: the number depends on the view, not on the
    // 10000 rows.
    EXPECT_EQ(list->Object().ChildCount(), 7);
    EXPECT_EQ(list->FirstVisibleItem(), (KineticList::ItemIndex{0, 5000}));
    EXPECT_FALSE(list->GetItem(0, 0));
}

TEST_F(ListControlTest, InsetsLeaveRoomAtBothEnds) {
    list->minInset = 30;
    list->maxInset = 70;
    Frame();
    EXPECT_EQ(Shown(), "0.0:30 0.1:130 0.2:230 0.3:330 0.4:430 ");
    ScrollTo(1e6);
    // The content is 30 + 2000 + 70 = 2100 long, so a view of 500 can scroll by at most 1600.
    // There the last row ends at 430, 70 points before the view's end.
    EXPECT_EQ(Shown(), "0.15:-70 0.16:30 0.17:130 0.18:230 0.19:330 ");
}

TEST_F(ListControlTest, RowsLieAlongTheOtherAxisToo) {
    list->dimension = 0;
    Frame();
    Press({0, 0});
    // The first move counts in full: 130 points to the left bring row 1 to 100 - 130 = -30.
    MoveTo({-130, 0});
    EXPECT_EQ(Shown(), "0.1:-30 0.2:70 0.3:170 0.4:270 0.5:370 0.6:470 ");
}

// Section 0 takes 40 + 3 * 100 points, so the second header belongs at 340 and its first row at
// 380.
TEST_F(ListControlTest, AHeaderStaysUntilTheNextOnePushesItAway) {
    list->counts = {3, 20};
    list->header = 40;
    Frame();
    EXPECT_EQ(Shown(), "0.0:40 0.1:140 0.2:240 1.0:380 1.1:480 h0:0 h1:340 ");
    ScrollTo(290);
    EXPECT_EQ(Shown().substr(0, 8), "0.2:-50 ");
    // The second header is at 340 - 290 = 50, which still leaves the first its 40 points.
    EXPECT_EQ(Shown().substr(Shown().find('h')), "h0:0 h1:50 ");
    ScrollTo(310);
    // Now the second header is at 30, so the first has to give way to 30 - 40 = -10.
    EXPECT_EQ(Shown().substr(Shown().find('h')), "h0:-10 h1:30 ");
    list->floatingHeader = false;
    ScrollTo(30);
    EXPECT_EQ(Shown().substr(Shown().find('h')), "h0:-30 h1:310 ");
}

TEST_F(ListControlTest, TheContentFollowsTheFingerAndGivesWayBeyondItsEnds) {
    Frame();
    Press({0, 0});
    MoveTo({0, 30});
    EXPECT_EQ(list->ScrollPosition(), 30);
    MoveTo({0, -70});
    EXPECT_EQ(list->ScrollPosition(), -70);
    MoveTo({0, -170});
    // The resistance grows with the part of the view that is already empty when a move begins. At
    // 70 of 500 points the finger's 100 points count 0.5 - 0.14 = 0.36 times, which leads to about
    // -106. The move from 30 to -70 counted in full because it began within the content.
    EXPECT_NEAR(list->ScrollPosition(), -70 - 100 * (0.5 - 70 / 500.0), 1e-3);
    Lift();
    Frame(200);
    EXPECT_EQ(list->ScrollPosition(), 0);
}

TEST_F(ListControlTest, AFlickGlidesToAWholeRow) {
    Frame();
    Drag(12);  // 720 points a second
    EXPECT_NEAR(list->ScrollPosition(), 120, 1e-3);
    Lift();
    Frame(30);
    EXPECT_GT(list->ScrollPosition(), 350);
    Frame(200);
    EXPECT_EQ(list->ScrollPosition(), 500);  // 120 + 720 / 2, to the nearest row

    list->discreteMagnet = false;
    Drag(-6);
    Lift();
    Frame(300);
    // Without the magnet the glide ends where its speed leads: half a second's way at the speed of
    // release, here 360 / 2 = 180 points, whether or not a row begins there.
    EXPECT_NEAR(list->ScrollPosition(), 500 - 60 - 360 / 2, 1e-2);
}

TEST_F(ListControlTest, ARowComesToRestBelowItsFloatingHeader) {
    list->counts = {3, 20};
    list->header = 40;
    Frame();
    // With h0 floating over the first 40 points, a row rests where it begins at 40: row 2 of
    // section 0 at a scroll position of 200, the first row of section 1 at 340. At 300 it is the
    // second header that just touches the first. The nearest of these wins, so 240 goes back to
    // 200 and 260 goes on to 300.
    for (const auto& [wished, rest] : {std::pair{160.0, 200.0}, {240.0, 200.0}, {260.0, 300.0}, {350.0, 340.0}}) {
        list->ScrollToPos(wished, false, true);
        Frame(200);
        EXPECT_EQ(list->ScrollPosition(), rest) << wished;
    }
}

TEST_F(ListControlTest, KnowsWhatTheSystemsBarsCover) {
    Engine::Global<Engine::Screen>().Set(1000, 500, 320, {.bottom = 33});
    Frame();
    EXPECT_EQ(list->CoveredSize(), 33);
    list->designSize.y = 460;
    Frame();
    // A list of 460 in the middle of a screen of 500 ends 20 points above its lower edge, so only
    // 33 - 20 points are covered.
    EXPECT_EQ(list->CoveredSize(), 13);
}

TEST_F(ListControlTest, AFlungListLeavesTheFingerAtItsSpeed) {
    list->counts = {100};
    list->discreteMagnet = false;
    Frame();
    for (const float step : {2.5f, 8.0f, 33.0f}) {
        ScrollTo(1000);
        Drag(step);
        const double before = list->ScrollPosition();
        Lift();
        const double released = list->ScrollPosition();
        Frame();
        // The frame after the release has to go about as far as the last one under the finger, at
        // slow, middling and fast speeds, or the list would visibly jerk or halt.
        EXPECT_NEAR(list->ScrollPosition() - released, step, 0.08 * step);
        // The frame of the release itself must not add more than one ordinary step.
        EXPECT_LE(released - before, step * 1.01);
    }
}

TEST_F(ListControlTest, ADragThatScrollsTapsNoRow) {
    for (const bool rowsTakeTouches : {false, true}) {
        list->rowsTakeTouches = rowsTakeTouches;
        list->ResetContent();
        ScrollTo(0);
        list->taps.clear();
        Press({0, 0});
        MoveTo({0, 3});
        Lift();
        // A row that takes touches keeps the tap for itself, so the list logs one only when its
        // rows let touches through.
        EXPECT_EQ(list->taps.empty(), rowsTakeTouches) << "a finger trembles";
        ScrollTo(0);
        list->taps.clear();
        Press({0, 0});
        MoveTo({0, 20});
        MoveTo({0, 40});
        // Although the touch may have begun on a row, the list has taken it over by now, and the
        // scrolling includes the way the finger went before that.
        EXPECT_EQ(Engine::Global<MouseManager>().CurrentControl(), list);
        EXPECT_EQ(list->ScrollPosition(), 40);
        Lift();
        // At 320 dots per inch a fifth of an inch is 64 points. The finger went only 40, but since
        // the list followed it, lifting is no tap.
        EXPECT_EQ(list->taps, "") << "less than a fifth of an inch";
    }
}

TEST_F(ListControlTest, ARowStaysUnderAFingerThatMovesAtASlant) {
    Frame();
    Press({0, 0});
    MoveTo({0, 20});
    for (int i = 1; i <= 10; ++i) MoveTo({static_cast<float>(3 * i), static_cast<float>(20 + 2 * i)});
    // Once the list scrolls, sideways movement neither ends the drag nor takes anything from it:
    // the finger ends 40 points higher, and so does the content.
    EXPECT_EQ(list->ScrollPosition(), 40);
}

TEST_F(ListControlTest, ASliderKeepsAFingerThatHasGoneAlongIt) {
    list->rowsTakeTouches = true;
    Frame();
    // Row 2 lies from 200 to 300 in the view, so its middle and the slider's are exactly where the
    // finger goes down.
    auto& slider = Make<Slider>(*list->GetItem(0, 2), "slider", {200, 40});
    Frame();
    Press({0, 0});
    MoveTo({15, 0});
    MoveTo({15, 6});  // beyond the distance in which it trembles
    MoveTo({50, 6});
    // The slider is 200 wide around 0, so x = 50 is (100 + 50) / 200 of its length.
    EXPECT_DOUBLE_EQ(slider.Progress, 0.75);
    EXPECT_EQ(list->ScrollPosition(), 0);
}

TEST_F(ListControlTest, AFingerThatRestsBeforeItLiftsLeavesTheNearestRow) {
    Frame();
    Drag(15);
    // The rest makes the list forget the speed of the drag. Otherwise the 900 points a second
    // would carry it far beyond the next row.
    Frame(10);
    Lift();
    Frame(200);
    EXPECT_EQ(list->ScrollPosition(), 200) << "150 lies between two rows; the later one wins";
}

TEST_F(ListControlTest, AFingerThatRollsAsItLeavesFlingsNothing) {
    list->discreteMagnet = false;
    Frame();
    for (const int frames : {0, 1, 3}) {  // that the roll takes before the finger is off
        ScrollTo(0);
        Drag(15);
        Frame(10);
        // Without a frame of its own, the last 3 points arrive together with the lift when frames
        // is 0. In all three cases they count for the place, 150 + 3, but not as a speed.
        Engine::Global<Engine::Input>().MoveTouch(1, Pixel({0, 153}));
        Frame(frames);
        Lift();
        Frame(200);
        EXPECT_NEAR(list->ScrollPosition(), 153, 1e-3) << frames;
    }
}

TEST_F(ListControlTest, AGlideFallsExponentiallyAndEndsAtAnEvenSpeed) {
    Frame();
    list->ScrollToPos(100, true, false);
    Frame(15);
    // The remaining way shrinks by e every quarter of a second, and 15 frames are just that long.
    EXPECT_NEAR(list->ScrollPosition(), 100 * (1 - std::exp(-1.0)), 1e-3);
    Frame(21);  // 0.6 s; 10 points were left at 0.576 s
    // From 10 points before the end the speed stays at 4 * 10 = 40 points a second, so the last
    // stretch takes another 0.25 s. The end comes at about 0.826 s: between frame 48 (0.8 s) and
    // frame 50 (0.833 s).
    EXPECT_NEAR(list->ScrollPosition(), 90 + 40 * (0.6 - std::log(10) / 4), 1e-3);
    Frame(12);
    EXPECT_LT(list->ScrollPosition(), 100);
    Frame(2);
    EXPECT_EQ(list->ScrollPosition(), 100);
}

TEST_F(ListControlTest, AGlideThatAFingerHeldGoesOnFromThere) {
    struct Pager : Control {
        bool HasHorizontalRespond() const override { return true; }
    };
    auto& pager = Make<Pager>(*root, "pager", {500, 500});
    pager.SetMouseControl(true);
    // As a child of the pager, the list lets a sideways drag reach it.
    list->Object().SetParent(pager.Object());
    Frame();
    list->ScrollToPos(1000, true, false);
    Frame(10);
    Press({0, 0});
    const double held = list->ScrollPosition();
    Frame(30);
    MoveTo({100, 0});  // turns the page
    EXPECT_EQ(Engine::Global<MouseManager>().CurrentControl(), &pager);
    EXPECT_EQ(list->ScrollPosition(), held);
    Frame();
    // The half second under the finger must not count as time of the glide, or the list would now
    // jump ahead.
    EXPECT_LT(list->ScrollPosition(), held + 50);
    Frame(200);
    EXPECT_EQ(list->ScrollPosition(), 1000);
}

TEST_F(ListControlTest, AGlidingListTakesTheTouchFromASwitchInARow) {
    struct Switch : Control {
        int clicks = 0;
        bool IsScrollable() const override { return true; }
        bool HasHorizontalRespond() const override { return true; }
        void OnClick(Vector2) override { ++clicks; }
    };
    list->counts = {1};
    list->row = 10000;
    list->discreteMagnet = false;
    Frame();
    auto& knob = Make<Switch>(*list->GetItem(0, 0), "switch", {500, 10000});
    knob.SetMouseControl(true);
    Frame();
    Tap({0, 0});
    EXPECT_EQ(knob.clicks, 1);
    list->ScrollToPos(1000, true, false);
    Frame(10);
    // The list still glides fast, so it takes this touch itself although the switch lies under the
    // finger. That stops it and leaves the switch without a click.
    Press({0, 0});
    const double held = list->ScrollPosition();
    Frame(30);
    Lift();
    Frame();
    EXPECT_EQ(knob.clicks, 1);
    EXPECT_EQ(list->ScrollPosition(), held);
}

TEST_F(ListControlTest, AListThatAllButStandsLeavesTapsToItsRows) {
    for (const bool rowsTakeTouches : {true, false}) {
        list->rowsTakeTouches = rowsTakeTouches;
        list->ResetContent();
        ScrollTo(0);
        list->ScrollToPos(100, true, false);
        // 33 frames are 0.55 s, and 100 * exp(-2.2) is about 11. The list is then near 89, so the
        // middle of the view, at 250 + 89 = 339, belongs to row 3.
        Frame(33);  // 11 points are left
        Press({0, 0});
        const double held = list->ScrollPosition();
        EXPECT_LT(held, 95);
        EXPECT_EQ(Engine::Global<MouseManager>().CurrentControl(), rowsTakeTouches ? list->GetItem(0, 3) : list);
        Frame(30);
        EXPECT_EQ(list->ScrollPosition(), held);
        Lift();
        Frame();
        // The glide goes on slowly from the held place after the lift, without making up for the
        // time it stood.
        EXPECT_LT(list->ScrollPosition(), held + 3);
        EXPECT_EQ(list->taps, rowsTakeTouches ? "" : "0.3 ");
        Frame(60);
        EXPECT_EQ(list->ScrollPosition(), 100);
    }
}

TEST_F(ListControlTest, ADragGoesOnWhenItsRowHasLeft) {
    list->rowsTakeTouches = true;
    Frame();
    ScrollTo(90);
    // At 90 only 10 points of row 0 are left, from y = 250 to 240, and the finger takes hold of
    // them. The next move scrolls to 110, which removes the row under the finger.
    Press({0, 245});
    MoveTo({0, 265});
    EXPECT_FALSE(list->GetItem(0, 0));
    MoveTo({0, 285});
    Frame(10);
    Lift();
    Frame(200);
    // The drag came to 130, which is nearer to 100 than to 200.
    EXPECT_EQ(list->ScrollPosition(), 100) << "and ends with a whole row";
}

TEST_F(ListControlTest, StretchedItSpringsBackAlsoFromTwoFingers) {
    Frame();
    Press({0, 0});
    MoveTo({0, -80});
    Press({50, 0}, 2);
    // No frame runs between the two releases, so both fingers are gone in the same one.
    Engine::Global<Engine::Input>().ReleaseTouch(1);
    Lift(2);
    EXPECT_LT(list->ScrollPosition(), -60);
    Frame(200);
    EXPECT_EQ(list->ScrollPosition(), 0);
}

TEST_F(ListControlTest, ADragThatEndsWithTwoFingersLeavesAWholeRowToo) {
    Frame();
    Drag(13);
    Press({50, 0}, 2);
    Engine::Global<Engine::Input>().ReleaseTouch(1);
    Lift(2);
    Frame(200);
    EXPECT_EQ(list->ScrollPosition(), 100);
}

TEST_F(ListControlTest, ItemsScrollToTheirHeader) {
    list->counts = {3, 20};
    list->header = 40;
    Frame();
    list->ScrollToItem(1, 2, false);
    Frame();
    // Row 2 of section 1 begins at 380 + 200 = 580. It is placed below the floating header, at a
    // scroll position of 540, and not under it.
    EXPECT_EQ(Shown(), "1.1:-60 1.2:40 1.3:140 1.4:240 1.5:340 1.6:440 h1:0 ");
    // The rows of section 1 end with 19. An index beyond them leads to the beginning of the list.
    list->ScrollToItem(1, 20, true);
    Frame(300);
    EXPECT_EQ(list->ScrollPosition(), 0);
}

TEST_F(ListControlTest, ATapFindsTheRowOrStopsAFastList) {
    list->counts = {3};
    list->header = 40;
    Frame();
    // The three taps are 10, 150 and 450 points below the upper edge: in the header, 110 points
    // into the rows, and behind the content, which ends at 340.
    Tap({0, 240});
    Tap({0, 100});
    Tap({0, -200});
    EXPECT_EQ(list->taps, "h0 0.1 beside ");

    list->counts = {100};
    list->ResetContent();
    Frame();
    for (const float tremble : {0.0f, 3.0f}) {
        ScrollTo(0);
        list->ScrollToPos(5000, true, false);
        // After a third of a second the glide has done about 3680 of 5000 points and is still
        // fast.
        Frame(20);
        Press({0, 100});
        MoveTo({0, 100 + tremble});
        Frame(10);
        Lift();
        const double stopped = list->ScrollPosition();
        EXPECT_LT(stopped, 4500);
        Frame(100);
        EXPECT_NEAR(list->ScrollPosition(), stopped, 50) << "only to the next row";
        EXPECT_EQ(list->taps, "h0 0.1 beside ");
    }
}

TEST_F(ListControlTest, ATapThatTremblesToTheEndStopsAFastListToo) {
    list->counts = {100};
    list->discreteMagnet = false;
    Frame();
    // The second round shows that neither a caught tap nor a fling leaves anything behind that
    // changes the next touch.
    for (int i = 0; i < 2; ++i) {
        ScrollTo(0);
        list->ScrollToPos(5000, true, false);
        Frame(20);
        Press({0, 100});
        MoveTo({0, 103});
        const double caught = list->ScrollPosition();
        Lift();
        Frame(100);
        EXPECT_NEAR(list->ScrollPosition(), caught, 1);

        Drag(20);
        const double released = list->ScrollPosition();
        Lift();
        Frame(100);
        EXPECT_GT(list->ScrollPosition(), released + 100) << "the next finger may fling it again";
    }
}

TEST_F(ListControlTest, AFloatingHeaderTakesTouchesBeforeTheRowBelowIt) {
    list->counts = {3, 20};
    list->header = 40;
    list->rowsTakeTouches = true;
    Frame();
    // At each of these places a header covers the first 40 points of the view, and y = 230 is 20
    // points below the upper edge.
    for (const double place : {60.0, 700.0, 1900.0, 90.0, 500.0, 0.0}) {
        ScrollTo(place);
        root->SetActive(false);  // as when another page shows for a while
        Frame(30);
        root->SetActive(true);
        Press({0, 230});
        const Control* touched = Engine::Global<MouseManager>().CurrentControl();
        ASSERT_TRUE(touched);
        // Headers have names such as "h0", while those of rows begin with a digit.
        EXPECT_EQ(touched->Name()[0], 'h') << place;
        Lift();
        list->StopScrolling();
        Frame();
    }
}

TEST_F(ListControlTest, TheWheelGoesTheSameWayForEachNotch) {
    list->discreteMagnet = false;
    Frame();
    const auto turn = [](float notches) {
        Engine::Global<Engine::Input>().MovePointer(Pixel({0, 0}));
        Engine::Global<Engine::Input>().TurnWheel(notches);
        Frame();
    };
    // Negative notches go towards the end of the list.
    turn(-1);
    turn(-1);
    Frame(200);
    const double two = list->ScrollPosition();
    EXPECT_GT(two, 0);
    turn(-4);
    Frame(200);
    // Four notches in one frame go twice as far as two in separate frames, which makes three times
    // the way in total.
    EXPECT_NEAR(list->ScrollPosition(), 3 * two, 1e-6);

    list->discreteMagnet = true;
    list->row = 400;
    list->ResetContent();
    ScrollTo(0);
    turn(-1);
    Frame(200);
    // Going to the nearest row would lead back to 0 whenever a notch is shorter than half a row.
    EXPECT_GT(list->ScrollPosition(), 0) << "rows longer than a notch do not hold it";
}

TEST_F(ListControlTest, ATouchpadLeadsAsFarAsTheWheelDoes) {
    const auto turn = [this](int steps, float notches) {
        ScrollTo(0);
        Engine::Global<Engine::Input>().MovePointer(Pixel({0, 0}));
        for (int i = 0; i < steps; ++i) {
            Engine::Global<Engine::Input>().TurnWheel(notches);
            Frame();
        }
        Frame(200);
        return list->ScrollPosition();
    };
    for (const float row : {44.0f, 400.0f}) {
        list->row = row;
        list->ResetContent();
        Frame();
        const double byWheel = turn(5, -1);
        EXPECT_GT(byWheel, 250) << row;
        // 40 steps of an eighth are the same 5 notches. Small steps must add up also where each
        // alone is much too short to reach another row.
        EXPECT_NEAR(turn(40, -0.125f), byWheel, 1e-6) << row;
    }
}

TEST_F(ListControlTest, AResetKeepsTheFirstRowInItsPlace) {
    list->keepsRows = true;
    Frame();
    ScrollTo(430);
    Control* kept = list->GetItem(0, 4);
    list->row = 50;
    list->ResetContent();
    // A reset lets go of the rows at once; the new ones come with the next frame.
    EXPECT_TRUE(list->VisibleItems().empty());
    Frame();
    // The hidden share of the first row is kept, not its points: 0.3 of 50 is 15, so the position
    // becomes 4 * 50 + 15 = 215.
    EXPECT_EQ(Shown().substr(0, 8), "0.4:-15 ") << "30 of 100 points were hidden";
    EXPECT_FALSE(kept->Object().IsActive());
    Frame(100);
    EXPECT_EQ(list->ScrollPosition(), 215);

    list->counts = {3};
    list->ResetContent();
    Frame();
    // Three rows of 50 do not fill the view, so the list goes back to its beginning instead of
    // keeping its place.
    EXPECT_EQ(Shown(), "0.0:0 0.1:50 0.2:100 ");
}

TEST_F(ListControlTest, NewsWaitUntilTheFingerHasLeftTheRow) {
    list->rowsTakeTouches = true;
    for (const bool isDrag : {false, true}) {
        list->counts = {20};
        list->ResetContent();
        Frame();
        ScrollTo(400);
        const Engine::Ref<Control> touched = list->GetItem(0, 6);
        Press({0, 0});
        list->counts = {6};
        // Unlike ResetContent, this keeps the old rows for as long as one of them holds the
        // finger, here row 6 at 400 + 250 = 650.
        list->RenewContent();
        Frame(10);
        EXPECT_TRUE(touched);
        // The row loses the finger either way: to the list, which takes over the drag, or because
        // it lifts.
        isDrag ? MoveTo({0, 100}) : Lift();
        Frame();
        EXPECT_FALSE(touched);
        EXPECT_FALSE(list->GetItem(0, 6));
        if (isDrag) Lift();
        Frame(100);
        // Six rows are 600 long, so the list can scroll by no more than 100.
        EXPECT_EQ(Shown(), "0.1:0 0.2:100 0.3:200 0.4:300 0.5:400 ");
    }
}

TEST_F(ListControlTest, ANewHeaderDoesNotHideTheFirstRow) {
    Frame();
    list->header = 40;
    list->ResetContent();
    Frame();
    // At the very beginning the place in the list counts, not the first row: keeping row 0 at 0
    // would put it under the new header.
    EXPECT_EQ(Shown(), "0.0:40 0.1:140 0.2:240 0.3:340 0.4:440 h0:0 ");
}

TEST_F(ListControlTest, RowsThatWrapKeepTheirPlaceInAnotherWidth) {
    list->rowsWrap = true;
    // The list has to remember the row, not a distance, because the length of the rows is known
    // only with the width.
    list->ScrollToItem(0, 3, false);  // before it has a width
    Frame();
    EXPECT_EQ(Shown(), "0.3:0 0.4:100 0.5:200 0.6:300 0.7:400 ");
    list->designSize.x = 250;  // as when the phone turns
    Frame();
    // Rows are now 200 long and row 3 begins at 600 instead of 300, so the scroll position has to
    // change for it to stay at the top.
    EXPECT_EQ(Shown(), "0.3:0 0.4:200 0.5:400 ");
}

TEST_F(ListControlTest, APartialResetMakesOnlyTheRowsBehindAnew) {
    list->counts = {3, 3};
    list->header = 40;
    Frame();
    const Engine::Ref<Control> before = list->GetItem(0, 1);
    const Engine::Ref<Control> behind = list->GetItem(0, 2);
    list->ResetContent(0, 2);
    Frame();
    EXPECT_TRUE(before);
    EXPECT_FALSE(behind);
    EXPECT_TRUE(list->GetItem(0, 2));
    const Engine::Ref<Engine::SceneObject> header = list->Object().Find("h1");
    list->ResetContent(1, 0);
    Frame();
    // A reset from the first row of a section also makes that section's header anew.
    EXPECT_FALSE(header);
}

TEST_F(ListControlTest, AShortListTakesNothingFromAFingerThatTrembles) {
    list->counts = {3};
    list->rowsTakeTouches = true;
    Frame();
    auto& row = *list->GetItem(0, 1);
    auto& button = Make<Button>(row, "button", {100, 40}, {-100, 0});
    button.SetMouseControl(true);
    int taps = 0;
    button.OnButtonClick.Add([&](Button&) { ++taps; });
    auto& slider = Make<Slider>(row, "slider", {200, 40}, {100, 0});
    Frame();

    Press(button.Position());
    // 24 points upwards is beyond the button's edge, as it is 40 high. The tap counts all the
    // same, because a list shorter than its view has no use for the movement.
    MoveTo(button.Position() + Vector2{8, 24});
    Lift();
    EXPECT_EQ(taps, 1);

    Press(slider.Position());
    MoveTo(slider.Position() + Vector2{10, 24});
    MoveTo(slider.Position() + Vector2{50, 24});
    EXPECT_DOUBLE_EQ(slider.Progress, 0.75);
    Lift();
    EXPECT_DOUBLE_EQ(slider.Progress, 0.75);
}

TEST_F(ListControlTest, AShortListStaysWhereItIs) {
    list->counts = {3};
    Frame();
    Drag(20);
    Lift();
    Frame();
    // One frame after the lift nothing is left of the 200 points of the drag, nor is there any
    // glide.
    EXPECT_EQ(Shown(), "0.0:0 0.1:100 0.2:200 ");
}

TEST_F(ListControlTest, ADisabledListStopsInPlace) {
    Frame();
    list->ScrollToPos(1000, true, false);
    Frame(10);
    const double place = list->ScrollPosition();
    list->SetActive(false);
    Frame(10);
    list->SetActive(true);
    Frame(10);
    // Switching the list off drops the glide for good, whereas one held by a finger goes on
    // afterwards.
    EXPECT_EQ(list->ScrollPosition(), place);
}

}  // namespace
}  // namespace Tovu::Interface
