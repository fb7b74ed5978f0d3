/*
 * Turns a paint function into grey-and-alpha PNG files, one for each scale. The function is asked
 * in points of the unscaled picture, so a larger scale shows the same figure more finely. A shape
 * becomes white paint with a hard edge and takes the same path; the mean over many samples smooths
 * it.
 */
#include "tools/pictures/Picture.h"

#include <fmt/format.h>
#include <png.h>

#include <cmath>
#include <cstdint>
#include <cstring>
#include <stdexcept>

namespace Pictures {
namespace {

// Each pixel is the mean of so many points in both directions.
constexpr int kSamples = 16;
constexpr int kScales[] = {1, 2, 3, 4};

// Needs two bytes per pixel, grey then alpha, with no gaps between rows: the stride of 0 tells
// libpng so.
void WritePng(const std::string& file, int width, int height, const std::vector<std::uint8_t>& pixels) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(width);
    png.height = static_cast<png_uint_32>(height);
    png.format = PNG_FORMAT_GA;
    if (!png_image_write_to_file(&png, file.c_str(), 0, pixels.data(), 0, nullptr)) {
        throw std::runtime_error(fmt::format("{} cannot be written: {}", file, png.message));
    }
}

}  // namespace

void Write(const std::string& folder, const std::string& name, Vector2 size,
           const std::function<Paint(Vector2)>& paint) {
    for (const int scale : kScales) {
        // Rounding comes before scaling, so the sizes stay exact multiples: 10.4 gives 10 and 40,
        // not 42.
        const int width = static_cast<int>(std::lround(size.x)) * scale;
        const int height = static_cast<int>(std::lround(size.y)) * scale;
        std::vector<std::uint8_t> pixels;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                float light = 0;
                float cover = 0;
                for (int i = 0; i < kSamples * kSamples; ++i) {
                    const Vector2 inside{(static_cast<float>(i % kSamples) + 0.5f) / kSamples,
                                         (static_cast<float>(i / kSamples) + 0.5f) / kSamples};
                    const Vector2 pixel{static_cast<float>(x), static_cast<float>(y)};
                    const Paint point = paint((pixel + inside) / static_cast<float>(scale));
                    // Weighted by cover, so uncovered points do not darken an edge: white over
                    // half a pixel gives light 255 and alpha 128.
                    light += point.light * point.cover;
                    cover += point.cover;
                }
                // Light and cover must lie within 0 to 1, or the byte wraps.
                const auto byte = [](float v) { return static_cast<std::uint8_t>(std::lround(v * 255)); };
                pixels.push_back(cover > 0 ? byte(light / cover) : 255);
                pixels.push_back(byte(cover / (kSamples * kSamples)));
            }
        }
        WritePng(fmt::format("{}/{}@{}.png", folder, name, scale), width, height, pixels);
    }
}

void Write(const std::string& folder, const std::string& name, Vector2 size, const Shape& shape) {
    Write(folder, name, size, [&](Vector2 p) { return Paint{1, shape(p) < 0 ? 1.0f : 0.0f}; });
}

}  // namespace Pictures
