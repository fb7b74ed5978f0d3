/*
 * Plays touches to an ObjectViewer and measures the view that comes of them. Frames steps the
 * global clock and then updates the viewer, so time passes only where a test asks for it. Drag
 * leaves the finger down, and the test decides whether it rests for some frames or lifts at once
 * through OnEnd. Screen and clock are global, so the fixture sets them up and resets them after
 * each test.
 */
#include "app/compass/sphere/ObjectViewer.h"

#include <gtest/gtest.h>

#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "mathlib/MathEx.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Vector2;
using MathLib::QuaternionD;
using MathLib::Vector3D;
using MathLib::MathEx::Rad2Deg;

constexpr double kHighest = 89.982;

// The sky's sphere from outside, seen from 30 degrees above.
class ObjectViewerTest : public ::testing::Test {
protected:
    ObjectViewerTest() {
        SetScreen(1000, 2000);
        viewer_.baseFov = 60;
        viewer_.minUserTan = 0.5;
        viewer_.maxUserTan = 1.5;
        viewer_.axis = Vector3D::up;
        viewer_.minCameraLift = 0;
        // The tangent cancels out against the 60 degree field: at this distance, about 4.33, half
        // the height of the screen spans 2.5 units.
        viewer_.cameraDistance = 1.25 / std::tan(std::numbers::pi / 6) * 2;
        viewer_.userRotation = QuaternionD::EulerDeg(30, 40, 0);
    }
    ~ObjectViewerTest() override { Engine::ResetGlobals(); }

    static void SetScreen(int width, int height) {
        Engine::Global<Engine::Screen>().Set(width, height, 420, {});
        Engine::Global<Engine::Clock>().SetFixedStep(1 / 60.0);
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            Engine::Global<Engine::Clock>().NextFrame();
            viewer_.Update();
        }
    }
    // Returns with the finger still down. From (500, 1000) to (700, 1000) in 20 steps makes 10
    // pixels a frame; fewer steps make a faster finger.
    void Drag(Vector2 from, Vector2 to, int steps = 20) {
        viewer_.OnBegin(from);
        const Vector2 delta = (to - from) / static_cast<float>(steps);
        for (int i = 1; i <= steps; ++i) {
            viewer_.OnMove(from + delta * static_cast<float>(i), delta);
            Frames(1);
        }
    }
    // Above the ground, degrees.
    double Lift() const { return std::asin((viewer_.Rotation() * Vector3D::forward).y) * Rad2Deg; }
    double Roll() const { return std::asin((viewer_.Rotation() * Vector3D::right).y) * Rad2Deg; }

    ObjectViewer viewer_;
};

TEST_F(ObjectViewerTest, KeepsTheTouchedPointUnderTheFinger) {
    const struct {
        Vector2 from, to;
    } drags[] = {{{500, 1000}, {700, 1000}}, {{400, 900}, {450, 1100}}, {{600, 1100}, {480, 980}}};
    for (const auto& [from, to] : drags) {
        // The result is optional and read unchecked, so the starts and ends in the table have to
        // lie on the sphere.
        const Vector3D touched = *viewer_.ScreenToVertex(from);
        Drag(from, to);
        Frames(60);  // the finger rests
        const Vector3D under = *viewer_.ScreenToVertex(to);
        EXPECT_LT(Vector3D::Angle(touched, under) * Rad2Deg, 3) << to.x << ", " << to.y;
        viewer_.OnEnd();
        EXPECT_NEAR(Roll(), 0, 1e-6);
    }
}

TEST_F(ObjectViewerTest, GlidesToAStopAfterAFling) {
    Drag({500, 1000}, {620, 1000}, 4);
    viewer_.OnEnd();
    std::vector<double> steps;
    for (int i = 0; i < 40; ++i) {
        const QuaternionD before = viewer_.Rotation();
        Frames(1);
        steps.push_back(QuaternionD::Angle(before, viewer_.Rotation()));
    }
    // Each frame keeps 94.4 % of the turn of the one before, which holds only because the clock's
    // step is fixed. After 40 frames about a tenth of the first step is left.
    for (std::size_t i = 1; i < steps.size(); ++i) EXPECT_NEAR(steps[i] / steps[i - 1], 0.944, 1e-3) << i;
    Frames(200);
    const QuaternionD atRest = viewer_.Rotation();
    Frames(1);
    EXPECT_LT(QuaternionD::Angle(atRest, viewer_.Rotation()), 1e-9);
}

TEST_F(ObjectViewerTest, LooksNeitherBelowTheGroundNorOverTheTop) {
    const auto push = [this](float way) {
        for (int i = 0; i < 12; ++i) {
            Drag({500, 1000}, {500, 1000 + way});
            Frames(60);
            viewer_.OnEnd();
        }
    };
    push(300);
    const double one = Lift();
    push(-300);
    const double other = Lift();
    // Which way raises the camera is left open, hence max and min. A camera above the ground looks
    // down, so its lift runs from 0 to almost -90.
    EXPECT_NEAR(std::max(one, other), 0, 1e-3);
    EXPECT_NEAR(std::min(one, other), -kHighest, 1e-3);

    // Without a lowest lift the camera may go under the ground and look up, as steeply as it
    // looked down before.
    viewer_.minCameraLift.reset();
    push(300);
    const double third = Lift();
    push(-300);
    EXPECT_NEAR(std::max(third, Lift()), kHighest, 1e-3);
}

TEST_F(ObjectViewerTest, ADragBesideTheSphereTurnsItToo) {
    const QuaternionD before = viewer_.Rotation();
    Drag({100, 1900}, {400, 1900});
    EXPECT_GT(QuaternionD::Angle(before, viewer_.Rotation()) * Rad2Deg, 5);
}

TEST_F(ObjectViewerTest, ZoomsByRubberBand) {
    const auto pinch = [this](float from, float to) {
        // The distance is half the gap between the fingers. From 20 to 950 it grows by 93 in each
        // of ten moves. Both ends must differ, since a step of zero would never end the loop.
        const float step = (to - from) / 10;
        viewer_.OnBegin({500, 1000});
        for (float distance = from + step; std::abs(distance - from) <= std::abs(to - from) + 1; distance += step) {
            viewer_.OnMove2({Vector2{500, 1000 + distance}, Vector2{500, 1000 - distance}},
                            {Vector2{0, step}, Vector2{0, -step}});
            Frames(1);
        }
        Frames(100);
    };
    // The field is 2 * atan(userTan * tan 30). Released, it returns to the limits: 0.5 gives 32.2
    // degrees and 1.5 gives 81.8. While held, it stretches to about half the minimum (0.25, 16.4
    // degrees) and twice the maximum (3, 120 degrees).
    const struct {
        float from, to;
        double pinched, released;
    } cases[] = {{50, 60, 52, 52}, {20, 950, 16.4, 32.2}, {950, 5, 120, 81.8}};
    for (const auto& [from, to, pinched, released] : cases) {
        viewer_.SetUserTan(1);
        pinch(from, to);
        EXPECT_NEAR(viewer_.FieldOfView(), pinched, 2.5) << to;
        viewer_.OnEnd();
        Frames(200);
        EXPECT_NEAR(viewer_.FieldOfView(), released, 2.5) << to;
    }

    viewer_.minUserTan = viewer_.maxUserTan = 1;  // as from inside
    pinch(100, 200);
    EXPECT_LT(viewer_.FieldOfView(), 50);
    viewer_.OnEnd();
    Frames(200);
    EXPECT_NEAR(viewer_.FieldOfView(), 60, 0.1);
}

TEST_F(ObjectViewerTest, FingersOnOnePointDoNotBreakTheZoom) {
    viewer_.OnBegin({500, 1000});
    // Less their deltas, both fingers were at (500, 1000): the gap before was zero, and a ratio of
    // the gaps would divide by it.
    viewer_.OnMove2({Vector2{500, 1000}, Vector2{520, 1000}}, {Vector2{0, 0}, Vector2{20, 0}});
    Frames(10);
    viewer_.OnEnd();
    Frames(100);
    EXPECT_NEAR(viewer_.FieldOfView(), 60, 1);
}

TEST_F(ObjectViewerTest, MovesToAGivenViewAndTellsTheEnd) {
    const QuaternionD wanted = QuaternionD::EulerDeg(60, -120, 0);
    int ends = 0;
    viewer_.AnimatedRotationAndZoom(wanted, 0.7, 0.5, [&] { ++ends; });
    viewer_.OnBegin({500, 1000});
    // This comes before the first frame of the movement and must not divert it: the view still has
    // to end at the wanted rotation.
    viewer_.OnMove({700, 1000}, {200, 0});  // has to wait
    Frames(40);
    EXPECT_EQ(ends, 1);
    EXPECT_LT(QuaternionD::Angle(viewer_.Rotation(), wanted) * Rad2Deg, 0.1);
    EXPECT_NEAR(viewer_.UserTan(), 0.7, 1e-6);
}

TEST_F(ObjectViewerTest, WithoutAnAxisItTurnsFreely) {
    // With no axis to keep level, the point can follow the finger more closely: 1 degree is
    // allowed here, not 3.
    viewer_.axis.reset();
    const Vector3D touched = *viewer_.ScreenToVertex({500, 1000});
    Drag({500, 1000}, {500, 1300}, 40);
    Frames(60);
    EXPECT_LT(Vector3D::Angle(touched, *viewer_.ScreenToVertex({500, 1300})) * Rad2Deg, 1);
}

}  // namespace
}  // namespace Tovu::Quenvar
