/*
 * Keeps a picture in main memory as a chain of levels, each half the size of the one before, and
 * notes what the graphics side has yet to learn. Writes to the pixels end in MarkChanged, which
 * widens one rectangle per level, while wrap and filter only raise a flag of their own. Changing
 * the full picture leaves the smaller levels as they were until ComputeMipLevels runs. Sample
 * reads through Pixel, which alone deals with positions beyond the edge and with pixels that
 * cannot be read.
 */
#include "engine/render/Texture.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "engine/render/Gpu.h"

namespace Engine {
namespace {

std::size_t ByteCount(int width, int height, int channels) {
    return static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * static_cast<std::size_t>(channels);
}

PixelFormat FormatOf(int channels) {
    return channels == 1 ? PixelFormat::R8 : channels == 3 ? PixelFormat::Rgb24 : PixelFormat::Rgba32;
}

}  // namespace

// Starts without levels, so Pixels() is empty and both SetPixels do nothing. The public
// constructors delegate here first, because AddLevels needs the size and the format.
Texture::Texture(OnGraphicsSide, int width, int height, PixelFormat format)
    : width_(width), height_(height), format_(format), gpu_(std::make_unique<Detail::GpuTexture>()) {}

Texture::Texture(int width, int height, PixelFormat format, bool hasMipLevels)
    : Texture(OnGraphicsSide{}, std::max(width, 1), std::max(height, 1), format) {
    AddLevels({}, hasMipLevels);
}

Texture::Texture(Image image, bool hasMipLevels)
    : Texture(OnGraphicsSide{}, std::max(image.width, 1), std::max(image.height, 1), FormatOf(image.channels)) {
    AddLevels(std::move(image.pixels), hasMipLevels);
    ComputeMipLevels();
}

// The exchange leaves `pixels` empty, so each smaller level is resized from nothing and filled
// with zeros. A 5 x 3 texture with all levels gets 5 x 3, 2 x 1 and 1 x 1; the max keeps a side
// from becoming 0 while the other still shrinks.
void Texture::AddLevels(std::vector<std::uint8_t> pixels, bool all) {
    for (int w = width_, h = height_;; w = std::max(w / 2, 1), h = std::max(h / 2, 1)) {
        pixels.resize(ByteCount(format_, w, h));
        levels_.push_back({w, h, std::exchange(pixels, {})});
        MarkChanged(levels_.back(), 0, 0, w, h);
        if (!all || (w == 1 && h == 1)) break;
    }
}

Texture::~Texture() {
    for (Level& level : levels_) Release(std::move(level.pixels));
}

void Texture::Release(std::vector<std::uint8_t> pixels) {
    constexpr std::size_t kLarge = 1 << 20;
    // The task owns the moved vector, and the memory goes with it. A picture of 512 x 512 pixels
    // with four bytes each has exactly 1 << 20 bytes and takes this way; a smaller one is freed on
    // return.
    if (pixels.size() >= kLarge) Global<ThreadPool>().Run([pixels = std::move(pixels)] {});
}

void Texture::SetWrap(TextureWrap wrap) {
    // Setting the same value again must not count as a change, or a frame that looks the same
    // would be drawn anew.
    if (wrap != wrap_) changed_ |= kSampling;
    wrap_ = wrap;
}

void Texture::SetFilter(TextureFilter filter) {
    if (filter != filter_) changed_ |= kSampling;
    filter_ = filter;
}

int Texture::Channels() const {
    return format_ == PixelFormat::R8 ? 1 : format_ == PixelFormat::Rgb24 ? 3 : 4;
}

bool Texture::IsSolid() const {
    // Pixel gives an alpha of 0 when the pixels are compressed or gone, so a single pixel of that
    // kind does not count as solid.
    return format_ == PixelFormat::Rgb24 || (width_ * height_ == 1 && Pixel(0, 0).a == 1);
}

std::span<const std::uint8_t> Texture::Pixels(int level) const {
    if (level < 0 || level >= MipLevels()) return {};
    return levels_[static_cast<std::size_t>(level)].pixels;
}

// A changedRight of 0 means that nothing is pending, which works because a marked part is at least
// one pixel wide. Marking the pixels (0, 0) and (3, 3) joins them to one rectangle from 0 to 4
// both ways, 16 pixels in all.
void Texture::MarkChanged(Level& level, int x, int y, int width, int height) {
    const bool isFirst = level.changedRight == 0;
    level.changedLeft = isFirst ? x : std::min(level.changedLeft, x);
    level.changedBottom = isFirst ? y : std::min(level.changedBottom, y);
    level.changedRight = std::max(level.changedRight, x + width);
    level.changedTop = std::max(level.changedTop, y + height);
    changed_ |= kPixels;
}

void Texture::SetPixels(std::span<const std::uint8_t> pixels, int level) {
    if (level < 0 || level >= MipLevels()) return;
    Level& target = levels_[static_cast<std::size_t>(level)];
    if (pixels.size() != target.pixels.size()) return;
    std::ranges::copy(pixels, target.pixels.begin());
    MarkChanged(target, 0, 0, target.width, target.height);
}

void Texture::SetPixels(int x, int y, int width, int height, std::span<const std::uint8_t> pixels) {
    // The signs are checked before the differences are formed, and comparing with width_ - x
    // avoids the overflow that x + width could have.
    if (Pixels().empty() || IsCompressed(format_) || x < 0 || y < 0 || width <= 0 || height <= 0 ||
        width > width_ - x || height > height_ - y || pixels.size() != ByteCount(width, height, Channels())) {
        return;
    }
    Level& target = levels_[0];
    const std::size_t row = ByteCount(width, 1, Channels());
    for (int i = 0; i < height; ++i) {
        const auto source = pixels.subspan(static_cast<std::size_t>(i) * row, row);
        const std::size_t place = ByteCount(width_, y + i, Channels()) + ByteCount(x, 1, Channels());
        std::ranges::copy(source, target.pixels.begin() + static_cast<std::ptrdiff_t>(place));
    }
    MarkChanged(target, x, y, width, height);
}

// Each level is averaged from the one directly above it, so they have to be filled from the
// largest to the smallest.
void Texture::ComputeMipLevels() {
    if (Pixels().empty()) return;
    if (IsCompressed(format_)) {
        levels_.resize(1);
        return;
    }
    const int channels = Channels();
    for (std::size_t i = 1; i < levels_.size(); ++i) {
        const Level& above = levels_[i - 1];
        Level& level = levels_[i];
        const auto at = [&](int x, int y, int channel) -> int {
            // Where the level above is one pixel wide, the neighbour at 1 falls back to 0 and that
            // pixel counts twice.
            x = std::min(x, above.width - 1);
            y = std::min(y, above.height - 1);
            return above.pixels[ByteCount(above.width, y, channels) + ByteCount(x, 1, channels) +
                                static_cast<std::size_t>(channel)];
        };
        std::size_t place = 0;
        for (int y = 0; y < level.height; ++y) {
            for (int x = 0; x < level.width; ++x) {
                for (int c = 0; c < channels; ++c) {
                    const int sum = at(2 * x, 2 * y, c) + at(2 * x + 1, 2 * y, c) + at(2 * x, 2 * y + 1, c) +
                                    at(2 * x + 1, 2 * y + 1, c);
                    // Adding 2 rounds to the nearest value: 255, 0, 0 and 0 give 257 / 4 = 64.
                    level.pixels[place++] = static_cast<std::uint8_t>((sum + 2) / 4);
                }
            }
        }
        MarkChanged(level, 0, 0, level.width, level.height);
    }
}

Color Texture::Pixel(int x, int y) const {
    if (Pixels().empty() || IsCompressed(format_)) return {0, 0, 0, 0};
    const auto wrapped = [](int v, int size, bool repeats) {
        // In C++ the remainder keeps the sign: -1 % 4 is -1, and adding 4 before the second
        // remainder gives 3, the last pixel.
        return repeats ? ((v % size) + size) % size : std::clamp(v, 0, size - 1);
    };
    const std::uint8_t* p = levels_[0].pixels.data() +
                            ByteCount(width_, wrapped(y, height_, wrap_ == TextureWrap::Repeat), Channels()) +
                            ByteCount(wrapped(x, width_, wrap_ != TextureWrap::Clamp), 1, Channels());
    if (format_ == PixelFormat::R8) return {1, 1, 1, p[0] / 255.0f};
    return {p[0] / 255.0f, p[1] / 255.0f, p[2] / 255.0f, format_ == PixelFormat::Rgb24 ? 1.0f : p[3] / 255.0f};
}

Color Texture::Sample(Vector2 uv) const {
    // Whole turns do not matter to a repeated texture, and far outside a clamped one shows its edge.
    const auto place = [](float v, int size, bool repeats) {
        v = repeats ? v - std::floor(v) : std::clamp(v, 0.0f, 1.0f);
        // Pixel centres lie at halves. With a size of 2, v = 0.5 gives 0.5, midway between pixels
        // 0 and 1, and v = 0 gives -0.5, whose left neighbour -1 is for Pixel to wrap.
        return v * static_cast<float>(size) - 0.5f;
    };
    const float x = place(uv.x, width_, wrap_ != TextureWrap::Clamp);
    const float y = place(uv.y, height_, wrap_ == TextureWrap::Repeat);
    // NaN passes through floor and clamp, and converting it to int would be undefined.
    if (!std::isfinite(x) || !std::isfinite(y)) return Pixel(0, 0);
    const int left = static_cast<int>(std::floor(x));
    const int bottom = static_cast<int>(std::floor(y));
    const float fx = x - static_cast<float>(left);
    const float fy = y - static_cast<float>(bottom);
    Color sum{0, 0, 0, 0};
    const auto add = [&](int dx, int dy, float weight) {
        const Color c = Pixel(left + dx, bottom + dy);
        sum = {sum.r + c.r * weight, sum.g + c.g * weight, sum.b + c.b * weight, sum.a + c.a * weight};
    };
    add(0, 0, (1 - fx) * (1 - fy));
    add(1, 0, fx * (1 - fy));
    add(0, 1, (1 - fx) * fy);
    add(1, 1, fx * fy);
    return sum;
}

const std::shared_ptr<Texture>& WhiteTexture() {
    struct White {
        std::shared_ptr<Texture> texture = std::make_shared<Texture>(Image{1, 1, 4, {255, 255, 255, 255}});
    };
    return Global<White>().texture;
}

}  // namespace Engine
