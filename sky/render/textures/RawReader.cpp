/*
 * Finds one mip level in a stream whose header a derived reader has parsed. Parse sets size and
 * format and leaves the stream at the largest level; ReadDataLevel then skips from there by
 * LevelSize.
 */
#include "sky/render/textures/RawReader.h"

#include <algorithm>

namespace Tovu::ManagedLoader {
namespace {

constexpr std::uint32_t kLargest = 1 << 15;  // pixels a side

// Puts the stream back where it was; a stream that has failed counts as having nothing left.
std::uint64_t BytesLeft(std::istream& file) {
    const auto here = file.tellg();
    file.seekg(0, std::ios::end);
    const auto end = file.tellg();
    file.seekg(here);
    return file && end > here ? static_cast<std::uint64_t>(end - here) : 0;
}

}  // namespace

void RawReader::SetSize(std::uint32_t width, std::uint32_t height) {
    const bool isSound = width > 0 && height > 0 && width <= kLargest && height <= kLargest;
    width_ = isSound ? static_cast<int>(width) : 0;
    height_ = isSound ? static_cast<int>(height) : 0;
}

std::vector<std::uint8_t> RawReader::ReadBytes(std::istream& file, std::uint64_t count) {
    // Tested before the vector is made, so a wild count in a file costs no memory.
    if (count > BytesLeft(file)) return {};
    std::vector<std::uint8_t> bytes(count);
    file.read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(count));
    return file ? bytes : std::vector<std::uint8_t>();
}

TextureLevel RawReader::ReadDataLevel(std::istream& file, int texSize) const {
    if (width_ == 0) return {};
    int width = width_;
    int height = height_;
    std::uint64_t skipped = 0;
    const auto size = [&] { return LevelSize(static_cast<std::uint64_t>(width), static_cast<std::uint64_t>(height)); };
    // For 1024 x 512 and a texSize of 256 it skips two levels and stops at 256 x 128. The height
    // stays at least 1.
    for (; width > std::max(texSize, 1); width /= 2, height = std::max(height / 2, 1)) skipped += size();
    if (size() != Engine::ByteCount(format_, width, height) || skipped > BytesLeft(file)) return {};
    file.seekg(static_cast<std::streamoff>(skipped), std::ios::cur);
    TextureLevel level{width, height, format_, ReadBytes(file, size())};
    return level ? level : TextureLevel();
}

}  // namespace Tovu::ManagedLoader
