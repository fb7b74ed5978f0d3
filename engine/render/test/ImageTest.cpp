/*
 * Checks that pictures are decoded to rows of bytes counted from the bottom, and that encoding
 * them as PNG loses nothing. The inputs are two small PNG files kept as hex text and JPEG files
 * made on the spot with libjpeg, whose colours are known beforehand. From these the tests derive
 * shrunken, repeated, cut and damaged files. JPEG loses a little, so its colours are compared with
 * a tolerance, those of PNG exactly.
 */
#include "engine/render/Image.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
// After <cstdio>, whose types it needs.
#include <jpeglib.h>

namespace Engine {
namespace {

using Pixels = std::vector<std::uint8_t>;

// Written by another program: red and half green above, blue and nothing below.
const char* const kPng =
    "89504e470d0a1a0a0000000d494844520000000200000002080600000072b60d24000000174944415478da63f8cfc0f01f08"
    "1b1880f47f4e4e4e06003b2d0597c4762bd70000000049454e44ae426082";
// The same, to be seen before it has come whole.
const char* const kInterlacedPng =
    "89504e470d0a1a0a0000000d494844520000000200000002080600000105b13db20000001949444154089905c1b101000008"
    "c320d67eede71144e450db3c3d2c0597a1af8ac80000000049454e44ae426082";

// Takes two digits for each byte; a single digit left at the end is dropped.
std::string FromHex(std::string_view text) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < text.size(); i += 2) {
        bytes += static_cast<char>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16));
    }
    return bytes;
}

// Eight rows of red above eight rows of blue, in light or, for print, in cyan, magenta, yellow and black.
std::string SmallJpeg(bool isProgressive = false, J_COLOR_SPACE colors = JCS_RGB, bool saysWhatIsFree = true) {
    jpeg_compress_struct info{};
    jpeg_error_mgr errors{};
    // The library reports through this, so it must be set before jpeg_create_compress. The
    // standard handler ends the program on a fatal error, which is why no call below is checked.
    info.err = jpeg_std_error(&errors);
    jpeg_create_compress(&info);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    // Starting from null, the library allocates the buffer itself. The pointer and the size are
    // final only after jpeg_finish_compress, and the buffer is then ours to free.
    jpeg_mem_dest(&info, &bytes, &size);
    info.image_width = 8;
    info.image_height = 16;
    info.input_components = colors == JCS_RGB ? 3 : 4;
    info.in_color_space = colors;
    // Picks its defaults by in_color_space, so that comes before it. It also sets the marker and
    // the sampling factors, so the changes to those come after it.
    jpeg_set_defaults(&info);
    info.write_Adobe_marker = colors != JCS_RGB && saysWhatIsFree;
    // Keeps colour at full resolution. The red and the blue rows then fall into separate blocks of
    // 8 by 8 and do not bleed into each other.
    info.comp_info[0].v_samp_factor = info.comp_info[0].h_samp_factor = 1;
    if (isProgressive) jpeg_simple_progression(&info);
    jpeg_start_compress(&info, TRUE);
    for (int y = 0; y < 16; ++y) {
        Pixels row;
        for (int x = 0; x < 8; ++x) {
            // For print these values say how much of each ink is left out. Red is 255, 0, 0 and
            // then 255 for black: no cyan, full magenta and yellow, no black.
            row.insert(row.end(), {std::uint8_t(y < 8 ? 255 : 0), 0, std::uint8_t(y < 8 ? 0 : 255)});
            if (colors != JCS_RGB) row.push_back(255);
        }
        // A file without the Adobe marker holds the amounts of ink themselves, so red becomes 0,
        // 255, 255, 0.
        if (!saysWhatIsFree) std::ranges::transform(row, row.begin(), [](std::uint8_t v) { return 255 - v; });
        JSAMPROW pointer = row.data();
        jpeg_write_scanlines(&info, &pointer, 1);
    }
    jpeg_finish_compress(&info);
    jpeg_destroy_compress(&info);
    // Copied before the buffer is freed; jpeg_destroy_compress does not free it.
    const std::string result(reinterpret_cast<const char*>(bytes), size);
    std::free(bytes);
    return result;
}

TEST(ImageTest, AJpegWithTooManyScansIsRefused) {
    const std::string jpeg = SmallJpeg(true);
    // The file is sound as it stands, so the refusal below comes from the repeated scans.
    ASSERT_TRUE(DecodeImage(jpeg));
    // A progressive file has several scans, each opened by this marker. The last one reaches up to
    // the two bytes that end the file, which are put back after the copies.
    const std::size_t lastScan = jpeg.rfind("\xff\xda");
    const std::string scan = jpeg.substr(lastScan, jpeg.size() - 2 - lastScan);
    std::string many = jpeg.substr(0, lastScan);
    for (int i = 0; i < 1000; ++i) many += scan;
    EXPECT_FALSE(DecodeImage(many + "\xff\xd9"));
}

TEST(ImageTest, PngRowsComeFromTheBottom) {
    for (const char* png : {kPng, kInterlacedPng}) {
        const auto image = DecodeImage(FromHex(png));
        ASSERT_TRUE(image);
        EXPECT_EQ(image->channels, 4);
        // The lower row comes first. The pixel without coverage keeps its colour of 9, 9, 9, so
        // nothing is multiplied by coverage on the way.
        EXPECT_EQ(image->pixels, (Pixels{0, 0, 255, 255, 9, 9, 9, 0, 255, 0, 0, 255, 0, 255, 0, 128}));
    }
}

TEST(ImageTest, ALargePictureIsBroughtToTheSizeItIsShownIn) {
    const std::string jpeg = SmallJpeg();
    const std::string png = EncodePng(DecodeImage(jpeg).value());
    for (const std::string& file : {jpeg, png}) {
        const auto image = DecodeImage(file, 2);
        ASSERT_TRUE(image);
        EXPECT_EQ(image->width, 2);
        ASSERT_EQ(image->height, 4);
        for (int y = 0; y < 4; ++y) EXPECT_NEAR(image->At(1, y)[0], y < 2 ? 0 : 255, 5) << y;
        // 8 by 16 is brought to 2 by 4 for a size of 2. For 5, halving would give a width of 4,
        // which is too small, so the picture keeps its 8.
        EXPECT_EQ(DecodeImage(file, 5)->width, 8);
    }
}

TEST(ImageTest, WhatIsEncodedReadsBack) {
    // All twelve values differ, so swapped rows, columns or channels would show.
    const Image image{2, 2, 3, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}};
    const auto again = DecodeImage(EncodePng(image));
    ASSERT_TRUE(again);
    EXPECT_EQ(again->channels, 3);
    EXPECT_EQ(again->pixels, image.pixels);
}

TEST(ImageTest, JpegRowsComeFromTheBottom) {
    const auto image = DecodeImage(SmallJpeg());
    ASSERT_TRUE(image);
    ASSERT_EQ(image->height, 16);
    EXPECT_GT(image->At(4, 2)[2], 240);
    EXPECT_LT(image->At(4, 2)[0], 15);
    EXPECT_GT(image->At(4, 13)[0], 240);
}

TEST(ImageTest, AJpegForPrintLooksAsOnPaper) {
    const Image expected = DecodeImage(SmallJpeg()).value();
    for (const bool saysWhatIsFree : {true, false}) {
        const std::string file = SmallJpeg(false, JCS_CMYK, saysWhatIsFree);
        const auto image = DecodeImage(file);
        ASSERT_TRUE(image);
        ASSERT_EQ(image->pixels.size(), expected.pixels.size());
        for (std::size_t i = 0; i < expected.pixels.size(); ++i) ASSERT_NEAR(image->pixels[i], expected.pixels[i], 5);
        // The fourth byte must be coverage, not the black ink, which is 0 here in the file without
        // the marker.
        EXPECT_EQ(DecodeImage(file, 0, true)->At(0, 0)[3], 255);
    }
}

// Asking for coverage turns three channels into four: the colours stay, and the added byte is 255.
TEST(ImageTest, HasCoverageWhereverThatIsAskedFor) {
    const std::string png = EncodePng({2, 1, 3, {250, 0, 9, 1, 2, 3}});
    for (const std::string& file : {png, SmallJpeg()}) {
        const auto plain = DecodeImage(file);
        const auto whole = DecodeImage(file, 0, true);
        ASSERT_EQ(whole->pixels.size() / 4, plain->pixels.size() / 3);
        const Pixels first(plain->pixels.begin(), plain->pixels.begin() + 3);
        EXPECT_EQ(Pixels(whole->pixels.begin(), whole->pixels.begin() + 3), first);
        EXPECT_EQ(whole->pixels.back(), 255);
    }
}

TEST(ImageTest, DamagedFilesGiveNothingOrAPicture) {
    for (const std::string& whole : {FromHex(kPng), FromHex(kInterlacedPng), SmallJpeg()}) {
        EXPECT_FALSE(DecodeImage(whole.substr(0, 20)));
        for (std::size_t i = 0; i < whole.size(); ++i) {
            std::string damaged = whole;
            // Flips all bits of one byte at a time. The result may be a picture or nothing, but a
            // picture must have as many bytes as its sizes say.
            damaged[i] = static_cast<char>(~damaged[i]);
            const auto image = DecodeImage(damaged);
            if (image) {
                EXPECT_EQ(image->pixels.size(),
                          static_cast<std::size_t>(image->width * image->height * image->channels));
            }
            // The result does not matter here: a file cut off at any length must merely be
            // survived.
            DecodeImage(whole.substr(0, i));
        }
    }
    EXPECT_FALSE(DecodeImage(""));
    EXPECT_FALSE(DecodeImage("<html>"));
}

}  // namespace
}  // namespace Engine
