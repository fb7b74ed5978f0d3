/*
 * Checks animators that advance with each Update: a ramp, a single call, and the queue and group
 * that combine them. The tests pass the time by hand and record the callbacks, so values, order
 * and number of frames can be compared exactly.
 */
#include "common/interface/look/StepAnimator.h"

#include <gtest/gtest.h>

#include <string>

namespace Tovu::Interface {
namespace {

TEST(StepAnimator, ARampEndsExactlyAtItsTarget) {
    std::vector<float> values;
    // The speed is 2 a second, so 0.125 seconds add 0.25 and the ramp takes four updates.
    const auto ramp = StepAnimator::Lerp(0, 1, 2, [&](float value) { values.push_back(value); });
    while (!ramp->HasEnded()) ramp->Update(0.125f);
    // An ended ramp must not call back again.
    ramp->Update(0.125f);
    EXPECT_EQ(values, (std::vector<float>{0.25f, 0.5f, 0.75f, 1}));
    // Three seconds would lead to 6, but the value stops at 1.
    StepAnimator::Lerp(0, 1, 2, [&](float value) { values.push_back(value); })->Update(3);
    EXPECT_EQ(values.back(), 1) << "also in a long frame";
    EXPECT_TRUE(StepAnimator::Lerp(0.5f, 0.5f, 2, nullptr)->HasEnded());
}

TEST(StepAnimator, AQueueGivesEachMemberItsFrames) {
    std::string calls;
    // From 1 to 0 at 4 a second takes two updates of 0.5, hence two frames with "b".
    const auto queue = StepAnimator::Queue(StepAnimator::Single([&] { calls += "a"; }),
                                           StepAnimator::Lerp(1, 0, 4, [&](float) { calls += "b"; }),
                                           StepAnimator::Single([&] { calls += "c"; }));
    for (int i = 0; i < 4; ++i) {
        queue->Update(0.125f);
        calls += " ";
    }
    EXPECT_EQ(calls, "a b b c ");
    EXPECT_TRUE(queue->HasEnded());
}

TEST(StepAnimator, AGroupRunsUntilAllHaveEnded) {
    // An empty group has nothing to wait for.
    EXPECT_TRUE(StepAnimator::Parallel()->HasEnded());
    std::string calls;
    const auto group = StepAnimator::Parallel(StepAnimator::Single([&] { calls += "a"; }),
                                              StepAnimator::Lerp(0, 1, 4, [&](float) { calls += "b"; }));
    group->Update(0.125f);
    EXPECT_FALSE(group->HasEnded());
    group->Update(0.125f);
    EXPECT_TRUE(group->HasEnded());
    // The first update runs both members, the second only the ramp.
    EXPECT_EQ(calls, "abb");
}

}  // namespace
}  // namespace Tovu::Interface
