/*
 * Draws buttons of the Overlay and plays fingers on them, frame by frame. Button has to be called
 * anew in each frame, after the scene has begun it, and returns true once for a finished press.
 * Its rectangle counts from the top of the screen, while touches count from the bottom.
 */
#include "engine/host/Overlay.h"

#include "engine/input/Input.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

using OverlayTest = RenderTest;

TEST_F(OverlayTest, AButtonLastsOneFrameAndTakesItsTouches) {
    int pressed = 0;
    const auto frame = [&](bool isShown) {
        Global<Input>().NextFrame(0.1f);
        Global<Scene>().BeginFrame();
        if (isShown) pressed += Global<Overlay>().Button({60, 10, 30, 20}, "", 8);
        Draw();
    };
    frame(true);
    EXPECT_NE(At(25, 20), "000000");  // 75 from the left, 20 from the top
    EXPECT_EQ(At(25, -20), "000000");

    // 60 from the bottom is the same height as 20 from the top, the middle of the button.
    Global<Input>().PressTouch(1, {75, 60});
    frame(true);
    EXPECT_TRUE(Global<Input>().Touches().empty());
    EXPECT_EQ(pressed, 0);
    Global<Input>().ReleaseTouch(1);
    // Two frames after the release, yet the press counts once.
    frame(true);
    frame(true);
    EXPECT_EQ(pressed, 1);

    frame(false);
    EXPECT_EQ(At(25, 20), "000000");
}

TEST_F(OverlayTest, AButtonIsPressedByAFingerThatCameDownOnIt) {
    std::string pressed;
    bool isCovered = false;
    const Subscription above = Global<Scene>().FrameBegins.Subscribe([&] {
        // A copy, because TakeAway may change the list during the loop.
        const std::vector<Touch> touches = Global<Input>().Touches();
        for (const Touch& touch : touches) {
            if (isCovered) Global<Input>().TakeAway(touch.id);
        }
    });
    // The finger comes down at the first point, is moved after frame 0 and released after frame 1;
    // the remaining frames give a button time to answer.
    const auto slide = [&](Vector2 from, Vector2 to) {
        Input& input = Global<Input>();
        input.PressTouch(1, from);
        for (int frame = 0; frame < 4; ++frame) {
            input.NextFrame(0.1f);
            Global<Scene>().BeginFrame();
            if (Global<Overlay>().Button({0, 0, 40, 40}, "", 8)) pressed += "left ";
            if (Global<Overlay>().Button({50, 0, 40, 40}, "", 8)) pressed += "right ";
            if (frame == 0) input.MoveTouch(1, to);
            if (frame == 1) input.ReleaseTouch(1);
        }
    };
    const Vector2 left{20, kHeight - 20.0f};
    const Vector2 right{70, kHeight - 20.0f};
    slide(left, right);
    // 20 from the bottom lies below both buttons, so sliding onto one does not press it.
    slide({20, 20}, right);
    isCovered = true;
    slide(left, left);
    EXPECT_EQ(pressed, "");
    isCovered = false;
    slide(left, left + Vector2{5, 5});
    EXPECT_EQ(pressed, "left ");
}

}  // namespace
}  // namespace Engine
