/*
 * Checks how a texture samples between pixels, refuses writes that do not fit and builds its
 * smaller levels, on images small enough to work out by hand.
 */
#include "engine/render/Texture.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace Engine {
namespace {

TEST(TextureTest, SamplesBetweenPixelsAsItWraps) {
    Texture texture(Image{2, 1, 4, {0, 0, 0, 255, 255, 255, 255, 255}});
    struct Case {
        TextureWrap wrap;
        float u;
        float expected;
    };
    // Two pixels have their centres at u 0.25 and 0.75. Clamped, 0.625 lies three quarters of the
    // way between them; repeated, 0.875 lies a quarter past the white centre, towards the black
    // one that follows.
    const Case cases[] = {
        {TextureWrap::Clamp, 0.25f, 0},  {TextureWrap::Clamp, 0.5f, 0.5f}, {TextureWrap::Clamp, 0.625f, 0.75f},
        {TextureWrap::Clamp, 1, 1},      {TextureWrap::Clamp, -3, 0},      {TextureWrap::Repeat, 0, 0.5f},
        {TextureWrap::Repeat, 1.25f, 0}, {TextureWrap::Repeat, -0.25f, 1}, {TextureWrap::Repeat, 0.875f, 0.75f},
    };
    for (const Case& c : cases) {
        texture.SetWrap(c.wrap);
        EXPECT_FLOAT_EQ(texture.Sample({c.u, 0.5f}).r, c.expected) << c.u;
    }
}

TEST(TextureTest, PartsThatDoNotFitChangeNothing) {
    Texture texture(3, 2, PixelFormat::R8);
    const std::vector<std::uint8_t> two{7, 8};
    // Past the right edge, left of the image, and two bytes for one pixel.
    texture.SetPixels(2, 0, 2, 1, two);
    texture.SetPixels(-1, 0, 2, 1, two);
    texture.SetPixels(0, 0, 1, 1, two);
    EXPECT_EQ(std::ranges::count(texture.Pixels(), 0), 6);
    texture.SetPixels(1, 0, 1, 2, two);
    EXPECT_EQ(std::vector(texture.Pixels().begin(), texture.Pixels().end()),
              (std::vector<std::uint8_t>{0, 7, 0, 0, 8, 0}));
}

TEST(TextureTest, MipLevelsHalveDownToOnePixel) {
    Texture texture(4, 2, PixelFormat::R8, true);
    ASSERT_EQ(texture.MipLevels(), 3);
    texture.SetPixels(std::vector<std::uint8_t>{0, 4, 100, 100, 8, 12, 100, 104});
    texture.ComputeMipLevels();
    EXPECT_EQ(texture.Pixels(1)[0], 6);
    EXPECT_EQ(texture.Pixels(1)[1], 101);
    // The mean of 6 and 101 is 53.5, so the rounding goes up.
    EXPECT_EQ(texture.Pixels(2)[0], 54);

    // A compressed texture keeps one level though more were asked for.
    Texture compressed(8, 8, PixelFormat::Dxt1, true);
    compressed.ComputeMipLevels();
    EXPECT_EQ(compressed.MipLevels(), 1);
}

}  // namespace
}  // namespace Engine
