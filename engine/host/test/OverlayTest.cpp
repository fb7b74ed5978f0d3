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

    Global<Input>().PressTouch(1, {75, 60});
    frame(true);
    EXPECT_TRUE(Global<Input>().Touches().empty());
    EXPECT_EQ(pressed, 0);
    Global<Input>().ReleaseTouch(1);
    frame(true);
    frame(true);
    EXPECT_EQ(pressed, 1);

    frame(false);
    EXPECT_EQ(At(25, 20), "000000");
}

}  // namespace
}  // namespace Engine
