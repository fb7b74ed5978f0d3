#pragma once

#include <cstddef>
#include <cstdint>
#include <istream>
#include <vector>

#include "engine/render/CompressedPixels.h"

namespace Tovu::ManagedLoader {

// One mip level of a texture, ready for the graphics side. The first row is the bottom one.
struct TextureLevel {
    int width = 0;
    int height = 0;
    Engine::PixelFormat format = Engine::PixelFormat::Rgba32;
    std::vector<std::uint8_t> pixels;

    // A level that could not be read is not.
    explicit operator bool() const { return !pixels.empty(); }
};

// Reads one mip level out of a texture file, and passes over the larger ones:
//
//   DDSImage image;
//   image.Parse(file);
//   const TextureLevel level = image.ReadDataLevel(file, 256);
//
// The stream stands at the first byte. What a file says about itself is believed only as far as its bytes reach.
class RawReader {
public:
    virtual ~RawReader() = default;

    virtual void Parse(std::istream& file) = 0;
    // The largest level that is no wider than `texSize`; an empty one when the file does not hold it whole.
    TextureLevel ReadDataLevel(std::istream& file, int texSize) const;

    // Of the whole picture; 0 for a file that is something else.
    int Width() const { return width_; }
    Engine::PixelFormat TexFormat() const { return format_; }

protected:
    void SetSize(std::uint32_t width, std::uint32_t height);
    // In bytes; another number than the format needs means that nobody can show it.
    virtual std::uint64_t LevelSize(std::uint64_t width, std::uint64_t height) const = 0;
    // Nothing when fewer are left.
    static std::vector<std::uint8_t> ReadBytes(std::istream& file, std::uint64_t count);

    Engine::PixelFormat format_ = Engine::PixelFormat::Rgba32;

private:
    int width_ = 0;
    int height_ = 0;
};

}  // namespace Tovu::ManagedLoader
