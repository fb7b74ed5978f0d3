/*
 * Checks angle arithmetic, damped movement, segment intersection and matrix building in single
 * precision. The movement tests call a function repeatedly and feed its result back in, as a frame
 * loop would, watching that each step gains ground without passing the target. Matrices are judged
 * mostly by what they do to a point, which leaves their inner layout open. Tolerances are wider
 * than in the double precision tests because float rounding adds up.
 */
#include "mathlib/Mathfx.h"

#include <gtest/gtest.h>

#include <numbers>

#include "mathlib/Matrix4x4Extensions.h"

namespace Tovu::MathLib {
namespace {

constexpr float TwoPi = 2 * std::numbers::pi_v<float>;

// From 0.1 to 6.2 the short way leads back through 0, a turn of about -0.18. CorrectFromAngle
// shifts the start by a whole turn and FindNearestAngle the end, so that plain interpolation
// between the two then takes that way.
TEST(Mathfx, AnglesTakeTheShorterWayRound) {
    EXPECT_NEAR(Mathfx::CorrectFromAngle(0.1f, 6.2f), 0.1f + TwoPi, 1e-5);
    EXPECT_NEAR(Mathfx::CorrectFromAngle(6.2f, 0.1f), 6.2f - TwoPi, 1e-5);
    EXPECT_NEAR(Mathfx::ShortestTurn(0.1f, 6.2f), 6.1f - TwoPi, 1e-5);
    EXPECT_NEAR(Mathfx::ShortestTurn(1, 2), 1, 1e-5);
    EXPECT_NEAR(Mathfx::FindNearestAngle(0.1f, 6.2f), 6.2f - TwoPi, 1e-5);
    EXPECT_EQ(Mathfx::RotateDirection(0.1f, 6.2f), -1);
    EXPECT_EQ(Mathfx::RotateDirection(6.2f, 0.1f), 1);
    EXPECT_EQ(Mathfx::RotateDirection(1, 2), 1);

    // Each row holds two angles, the weight of the first and the expected mean. 20 and 350 at 0.1
    // are taken as 380 and 350: 38 + 315 = 353. The last row shows that a mean of -10 is returned
    // as 350.
    const float means[][4] = {{20, 40, 0.25f, 35}, {350, 20, 0.5f, 5}, {20, 350, 0.1f, 353}, {-30, 10, 0.5f, 350}};
    for (const auto& [a, b, weight, mean] : means) {
        EXPECT_NEAR(Mathfx::RecalcMediumAngleInDegrees(a, b, weight), mean, 1e-3) << a << ' ' << b;
    }
}

TEST(Mathfx, DampedMovementsNeverGoTooFar) {
    float value = 0;
    int steps = 0;
    for (; value < 10; ++steps) {
        const float next = Mathfx::Dampen(value, 10, 5, 0.1f, 1);
        // Either the target is hit exactly or at least the minimum speed times the time, 0.1 · 1,
        // is gained. A pure share of the rest would shrink without such a floor.
        EXPECT_TRUE(next == 10 || next >= value + 0.1f);
        value = next;
    }
    EXPECT_EQ(value, 10);
    EXPECT_LT(steps, 20);
    // With a damping of 0 just the minimum speed counts: 1 · 2.5 is half of the length 5, so the
    // vector is halved and keeps its direction.
    EXPECT_EQ(Mathfx::Dampen(Engine::Vector3{0, 3, 4}, {0, 0, 0}, 0, 1, 2.5f), (Engine::Vector3{0, 1.5f, 2}));

    const Engine::Quaternion quarter = Engine::Quaternion::AngleAxis(90, {0, 1, 0});
    const Engine::Quaternion moved = Mathfx::MoveTowards(Engine::Quaternion(), quarter, 30);
    EXPECT_NEAR(moved.y, Engine::Quaternion::AngleAxis(30, {0, 1, 0}).y, 1e-5);
    // Equal rotations leave an angle of 0 between them, which must not become a divisor.
    EXPECT_EQ(Mathfx::MoveTowards(quarter, quarter, 30), quarter);
    // Here 0.5 degrees per unit of time over 60 units make the same 30 degrees as MoveTowards
    // above.
    EXPECT_EQ(Mathfx::Dampen(Engine::Quaternion(), quarter, 0, 0.5f, 60), moved);
    // A step of 300 degrees is cut to the 90 that are left.
    EXPECT_NEAR(Mathfx::MoveTowards(Engine::Quaternion(), quarter, 300).y, quarter.y, 1e-6);
}

TEST(Mathfx, SmoothDampArrivesWithoutPassing) {
    for (const auto& [start, target] : {std::pair{5.0f, 0.0f}, {2.0f, 10.0f}, {-2.0f, -10.0f}}) {
        float value = start;
        float speed = 0;
        int frames = 0;
        while (!Mathfx::SmoothDamp(value, target, speed, 0.3f, 1.0f / 60)) {
            // The product is positive as soon as the value leaves the stretch between start and
            // target, on either side, so one check serves rising and falling movements.
            ASSERT_LE((value - target) * (value - start), 0) << value;
            // 120 frames are two seconds at this frame time. The assertion also ends the loop if
            // SmoothDamp never reports arrival.
            ASSERT_LT(++frames, 120);
        }
        EXPECT_GT(frames, 5);
        EXPECT_EQ(value, target);
    }
    // Coming from below towards 0, one call lands on 0 at once and still returns false; arrival is
    // not reported in that call.
    float below = -5, speed = 0;
    EXPECT_FALSE(Mathfx::SmoothDamp(below, 0, speed, 0.3f, 1.0f / 60));
    EXPECT_EQ(below, 0);
}

TEST(Mathfx, LinesMeetWithinTheirEnds) {
    // Each pair of points is a segment, not an endless line. Touching at an end counts as meeting,
    // while a gap of 0.1 or parallel segments give no result.
    const auto meeting = Mathfx::LineIntersection({0, 0}, {2, 2}, {0, 2}, {2, 0});
    ASSERT_TRUE(meeting);
    EXPECT_EQ(*meeting, (Engine::Vector2{1, 1}));
    EXPECT_TRUE(Mathfx::LineIntersection({0, 0}, {2, 0}, {2, 0}, {2, 5}));
    EXPECT_FALSE(Mathfx::LineIntersection({0, 0}, {1.9f, 0}, {2, -1}, {2, 5}));
    EXPECT_FALSE(Mathfx::LineIntersection({0, 0}, {2, 0}, {1, 1}, {1, 5}));
    EXPECT_FALSE(Mathfx::LineIntersection({0, 0}, {2, 0}, {1, -5}, {1, -1}));
    EXPECT_FALSE(Mathfx::LineIntersection({0, 0}, {2, 0}, {0, 1}, {2, 1}));
}

TEST(Mathfx, TransformPointAndBack) {
    const Engine::Quaternion turn = Engine::Quaternion::AngleAxis(90, {0, 1, 0});
    const Engine::Vector3 world = Mathfx::TransformPoint({1, 1, 1}, {1, 2, 3}, turn, {2, 4, 8});
    EXPECT_LT(Length(world - Engine::Vector3{9, 6, 1}), 1e-5f);
    EXPECT_LT(Length(Mathfx::InverseTransformPoint(world, {1, 2, 3}, turn, {2, 4, 8}) - Engine::Vector3{1, 1, 1}),
              1e-5f);
}

TEST(Matrix4x4Extensions, RotationsAreFoundAgain) {
    // Half turns are where the sum of the diagonal tells nothing.
    const Engine::Quaternion turns[] = {Engine::Quaternion::Euler(20, 130, -70),
                                        Engine::Quaternion::AngleAxis(180, {1, -1, 0}),
                                        Engine::Quaternion::AngleAxis(180, {0, 0, 1})};
    for (const Engine::Quaternion& turn : turns) {
        // The translation is not zero, to show that it does not leak into the rotation found.
        const Engine::Matrix4x4 matrix = Engine::Matrix4x4::TRS({5, 6, 7}, turn, {1, 1, 1});
        const Engine::Quaternion found = Matrix4x4Extensions::CalcRotation(matrix);
        const Engine::Vector3 v{1, 2, 3};
        // A quaternion and its negative mean the same rotation, so a turned vector is compared
        // instead of the components.
        EXPECT_LT(Length(found * v - turn * v), 1e-5f);
    }
}

TEST(Matrix4x4Extensions, PartsDoWhatTheirNamesSay) {
    namespace M = Matrix4x4Extensions;
    const Engine::Vector3 v{1, 2, 3};
    EXPECT_EQ(M::Translation({10, 20, 30}).Point(v), (Engine::Vector3{11, 22, 33}));
    EXPECT_EQ(M::Scaling({2, 3, 4}).Point(v), (Engine::Vector3{2, 6, 12}));
    // The shear adds 10 · x and 100 · y to z: 3 + 10 + 200 = 213.
    EXPECT_EQ(M::ShearingZ(10, 100).Point(v), (Engine::Vector3{1, 2, 213}));
    // The scale acts after the rotation here, so it stretches the rows of the product. Lengths of
    // the columns would mix the three factors.
    const Engine::Vector3 scale =
        M::CalcScale(M::Scaling({2, 3, 4}) * M::Rotation(Engine::Quaternion::Euler(10, 20, 30)));
    EXPECT_LT(Length(scale - Engine::Vector3{2, 3, 4}), 1e-5f);
}

TEST(Matrix4x4Extensions, PerspectiveFillsTheWindow) {
    // Arguments are left, right, bottom, top, near and far. The camera looks along -z, and depth
    // runs from -1 at the near plane to 1 at the far one.
    const Engine::Matrix4x4 view = Matrix4x4Extensions::PerspectiveOffCenter(-1, 3, -2, 1, 2, 10);
    const auto seen = [&](Engine::Vector4 v) {
        v = view * v;
        return Engine::Vector3{v.x / v.w, v.y / v.w, v.z / v.w};
    };
    EXPECT_LT(Length(seen({-1, 1, -2, 1}) - Engine::Vector3{-1, 1, -1}), 1e-6f);
    // The far plane is five times as distant as the near one, so the window's corner (3, -2) has
    // grown to (15, -10) there.
    EXPECT_LT(Length(seen({15, -10, -10, 1}) - Engine::Vector3{1, -1, 1}), 1e-6f);
}

}  // namespace
}  // namespace Tovu::MathLib
