#include "engine/render/Graphics.h"

#include "engine/render/Assets.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

const Color kRed{1, 0, 0, 1};
const Color kGreen{0, 1, 0, 1};
const Color kBlue{0, 0, 1, 1};

using InterfaceTest = RenderTest;

TEST_F(InterfaceTest, FartherSpritesComeFirstThenTheOrderOfTheTree) {
    Scene& scene = Global<Scene>();
    AddSprite(scene.Root(), {0, 0, -5}, {20, 20}, kRed);
    AddSprite(scene.Root(), {10, 0, 0}, {20, 20}, kGreen);
    AddSprite(scene.Root(), {20, 0, 0}, {20, 20}, kBlue);
    Draw();
    EXPECT_EQ(At(-5, 0), "ff0000");
    EXPECT_EQ(At(5, 0), "ff0000");   // nearer, though first in the tree
    EXPECT_EQ(At(15, 0), "0000ff");  // as far, but later in the tree
    EXPECT_EQ(At(0, 15), "000000");
}

}  // namespace
}  // namespace Engine
