/*
 * Tests how animated values move from source to target, when they report their end, and what a
 * handler may do to the value that calls it. The durations and time steps are mostly binary
 * fractions, so many results can be compared exactly.
 */
#include "mathlib/AnimatedEntity.h"

#include <gtest/gtest.h>

#include <memory>

namespace Tovu::MathLib {
namespace {

TEST(AnimatedEntity, CurvesRunFromZeroToOne) {
    // The expected values at half progress, in the order of the enumerators from 0 to 7.
    const float middles[] = {0.5f, 0.5f, 0.5f, 0.5f, 0.25f, 0.75f, 0.125f, 0.875f};
    for (int i = 0; i < 8; ++i) {
        const auto curve = static_cast<Curve>(i);
        EXPECT_NEAR(ProgressCurveValue(0, curve), 0, 1e-6) << i;
        EXPECT_NEAR(ProgressCurveValue(0.5f, curve), middles[i], 1e-6) << i;
        EXPECT_NEAR(ProgressCurveValue(1, curve), 1, 1e-6) << i;
    }
}

TEST(AnimatedEntity, ArrivesExactlyAndFinishesOnceOnTheNextCall) {
    AnimatedFloat value;
    int finished = 0;
    value.OnFinish.Add([&] { ++finished; });
    value.StartAnimation(30, 10, Curve::Linear, 1);
    EXPECT_EQ(value.Current(), 10);
    for (const float expected : {15.0f, 20.0f, 25.0f, 30.0f}) {
        EXPECT_EQ(value.Update(0.25f), expected);
        EXPECT_TRUE(value.Processing());
    }
    // Reaching the target is not yet the finish: the handler runs in the following call, and
    // neither a later Update nor StopAnimation runs it again.
    EXPECT_EQ(value.Progress(), 1);
    EXPECT_EQ(finished, 0);
    EXPECT_EQ(value.Update(0.25f), 30);
    EXPECT_FALSE(value.Processing());
    value.Update(0.25f);
    value.StopAnimation();
    EXPECT_EQ(finished, 1);
}

TEST(AnimatedEntity, FollowsAnEndThatMoves) {
    AnimatedFloat value;
    value.StartAnimation(10, 0, Curve::Linear, 1);
    EXPECT_EQ(value.Update(0.5f), 5);
    value.SetTarget(20);
    // A new target shows only at the next Update: at progress 0.75, 0 + 0.75 * 20 = 15.
    EXPECT_EQ(value.Current(), 5);
    EXPECT_EQ(value.Update(0.25f), 15);
    value.SetSource(100);
    // An Update by no time recomputes at the same progress: 100 + 0.75 * (20 - 100) = 40.
    EXPECT_EQ(value.Update(0), 40);
    EXPECT_EQ(value.Update(0.25f), 20);
}

TEST(AnimatedEntity, TimesThatAreNone) {
    AnimatedDouble value;
    int finished = 0;
    value.OnFinish.Add([&] { ++finished; });
    // A duration of 0 finishes within StartAnimation itself. A negative one, below, arrives at the
    // first Update and finishes at the second.
    value.StartAnimation(5, 1, Curve::NonLinear, 0);
    EXPECT_EQ(value.Current(), 5);
    EXPECT_FALSE(value.Processing());
    EXPECT_EQ(finished, 1);

    value.StartAnimation(6, 1, Curve::NonLinear, -1);
    EXPECT_EQ(value.Update(0.01f), 6);
    EXPECT_EQ(finished, 1);
    value.Update(0.01f);
    EXPECT_EQ(finished, 2);
}

TEST(AnimatedEntity, MayStartAgainWhenItFinishes) {
    AnimatedFloat value;
    // The handler removes itself while it is being called, then restarts the animation that called
    // it.
    value.OnFinish.Assign([&] {
        value.OnFinish.Clear();
        value.StartAnimation(0, 10, Curve::Linear, 1);
    });
    value.StartAnimation(10, 0, Curve::Linear, 1);
    value.Update(2);
    // This call finishes the first animation, and its 0.25 already counts for the second: 10 -
    // 0.25 * 10 = 7.5.
    EXPECT_EQ(value.Update(0.25f), 7.5f);
    EXPECT_TRUE(value.Processing());
}

TEST(AnimatedEntity, MayBeDestroyedWhenItFinishes) {
    auto value = std::make_unique<AnimatedFloat>();
    value->OnFinish.Add([&] { value.reset(); });
    value->StartAnimation(10, 0, Curve::Linear, 1);
    value->Update(2);
    // The handler destroys the object in the middle of this call, yet the call must still return
    // the last value.
    EXPECT_EQ(value->Update(1), 10);
    EXPECT_FALSE(value);
}

TEST(AnimatedEntity, MayComeBackFromItsOwnTarget) {
    AnimatedFloat value;
    value.StartAnimation(30, 10, Curve::Linear, 0);
    // The start is read from the target that the same call replaces. Were it overwritten too
    // early, the result would be 10 instead of 30 - 0.25 * 20 = 25.
    value.StartAnimation(10, value.Target(), Curve::Linear, 1);
    EXPECT_EQ(value.Update(0.25f), 25);
}

TEST(AnimatedEntity, StopsWhereItIs) {
    AnimatedVector3D value;
    value.StartAnimation({4, 8, 0}, {}, Curve::Linear, 1);
    value.Update(0.25f);
    value.StopAnimation();
    EXPECT_EQ(value.Current(), Vector3D(1, 2, 0));
}

TEST(AnimatedEntity, RotationsTakeTheShorterArc) {
    AnimatedQuaternionD value;
    const QuaternionD q = QuaternionD::YRotation(1);
    // Negating all four numbers gives the same rotation, so the value has no way to go and must
    // stay at q.
    value.StartAnimation(q * -1, q, Curve::Linear, 1);
    EXPECT_NEAR(QuaternionD::Dot(value.Update(0.5f), q), 1, 1e-12);
}

}  // namespace
}  // namespace Tovu::MathLib
