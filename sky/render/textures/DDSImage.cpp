/*
 * Reads the head of a DDS file and works out from it the size, the pixel format and how many bytes
 * the levels take. Parse() has to come first: it fills the fields that LevelSize() and ReadData()
 * use and leaves the stream right behind the head.
 */
#include "sky/render/textures/DDSImage.h"

#include <algorithm>
#include <array>

#include "engine/base/Log.h"

namespace Tovu::ManagedLoader {
namespace {

// Places of the head's words, after the four letters "DDS ".
enum Word { kSize, kFlags, kHeight, kWidth, kPitch, kDepth, kPixelFlags = 19, kFourCC, kBitCount, kWordCount = 31 };

// The head states its own size, 31 words of 4 bytes.
constexpr std::uint32_t kHeadSize = 124;
constexpr std::uint32_t DDSD_LINEARSIZE = 0x80000;
constexpr std::uint32_t DDPF_FOURCC = 4;

// Goes from the last letter to the first, so that the first ends in the lowest byte, as in a word
// read on a little-endian machine: "DXT1" becomes 0x31545844.
constexpr std::uint32_t FourCC(const char (&text)[5]) {
    std::uint32_t word = 0;
    for (int i = 3; i >= 0; --i) word = word << 8 | static_cast<std::uint8_t>(text[i]);
    return word;
}

}  // namespace

void DDSImage::Parse(std::istream& file) {
    std::array<std::uint32_t, 1 + kWordCount> head{};
    file.read(reinterpret_cast<char*>(head.data()), sizeof head);
    const std::uint32_t* words = head.data() + 1;
    // A short or foreign file leaves the object as it was before.
    if (!file || head[0] != FourCC("DDS ") || words[kSize] != kHeadSize) return;

    SetSize(words[kWidth], words[kHeight]);
    hasFourCC_ = (words[kPixelFlags] & DDPF_FOURCC) != 0;
    const std::uint32_t kind = hasFourCC_ ? words[kFourCC] : 0;
    blocks_ = kind == FourCC("DXT1")   ? Blocks::DXT1
              : kind == FourCC("DXT3") ? Blocks::DXT3
              : kind == FourCC("DXT5") ? Blocks::DXT5
                                       : Blocks::Unknown;
    if (blocks_ == Blocks::DXT1) format_ = Engine::PixelFormat::Dxt1;
    if (blocks_ == Blocks::DXT5) format_ = Engine::PixelFormat::Dxt5;
    if (blocks_ == Blocks::Unknown) Engine::Log::Error("PixelFormat: UNKNOWN");

    // Anything that is larger than a file can be counts as that.
    constexpr std::uint64_t kEndless = std::uint64_t{1} << 40;
    const std::uint64_t row = std::uint64_t{words[kWidth]} * words[kBitCount] / 8;
    // A row below 2^24 bytes times at most 2^16 lines stays below 2^40, and times a depth of at
    // most 2^16 below 2^56, so 64 bits suffice. A depth of 0 counts as 1.
    const std::uint64_t slice =
        std::min(row, kEndless) < kEndless >> 16 ? row * std::min(words[kHeight], 1u << 16) : kEndless;
    dataSize_ = words[kFlags] & DDSD_LINEARSIZE ? words[kPitch]
                                                : std::min(slice, kEndless) * std::clamp(words[kDepth], 1u, 1u << 16);
}

std::vector<std::uint8_t> DDSImage::ReadData(std::istream& file) const {
    return ReadBytes(file, dataSize_);
}

std::uint64_t DDSImage::LevelSize(std::uint64_t width, std::uint64_t height) const {
    // Blocks cover 4 x 4 pixels and sides round up: 5 x 5 pixels in DXT1 take 2 * 2 * 8 = 32
    // bytes, and 1 x 1 still takes a whole block.
    const std::uint64_t block = !hasFourCC_ ? 0 : blocks_ == Blocks::DXT1 ? 8 : 16;
    return block * ((height + 3) / 4) * ((width + 3) / 4);
}

}  // namespace Tovu::ManagedLoader
