#pragma once

#include <cstdint>
#include <optional>
#include <span>

#include "engine/render/Image.h"

namespace Engine {

// What a texture's pixels are. The compressed formats keep blocks of pixels, the first row of blocks at the bottom.
enum class PixelFormat {
    R8,
    Rgb24,
    Rgba32,
    Dxt1,
    Dxt5,
    Etc1,
    PvrtcRgb2,  // with 2 bits a pixel
    PvrtcRgba2,
    PvrtcRgb4,
    PvrtcRgba4,
};

constexpr bool IsCompressed(PixelFormat format) {
    return format > PixelFormat::Rgba32;
}

// Of a whole picture.
std::size_t ByteCount(PixelFormat format, int width, int height);

// Unpacks a picture in any of the formats, for devices that cannot read it themselves. Nothing when the bytes do not
// fill the size.
std::optional<Image> Decode(PixelFormat format, int width, int height, std::span<const std::uint8_t> bytes);

}  // namespace Engine
