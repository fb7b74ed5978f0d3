/*
 * Drives the bench scene by hand, with a clock of fixed steps of 1/60 second, and counts
 * allocations over whole frames, from input to drawing.
 */
#include "gallery/engine/BenchScene.h"

#include "engine/base/test/AllocationCount.h"
#include "engine/input/Input.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

class BenchSceneTest : public RenderTest {
protected:
    void SetUp() override {
        RenderTest::SetUp();
        Global<Clock>().SetFixedStep(1 / 60.0);
        camera->Object().Destroy();
        BuildBenchScene(Root().AddChild("bench"));
    }

    static void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            Global<Clock>().NextFrame();
            Global<Input>().NextFrame(Global<Clock>().FrameTime());
            Global<Scene>().BeginFrame();
            Global<Scene>().Update();
            Global<Graphics>().DrawFrame();
            Global<Scene>().EndFrame();
        }
    }
};

TEST_F(BenchSceneTest, ASteadyFrameTakesNoMemory) {
    // The first frames may still allocate, so the count starts after them.
    Frames(5);
    const long before = AllocationCount();
    Frames(20);
    EXPECT_EQ(AllocationCount(), before);
    // A counter stuck at zero would pass the comparison above.
    EXPECT_GT(before, 0);
}

}  // namespace
}  // namespace Engine
