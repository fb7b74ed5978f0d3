/*
 * Loads a map of a world, with longitude across and latitude upward, and reads it by direction.
 * The constructor turns heights or colours into float pixels; At turns a point on the unit ball
 * into a column and a row and blends the 16 pixels around it. Pixel brings indexes beyond the map
 * back onto it, and At and CloseSeam count on that. Halved makes smaller copies for coarser
 * reading.
 */
#include "tools/tiles/GlobeMap.h"

#include <png.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <stdexcept>

#include "engine/render/Image.h"
#include "tools/shared/Angles.h"
#include "tools/shared/Text.h"

namespace Tiles {
namespace {

// Weights of the pixels before, at, after and beyond a place between the middle two.
std::array<float, 4> Weights(float t) {
    // A Catmull-Rom curve: the weights add up to 1. At t = 0 they are 0, 1, 0, 0, and at 0.5 they
    // are -0.0625, 0.5625, 0.5625, -0.0625. The negative ones keep it sharp, but a result can go
    // slightly beyond 0 to 1.
    const float t2 = t * t;
    const float t3 = t2 * t;
    return {(-t3 + 2 * t2 - t) / 2, (3 * t3 - 5 * t2 + 2) / 2, (-3 * t3 + 4 * t2 + t) / 2, (t3 - t2) / 2};
}

}  // namespace

GlobeMap::GlobeMap(const std::string& file) {
    const std::string content = Tools::ReadFile(file);
    if (file.ends_with(".png")) {
        png_image png{};
        png.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_memory(&png, content.data(), content.size())) {
            throw std::runtime_error(file + " is no picture");
        }
        png.format = PNG_FORMAT_LINEAR_Y;
        width_ = static_cast<int>(png.width);
        height_ = static_cast<int>(png.height);
        std::vector<std::uint16_t> heights(std::size_t{png.width} * png.height);
        // The negative stride, counted in samples and not in bytes, puts the bottom row first,
        // since At expects row 0 at y = -1.
        png_image_finish_read(&png, nullptr, heights.data(), -static_cast<png_int_32>(png.width), nullptr);
        for (const std::uint16_t height : heights) {
            const float value = static_cast<float>(height) / 65535;
            // The height goes into all three channels, so that the rest of the class knows one
            // kind of pixel.
            pixels_.push_back({value, value, value});
        }
        return;
    }
    const auto image = Engine::DecodeImage(content);
    if (!image || image->channels != 3) throw std::runtime_error(file + " is no picture in colour");
    width_ = image->width;
    height_ = image->height;
    for (std::size_t i = 0; i < image->pixels.size(); i += 3) {
        const auto value = [&](std::size_t c) { return static_cast<float>(image->pixels[i + c]) / 255; };
        pixels_.push_back({value(0), value(1), value(2)});
    }
    // Needs the sizes and all pixels in place, and runs for colour pictures only.
    CloseSeam();
}

// The map of Mars ends with a column that is too dark: a line from pole to pole.
void GlobeMap::CloseSeam() {
    const auto light = [this](int x) {
        float sum = 0;
        for (int y = 0; y < height_; ++y) sum += Pixel(x, y).x + Pixel(x, y).y + Pixel(x, y).z;
        return sum;
    };
    constexpr float kDark = 0.97f;
    // Column -1 is the last one, and 0 its neighbour across the seam. A map is left alone unless
    // that column is at least 3 percent darker than the darker neighbour.
    if (light(-1) > kDark * std::min(light(-2), light(0))) return;
    for (int y = 0; y < height_; ++y) {
        pixels_[static_cast<std::size_t>((y + 1) * width_ - 1)] = (Pixel(-2, y) + Pixel(0, y)) / 2;
    }
}

// Beyond a pole the map goes on upside down, half a turn away.
const Vector3& GlobeMap::Pixel(int x, int y) const {
    if (y < 0 || y >= height_) {
        // The row at the pole comes twice: -1 becomes 0, and with a height of 4, row 4 becomes 3.
        // This holds for up to one height beyond the map.
        y = y < 0 ? -1 - y : 2 * height_ - 1 - y;
        x += width_ / 2;
    }
    // The remainder of a negative number is negative, hence the second step: with a width of 8, -1
    // becomes 7.
    x = (x % width_ + width_) % width_;
    return pixels_[static_cast<std::size_t>(y) * static_cast<std::size_t>(width_) + static_cast<std::size_t>(x)];
}

GlobeMap GlobeMap::Halved() const {
    // Starts without pixels, so the loops must append them row by row. An odd last column or row
    // is dropped.
    GlobeMap half(width_ / 2, height_ / 2);
    for (int y = 0; y < half.height_; ++y) {
        for (int x = 0; x < half.width_; ++x) {
            half.pixels_.push_back((Pixel(2 * x, 2 * y) + Pixel(2 * x + 1, 2 * y) + Pixel(2 * x, 2 * y + 1) +
                                    Pixel(2 * x + 1, 2 * y + 1)) /
                                   4);
        }
    }
    return half;
}

Vector3 GlobeMap::At(const Vector3& place) const {
    const float u = std::atan2(place.z, place.x) / (2 * kPi) + 0.5f;
    // Rounding can leave y a hair beyond 1, where asin gives no number.
    const float v = std::asin(std::clamp(place.y, -1.0f, 1.0f)) / kPi + 0.5f;
    // Pixel centres lie at halves. At u = 0 this is -0.5, so the blend reaches across the seam.
    const float x = u * static_cast<float>(width_) - 0.5f;
    const float y = v * static_cast<float>(height_) - 0.5f;
    // A plain cast would turn -0.5 into 0 and make the fraction for Weights negative; floor gives
    // -1 and 0.5.
    const int left = static_cast<int>(std::floor(x));
    const int bottom = static_cast<int>(std::floor(y));
    const auto across = Weights(x - static_cast<float>(left));
    const auto upward = Weights(y - static_cast<float>(bottom));
    Vector3 sum;
    for (int j = 0; j < 4; ++j) {
        for (int i = 0; i < 4; ++i) {
            const float weight = across[static_cast<std::size_t>(i)] * upward[static_cast<std::size_t>(j)];
            sum += Pixel(left + i - 1, bottom + j - 1) * weight;
        }
    }
    return sum;
}

}  // namespace Tiles
