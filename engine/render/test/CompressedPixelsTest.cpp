#include "engine/render/CompressedPixels.h"

#include <cstring>

#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

using Bytes = std::vector<std::uint8_t>;

std::string PixelAt(const Image& image, int x, int y) {
    const std::uint8_t* p = image.At(x, y);
    char text[9];
    std::snprintf(text, sizeof text, "%02x%02x%02x%02x", p[0], p[1], p[2], p[3]);
    return text;
}

// Red and blue, two colours between them, one a column.
const Bytes kDxt1 = {0x00, 0xf8, 0x1f, 0x00, 0xb4, 0xb4, 0xb4, 0xb4};
const Bytes kDxt5 = {255, 0, 0x88, 0xc6, 0xfa, 0x88, 0xc6, 0xfa, 0x00, 0xf8, 0x1f, 0x00, 0xb4, 0xb4, 0xb4, 0xb4};
// Left half grey, right half green; the upper two rows brighter.
const Bytes kEtc1 = {0x80, 0x8f, 0x80, 0x00, 0xcc, 0xcc, 0x00, 0x00};

TEST(CompressedPixels, UnpacksBlocksOfTwoColours) {
    const auto image = Decode(PixelFormat::Dxt1, 4, 4, kDxt1);
    ASSERT_TRUE(image);
    EXPECT_EQ(PixelAt(*image, 0, 0), "ff0000ff");
    EXPECT_EQ(PixelAt(*image, 1, 0), "0000ffff");
    EXPECT_EQ(PixelAt(*image, 2, 3), "5500aaff");
    EXPECT_EQ(PixelAt(*image, 3, 3), "aa0055ff");
    // With the smaller colour first, the fourth choice is a hole.
    Bytes withHoles = kDxt1;
    std::swap_ranges(withHoles.begin(), withHoles.begin() + 2, withHoles.begin() + 2);
    const auto other = Decode(PixelFormat::Dxt1, 4, 4, withHoles);
    EXPECT_EQ(PixelAt(*other, 2, 0), "00000000");
    EXPECT_EQ(PixelAt(*other, 3, 0), "7f007fff");
}

TEST(CompressedPixels, RefusesBytesThatDoNotFillTheSize) {
    for (int i = 0; i <= static_cast<int>(PixelFormat::PvrtcRgba4); ++i) {
        const auto format = static_cast<PixelFormat>(i);
        const Bytes whole(ByteCount(format, 16, 8));
        EXPECT_TRUE(Decode(format, 16, 8, whole)) << i;
        EXPECT_FALSE(Decode(format, 16, 8, std::span(whole).first(whole.size() - 1))) << i;
        EXPECT_FALSE(Decode(format, 0, 8, {})) << i;
    }
    EXPECT_FALSE(Decode(PixelFormat::PvrtcRgb4, 2, 2, Bytes(2)));
}

// One block: how much of the second colour, then the first colour with the flag, then the second.
Bytes PvrtcBlock(std::uint32_t shares, std::uint16_t first, std::uint16_t second) {
    const std::uint64_t word = std::uint64_t{second} << 48 | std::uint64_t{first} << 32 | shares;
    Bytes bytes(sizeof word);
    std::memcpy(bytes.data(), &word, sizeof word);
    return bytes;
}

TEST(CompressedPixels, UnpacksEnlargedColours) {
    constexpr std::uint16_t kRed = 0xfc00;
    constexpr std::uint16_t kBlue = 0x801f;
    constexpr std::uint16_t kBlack = 0x8000;
    // 2 x 2 blocks, which lie in columns: the upper left one comes second.
    Bytes bytes;
    for (const std::uint16_t first : {kRed, kBlack, kRed, kBlack}) {
        const Bytes block = PvrtcBlock(0xffff0000, first, kBlue);
        bytes.insert(bytes.end(), block.begin(), block.end());
    }
    const auto image = Decode(PixelFormat::PvrtcRgb4, 8, 8, bytes);
    ASSERT_TRUE(image);
    EXPECT_EQ(PixelAt(*image, 2, 0), "7f0000ff");  // halfway to the rows above, round the edge
    EXPECT_EQ(PixelAt(*image, 5, 1), "bf0000ff");
    EXPECT_EQ(PixelAt(*image, 0, 2), "0000ffff");  // all of the second colour
    EXPECT_EQ(PixelAt(*image, 7, 6), "0000ffff");

    // With 2 bits a pixel, a block has one choice for each pixel.
    bytes.clear();
    for (int i = 0; i < 4; ++i) {
        const Bytes block = PvrtcBlock(0x0f0f0f0f, kRed, kBlue);
        bytes.insert(bytes.end(), block.begin(), block.end());
    }
    const auto coarse = Decode(PixelFormat::PvrtcRgb2, 16, 8, bytes);
    ASSERT_TRUE(coarse);
    EXPECT_EQ(PixelAt(*coarse, 3, 1), "0000ffff");
    EXPECT_EQ(PixelAt(*coarse, 4, 1), "ff0000ff");
}

using CompressedPixelsOnScreen = RenderTest;

// What the device reads by itself looks as what we unpack.
TEST_F(CompressedPixelsOnScreen, LookTheSameWhoeverUnpacksThem) {
    const std::pair<PixelFormat, Bytes> samples[] = {
        {PixelFormat::Dxt1, kDxt1},
        {PixelFormat::Dxt5, kDxt5},
        {PixelFormat::Etc1, kEtc1},
        {PixelFormat::PvrtcRgb4, PvrtcBlock(0xe4e4e4e4, 0xfc00, 0x801f)},
    };
    EXPECT_TRUE(Graphics::Supports(PixelFormat::Rgba32));
    EXPECT_TRUE(Graphics::Supports(PixelFormat::Etc1));  // every device does
    for (const auto& [format, bytes] : samples) {
        auto texture = std::make_shared<Texture>(4, 4, format);
        texture->SetPixels(bytes);
        texture->SetFilter(TextureFilter::Point);
        auto material = std::make_shared<Material>("Sprite");
        material->SetMainTexture(texture);
        MeshRenderer& sprite = AddSprite(Root(), {0, 0, 0}, {40, 40}, {1, 1, 1, 1}, material);
        Draw();
        const auto image = Decode(format, 4, 4, bytes);
        ASSERT_TRUE(image);
        for (int y = 0; y < 4; ++y) {
            for (int x = 0; x < 4; ++x) {
                const std::uint8_t* expected = image->At(x, y);
                const auto* shown = picture.At(kWidth / 2 - 15 + 10 * x, kHeight / 2 - 15 + 10 * y);
                for (int c = 0; c < 3; ++c) {
                    EXPECT_NEAR(shown[c], expected[c] * expected[3] / 255, 2)
                        << "format " << static_cast<int>(format) << ", pixel " << x << ", " << y << ", channel " << c;
                }
            }
        }
        sprite.Object().Destroy();
        Global<Scene>().Update();
    }
}

}  // namespace
}  // namespace Engine
