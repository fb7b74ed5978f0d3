/*
 * Checks that render targets nest: each ActiveRenderTexture draws into its own texture while it
 * lives, and the end of its scope brings back the target before it.
 */
#include "common/foundation/device/ActiveRenderTexture.h"

#include "engine/render/test/RenderFixture.h"

namespace Tovu {
namespace {

using ActiveRenderTextureTest = Engine::RenderTest;

TEST_F(ActiveRenderTextureTest, NestsAndComesBackToTheScreen) {
    using Engine::Color;
    auto& graphics = Engine::Global<Engine::Graphics>();
    // Reads the red channel, which is 255 just in the outer texture. The green inner one and the
    // black screen both give 0, so the widths tell which target is active.
    const auto colorAt = [&] { return graphics.ReadPixels().At(0, 0)[0]; };
    graphics.Clear(Color(0, 0, 0, 1));
    {
        const ActiveRenderTexture outer(Engine::RenderTexture::Temporary(4, 4));
        graphics.Clear(Color(1, 0, 0, 1));
        {
            const ActiveRenderTexture inner(Engine::RenderTexture::Temporary(2, 2));
            graphics.Clear(Color(0, 1, 0, 1));
            EXPECT_EQ(colorAt(), 0);
        }
        EXPECT_EQ(colorAt(), 255);
        EXPECT_EQ(graphics.ReadPixels().width, 4);
    }
    EXPECT_EQ(colorAt(), 0);
    EXPECT_EQ(graphics.ReadPixels().width, kWidth);
}

}  // namespace
}  // namespace Tovu
