/*
 * Drives a reel with simulated presses, moves and lifts and checks where it goes and how fast.
 * SetUp fixes the scale at 1, so that a point is a pixel. A test usually sets bounds, step or
 * physics and flings the reel, then reads position and speed at once or lets Rest run frames until
 * the reel settles. Speeds are in points a second, so 10 points a frame are 600. The last test
 * ships a picture of its own and checks which part of it the reel shows.
 */
#include "common/interface/sliders/Spinner.h"

#include <cmath>

#include "common/interface/test/SpriteFixture.h"
#include "engine/render/MeshRenderer.h"

namespace Tovu::Interface {
namespace {

// A reel of 100 x 160 points.
class SpinnerTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        reel = &Make<Spinner>(*root, "reel", {100, 160});
        reel->SetMouseControl(true);
        reel->SetForcedScaleRecursive(1);
        Frame();
    }
    // Down at the middle, then up at this many points a frame.
    void Fling(float step, int frames) {
        Press({0, -50});
        for (int i = 1; i <= frames; ++i) MoveTo({0, -50 + step * static_cast<float>(i)});
        Lift();
    }
    double Rest() {
        // NaN differs from every number, itself included, so the loop runs at least once. A reel
        // that never settled would keep it running for ever.
        double last = std::nan("");
        while (reel->SliderPos() != last || reel->SliderSpeed() != 0) {
            last = reel->SliderPos();
            Frame(10);
        }
        return reel->SliderPos();
    }

    Spinner* reel = nullptr;
};

TEST_F(SpinnerTest, ComesToRestOnAStep) {
    reel->discretization = 10;
    struct Case {
        double from;
        double to;
    };
    // The target is the step below, unless the next one is just ahead: 29.2 is 0.8 short of 30 and
    // goes up, while 23.5 goes back to 20 and -3 down to -10, not to the nearer 0.
    for (const Case& c : {Case{23.5, 20}, {29.2, 30}, {20.9, 20}, {-3, -10}, {-0.5, 0}}) {
        reel->SetSliderPos(c.from);
        EXPECT_EQ(reel->InertionTarget(), c.to);
        EXPECT_EQ(Rest(), c.to) << c.from;
    }
    reel->maximalPos = 155;
    reel->SetSliderPos(100);
    Fling(10, 10);
    EXPECT_EQ(Rest(), 150);
    // 148 lies between the steps 140 and 150, and 140 is now out of bounds.
    reel->minimalPos = 145;
    reel->SetSliderPos(148);
    EXPECT_EQ(reel->InertionTarget(), 150);
}

TEST_F(SpinnerTest, AFlingIsBrakedEvenly) {
    Fling(10, 10);  // 600 a second
    const double released = reel->SliderPos();
    EXPECT_NEAR(reel->SliderSpeed(), 600, 20);
    // Half a second takes 300 off the speed, so the brake is 600 a second squared.
    Frame(30);
    EXPECT_NEAR(reel->SliderSpeed(), 300, 20);
    // From 600 down to 100, where the brake lets go: (600 + 100) / 2 for 5/6 of a second.
    EXPECT_NEAR(Rest() - released, 291, 12);
}

TEST_F(SpinnerTest, GoesOnAsItWasBeforeItWasStopped) {
    Fling(10, 10);
    const double speed = reel->SliderSpeed();
    const double place = reel->SliderPos();
    // With steps of 80 Stop also moves the reel, so Continue has to bring back the place and not
    // just the speed.
    reel->discretization = 80;
    reel->Stop();
    EXPECT_EQ(reel->SliderSpeed(), 0);
    EXPECT_NE(reel->SliderPos(), place);
    reel->Continue();
    EXPECT_EQ(reel->SliderSpeed(), speed);
    EXPECT_EQ(reel->SliderPos(), place);
}

TEST_F(SpinnerTest, GoesOnAlsoAfterATapHasStoppedIt) {
    // The second tap meets a reel already at rest and must not replace the remembered speed with
    // 0.
    for (const int taps : {1, 2}) {
        Fling(10, 10);
        for (int i = 0; i < taps; ++i) {
            Press({0, 0});
            Frame(3);
            MoveTo({0, 2});
            Lift();
            Frame(10);
        }
        EXPECT_EQ(reel->SliderSpeed(), 0);
        reel->Continue();
        EXPECT_GT(reel->SliderSpeed(), 500) << taps;
    }
    // Five seconds are ample for the brake to end the movement, so the tap that follows interrupts
    // nothing.
    Frame(300);
    Tap({0, 0});
    reel->Continue();
    EXPECT_EQ(reel->SliderSpeed(), 0) << "it had come to rest by itself";
}

TEST_F(SpinnerTest, AHorizontalReelFollowsTheFingerToo) {
    reel->sliderType = Spinner::SliderType::Horizontal;
    Press({0, 0});
    MoveTo({-30, 0});
    EXPECT_EQ(reel->SliderPos(), 30);
}

TEST_F(SpinnerTest, KeepsDragsAlongItsAxisFromAListAroundIt) {
    auto& list = Make<Scroller>(*root, "list", {1000, 2000});
    list.SetMouseControl(true);
    reel->Object().SetParent(list.Object());
    Frame();
    Fling(10, 10);
    EXPECT_GT(reel->SliderPos(), 95);
    EXPECT_GT(reel->SliderSpeed(), 500);
}

TEST_F(SpinnerTest, AShortDragGivesNoSpeedAndATapStopsTheReel) {
    // Three steps of 5 make 15 points, one short of the limit.
    Fling(5, 3);  // the limit is 16 pixels here
    EXPECT_EQ(reel->SliderSpeed(), 0);
    Fling(10, 10);
    Frame(10);
    EXPECT_GT(reel->SliderSpeed(), 0);
    Press({0, 0});
    const double stopped = reel->SliderPos();
    MoveTo({0, 3});
    Lift();
    Frame(20);
    EXPECT_NEAR(reel->SliderPos(), stopped, 3);
    EXPECT_EQ(reel->SliderSpeed(), 0);
    // Fling would lift at once, but here the finger has to stay down and still for 8 frames first.
    Press({0, -50});
    for (int i = 1; i <= 10; ++i) MoveTo({0, -50 + 10 * static_cast<float>(i)});
    Frame(8);
    Lift();
    EXPECT_EQ(reel->SliderSpeed(), 0) << "the finger had come to rest";
}

TEST_F(SpinnerTest, GivesWayBeyondABoundAndComesBack) {
    reel->physicsType = Spinner::PhysicsType::BorderSlowdown;
    reel->minimalPos = 0;
    reel->maximalPos = 1000;
    reel->SetSliderPos(-40);
    Press({0, 0});
    const double before = reel->SliderPos();
    MoveTo({0, -20});
    // At 40 points beyond the bound, 20 points of finger move the reel by 5. At 80, half the
    // reel's height, it gives way no further.
    EXPECT_NEAR(reel->SliderPos() - before, -5, 0.1);
    reel->SetSliderPos(-80);
    MoveTo({0, -28});
    EXPECT_EQ(reel->SliderPos(), -80);
    Frame(20);
    Lift();
    Frame(6);
    EXPECT_LT(reel->SliderPos(), -20);
    Frame(10);
    EXPECT_EQ(reel->SliderPos(), 0);
}

TEST_F(SpinnerTest, RunsIntoABoundWithoutPassingIt) {
    reel->maximalPos = 150;
    for (const auto physics : {Spinner::PhysicsType::Slowdown, Spinner::PhysicsType::InfiniteInertia,
                               Spinner::PhysicsType::BorderSlowdown}) {
        reel->physicsType = physics;
        reel->SetSliderPos(0);
        double highest = 0;
        // Rest looks at every tenth frame, so an overshoot in between would show up here alone.
        const auto token =
            reel->OnUpdated.Subscribe([&](Spinner&, double pos, double) { highest = std::max(highest, pos); });
        Fling(10, 10);
        EXPECT_NEAR(Rest(), 150, 1e-9) << static_cast<int>(physics);
        EXPECT_LE(highest, 150.001);
    }
}

// A strip that repeats after 40 of its 80 texels, with a blurred copy at its left.
TEST_F(SpriteFixture, AReelShowsAWindowOntoItsStrip) {
    Ship("strip@1", 96, 80);
    auto& reel = Make<Spinner>(*root, "reel", {16, 20});
    reel.SetForcedScaleRecursive(1);
    reel.SetMouseControl(true);
    reel.textureName = "strip";
    reel.uv_left = 32;
    reel.uv_width = 16;
    reel.uv_height = 20;
    reel.uv_blur_levels = 1;
    reel.repeat_pos = 40;
    reel.SetSliderPos(50);
    Frame();
    // The lower left and the upper right corner.
    const auto window = [&] {
        const auto& uv = reel.Object().Get<Engine::MeshRenderer>()->GetMesh().Uv();
        return std::vector<Vector2>{uv[0], uv[3]};
    };
    EXPECT_EQ(window(), (std::vector<Vector2>{{32 / 96.0f, 50 / 80.0f}, {48 / 96.0f, 70 / 80.0f}}));

    Press({0, 0});
    for (int i = 1; i <= 5; ++i) MoveTo({0, 10 * static_cast<float>(i)});  // fast, the first one trembles
    // The first step of 10 does not count, so the position goes from 50 to 90. That is just one
    // repeat of 40 further, so the rows stay the same, while the speed moves the window 16 texels
    // to the left, onto the blurred copy.
    EXPECT_EQ(window(), (std::vector<Vector2>{{16 / 96.0f, 50 / 80.0f}, {32 / 96.0f, 70 / 80.0f}}));
}

}  // namespace
}  // namespace Tovu::Interface
