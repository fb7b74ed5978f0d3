/*
 * Feeds an Input by hand and checks what it then reports about fingers, pointer, button 0 and
 * keys. The calls that press, move, release or type only queue what happened; NextFrame makes it
 * the present frame, and the getters are read after that. Touch events queued before a single
 * NextFrame stand for a person quicker than the frame rate: the tests expect them spread over the
 * following frames in their order, not merged or dropped.
 */
#include "engine/input/Input.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

constexpr float kFrame = 1 / 60.0f;

TEST(Input, AFingerIsAlsoThePointer) {
    Input input;
    input.PressTouch(1, {10, 20});
    input.NextFrame(kFrame);
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Began);
    EXPECT_TRUE(input.IsButtonHeld(0));

    input.MoveTouch(1, {13, 24});
    input.NextFrame(kFrame);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Moved);
    // The delta counts from the frame before: (13, 24) less (10, 20) is (3, 4).
    EXPECT_EQ(input.Touches()[0].delta, (Vector2{3, 4}));
    EXPECT_EQ(input.Pointer(), (Vector2{13, 24}));

    input.ReleaseTouch(1);
    input.NextFrame(kFrame);
    EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Ended);
    EXPECT_FALSE(input.IsButtonHeld(0));  // in the same frame
    input.NextFrame(kFrame);
    EXPECT_TRUE(input.Touches().empty());
    // The pointer stays where the finger was lifted, even when no touch is listed any more.
    EXPECT_EQ(input.Pointer(), (Vector2{13, 24}));
}

TEST(Input, ButtonStaysHeldWhileOneOfTwoFingersLifts) {
    Input input;
    input.PressTouch(1, {0, 0});
    input.PressTouch(2, {100, 0});
    input.NextFrame(kFrame);
    input.ReleaseTouch(1);
    input.NextFrame(kFrame);
    // The lifted finger is still listed, as ended, so there are two for one more frame.
    EXPECT_EQ(input.Touches().size(), 2u);
    EXPECT_TRUE(input.IsButtonHeld(0));
    input.NextFrame(kFrame);
    EXPECT_EQ(input.Touches().size(), 1u);
}

TEST(Input, QuickTapsWithinOneFrameAreAllSeenOneAfterTheOther) {
    Input input;
    // Both taps use the same id, so the second press comes before any frame has shown the first.
    for (int i = 0; i < 2; ++i) {
        input.PressTouch(1, {5, 5});
        input.ReleaseTouch(1);
    }
    const TouchPhase expected[] = {TouchPhase::Began, TouchPhase::Ended, TouchPhase::Began, TouchPhase::Ended};
    for (const TouchPhase phase : expected) {
        input.NextFrame(kFrame);
        ASSERT_EQ(input.Touches().size(), 1u);
        EXPECT_EQ(input.Touches()[0].phase, phase);
    }
    input.NextFrame(kFrame);
    EXPECT_TRUE(input.Touches().empty());
}

TEST(Input, AFlickWithinOneFrameBeginsWhereTheFingerCameDown) {
    Input input;
    input.PressTouch(1, {10, 10});
    input.MoveTouch(1, {10, 90});
    input.ReleaseTouch(1);
    const std::pair<TouchPhase, Vector2> expected[] = {
        {TouchPhase::Began, {10, 10}}, {TouchPhase::Moved, {10, 90}}, {TouchPhase::Ended, {10, 90}}};
    // The first frame must show (10, 10), though the finger's later place is known by then.
    for (const auto& [phase, position] : expected) {
        input.NextFrame(kFrame);
        ASSERT_EQ(input.Touches().size(), 1u);
        EXPECT_EQ(input.Touches()[0].phase, phase);
        EXPECT_EQ(input.Touches()[0].position, position);
    }
}

TEST(Input, ADragGoesAllTheWayWhenTheFingerLiftsInTheFrameOfItsLastMove) {
    for (const bool isBack : {false, true}) {  // in the same frame
        Input input;
        input.PressTouch(1, {10, 10});
        input.NextFrame(kFrame);
        input.MoveTouch(1, {30, 10});
        input.NextFrame(kFrame);
        // Move and release reach the same frame. The move goes first, by 90 - 30 = 60 with the
        // button still held, and the end waits for the next frame.
        input.MoveTouch(1, {90, 10});
        input.ReleaseTouch(1);
        // A new press with the same id must neither cut the old drag short nor shift its end from
        // 90 to 20.
        if (isBack) input.PressTouch(1, {20, 10});
        input.NextFrame(kFrame);
        EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Moved);
        EXPECT_EQ(input.Touches()[0].delta, (Vector2{60, 0}));
        EXPECT_TRUE(input.IsButtonHeld(0));
        input.NextFrame(kFrame);
        EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Ended);
        EXPECT_EQ(input.Touches()[0].position, (Vector2{90, 10}));
        input.NextFrame(kFrame);
        // The new touch begins only after the old one has been shown as ended.
        ASSERT_EQ(input.Touches().size(), isBack ? 1u : 0u);
        if (!isBack) continue;
        EXPECT_EQ(input.Touches()[0].phase, TouchPhase::Began);
        EXPECT_EQ(input.Touches()[0].position, (Vector2{20, 10}));
    }
}

TEST(Input, KeysAreHeldBetweenPressAndReleaseAndRepeatsCount) {
    Input input;
    input.PressKey(Key::Backspace);
    // A second press without a release between them is how a repeating key arrives.
    input.PressKey(Key::Backspace);
    input.Type("é");
    input.NextFrame(kFrame);
    EXPECT_EQ(input.PressCount(Key::Backspace), 2);
    EXPECT_EQ(input.Typed(), "é");
    input.NextFrame(kFrame);
    EXPECT_EQ(input.PressCount(Key::Backspace), 0);
    // No stroke came in this frame, so this is true only because the key is still held.
    EXPECT_TRUE(input.IsAnyKey());
    input.ReleaseKey(Key::Backspace);
    input.NextFrame(kFrame);
    EXPECT_TRUE(input.WasReleased(Key::Backspace));
    EXPECT_FALSE(input.IsAnyKey());
}

}  // namespace
}  // namespace Engine
